namespace ZEPHEngine;

/// <summary>The start-up uses this component to start the script game. It lives as long as the program.</summary>
public class Launcher : Component
{
    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        LuaEnvManager.CreateInstance();
        WSManager.CreateInstance();
    }

    public void Startup(string scriptPath, string appConfig, string serverConfig) =>
        LuaEnvManager.GetInstance()?.Startup(scriptPath, [appConfig, serverConfig]);

    /// <summary>The scripts are told even if something fails before.</summary>
    protected override void OnDestroyed()
    {
        Guard.Run(WSManager.DestroyInstance);
        Guard.Run(() => HttpService.GetInstance()?.Dispose());
        Guard.Run(LuaEnvManager.DestroyInstance);
    }
}
