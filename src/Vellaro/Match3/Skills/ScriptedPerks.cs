namespace Vellaro.Match3.Views;

/// A perk whose whole behaviour is its script. Without the script its button stays dead.
public abstract class ScriptedPerksView(string script) : BasePerksView
{
    [Field] protected ClipPlayer? _perksSymbol;

    protected override void OnCreated()
    {
        LuaScriptPath = script;
        base.OnCreated();
        if (!IsLuaValid() && _btn.Alive())
            _btn.Interactable = false;
    }
}

/// Strikes one piece.
public class HammerView() : ScriptedPerksView("Game/Perks/HammerView")
{
    [Field] protected SceneObject? _hammerGo;
    [Field] protected float _explodeDelay = 0.9f;
    [Field] protected float _darkHideDelay = 0.5f;
}

/// Deals all colours out anew.
public class ShuffleView() : ScriptedPerksView("Game/Perks/ShuffleView")
{
    [Field] protected float _tipShowupDelay = 0.5f;
    [Field] protected float _shuffleDelay = 0.5f;
    [Field] protected float _tipHideDelay = 0.5f;
}
