/*
 * Turns the nodes of the battle's state graph into task objects. Create finds a class by its
 * simple name among the concrete ActionTask classes of this assembly, makes an instance and gives
 * scripted tasks the path of their script. Most of the states are empty because only their names
 * matter here, so renaming one breaks the lookup for nodes that use the old name.
 */
using System.Collections;
using Vellaro.Match3.StateMachine;

namespace Vellaro.Match3;

// The states of a battle. Scripts do the work; the classes exist so that the graph and the scripts can name them.

public class BattleEndState : LuaActionTask;
public class BoxingAnimState : LuaActionTask;
public class CheckInputState : LuaActionTask;
public class CheckMatchAvailableState : LuaActionTask;
public class CheckMatchState : LuaActionTask;
public class CheckRoundState : LuaActionTask;
public class CheckSoloGoalState : LuaActionTask;
public class DropCheckMatchState : LuaActionTask;
public class DropNoneMatchedState : LuaActionTask;
public class DropState : LuaActionTask;
public class ExecMatchState : LuaActionTask;
public class ExecSpecialState : LuaActionTask;
public class GenerateBoardState : LuaActionTask;
public class InitDropState : LuaActionTask;
public class InitState : LuaActionTask;
public class MergeSpecialState : LuaActionTask;
public class NextRoundState : LuaActionTask;
public class NextTurnState : LuaActionTask;
public class NoneMatchedState : LuaActionTask;
public class PerksState : LuaActionTask;
public class PlayerEnterState : LuaActionTask;
public class PreStartState : LuaActionTask;
public class RobotImmediateResultState : LuaActionTask;
public class RoundStartState : LuaActionTask;
public class ShuffleState : LuaActionTask;
public class SkillState : LuaActionTask;
public class SurrenderEndState : LuaActionTask;
public class TurnStartState : LuaActionTask;

public class PreMatchState : LuaActionTask
{
    /// <summary>Works out what a match will set off before it happens.</summary>
    public void CallCellPresenterIECheckSpecial(
        CellPresenter cellPresenter, List<ItemView> items, List<CellView> explodeCells, Action<List<CellView>>? onComplete)
    {
        Routines.Start(Check(), cellPresenter.Object);

        IEnumerator Check()
        {
            List<CellView> reached = [];
            // The result is only stored here, so onComplete runs after the check has ended
            // completely, and may be null.
            yield return cellPresenter.IECheckSpecial(items, explodeCells, cells => reached = cells);
            onComplete?.Invoke(reached);
        }
    }
}

/// <summary>Only moves on to the next state.</summary>
public class MatchedState : ActionTask
{
    /// <summary>
    /// The cast throws if the agent is anything but a Match3Controller.
    /// </summary>
    protected override void OnExecute() => ((Match3Controller)Agent).SendEvent("Next");
}

internal static class BattleStates
{
    /// <summary>
    /// Built once, on first use. Two concrete tasks with the same simple name, even in different
    /// namespaces, would make ToDictionary throw. Abstract classes are left out because they can't
    /// be instantiated.
    /// </summary>
    private static readonly Dictionary<string, Type> Classes = typeof(BattleStates).Assembly.GetTypes()
        .Where(t => t.IsSubclassOf(typeof(ActionTask)) && !t.IsAbstract).ToDictionary(t => t.Name);

    public static ActionTask? Create(StateNode node)
    {
        // A node without a class uses its own name: one called DropState gets a DropState. Unknown
        // names give null, which the caller has to handle.
        if (!Classes.TryGetValue(node.Class == "" ? node.Name : node.Class, out var type))
            return null;
        // Needs a public constructor without parameters.
        var task = (ActionTask)Activator.CreateInstance(type)!;
        if (task is LuaActionTask scripted)
            scripted.Binder.scriptPath = node.Script;
        return task;
    }
}
