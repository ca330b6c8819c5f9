using System.Collections;

namespace Vellaro.Tools;

/// <summary>Runs a shine across the picture beside it, once or repeatedly: that of a `VLUIShine`, or else that of the picture's own
/// material. One sweep takes a second.</summary>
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

    private Action<float>? _move;
    private Routine? _routine;

    protected override void OnCreated()
    {
        if (GetComponent<VLUIShine>() is { } shine)
            _move = place => shine.effectFactor = place;
        else if (GetComponent<Graphic>() is { Material: { } shared } graphic)
        {
            var own = graphic.Material = shared.Copy();
            _move = place => own.SetFloat(Location, place);
        }
    }

    protected override void OnEnabled()
    {
        StopRoutine(_routine);
        if (_move != null)
            _routine = StartRoutine(Run(_move));
    }

    protected override void OnDisabled() => StopRoutine(_routine);

    private IEnumerator Run(Action<float> move)
    {
        if (Delay > 0f)
            yield return Wait.Seconds(Delay);
        while (true)
        {
            for (var t = 0f; t < 1f; t += Time.Delta)
            {
                move(t);
                yield return null;
            }
            move(1f);
            if (Pingpong)
            {
                if (PingpongDelay > 0f)
                    yield return Wait.Seconds(PingpongDelay);
                for (var t = 1f; t > 0f; t -= Time.Delta)
                {
                    move(t);
                    yield return null;
                }
                move(0f);
            }
            if (!Loop)
                yield break;
            // Waits at least one step: a loop without any wait would never yield.
            yield return LoopDelay > 0f ? Wait.Seconds(LoopDelay) : null;
        }
    }
}
