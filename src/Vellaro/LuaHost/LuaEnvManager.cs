namespace ZEPHEngine.Lua;

public class LuaEnvInvalidException() : Exception("The env is invalid");

/// <summary>Owns the only Lua machine: sets it up, starts and ticks the script game, and gives the program access to script
/// modules.</summary>
public class LuaEnvManager
{
    private static LuaEnvManager? manager;

    private SceneObject? m_EnvGameObject;
    private Action<float, float>? m_UpdateAction;
    private Action<float, float>? m_LateUpdateAction;
    private Func<string, string, LuaTable?>? m_CreateScriptInstanceByManager;
    private Action<string, LuaTable>? m_DestroyScriptInstanceByManager;
    private Action<string, LuaTable>? m_OnPostCreateScriptInstanceByManager;
    private ALuaScriptLoader? m_ScriptLoader;

    public LuaEnv? Env { get; private set; }
    public LuaTable? Global => IsValid ? Env!.Global : null;
    public bool IsValid => Env is { IsValid: true };

    /// <summary>From `Startup` until `Shuntdown`.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>What the launcher module returned.</summary>
    public LuaTable? BridgeTable { get; private set; }
    public int ThreadId { get; private set; }
    public string DataPath { get; private set; } = "";
    public string LuaScriptPath { get; private set; } = "";
    public int UpdateIntervalFrame { get; set; } = 3;
    public int LateUpdateIntervalFrame { get; set; } = 3;

    public static LuaEnvManager CreateInstance()
    {
        if (manager != null)
            return manager;
        manager = new LuaEnvManager();
        manager.OnInitialize();
        return manager;
    }

    public static LuaEnvManager? GetInstance() => manager;

    public static void DestroyInstance()
    {
        manager?.OnDestroy();
        manager = null;
    }

    /// <summary>`onFailed` gets the reason when the scripts can't be loaded, so that the start can be retried.</summary>
    public void SwitchLoaderToGameStage(Action? onComplete, Action<string>? onFailed = null) =>
        m_ScriptLoader?.SwitchToGameStage(onComplete, onFailed);

    private void OnInitialize()
    {
        ThreadId = Environment.CurrentManagedThreadId;
        Exposed.Add(typeof(LuaEnvManager).Assembly);
        Env = new LuaEnv();
        Log.Info("LuaEnvManager:OnInitialize->Start to init");
        var globals = Env.Global;
        globals.Set("isDebug", false);
        Env.SetCustomPanic(PanicActionType.Continue);
        DataPath = Folders.Data;
        LuaScriptPath = DataPath + "/_Project/LuaScripts";
        globals.Set("DataPath", DataPath);
        globals.Set("LuaScriptPath", LuaScriptPath);
        Env.RegisterGlobalFunctions();
        m_ScriptLoader = new CatalogScriptLoader();
        globals.Set("isUsingCatalog", true);
        Env.AddLoader(m_ScriptLoader.LoadScript);
        Log.Info("LuaEnvManager:OnInitialize->End to init");
    }

    /// <summary>Starts the script game once. If its launcher module is missing or fails, everything is restored and the exception is
    /// passed to the caller.</summary>
    public void Startup(string startupScriptPath, object?[]? values)
    {
        if (IsRunning)
            return;
        Log.Info("LuaEnvManager:OnInitialize->Start to startup");
        IsRunning = true;
        Assets.Changed += Reload;
        try
        {
            m_EnvGameObject = new SceneObject("Lua Env Behaviour");
            m_EnvGameObject.KeepAcrossScenes();
            var update = m_EnvGameObject.AddComponent<UpdateBehaviour>();
            update.IntervalFrame = UpdateIntervalFrame;
            update.UpdateEvent += DoUpdate;
            var lateUpdate = m_EnvGameObject.AddComponent<LateUpdateBehaviour>();
            lateUpdate.IntervalFrame = LateUpdateIntervalFrame;
            lateUpdate.LateUpdateEvent += DoLateUpdate;
            BridgeTable = RequireAndGetLocalTable(startupScriptPath)
                ?? throw new LuaException($"the module {startupScriptPath} gives no table");
            BridgeTable.CallStaticActionWithObjects("DoStart", values);
            m_UpdateAction = BridgeTable.Get<Action<float, float>>("DoUpdate");
            m_LateUpdateAction = BridgeTable.Get<Action<float, float>>("DoLateUpdate");
            m_CreateScriptInstanceByManager = Global!.Get<Func<string, string, LuaTable?>>("CreateScriptInstanceByManager");
            m_DestroyScriptInstanceByManager = Global!.Get<Action<string, LuaTable>>("DestroyScriptInstanceByManager");
            m_OnPostCreateScriptInstanceByManager = Global!.Get<Action<string, LuaTable>>("OnPostCreateScriptInstance");
        }
        catch
        {
            Release();
            throw;
        }
        Log.Info("LuaEnvManager:OnInitialize->End to startup");
    }

    public void DoUpdate(float deltaTime, float unscaleDeltaTime)
    {
        if (!IsValid)
            return;
        Env!.Tick();
        m_UpdateAction?.Invoke(deltaTime, unscaleDeltaTime);
    }

    public void DoLateUpdate(float deltaTime, float unscaleDeltaTime)
    {
        if (IsValid)
            m_LateUpdateAction?.Invoke(deltaTime, unscaleDeltaTime);
    }

    public void Shuntdown()
    {
        if (!IsRunning)
            return;
        Log.Info("LuaEnvManager:OnInitialize->Start to shuntdown");
        var bridge = BridgeTable;
        BridgeTable = null;
        Release();
        GC.Collect();
        try
        {
            bridge?.CallStaticAction("DoDestroy");
        }
        finally
        {
            bridge?.Dispose();
        }
        Log.Info("LuaEnvManager:OnInitialize->end to shuntdown");
    }

    /// <summary>Reloads scripts that were repacked while the program runs.</summary>
    private void Reload(IReadOnlyList<string> changed)
    {
        using var package = Global!.Get<LuaTable>("package");
        foreach (var address in changed)
            if (address.EndsWith(".bytes", StringComparison.Ordinal))
                Guard.Run(() => package.CallStaticAction("reload", address[..^".bytes".Length]));
        LuaScriptInstanceHelper.ForgetFunctions();
    }

    private void Release()
    {
        IsRunning = false;
        Assets.Changed -= Reload;
        m_UpdateAction = null;
        m_LateUpdateAction = null;
        m_CreateScriptInstanceByManager = null;
        m_DestroyScriptInstanceByManager = null;
        m_OnPostCreateScriptInstanceByManager = null;
        EngineObject.DestroyNow(m_EnvGameObject);
        m_EnvGameObject = null;
        BridgeTable?.Dispose();
        BridgeTable = null;
    }

    public void FullGC()
    {
        if (IsValid)
            Env!.FullGc();
    }

    /// <summary>Runs a module for its side effects.</summary>
    public void Require(string scriptPath)
    {
        ArgumentException.ThrowIfNullOrEmpty(scriptPath);
        ValidEnv().Global.CallStaticAction("require", scriptPath);
    }

    /// <summary>Whether the module is already loaded, or is among the content's scripts.</summary>
    public bool HasScript(string scriptPath)
    {
        using var package = ValidEnv().Global.Get<LuaTable>("package");
        using var loaded = package!.Get<LuaTable>("loaded");
        var file = "";
        return loaded!.Get<object>(scriptPath) != null || m_ScriptLoader?.ReadScriptBytes(scriptPath, ref file) != null;
    }

    /// <summary>The table that a module returns; the caller disposes it. Errors in the module are passed to the caller.</summary>
    public LuaTable? RequireAndGetLocalTable(string? scriptPath)
    {
        if (string.IsNullOrEmpty(scriptPath))
        {
            Log.Error("LuaEnvManager::RequireAndGetLocalTable->" + scriptPath);
            return null;
        }
        return ValidEnv().Global.CallStaticFunc<string, object>("require", scriptPath) as LuaTable;
    }

    /// <summary>The global table named after the module's file; runs the module if there is none yet.</summary>
    public LuaTable? RequireAndGetGlobalTable(string scriptPath)
    {
        ArgumentException.ThrowIfNullOrEmpty(scriptPath);
        var name = GetScriptName(scriptPath);
        if (ValidEnv().Global.Get<LuaTable>(name) is { } known)
            return known;
        Require(scriptPath);
        return Env!.Global.Get<LuaTable>(name);
    }

    /// <summary>A new instance of a script class; null, with a log entry, when that fails.</summary>
    public LuaTable? RequireAndInstanceLocalTable(string? scriptPath) => Instance(scriptPath, null);

    /// <summary>Passes the values of the parameters to the script's `new`.</summary>
    public LuaTable? RequireAndInstanceLocalTable(string? scriptPath, LuaParam[] paramValues) =>
        Instance(scriptPath, [.. paramValues.Select(p => p.GetValue())]);

    public LuaTable? RequireAndInstanceLocalTable(string? scriptPath, object?[] paramValues) => Instance(scriptPath, paramValues);

    private LuaTable? Instance(string? scriptPath, object?[]? values)
    {
        try
        {
            using var module = RequireAndGetLocalTable(scriptPath);
            if (module != null)
                return module.CallStaticFuncWithObjects<LuaTable>("new", values);
            Log.Error("LuaEnvManager::RequireAndInstanceLocalTable->" + scriptPath);
        }
        catch (Exception e)
        {
            Log.Error($"LuaEnvManager::RequireAndInstanceLocalTable->{scriptPath} \n {e}");
        }
        return null;
    }

    public LuaTable? CreateScriptInstanceByLuaManager(string managerName, string scriptPath)
    {
        ArgumentException.ThrowIfNullOrEmpty(scriptPath);
        ArgumentException.ThrowIfNullOrEmpty(managerName);
        return IsValid && m_CreateScriptInstanceByManager != null
            ? m_CreateScriptInstanceByManager(managerName, scriptPath)
            : throw new LuaEnvInvalidException();
    }

    public void OnPostCreateScriptInstanceByLuaManager(string managerName, LuaTable? instance)
    {
        ArgumentException.ThrowIfNullOrEmpty(managerName);
        if (!IsValid || m_OnPostCreateScriptInstanceByManager == null)
            throw new LuaEnvInvalidException();
        if (instance != null)
            m_OnPostCreateScriptInstanceByManager(managerName, instance);
    }

    public void DestroyScriptInstanceByLuaManager(string managerName, LuaTable? instance)
    {
        ArgumentException.ThrowIfNullOrEmpty(managerName);
        ValidEnv();
        if (instance != null)
            m_DestroyScriptInstanceByManager?.Invoke(managerName, instance);
    }

    /// <summary>The part after the last "/".</summary>
    public static string GetScriptName(string scriptPath) =>
        scriptPath.LastIndexOf('/') is > 0 and var at ? scriptPath[(at + 1)..] : scriptPath;

    private LuaEnv ValidEnv() => IsValid ? Env! : throw new LuaEnvInvalidException();

    private void OnDestroy()
    {
        // The machine ends even if the scripts fail to say goodbye.
        Guard.Run(Shuntdown);
        if (Env == null)
            return;
        FullGC();
        try
        {
            Env.Dispose();
        }
        catch (Exception e)
        {
            Log.Warning("LuaEnvManager->OnDestroy:" + e.Message);
        }
        Env = null;
    }
}
