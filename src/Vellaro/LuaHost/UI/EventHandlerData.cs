namespace ZEPHEngine.UI;

/// <summary>Names a function of a script instance and the values to call it with.</summary>
[Serializable]
public class EventHandlerData
{
    [Field] private LuaBinderBehaviour? m_BindBehaviour;
    [Field] private string m_FuncName = "";
    [Field] private LuaParam[] m_OperateParams = [];

    public void SetEventData(LuaBinderBehaviour? binder, string funcName) => (m_BindBehaviour, m_FuncName) = (binder, funcName);

    public void Invoke() => Call([]);

    /// <summary>The event's own value comes first.</summary>
    public void InvokeWithParam1<T>(T value) => Call([value]);

    private void Call(object?[] first)
    {
        if (m_BindBehaviour.Alive() && !string.IsNullOrEmpty(m_FuncName))
            m_BindBehaviour.CallActionWith(m_FuncName, [.. first, .. m_OperateParams.Select(p => p.GetValue())]);
    }
}
