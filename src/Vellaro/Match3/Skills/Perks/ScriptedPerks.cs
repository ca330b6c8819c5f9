using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A perk implemented by its script: `Work` starts it, and `Strike` continues with the chosen cell. A script with its own
/// `ExecutePerks`, `FinishPerks` or the like replaces the usual course as well. Without the script its button does nothing.</summary>
public abstract class ScriptedPerksView(string script, string name, string sound) : ActingPerksView(name, sound)
{
    [Field] protected ClipPlayer? _perksSymbol;

    public override void ExecutePerks()
    {
        if (!DoneByScript())
            base.ExecutePerks();
    }

    public override void PassiveExecutePerks()
    {
        if (!DoneByScript())
            base.PassiveExecutePerks();
    }

    public override void FinishPerks()
    {
        if (!DoneByScript())
            base.FinishPerks();
    }

    public override void CancelPerks()
    {
        if (!DoneByScript())
            base.CancelPerks();
    }

    public override IEnumerator IEContinuePerks(CellView cell)
    {
        CallAction("Strike", cell);
        yield break;
    }

    protected override void Work() => CallAction(nameof(Work));

    protected override void OnCreated()
    {
        LuaScriptPath = script;
        base.OnCreated();
        if (!IsLuaValid() && _btn.Alive())
            _btn.Interactable = false;
    }
}

/// <summary>Strikes one piece.</summary>
public class HammerView() : ScriptedPerksView("Game/Perks/HammerView", "ExecuteHammer", "VS_perks_hammer.wav")
{
    [Field] protected SceneObject? _hammerGo;
    [Field] protected float _explodeDelay = 0.9f;
    [Field] protected float _darkHideDelay = 0.5f;

    protected override bool IsTakenBackByClick => true;

    /// <summary>Blows don't move shells, chests and the like: the perk would be used up in vain.</summary>
    protected override bool IsPickable(CellView cell) => cell.MatchItem is { ItemType: not ItemType.Conch } item && item.CanExplode();
}

/// <summary>Reshuffles all colours.</summary>
public class ShuffleView() : ScriptedPerksView("Game/Perks/ShuffleView", "ExecuteShuffle", "VS_perks_shuffle.wav")
{
    [Field] protected float _tipShowupDelay = 0.5f;
    [Field] protected float _shuffleDelay = 0.5f;
    [Field] protected float _tipHideDelay = 0.5f;
}
