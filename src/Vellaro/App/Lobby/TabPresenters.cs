namespace Vellaro.Match3.Presenters;

// The lobby's pages. What they do is written in their scripts; here are the objects that these work with, and the calls that
// native code makes.

public class UIHomePagePresenter : MonoBase
{
    [Field] public MonoBase? _uICupProgressView;
    [Field] public MonoBase? UIOnfire;

    public override void Init() => CallLua("Init");

    public LuaTable? GetCupProgressView()
    {
        var script = _uICupProgressView.OrNone()?.GetComponent<LuaObjectBehaviour>();
        script?.InitBinder();
        return script?.Table;
    }
}

public class UIShopPagePresenter : MonoBase
{
    public override void Init() => CallLua("Init");
}

public class UISelectShopPage : MonoBase
{
    public override void Init() => CallLua("Init");
}

public class UIBooksPagePresenter : MonoBase
{
    public override void Init() => CallLua("Init");
}

public class UITeamPagePresenter : MonoBase
{
    public override void Init() => CallLua("Init");
}

public class UITournamentPagePresenter : MonoBase;

/// Choosing the character to play with.
public class UICardSelectPresenter : MonoBase
{
    public override void Init() => CallLua("Init");
    public void Open(BattleType battleType) => CallLua("Open", battleType);
    public override void Close() => CallLua("Close");
    public void Des() => CallLua("Des");
    public LuaTable? FindCard(int cardId) => CallLua<int, LuaTable>("FindCard", cardId);
    public bool CheckNewCard() => CallLua<bool>("CheckNewCard");
}

public class UISignPresenter : PopupWindow
{
    [Field] public float _backImgFadeVal = 0.7f;

    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
}

public class UISearchPresenter : MonoBase
{
    [Field] public Button? _cancelBtn;
    [Field] public Label? _tipText;
    [Field] public Label? _estimatedWaitText;
    [Field] public Label? _elapsedTimeText;
    [Field] public Label? _uiAdTipTxt;
}

/// For scripts to fill.
public class UIButtonView : MonoBase;

/// Where a search's card is made.
[NoHotfix]
public class RumbleSearchPresenter : Component
{
    [Field] public Transform? _searchParent;

    public void Setup() => GetComponent<LuaObjectBehaviour>()?.CallAction("Setup");
}

[NoHotfix]
public class SoloSearchPresenter : Component
{
    [Field] public Transform? _searchParent;

    public void Setup() => GetComponent<LuaObjectBehaviour>()?.CallAction("Setup");
}
