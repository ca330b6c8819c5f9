using System.Collections;
using Vellaro.Tools;

namespace Vellaro.Tests;

public sealed class TimerTests : IDisposable
{
    private readonly List<string> _calls = [];
    private readonly VLTimer _timer = VLTimer.CreateInstance();
    private readonly SceneObject _object = new("timers");

    public void Dispose()
    {
        Time.Scale = 1f;
        EngineObject.DestroyNow(_timer.Object);
        EngineObject.DestroyNow(_object);
    }

    private Action Call(string name) => () => _calls.Add($"{name}{Time.GameStep - _start}");
    private readonly long _start = Time.GameStep;

    [Fact]
    public void Timers_fire_on_time_and_a_new_timer_replaces_one_of_the_same_name()
    {
        _timer.StartEndTimer("a", 0.5f, Call("old"));
        _timer.StartEndTimer("a", 1f, Call("once"));
        _timer.StartTickTimer("t", 0.5f, Call("tick"), true, 2);
        _timer.StartTickTimer("shortened", 0.5f, Call("s"), false, 10, 0.8f);
        _timer.StartEndTimer("bad", 0.1f, () => throw new InvalidOperationException("a callback that fails"));
        GameLoop.Steps(180);
        Assert.Equal("tick0 tick30 s30 once60 tick60", string.Join(' ', _calls));
        Assert.Empty(_timer.VLTimerDatas);
    }

    [Fact]
    public void A_callback_can_cancel_its_timer_and_timers_follow_the_time_scale()
    {
        _timer.StartTickTimer("t", 0.1f, () =>
        {
            _calls.Add("t");
            _timer.CancelTimer("t");
        });
        Time.Scale = 0f;
        GameLoop.Steps(60);
        Assert.Empty(_calls);
        Time.Scale = 1f;
        GameLoop.Steps(60);
        Assert.Equal(["t"], _calls);
    }

    [Fact]
    public void Destroying_an_old_timer_host_keeps_the_new_ones_timers()
    {
        VLTimer.DestroyInstance();
        var second = VLTimer.CreateInstance();
        second.StartEndTimer("a", 0.1f, Call("a"));
        EngineObject.DestroyNow(_timer.Object);
        GameLoop.Steps(10);
        Assert.Equal(["a6"], _calls);
        EngineObject.DestroyNow(second.Object);
    }

    [Fact]
    public void A_task_is_done_after_its_last_step_unless_it_was_cancelled()
    {
        var helper = _object.AddComponent<CoroutineHelper>();
        IEnumerator Step(int task, int steps, bool reports = true)
        {
            for (var i = 0; i < steps; i++)
                yield return null;
            _calls.Add("step" + steps);
            if (reports)
                helper.FinishTaskStep(task);
        }
        var done = helper.CreateCoroutineTask(Call("done"));
        helper.AddTaskStep(done, t => Step(t, 3));
        helper.AddTaskStep(done, t => Step(t, 1));
        var cancelled = helper.CreateCoroutineTask(Call("never"));
        helper.AddTaskStep(cancelled, t => Step(t, 0));
        Assert.Equal(done + 1, cancelled);
        var stopped = helper.CreateCoroutineTask(Call("never"));
        helper.AddTaskStep(stopped, t => Step(t, 5));
        helper.AddTaskStep(stopped, t => Step(t, 6));
        helper.FinishTaskStep(stopped);
        helper.StopTaskStep(stopped);
        var single = Step(0, 7, false);
        helper.StartExec(single);
        helper.StopExec(single);
        GameLoop.Steps(10);
        Assert.Equal("step0 never0 step1 step3 done3", string.Join(' ', _calls));
    }

    [Fact]
    public async Task Work_of_other_threads_runs_in_the_next_step_and_in_order()
    {
        var dispatcher = _object.AddComponent<OrrinMainThreadDispatcher>();
        var spare = new SceneObject("spare").AddComponent<OrrinMainThreadDispatcher>();
        GameLoop.Step();
        Assert.False(spare.Alive());
        Assert.Same(dispatcher, OrrinMainThreadDispatcher.Instance);

        Task<bool>? failing = null;
        await Task.Run(() =>
        {
            dispatcher.Enqueue(() =>
            {
                _calls.Add("first");
                dispatcher.Enqueue(() => _calls.Add("queued meanwhile"));
            });
            failing = dispatcher.EnqueueAsync(() => throw new InvalidOperationException("bad"));
            dispatcher.Enqueue(() => _calls.Add("last"));
        });
        Assert.Empty(_calls);
        GameLoop.Step();
        Assert.Equal(["first", "last", "queued meanwhile"], _calls);
        Assert.Equal("bad", failing!.Exception!.InnerException!.Message);
    }
}
