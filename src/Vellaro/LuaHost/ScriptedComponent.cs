namespace ZEPHEngine.Lua;

/// <summary>A component with a script instance that shares its lifecycle.</summary>
public abstract class ScriptedComponent : Component
{
    private protected readonly LuaScriptInstanceHelper _helper = new();

    /// <summary>Creates the instance when the object first becomes active.</summary>
    private protected abstract void Bind();

    protected override void OnCreated()
    {
        Bind();
        _helper.CallAction("DoAwake");
    }

    protected override void OnStarted() => _helper.CallAction("DoStart");
    protected override void OnEnabled() => _helper.CallAction("DoEnable");
    protected override void OnDisabled() => _helper.CallAction("DoDisable");

    protected override void OnDestroyed()
    {
        try
        {
            _helper.CallAction("DoDestroy");
        }
        finally
        {
            _helper.Uninit();
        }
    }
}
