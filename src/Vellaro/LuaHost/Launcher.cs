namespace ZEPHEngine;

/// The start-up uses this component to start the script game. It lives as long as the program.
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

    protected override void OnDestroyed()
    {
        WSManager.DestroyInstance();
        HttpService.GetInstance()?.Dispose();
        LuaEnvManager.DestroyInstance();
    }
}
