namespace Vellaro.Match3.Presenters;

/// <summary>The presenter's signal handlers. Most slots are its own during the battle; explosions and scores have other
/// listeners.</summary>
public partial class LevelPresenter
{
    public void InitInputActions()
    {
        if (_inputManager is not { Exists: true } input)
            return;
        ClearInputActions();
        input.OnDown += HandleTap;
        input.OnSwipe += HandleSwipe;
        input.OnSwipeDir += HandleSwipe;
        input.OnEarlySwipe += RememberSwipe;
    }

    public void ClearInputActions()
    {
        if (_inputManager is not { Exists: true } input)
            return;
        input.OnDown -= HandleTap;
        input.OnSwipe -= HandleSwipe;
        input.OnSwipeDir -= HandleSwipe;
        input.OnEarlySwipe -= RememberSwipe;
    }

    /// <summary>Leaves the battle when the connection to the opponent fails.</summary>
    public void HandleNetErrors()
    {
        _netService.OnError = code => LeaveWithTip(code.ToString());
        _netService.OnOpCancelMatch = () => LeaveWithTip("3102");
    }

    /// <summary>Skills and perks take over the board's input and give it back with these methods.</summary>
    public void BindInputDown()
    {
        if (_inputManager.Alive())
            _inputManager.OnDown = HandleTap;
    }

    public void BindInputSwipe()
    {
        if (_inputManager.Alive())
            _inputManager.OnSwipe = HandleSwipe;
    }

    public void BindInputSwipeDir()
    {
        if (_inputManager.Alive())
            _inputManager.OnSwipeDir = HandleSwipe;
    }

    public void BindNetCellClick() => _netService.OnCellClick = HandleNetClick;

    private void InitCallbacks()
    {
        _netService.OnMove = HandleNetMove;
        _netService.OnCellClick = HandleNetClick;
        _netService.OnCardClicked = Card;
        _netService.OnCancelCard = CancelCard;
        _netService.OnTimeup = HandleReceivedTimeup;
        _netService.OnEndBattle = HandleEndBattle;
        SignalBus.OnOpCardNeedOperation = needed => IsCardUpdateAvailable = needed;
        SignalBus.OnOpPerksNeedOperation = needed => IsPerksUpdateAvailable = needed;
        SignalBus.OnCardClicked = Card;
        SignalBus.OnCancelCard = CancelCard;
        SignalBus.OnShowTimeup = ShowTimeup;
        SignalBus.OnTrueTimeup = TrueTimeup;
        SignalBus.OnResult = Back2Main;
        SignalBus.OnLeaveBattle = HandleSettlement;
        SignalBus.OnPressSurrender = HandleSurrender;
        RemoveSharedHandlers();
        SignalBus.OnExplodeCell += AddRoundScore;
        SignalBus.OnExplodeItem += AddRoundScore;
        SignalBus.OnExplodeCover += AddRoundScore;
        SignalBus.OnAddScore1 += AddFXScore;
        SignalBus.OnAddScore += AddFXScore;
        SignalBus.OnExplodeSkull += HandleExplodeSkull;
    }

    private void ClearCallbacks()
    {
        if (_netService != null)
        {
            (_netService.OnTimeup, _netService.OnEndBattle, _netService.OnError) = (null, null, null);
            (_netService.OnMove, _netService.OnCellClick) = (null, null);
            (_netService.OnCardClicked, _netService.OnCancelCard) = (null, null);
        }
        SignalBus.OnResult = SignalBus.OnPressSurrender = SignalBus.OnTrueTimeup = SignalBus.OnShowTimeup = null;
        SignalBus.OnCardClicked = SignalBus.OnCancelCard = null;
        SignalBus.OnOpCardNeedOperation = SignalBus.OnOpPerksNeedOperation = null;
        SignalBus.OnLeaveBattle = null;
        RemoveSharedHandlers();
    }

    private void RemoveSharedHandlers()
    {
        SignalBus.OnExplodeCell -= AddRoundScore;
        SignalBus.OnExplodeItem -= AddRoundScore;
        SignalBus.OnExplodeCover -= AddRoundScore;
        SignalBus.OnAddScore1 -= AddFXScore;
        SignalBus.OnAddScore -= AddFXScore;
        SignalBus.OnExplodeSkull -= HandleExplodeSkull;
    }

    private void LeaveWithTip(string code)
    {
        _netService.StopBattleWS(false);
        ClearCallbacks();
        _tansyTools.OpenTip("error.find.failed.tittle", "error.find.failed.doc", "error.find.failed.btn", Back2Main, code);
    }
}
