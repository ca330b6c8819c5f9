using System.Collections;

namespace Vellaro.Tools;

/// Runs a shine across the picture beside it, once or repeatedly. One sweep takes a second.
public class VLEffectPlayer : Component
{
    private const string Location = "_Location";

    [Field] public bool Play;
    [Field] public bool Loop;
    [Field] public bool Pingpong;
    [Field] public float Duration;
    [Field] public float Delay;
    [Field] public float LoopDelay;
    [Field] public float PingpongDelay;

    private Material? _shine;
    private Routine? _routine;

    protected override void OnCreated()
    {
        if (GetComponent<Graphic>() is { Material: { } shared } graphic)
            graphic.Material = _shine = shared.Copy();
    }

    protected override void OnEnabled()
    {
        StopRoutine(_routine);
        if (_shine != null)
            _routine = StartRoutine(Run(_shine));
    }

    protected override void OnDisabled() => StopRoutine(_routine);

    private IEnumerator Run(Material shine)
    {
        if (Delay > 0f)
            yield return Wait.Seconds(Delay);
        while (true)
        {
            for (var t = 0f; t < 1f; t += Time.Delta)
            {
                shine.SetFloat(Location, t);
                yield return null;
            }
            shine.SetFloat(Location, 1f);
            if (Pingpong)
            {
                if (PingpongDelay > 0f)
                    yield return Wait.Seconds(PingpongDelay);
                for (var t = 1f; t > 0f; t -= Time.Delta)
                {
                    shine.SetFloat(Location, t);
                    yield return null;
                }
                shine.SetFloat(Location, 0f);
            }
            if (!Loop)
                yield break;
            // Waits at least one step: a loop without any wait would never yield.
            yield return LoopDelay > 0f ? Wait.Seconds(LoopDelay) : null;
        }
    }
}
