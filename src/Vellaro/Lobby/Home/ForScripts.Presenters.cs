namespace Vellaro.Match3.Presenters;

// No template uses these, but scripts may.

/// Holds the card that is shown during a search.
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

/// For scripts to fill.
public class UIButtonView : MonoBase;
