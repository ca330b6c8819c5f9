using System.Collections;

/// <summary>Moves two balls along paths the way pieces fall, to tune the falling speed.</summary>
[NoHotfix]
public class TestSpeed : Component
{
    private static readonly Vector3[] LongWay = [new(-1f, 0f, 0f), new(1f, 1.5f, 0f), new(3f, 0f, 0f)];
    private static readonly Vector3[] ShortWay = [new(0f, -1f, 0f), new(3f, -1f, 0f)];
    private static readonly Vector3[] OtherWay = [new(0f, 2f, 0f), new(-3f, 0f, 0f)];

    [Field] private SceneObject _ball0 = null!;
    [Field] private SceneObject _ball1 = null!;
    public List<DropMover> DropMovers = [];
    [Field] private float _startSpeed;
    [Field] private float _maxSpeed = 100f;
    [Field] private float _gravityG = 30f;

    public void StartMoving()
    {
        Move(_ball0, LongWay, " drop complete");
        Move(_ball1, ShortWay, " drop complete");
    }

    public void ChangeMoving()
    {
        if (DropMovers.Find(mover => mover.Tsfm == _ball0.Transform) is { } mover)
            mover.RefreshMover(_gravityG, mover.CurSpeed, _maxSpeed, Tell(_ball0, " drop change complete"), OtherWay);
        else
            Move(_ball0, OtherWay, " drop change complete");
    }

    public void StopMoving() => DropMovers.RemoveAll(mover => mover.Tsfm == _ball0.Transform || mover.Tsfm == _ball1.Transform);

    protected override void OnStarted()
    {
        (_ball0.Transform.Position, _ball1.Transform.Position) = (new Vector3(-3f, 0f, 0f), new Vector3(-3f, -1f, 0f));
        StartRoutine(IEMove());
    }

    private IEnumerator IEMove()
    {
        while (true)
        {
            foreach (var mover in DropMovers.ToArray())
                if (mover.Advance())
                    DropMovers.Remove(mover);
            yield return null;
        }
    }

    private void Move(SceneObject ball, Vector3[] way, string word) =>
        DropMovers.Add(new DropMover(ball.Transform, _gravityG, _startSpeed, _maxSpeed, Tell(ball, word), way));

    private static Action Tell(SceneObject ball, string word) => () => VLDebug.Log(ball.Name + word);
}
