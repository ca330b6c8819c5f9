namespace Vellaro.Match3.Utilities;

/// <summary>Moves all falling pieces, with increasing speed, along the cells they pass.</summary>
public class DropManager : Component
{
    private float _startSpeed;
    private float _maxSpeed = 10000f;
    private float _gravityG = 70f;
    private readonly List<DropMover> removedDropMovers = [];

    public List<DropMover> DropMovers = [];

    public void Add2DropMovers(Transform? tsfm, Action? onComplete, params Vector3[] targetPoss)
    {
        if (tsfm.Alive())
            DropMovers.Add(new DropMover(tsfm, _gravityG, _startSpeed, _maxSpeed, onComplete, targetPoss));
    }

    /// <summary>A piece that is already falling keeps its speed.</summary>
    public void ChangeDropMovers(Transform? tsfm, Action? onComplete, params Vector3[] targetPoss)
    {
        if (DropMovers.Find(m => m.Tsfm == tsfm) is { } mover)
            mover.RefreshMover(_gravityG, mover.CurSpeed, _maxSpeed, onComplete, targetPoss);
        else
            Add2DropMovers(tsfm, onComplete, targetPoss);
    }

    public void RemoveFromDropMovers(Transform? tsfm)
    {
        if (DropMovers.Find(m => m.Tsfm == tsfm) is { } mover)
            DropMovers.Remove(mover);
    }

    protected override void OnCreated()
    {
        if (Match3Controller.Instance?.BattleConfig is { } config)
            (_startSpeed, _gravityG) = (config.DropSpeedMin, config.DropAcceleratedSpeed);
    }

    protected override void OnUpdate()
    {
        removedDropMovers.Clear();
        // A landing piece may add movers, which are included right away.
        for (var i = 0; i < DropMovers.Count; i++)
            if (DropMovers[i] is var mover && mover.Advance())
                removedDropMovers.Add(mover);
        // A mover restarted by its own completion is still moving.
        DropMovers.RemoveAll(m => m.HasArrived && removedDropMovers.Contains(m));
    }
}
