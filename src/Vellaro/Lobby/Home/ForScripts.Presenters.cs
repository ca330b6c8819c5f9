namespace Vellaro.Match3.Presenters;

// No template uses these; scripts may.

/// Where the card for a search is created.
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
