namespace Vellaro.Match3.Managers;

/// <summary>What the back key needs from a popup.</summary>
public interface IPopupBase
{
    /// <summary>True if the popup closed itself or may be removed from the stack.</summary>
    bool MobileBackDismiss();
    void SetDismissListener(Action? onDismiss);
    void OnRecordDestroy();
}

/// <summary>The stack's record of an open popup, native or scripted.</summary>
public sealed class PopupWrapper
{
    public string Name = "";
    public IPopupBase? Popup;
    public LuaObjectBehaviour? LuaPopup;
    public bool IsValid = true;

    public bool IsShowing { get; private set; }

    public MonoBase? MonoBase() => Popup as MonoBase;

    public void SetDismissListener(Action onDismiss)
    {
        if (MonoBase().Alive())
            Popup!.SetDismissListener(onDismiss);
        else if (LuaPopup.Alive())
            LuaPopup.SetValue("_onDismiss", onDismiss);
    }

    public void Show() => IsShowing = Popup != null || LuaPopup.Alive();

    private Component? View => (Component?)MonoBase().OrNone() ?? LuaPopup.OrNone();

    public bool CheckIsMonoShowing() => View?.Object.ActiveInHierarchy == true;

    /// <summary>Popups on higher layers cover newer ones below.</summary>
    public int Layer => Canvas.Of(View?.Transform)?.SortingOrder ?? 0;

    public bool Dismiss()
    {
        var isDismissed = Popup?.MobileBackDismiss() ?? (LuaPopup.Alive() && LuaPopup.CallFunc<bool>("MobileBackDismiss"));
        if (isDismissed)
            IsShowing = false;
        return isDismissed;
    }

    public bool IsHeld => MonoBase().OrNone() is { } view ? view.IsHeld : LuaPopup.Alive() && LuaPopup.CallFunc<bool>("IsHeld");

    public void LetGo()
    {
        if (MonoBase().OrNone() is { } view)
            view.LetGo();
        else if (LuaPopup.Alive())
            LuaPopup.CallAction("LetGo");
    }

    public void Destroy()
    {
        if (Popup != null)
            Popup.OnRecordDestroy();
        else if (LuaPopup.Alive())
            LuaPopup.CallAction("OnRecordDestroy");
        (Popup, LuaPopup, IsShowing, IsValid) = (null, null, false, false);
    }

    public sealed class Builder
    {
        public string Name = "";
        public IPopupBase? Popup;
        public LuaObjectBehaviour? LuaPopup;

        public Builder SetName(string popupName)
        {
            Name = popupName;
            return this;
        }

        public Builder SetPopup(IPopupBase popup)
        {
            Popup = popup;
            return this;
        }

        public Builder SetLuaPopup(LuaObjectBehaviour popup)
        {
            LuaPopup = popup;
            return this;
        }

        public PopupWrapper Build() => new() { Name = Name, Popup = Popup, LuaPopup = LuaPopup };
    }
}
