namespace Vellaro.Tools;

/// <summary>Popups opened by scripts, one at a time. Each is opened by its action once those before it are gone.</summary>
public class PopUpManager
{
    public static readonly PopUpManager Ins = new();

    public readonly List<Dictionary<string, Action>> actions = [];
    public bool isOpen;

    public void AddPopWin(string name, Action? action)
    {
        if (string.IsNullOrEmpty(name) || action == null || IsHaveWin(name))
            return;
        actions.Add(new() { [name] = action });
        if (isOpen)
            return;
        isOpen = true;
        action();
    }

    /// <summary>Opens the next popup if the removed one was open.</summary>
    public void removePopWin(string name)
    {
        var at = GetWinIndex(name);
        if (at >= 0)
            actions.RemoveAt(at);
        isOpen = actions.Count > 0;
        if (at == 0 && isOpen)
            actions[0].Values.First()();
    }

    public bool IsHaveWin(string name) => GetWinIndex(name) >= 0;
    public int GetWinIndex(string name) => actions.FindIndex(entry => entry.ContainsKey(name));
}
