namespace Vellaro.Match3.Presenters;

// No template uses these, but scripts may.

/// <summary>Holds the card that is shown during a search.</summary>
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

public class UITournamentPagePresenter : MonoBase;

/// <summary>For scripts to fill.</summary>
public class UIButtonView : MonoBase;
