namespace ZEPHEngine.UI;

/// <summary>Calls a script function when the button is clicked.</summary>
public class LuaButtonHandler : Component
{
    [Field] public Button? button;
    [Field] public EventHandlerData clickHandlerData = new();

    public void SetClickEventData(LuaBinderBehaviour binder, string funcName) => clickHandlerData.SetEventData(binder, funcName);

    protected override void OnCreated()
    {
        button ??= GetComponent<Button>();
        if (button != null)
            button.Clicked += clickHandlerData.Invoke;
    }
}

/// <summary>Calls script functions with the text.</summary>
public class LuaInputFieldHandler : Component
{
    [Field] public InputField? inputField;
    [Field] public EventHandlerData valueChangedHandlerData = new();
    [Field] public EventHandlerData endEditHandlerData = new();

    protected override void OnCreated()
    {
        inputField ??= GetComponent<InputField>();
        if (inputField == null)
            return;
        inputField.Changed += valueChangedHandlerData.InvokeWithParam1;
        inputField.Ended += endEditHandlerData.InvokeWithParam1;
    }
}

/// <summary>Also calls a script function when Enter is pressed.</summary>
public class LuaRichInputFieldHandler : LuaInputFieldHandler
{
    [Field] public EventHandlerData submitHandlerData = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        if (inputField != null)
            inputField.Submitted += submitHandlerData.InvokeWithParam1;
    }
}

/// <summary>Calls a script function with the new state.</summary>
public class LuaToggleHandler : Component
{
    [Field] public Toggle? toggle;
    [Field] public EventHandlerData valueChangeHandlerData = new();

    public void SetValueChangeEventData(LuaBinderBehaviour binder, string funcName) => valueChangeHandlerData.SetEventData(binder, funcName);

    protected override void OnCreated()
    {
        toggle ??= GetComponent<Toggle>();
        if (toggle != null)
            toggle.Changed += valueChangeHandlerData.InvokeWithParam1;
    }
}
