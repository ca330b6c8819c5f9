namespace Vellaro.Match3.StateMachine;

/// <summary>The states of a machine and the events that lead from one to another, as stored in the content.</summary>
public class StateGraph
{
    public string Start = "";
    public List<StateNode> States = [];

    /// <summary>Transitions for events that a state has none of its own for.</summary>
    public Dictionary<string, string> Anywhere = [];

    public static StateGraph Read(string text)
    {
        var graph = Json.Read<StateGraph>(text) ?? throw new FormatException("the state graph is empty");
        graph.Check();
        return graph;
    }

    public StateNode? Find(string? name) => States.Find(s => s.Name == name);

    /// <summary>Every transition needs a valid target: mistakes show up when the battle loads, not in the middle of a turn.</summary>
    private void Check()
    {
        if (Find(Start) == null)
            throw new FormatException($"the state graph starts with '{Start}', which it does not have");
        foreach (var node in States)
        {
            if (States.Find(s => s.Name == node.Name) != node)
                throw new FormatException($"the state graph has two states named {node.Name}");
            foreach (var (name, target) in node.On)
                CheckTarget($"{node.Name} answers {name}", target);
            if (node.Then != "")
                CheckTarget($"{node.Name} ends", node.Then);
        }
        foreach (var (name, target) in Anywhere)
            CheckTarget($"every state answers {name}", target);
    }

    private void CheckTarget(string what, string target)
    {
        if (Find(target) == null)
            throw new FormatException($"{what} with '{target}', which is no state");
    }
}

public class StateNode
{
    public string Name = "";

    /// <summary>Class name of the action that runs in this state.</summary>
    public string Class = "";

    /// <summary>The module of a scripted action.</summary>
    public string Script = "";
    public Dictionary<string, string> On = [];

    /// <summary>The next state when the action ends by itself.</summary>
    public string Then = "";

    /// <summary>Events from `Anywhere` have no effect in this state.</summary>
    public bool IsEnd;
}
