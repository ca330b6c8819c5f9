namespace Vellaro.Test;

/// <summary>F1 shows and hides the developer tools.</summary>
public static class DebugKey
{
    private const string Template = "DebugTools/Tools.prefab";
    private const float SecondsToStart = 0.05f;

    private static SceneObject? _tools;

    /// <summary>Called after each step.</summary>
    public static void Watch()
    {
        if (!Keys.IsPressed(Key.Debug) || !Assets.Exists(Template))
            return;
        if (_tools.Alive())
            _tools.SetActive(!_tools.ActiveSelf);
        else
        {
            // They hide themselves when they start.
            var tools = _tools = Templates.Instantiate(Assets.Load<SceneObject>(Template)!);
            Tween.After(SecondsToStart, () => tools.SetActive(true));
        }
    }
}
