namespace Vellaro.Match3.Presenters;

/// <summary>Moves that a side earns back.</summary>
public partial class FXPresenter
{
    /// <summary>The furthest from the middle that the words still fit on the screen.</summary>
    private const float WordsReach = 2.6f;

    /// <summary>Any higher and they would cover the turn timer or a side's energy.</summary>
    private const float WordsBelowPanels = 0.5f;

    /// <summary>A match over two fields, or a large one over a field, earns two moves at once; their words appear on separate
    /// lines.</summary>
    private const float WordsHeight = 0.64f;

    private static readonly Vector3 NoCell = new(0f, -3f, 0f);

    private SceneObject? _words;

    public SceneObject? CreateBlueStep(Vector3 pos, int orderInLayer) => CreateStep(FXType.FX_ExtraStep_Blue, pos, orderInLayer);
    public SceneObject? CreateRedStep(Vector3 pos, int orderInLayer) => CreateStep(FXType.FX_ExtraStep_Red, pos, orderInLayer);

    /// <summary>A special match lights up and gives its side a move back, if any have been spent.</summary>
    public void ShowExtraStep(MatchCombo combo)
    {
        var isUser = _netService.IsSelfTurn();
        var light = isUser ? FXType.FX_CommonLight_Blue : FXType.FX_CommonLight_Red;
        foreach (var cell in combo.ComboCells)
            if (cell != null)
                ShowLight(light, cell.Position, _fxConfig?.ExtramoveLightDuration ?? 1f, LightOrder);
        if (BattleSides.Of(isUser) is not { } side || side.Step >= BattleInfo.InitInfo?.step)
            return;
        var step = ++side.Step;
        Later(0.8f, () =>
        {
            if (isUser)
            {
                ShowExtraStep(Hud?.GetUserStepWorldPos(step) ?? Vector3.Zero, FXType.FX_ExtraStep_Blue);
                SignalBus.OnUserStepAdded?.Invoke();
            }
            else
            {
                ShowExtraStep(Hud?.GetOpStepWorldPos(step) ?? Vector3.Zero, FXType.FX_ExtraStep_Red);
                SignalBus.OnOpStepAdded?.Invoke();
            }
        });
    }

    public void ShowExtraStep(Vector3 endPos, FXType fxType) => SpawnFor(fxType, endPos, 2.2f);

    public void ShowExtramove(CellView? targetCell)
    {
        var isUser = _netService.IsSelfTurn();
        var lastColumn = (_levelPresenter?.GridPresenter.Width ?? 0) - 1;
        var lean = targetCell?.X == 0 ? 1 : targetCell?.X == lastColumn ? -1 : 0;
        var place = Beside(targetCell, lean);
        place.X = Math.Clamp(place.X, -WordsReach, WordsReach);
        if (Hud is { } hud)
            place.Y = Math.Min(place.Y, hud.GetUIBackBottomPos().Y - WordsBelowPanels);
        if (_words is { Exists: true, ActiveSelf: true } && Math.Abs(_words.Transform.Position.Y - place.Y) < WordsHeight)
            place.Y = _words.Transform.Position.Y - WordsHeight;
        _words = SpawnFor(isUser ? FXType.FX_Extramove_Blue : FXType.FX_Extramove_Red, place, _fxConfig?.ExtramoveHoldTime ?? 1.35f);
        if (_levelPresenter?.BattleStoredData is { } stored)
        {
            if (isUser)
                stored.UserExtraMove++;
            else
                stored.OpExtraMove++;
        }
        SignalBus.OnPlayAudio?.Invoke("VS_em");
    }

    public SceneObject? CreateBlueExtraMove(CellView? targetCell, int orderInLayer)
    {
        Log.Warning("Blue Extra");
        return CreateBlueExtraMoveAt(Beside(targetCell, targetCell?.X is 0 or 1 ? 1 : -1), orderInLayer);
    }

    public SceneObject? CreateBlueExtraMoveNoOffset(CellView targetCell, int orderInLayer) =>
        CreateBlueExtraMoveAt(targetCell.Position, orderInLayer);

    private SceneObject? CreateStep(FXType type, Vector3 position, int order)
    {
        if (Spawn(type, position) is not { } marker || marker.GetComponent<ClipPlayer>() is not { } player)
            return null;
        marker.GetComponent<RendererOrder>()?.SetOrder(order);
        player.Play("Idle");
        ChangeIncreaseMinOrderLayer(marker, order);
        return marker;
    }

    private SceneObject? CreateBlueExtraMoveAt(Vector3 position, int order)
    {
        var effect = Spawn(FXType.FX_Extramove_Blue, position);
        ChangeIncreaseMinOrderLayer(effect, order);
        return effect;
    }

    private Vector3 Beside(CellView? cell, int lean) => cell == null
        ? NoCell
        : cell.Position + new Vector3(lean * (_fxConfig?.ExtramovePosOffsetX ?? 0f), _fxConfig?.ExtramovePosOffsetY ?? 0f, 0f);
}
