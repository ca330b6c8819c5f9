/*
 * Moves one transform along a chain of straight stretches at rising speed. `RefreshMover` sets the
 * path and restarts time and distance; after that, each call of `Advance` works out the speed,
 * adds the distance covered in the frame, places the object through `ApplyPath` and reports
 * arrival. `PathMoving` is the distance covered and `PathLength` the whole, and arrival is judged
 * from these two, not from the object's position.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>A point on a path, and its distance along the path.</summary>
public class PosPathLength
{
    public Vector3 Pos;
    public float Length;
}

/// <summary>One object moving along a line of points. Its speed follows the clock; the distance is added up step by step.</summary>
public class DropMover
{
    private const float Near = 0.00001f;

    /// <summary>
    /// Key 0 is the start and key k + 1 is `TargetPoss[k]`; each length is measured from the start.
    /// </summary>
    private readonly Dictionary<int, PosPathLength> _pathPointDistance = [];

    public Transform Tsfm;
    public Vector3[] TargetPoss = [];
    public Vector3 StartPos;
    public float StartTime;
    public float StartSpeed;
    public float CurSpeed;
    public float MaxSpeed;
    public float Acceleration;
    public Action? OnComplete;
    public float PathLength;
    public float PathMoving;

    public DropMover(Transform tsfm, float acceleration, float startSpeed, float maxSpeed, Action? onComplete, Vector3[] targetPoss)
    {
        Tsfm = tsfm;
        RefreshMover(acceleration, startSpeed, maxSpeed, onComplete, targetPoss);
    }

    /// <summary>
    /// Without targets the length is 0, so the mover arrives on its first `Advance`.
    /// </summary>
    public bool HasArrived => PathLength <= PathMoving;

    public void RefreshMover(float acceleration, float startSpeed, float maxSpeed, Action? onComplete, Vector3[] targetPoss)
    {
        if (!Tsfm.Alive())
            return;
        (OnComplete, TargetPoss, StartPos, StartTime) = (onComplete, targetPoss, Tsfm.Position, (float)Time.Now);
        (StartSpeed, CurSpeed, MaxSpeed, Acceleration) = (startSpeed, startSpeed, maxSpeed, acceleration);
        PathLength = GetPathLength();
        PathMoving = 0f;
    }

    public float GetPathLength()
    {
        _pathPointDistance.Clear();
        var at = new PosPathLength { Pos = StartPos };
        _pathPointDistance[0] = at;
        foreach (var point in TargetPoss)
            _pathPointDistance[_pathPointDistance.Count] = at =
                new PosPathLength { Pos = point, Length = at.Length + Vector3.Distance(at.Pos, point) };
        return at.Length;
    }

    /// <summary>True on arrival.</summary>
    public bool Advance()
    {
        CurSpeed = Math.Min(StartSpeed + Acceleration * ((float)Time.Now - StartTime), MaxSpeed);
        PathMoving += Time.Delta * CurSpeed;
        ApplyPath();
        if (!HasArrived)
            return false;
        // The callback may restart this mover, which sets `PathMoving` back to 0; the result is
        // still true then, while `HasArrived` is false again. The callback also runs if the
        // transform is gone, because the distance keeps growing without it.
        OnComplete?.Invoke();
        return true;
    }

    public void ApplyPath()
    {
        if (!Tsfm.Alive())
            return;
        var k = 0;
        // Finds the last point passed. With points at 10 and 25 and a distance of 12, k stops at
        // 1, and the object stands 2 beyond the first target.
        while (k < TargetPoss.Length && PathMoving >= _pathPointDistance[k + 1].Length)
            k++;
        var from = _pathPointDistance[k];
        if (k == TargetPoss.Length)
        {
            Tsfm.Position = from.Pos;
            return;
        }
        var way = _pathPointDistance[k + 1].Pos - from.Pos;
        // Normalizing a stretch of no length would divide by zero, so such a stretch gets no
        // direction.
        var direction = way.Length() < Near ? Vector3.Zero : Vector3.Normalize(way);
        Tsfm.Position = from.Pos + direction * (PathMoving - from.Length);
    }
}
