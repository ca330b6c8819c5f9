namespace Vellaro.Test;

/// F1 shows and hides the developer tools.
public static class DebugKey
{
    private const string Template = "DebugTools/Tools.prefab";
    private const float SecondsToStart = 0.05f;

    private static SceneObject? _tools;

    /// Called after each step.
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
