namespace ZEPHEngine.UI;

/// <summary>A button that calls a script function itself. Parameters arrive as one array.</summary>
public class LuaButton : Button
{
    [Field] public LuaBinderBehaviour? binderBehaviour;
    [Field] public string clickedFuncName = "";
    [Field] public LuaParam[] paramValues = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        Clicked += OnClicked;
    }

    private void OnClicked()
    {
        if (!binderBehaviour.Alive())
            Log.Error("LuaButton:OnClicked->the behaviour is null");
        else if (string.IsNullOrEmpty(clickedFuncName))
            Log.Error("LuaButton:OnClicked->the funcName is empty");
        else if (paramValues is { Length: > 0 })
            binderBehaviour.CallActionWith(clickedFuncName, paramValues);
        else
            binderBehaviour.CallAction(clickedFuncName);
    }
}

/// <summary>An input field that calls script functions itself, with its parameters as one array; they read the text from the
/// field.</summary>
public class LuaInputField : InputField
{
    [Field] public LuaBinderBehaviour? binderBehaviour;
    [Field] public string changedFuncName = "";
    [Field] public LuaParam[] changedParamValues = [];
    [Field] public string submitedFuncName = "";
    [Field] public LuaParam[] submitedParamValues = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        Changed += _ => Call(changedFuncName, changedParamValues);
        Ended += _ => Call(submitedFuncName, submitedParamValues);
    }

    private void Call(string function, LuaParam[] values)
    {
        if (!binderBehaviour.Alive() || string.IsNullOrEmpty(function))
            return;
        if (values is { Length: > 0 })
            binderBehaviour.CallActionWith(function, values);
        else
            binderBehaviour.CallAction(function);
    }
}
