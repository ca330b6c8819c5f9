namespace Vellaro.Match3.Views;

/// <summary>A wheel of twelve sectors. It spins until it gets a sector to stop at, then slows down to it.</summary>
public abstract class SpinWheelView : MonoBase
{
    public enum State
    {
        None,
        Start,
        Prepared,
        End,
    }

    private const float SectorAngle = 30f;
    private const float TurnsToStop = 720f;
    private const float Brake = 2f;
    private const float SecondsBetweenTicks = 0.05f, Kick = -26f, SecondsToSwingBack = 0.22f;

    private float _endAngle, _tmpAngle, _time, _factor, _tickedAt;

    [Field] public int velocity = -300;
    [Field] public float AcceleateTime = 0.3f;
    [Field] public float ShortestTime = 1f;

    /// <summary>Doesn't turn with the wheel, but gets a kick from each passing sector.</summary>
    [Field] public Transform? Pointer;

    /// <summary>Highlights where the wheel has stopped.</summary>
    [Field] public ClipPlayer? Landing;

    /// <summary>Raised when a sector passes the pointer.</summary>
    public Action? Ticked;

    public State CurState { get; private set; }

    public float EndAngle
    {
        get => _endAngle;
        set
        {
            _endAngle = -TurnsToStop - MathF.Abs(value) % 360f;
            Log.Info($"End Angle: {MathF.Abs(value)}");
        }
    }

    protected abstract SceneObject? Wheel { get; }
    protected abstract Action? OnFinish { get; }

    /// <summary>The wheel's current angle.</summary>
    private float Angle
    {
        get => Wheel.OrNone()?.Transform.LocalEuler.Z ?? 0f;
        set
        {
            if (Wheel.Alive())
                Wheel.Transform.LocalEuler = new Vector3(0f, 0f, value);
        }
    }

    public void StartRot()
    {
        (CurState, _time, _tickedAt) = (State.Start, 0f, 0f);
        Landing.OrNone()?.Play("Default");
    }

    public void StopRot(int Index)
    {
        EndAngle = Index * SectorAngle;
        CurState = State.Prepared;
    }

    /// <summary>Stops the wheel at once, when no target is coming.</summary>
    public void Halt() => CurState = State.None;

    public float GetCurClockwiseAngle() => -(360f - (Angle % 360f + 360f) % 360f) % 360f;

    protected override void OnUpdate()
    {
        if (CurState == State.None)
            return;
        _time += Time.Delta;
        var sector = SectorOf(Angle);
        Turn();
        if (SectorOf(Angle) != sector && _time - _tickedAt >= SecondsBetweenTicks)
            Tick();
    }

    private void Tick()
    {
        _tickedAt = _time;
        SignalBus.OnPlayAudio?.Invoke("MC_spin_turn");
        Guard.Run(Ticked);
        if (!Pointer.Alive())
            return;
        Tween.Kill(Pointer);
        Pointer.LocalEuler = new Vector3(0f, 0f, Kick);
        Pointer.RotateTo(Vector3.Zero, SecondsToSwingBack).SetEase(Ease.OutBack);
    }

    private static int SectorOf(float angle) => (int)MathF.Floor((angle + SectorAngle / 2f) / SectorAngle);

    private void Turn()
    {
        if (CurState == State.End)
        {
            _tmpAngle += (EndAngle - _tmpAngle) * Math.Clamp(Brake * Time.Delta, 0f, 1f);
            Angle = -_tmpAngle;
            if (MathF.Abs(_tmpAngle - EndAngle) > 1f)
                return;
            CurState = State.None;
            Landing.OrNone()?.Play("Won");
            Guard.Run(OnFinish);
            return;
        }
        _factor = AcceleateTime > 0f ? Math.Min(_time / AcceleateTime, 1f) : 1f;
        Angle -= Time.Delta * _factor * velocity;
        if (CurState == State.Prepared && _time > ShortestTime)
            (CurState, _tmpAngle) = (State.End, GetCurClockwiseAngle());
    }
}

public class UINormalSpinView : SpinWheelView
{
    [Field] public SceneObject? _normalSpinImg;

    public Action? OnNormalSpinFinish;

    protected override SceneObject? Wheel => _normalSpinImg;
    protected override Action? OnFinish => OnNormalSpinFinish;
}
