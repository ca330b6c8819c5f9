namespace Vellaro.Match3.Views;

/// All that one use of a skill or perk has under way, so that nothing of it stays behind.
[HiddenFromScripts]
public sealed class PowerRun
{
    private readonly List<Action> _atEnd = [];
    private readonly List<Action> _whenCut = [];

    /// Taken back or cut off: what still comes in from it counts no more.
    public bool IsCut { get; private set; }

    /// Pictures that stay until then.
    public HashSet<SceneObject> Shown { get; } = [];

    /// When the use ends, in whatever way.
    public void AtEnd(Action undo) => _atEnd.Add(undo);

    /// Only when it is cut off: what would end by itself.
    public void WhenCut(Action undo) => _whenCut.Add(undo);

    public void End() => Undo(_atEnd);

    public void Cut()
    {
        IsCut = true;
        Undo(_whenCut);
        Undo(_atEnd);
    }

    private static void Undo(List<Action> all)
    {
        var now = all.ToArray();
        all.Clear();
        foreach (var undo in now)
            undo();
    }
}
