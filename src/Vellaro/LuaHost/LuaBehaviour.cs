namespace ZEPHEngine.Lua;

/// <summary>Passes values set in a template to a script's table, and removes the callbacks that it installed.</summary>
public class LuaBehaviour : Component
{
    public List<string> keyList = [];
    public List<EngineObject?> valueList = [];
    public List<string> strkeyList = [];
    public List<string> strvalueList = [];

    /// <summary>Each key holds a name and a type: "speed float". Floats are stored as their bits.</summary>
    public List<string> intkeyList = [];
    public List<int> intvalueList = [];

    private readonly List<SceneObject> uiEventOwners = [];

    /// <summary>Releases the table's handle afterwards.</summary>
    public void RegisterTable(LuaTable member)
    {
        foreach (var (key, value) in keyList.Zip(valueList))
            member.Set(key, value);
        foreach (var (key, value) in strkeyList.Zip(strvalueList))
            member.Set(key, value);
        foreach (var (key, value) in intkeyList.Zip(intvalueList))
            switch (key.Split(' '))
            {
                case [var name, "int"]:
                    member.Set(name, value);
                    break;
                case [var name, "float"]:
                    member.Set(name, BitConverter.Int32BitsToSingle(value));
                    break;
                case [var name, "bool"]:
                    member.Set(name, (value & 1) != 0);
                    break;
            }
        member.Dispose();
    }

    public void AddUIEvent(LuaTable? luaClass, string key, SceneObject go, Action<LuaTable?, SceneObject>? callBack)
    {
        Own(go);
        LC.AddUIEvent(luaClass, key, go, callBack);
    }

    public void AddUIEvent_PointData(string key, SceneObject go, Action<SceneObject, PointerEvent>? callBack)
    {
        Own(go);
        LC.AddUIEvent_PointData(key, go, callBack);
    }

    public void RemoveOneUIEvent(SceneObject go, string key)
    {
        LC.AddUIEvent(null, key, go, null);
        LC.AddUIEvent_PointData(key, go, null);
    }

    public void RemoveUIEvent()
    {
        foreach (var owner in uiEventOwners)
            if (owner.Alive())
                LC.RemoveUIEvent(owner);
        uiEventOwners.Clear();
    }

    protected override void OnDestroyed() => RemoveUIEvent();

    private void Own(SceneObject go)
    {
        if (!uiEventOwners.Contains(go))
            uiEventOwners.Add(go);
    }
}
