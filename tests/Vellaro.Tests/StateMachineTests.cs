using Vellaro.Match3.StateMachine;

namespace Vellaro.Tests;

public class StateMachineTests
{
    private const string Graph = """
        {"Start":"A","States":[
            {"Name":"A","On":{"Next":"B","Loop":"A"},"Then":"C"},
            {"Name":"B","On":{"Next":"C"}},
            {"Name":"C","IsEnd":true}],
         "Anywhere":{"Quit":"C"}}
        """;

    private readonly List<string> _log = [];
    private readonly StateMachineOwner _machine;
    private readonly Dictionary<string, Action> _onEntry = [];

    public StateMachineTests()
    {
        _machine = new SceneObject("machine").AddComponent<StateMachineOwner>();
        _machine.GraphText = new TextAsset("graph", System.Text.Encoding.UTF8.GetBytes(Graph));
        _machine.CreateTask = node => new Noted(_log, _onEntry.GetValueOrDefault(node.Name));
    }

    [Fact]
    public void Events_sent_by_a_state_wait_until_its_callback_has_ended()
    {
        _onEntry["B"] = () =>
        {
            _machine.SendEvent("Next");
            _log.Add("still " + _machine.CurStateName);
        };
        _machine.StartBehaviour();
        _machine.SendEvent("Unknown");
        _machine.SendEvent("Next");
        Assert.Equal("C", _machine.CurStateName);
        Assert.Equal("B", _machine.PreStateName);
        Assert.Equal(["+A", "-A", "+B", "still B", "-B", "+C"], _log);
    }

    [Fact]
    public void Events_sent_during_a_pause_are_handled_afterwards()
    {
        _machine.StartBehaviour();
        _machine.PauseBehaviour();
        _machine.SendEvent("Quit");
        GameLoop.Steps(3);
        Assert.Equal(["+A", "paused"], _log);
        _machine.StartBehaviour();
        _machine.SendEvent("Quit");
        Assert.Equal(["+A", "paused", "-A", "+C"], _log);
    }

    [Fact]
    public void Ending_an_action_follows_its_own_transition()
    {
        _onEntry["A"] = () => _machine.EndAction(true);
        _machine.StartBehaviour();
        Assert.Equal("C", _machine.CurStateName);
    }

    [Fact]
    public void An_endless_loop_of_transitions_is_stopped()
    {
        _onEntry["A"] = () => _machine.SendEvent("Loop");
        _machine.StartBehaviour();
        Assert.Equal("A", _machine.CurStateName);
    }

    [Fact]
    public void A_transition_to_an_unknown_state_is_reported()
    {
        var e = Assert.Throws<FormatException>(() => StateGraph.Read("""{"Start":"A","States":[{"Name":"A","On":{"Next":"X"}}]}"""));
        Assert.Contains("A answers Next with 'X'", e.Message);
    }

    private sealed class Noted(List<string> log, Action? onEntry) : ActionTask
    {
        protected override void OnExecute()
        {
            log.Add("+" + Node.Name);
            onEntry?.Invoke();
        }

        protected override void OnStop() => log.Add("-" + Node.Name);
        protected override void OnPause() => log.Add("paused");
    }
}
