using System.Collections;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Types;

namespace Vellaro;

/// The base of every view. Its script stands on the same object; `CallLua` reaches the script's functions by name and does
/// nothing without one.
public class MonoBase : Component, IPopupBase
{
    /// The view covers part of the lobby's main screen and tells when it comes and goes.
    [Field] public bool _hideMainUI;
    [Field] public HideType _hideMainType;

    private Action? _onDismiss;

    /// Shown, for views that cover the main screen.
    public bool IsAlive { get; private set; }

    private LuaObjectBehaviour? Script => GetComponent<LuaObjectBehaviour>();

    protected LuaObjectBehaviour? BoundScript
    {
        get
        {
            var script = Script;
            script?.InitBinder();
            return script;
        }
    }

    public virtual void Init() { }

    /// The script's own staged set-up, for the caller to run.
    public virtual IEnumerator? IEInit()
    {
        if (BoundScript is { } script)
            return script.CallFunc<IEnumerator>("GetIE");
        VLDebug.LogError("IEInit:can not found LuaObjectBehaviour");
        return null;
    }

    public virtual void Open() => Object.SetActive(true);

    public virtual void Close()
    {
        try
        {
            Object.SetActive(false);
            TellDismissed();
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
        }
    }

    /// Asked when the back key would close the view; true when it closed, or may leave the stack.
    public virtual bool MobileBackDismiss() => true;
    public virtual void SetDismissListener(Action? onDismiss) => _onDismiss = onDismiss;

    /// For views that close in their own way.
    public virtual void OnRemovePopupOpenedRecord() => TellDismissed();

    public void OnRecordDestroy() => _onDismiss = null;

    /// Puts the view on the back key's stack.
    public void AddPopupOpenedRecord() =>
        MobileTaskManager.Instance.AddRecordWrapper(new PopupWrapper.Builder().SetName(Object.Name).SetPopup(this).Build());

    public void DestroyChild() => TellMainUI(false);

    public virtual void CallLua(string funcName) => BoundScript?.CallAction(funcName);
    public virtual void CallLua<T>(string funcName, T value) => BoundScript?.CallAction(funcName, value);
    public virtual void CallLua<T1, T2>(string funcName, T1 v1, T2 v2) => BoundScript?.CallAction(funcName, v1, v2);
    public virtual void CallLua<T1, T2, T3>(string funcName, T1 v1, T2 v2, T3 v3) => BoundScript?.CallAction(funcName, v1, v2, v3);

    public virtual void CallLua<T1, T2, T3, T4>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4) =>
        BoundScript?.CallAction(funcName, v1, v2, v3, v4);

    public virtual void CallLua<T1, T2, T3, T4, T5, T6>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) =>
        BoundScript?.CallAction(funcName, v1, v2, v3, v4, v5, v6);

    public virtual void CallLua<T1, T2, T3, T4, T5, T6, T7>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) =>
        BoundScript?.CallAction(funcName, v1, v2, v3, v4, v5, v6, v7);

    /// The only form that answers a failing script with the result's default.
    public virtual R? CallLua<R>(string funcName)
    {
        try
        {
            return BoundScript is { } script ? script.CallFunc<R>(funcName) : default;
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
            return default;
        }
    }

    public virtual R? CallLua<T, R>(string funcName, T value) => BoundScript is { } s ? s.CallFunc<T, R>(funcName, value) : default;

    public virtual R? CallLua<T1, T2, R>(string funcName, T1 v1, T2 v2) =>
        BoundScript is { } s ? s.CallFunc<T1, T2, R>(funcName, v1, v2) : default;

    public virtual R? CallLua<T1, T2, T3, R>(string funcName, T1 v1, T2 v2, T3 v3) =>
        BoundScript is { } s ? s.CallFunc<T1, T2, T3, R>(funcName, v1, v2, v3) : default;

    public virtual R? CallLua<T1, T2, T3, T4, R>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4) =>
        BoundScript is { } s ? s.CallFunc<T1, T2, T3, T4, R>(funcName, v1, v2, v3, v4) : default;

    public virtual R? CallLua<T1, T2, T3, T4, T5, R>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) =>
        BoundScript is { } s ? s.CallFunc<T1, T2, T3, T4, T5, R>(funcName, v1, v2, v3, v4, v5) : default;

    public virtual R? CallLua<T1, T2, T3, T4, T5, T6, R>(string funcName, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) =>
        BoundScript is { } s ? s.CallFunc<T1, T2, T3, T4, T5, T6, R>(funcName, v1, v2, v3, v4, v5, v6) : default;

    /// The array is one argument.
    public void CallLuaWith(string funcName, LuaParam[] values) => BoundScript?.CallActionWith(funcName, values);

    /// Each element is an argument.
    public void CallLuaWith(string funcName, object?[] values) => BoundScript?.CallActionWith(funcName, values);

    protected override void OnEnabled() => TellMainUI(true);
    protected override void OnDisabled() => TellMainUI(false);
    protected override void OnDestroyed() => TellMainUI(false);

    /// A listener that fails stays, so that a later call can still take the view off the stack.
    private void TellDismissed()
    {
        _onDismiss?.Invoke();
        _onDismiss = null;
    }

    private void TellMainUI(bool isShown)
    {
        if (!_hideMainUI)
            return;
        IsAlive = isShown;
        Match3.SignalBus.CheckMainUIShow?.Invoke(_hideMainType);
    }
}

/// For views whose behaviour is all in their script.
public class LUAMonoBase : MonoBase;
