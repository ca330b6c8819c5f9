using System.Collections;

namespace Vellaro.Tools;

/// <summary>Moves objects up and down with constant acceleration, as if falling. A new move continues at the object's current
/// speed.</summary>
public static class VLTween
{
    private static readonly Dictionary<Transform, VLAccTweener> _aMovingDict = [];

    public sealed class VLAccTweener
    {
        public required Transform Tsfm { get; init; }
        public Routine? CHandle { get; set; }

        /// <summary>Acceleration and speed, in units and seconds.</summary>
        public float Acc { get; set; }
        public float CurSpeed { get; set; }

        /// <summary>Only its height matters.</summary>
        public Vector3 DestPos { get; set; }
        public bool IsComplete { get; set; }
        public Action? OnUpdate { get; set; }
        public Action? OnComplete { get; set; }
    }

    /// <summary>Stops and forgets all moves.</summary>
    public static void Init()
    {
        foreach (var tweener in _aMovingDict.Values)
            tweener.CHandle?.Stop();
        _aMovingDict.Clear();
    }

    public static void StartAMoving(Transform tsfm, Vector3 destPos, float acc, Action? onUpdate = null, Action? onComplete = null)
    {
        if (!_aMovingDict.TryGetValue(tsfm, out var tweener))
        {
            StartNewAMoving(tsfm, destPos, acc, onUpdate, onComplete);
            return;
        }
        tweener.CHandle?.Stop();
        (tweener.Acc, tweener.DestPos, tweener.OnUpdate, tweener.OnComplete) = (acc, destPos, onUpdate, onComplete);
        Run(tweener);
    }

    public static void StartNewAMoving(Transform tsfm, Vector3 destPos, float acc, Action? onUpdate, Action? onComplete) =>
        Run(_aMovingDict[tsfm] = new() { Tsfm = tsfm, DestPos = destPos, Acc = acc, OnUpdate = onUpdate, OnComplete = onComplete });

    /// <summary>Ends after covering the distance to the target, in either direction. The object stays where the last step put it.</summary>
    public static IEnumerator IEStartAMoving(VLAccTweener tweener)
    {
        try
        {
            var (start, speed, began) = (tweener.Tsfm.Position, tweener.CurSpeed, Time.GameStep);
            var distance = Math.Abs(tweener.DestPos.Y - start.Y);
            for (; ; )
            {
                yield return null;
                var t = (Time.GameStep - began) / (float)Time.StepsPerSecond;
                var way = speed * t + tweener.Acc * t * t / 2f;
                tweener.Tsfm.Position = start with { Y = start.Y + way };
                if (distance < Math.Abs(way))
                    break;
                tweener.CurSpeed = speed + t * tweener.Acc;
                tweener.OnUpdate?.Invoke();
            }
            (tweener.CurSpeed, tweener.IsComplete) = (0f, true);
        }
        finally
        {
            // Also when the object is gone. A move that replaced this one has its own routine.
            if (tweener.IsComplete || !tweener.Tsfm.Alive())
                _aMovingDict.Remove(tweener.Tsfm);
        }
        tweener.OnComplete?.Invoke();
    }

    private static void Run(VLAccTweener tweener) => tweener.CHandle = Routines.Start(IEStartAMoving(tweener), tweener.Tsfm.Object);
}

public class TweenUtil : Singleton<TweenUtil>
{
    public void AddOnComplete(Tween? tween, Action? callback) => tween?.OnComplete(callback);
}
