namespace Vellaro.Match3.Views;

/// <summary>Everything that one use of a skill or perk has started, so that nothing is left behind.</summary>
[HiddenFromScripts]
public sealed class PowerRun
{
    private readonly List<Action> _atEnd = [];
    private readonly List<Action> _whenCut = [];

    /// <summary>The use was cancelled or cut off: anything that still arrives from it is ignored.</summary>
    public bool IsCut { get; private set; }

    /// <summary>Objects that stay until the use ends.</summary>
    public HashSet<SceneObject> Shown { get; } = [];

    /// <summary>Runs when the use ends, for whatever reason.</summary>
    public void AtEnd(Action undo) => _atEnd.Add(undo);

    /// <summary>Runs only when the use is cut off, for things that would otherwise end by themselves.</summary>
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
