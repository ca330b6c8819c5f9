using System.Collections;

namespace Orrin.Tests;

public class TimingTests
{
    private readonly List<string> _calls = [];

    private string Taken => string.Join(" ", _calls);

    [Theory]
    [InlineData(0.2, 12)]
    [InlineData(0.15, 9)]
    [InlineData(0.05, 3)]
    [InlineData(0.0166666, 1)]
    [InlineData(0.0167, 2)]
    [InlineData(0.0, 0)]
    public void A_duration_is_always_the_same_number_of_steps(double seconds, int steps)
    {
        Assert.Equal(steps, Time.ToSteps(seconds));
        var done = -1L;
        var start = Time.GameStep;
        Tween.After(seconds, () => done = Time.GameStep - start);
        GameLoop.Steps(steps + 1);
        Assert.Equal(Math.Max(1, steps), done);
    }

    [Fact]
    public void Finished_and_killed_tweens_release_their_target()
    {
        // Scripts keep tweens in long-lived tables.
        var target = new object();
        var (done, killed) = (Tween.After(0.1, () => { }).SetTarget(target), Tween.After(9, () => { }).SetTarget(target));
        killed.Kill();
        GameLoop.Steps(10);
        Assert.Equal((null, null), (done.Target, killed.Target));
    }

    [Fact]
    public void Calls_due_together_run_in_the_order_in_which_they_were_scheduled()
    {
        IEnumerator Sleep(string name, int before, int steps)
        {
            for (var i = 0; i < before; i++)
                yield return null;
            yield return Wait.ForSteps(steps);
            _calls.Add(name);
        }
        Routines.Start(Sleep("late", 3, 2));
        Routines.Start(Sleep("early", 0, 5));
        Routines.Start(Sleep("middle", 1, 4));
        GameLoop.Steps(5);
        Assert.Equal("early middle late", Taken);
    }

    [Fact]
    public void A_routine_begins_at_once_and_waits_for_inner_ones_conditions_and_time()
    {
        var open = false;
        IEnumerator Inner()
        {
            _calls.Add("inner");
            yield return null;
            _calls.Add("end");
        }
        IEnumerator Outer()
        {
            _calls.Add("begin");
            yield return Inner();
            yield return Wait.Until(() => open);
            _calls.Add("open");
        }
        var routine = Routines.Start(Outer());
        Assert.Equal("begin inner", Taken);
        GameLoop.Steps(3);
        Assert.Equal("begin inner end", Taken);
        open = true;
        GameLoop.Step();
        Assert.Equal("begin inner end open", Taken);
        Assert.True(routine.IsDone);
    }

    [Fact]
    public void Deactivating_an_object_ends_its_routines_and_tweens()
    {
        var owner = new SceneObject("owner");
        IEnumerator Work()
        {
            yield return Wait.Seconds(0.1);
            _calls.Add("routine");
        }
        Routines.Start(Work(), owner);
        Tween.After(0.1, () => _calls.Add("tween")).BindTo(owner);
        Tween.After(0.1, () => _calls.Add("free"));
        owner.SetActive(false);
        GameLoop.Steps(2);
        owner.SetActive(true);
        GameLoop.Steps(10);
        Assert.Equal("free", Taken);
        EngineObject.DestroyNow(owner);
    }

    [Fact]
    public void The_last_update_of_a_tween_carries_exactly_the_end_value()
    {
        var value = 0f;
        var atEnd = 0f;
        Tween.Value(0.1f, 0.7f, 0.5, v => value = v).OnComplete(() => atEnd = value);
        GameLoop.Steps(31);
        Assert.Equal(0.7f, atEnd);
    }

    [Fact]
    public void A_tween_killed_and_replaced_in_its_own_update_does_not_complete()
    {
        Tween? tween = null;
        tween = Tween.Value(1f, 0f, 0.1, v =>
        {
            if (v >= 0.5f)
                return;
            tween!.Kill();
            _calls.Add("killed");
            tween = Tween.After(0.05, () => _calls.Add("second"));
        }).SetEase(Ease.Linear).OnComplete(() => _calls.Add("first"));
        GameLoop.Steps(20);
        Assert.Equal("killed second", Taken);
    }

    [Fact]
    public void A_paused_tween_keeps_its_remaining_time()
    {
        var tween = Tween.After(0.1, () => _calls.Add("done"));
        GameLoop.Steps(4);
        tween.Pause();
        GameLoop.Steps(50);
        tween.Play();
        GameLoop.Step();
        Assert.Equal("", Taken);
        GameLoop.Step();
        Assert.Equal("done", Taken);
    }

    [Fact]
    public void A_sequence_runs_its_parts_on_one_time_line_and_again_in_each_loop()
    {
        var x = 0f;
        Sequence.Create()
            .Append(Tween.Value(0f, 1f, 0.1, v => x = v).OnComplete(() => _calls.Add($"a{x}")))
            .Join(Tween.After(0.05, () => _calls.Add("b")))
            .AppendInterval(0.05)
            .AppendCallback(() => _calls.Add("c"))
            .SetLoops(2)
            .OnComplete(() => _calls.Add("end"));
        GameLoop.Steps(9);
        Assert.Equal("b a1 c", Taken);
        GameLoop.Steps(9);
        Assert.Equal("b a1 c b a1 c end", Taken);
    }

    [Fact]
    public void Tweens_follow_the_time_scale_unless_they_are_unscaled()
    {
        Tween.After(0.1, () => _calls.Add("game"));
        Tween.After(0.1, () => _calls.Add("real")).SetUnscaled();
        Time.Scale = 0f;
        GameLoop.Steps(10);
        Assert.Equal("real", Taken);
        Time.Scale = 0.5f;
        GameLoop.Steps(11);
        Assert.Equal("real", Taken);
        GameLoop.Steps(1);
        Time.Scale = 1f;
        Assert.Equal("real game", Taken);
    }

    [Fact]
    public void Moving_along_a_path_reports_each_point_that_is_reached()
    {
        var o = new SceneObject("walker");
        Vector3[] points = [new(1f, 0f, 0f), new(1f, 1f, 0f), new(0f, 1f, 0f)];
        o.Transform.PathTo(points, 0.5, onPoint: i => _calls.Add($"{i}:{MathF.Round(o.Transform.Position.X)},{MathF.Round(o.Transform.Position.Y)}"));
        GameLoop.Steps(31);
        Assert.Equal("0:1,0 1:1,1 2:0,1", Taken);
        Assert.Equal(points[2], o.Transform.Position);
        EngineObject.DestroyNow(o);
    }

    [Fact]
    public void Tweens_may_be_ended_and_joined_to_sequences_while_tweens_run()
    {
        Tween? own = null;
        own = Tween.Value(0f, 1f, 0.1, v =>
        {
            _calls.Add("set");
            own!.Kill(complete: true);
        }).OnComplete(() => _calls.Add("done"));
        var later = Tween.After(0.05, () => _calls.Add("joined"));
        Tween.After(0, () => Sequence.Create().Append(later));
        GameLoop.Steps(10);
        Assert.Equal("set set done joined", Taken);
    }

    [Fact]
    public void A_routine_that_ends_itself_cleans_up_once()
    {
        var owner = new SceneObject("owner");
        IEnumerator Work()
        {
            try
            {
                owner.SetActive(false);
                _calls.Add("work");
                yield return null;
                _calls.Add("more");
            }
            finally
            {
                _calls.Add("clean");
            }
        }
        Routines.Start(Work(), owner);
        GameLoop.Steps(3);
        Assert.Equal("work clean", Taken);
        EngineObject.DestroyNow(owner);
    }

    [Fact]
    public void A_listener_that_throws_does_not_stop_the_others()
    {
        Action heard = () => throw new InvalidOperationException("on purpose");
        heard += () => _calls.Add("heard");
        Guard.Run(heard);
        Assert.Equal("heard", Taken);
    }
}
