using System.Reflection;
using Vellaro.Match3;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Services;
using Pointer = Orrin.Pointer;

namespace Vellaro.Tests.Battle;

/// <summary>The battle's own scene with its scripts and templates, against the computer, at the player's first move or in another
/// state.</summary>
public sealed class BattleScreen : IDisposable
{
    private readonly ShownBattle _battle;

    /// <summary>Each number gives a different board. `cast` holds the options that `Game/Battle/Practice` reads.</summary>
    public BattleScreen(int board = 7, string cast = "", string script = "", string state = "CheckInputState")
    {
        TestContent.Open();
        _battle = new ShownBattle(board, cast, script, state);
        // The clock's bar fills before it runs.
        Pass(0.5);
    }

    public static Match3Controller Controller => Match3Controller.Instance!;
    public static UIBattlePresenter Hud => Controller.UIBattlePresenter!;
    public static NetService Net => NetService.Instance;
    public static string State => Match3Controller.Instance?.FsmOwner.CurStateName ?? "";

    public static T Part<T>() where T : Component => Hud.Object.GetComponentInChildren<T>(true)!;
    public static SceneObject Find(string path) => Hud.Object.Find(path)!;
    public static string TextOf(string path) => Find(path).GetComponent<Label>()!.Text;

    public static void Pass(double seconds) => GameLoop.Steps(Time.ToSteps(seconds));

    /// <summary>Taps a point on the screen with the pointer.</summary>
    public static void Tap(Vector2 at)
    {
        foreach (var isDown in (bool[])[false, true, false])
        {
            Pointer.Feed(at, isDown);
            GameLoop.Step();
        }
        Pointer.Feed(at, false);
    }

    public static void Tap(Vector3 place) => Tap(Camera.Main!.WorldToScreen(place));

    public static void Drag(Vector3 from, Vector3 to)
    {
        for (var way = 0f; way <= 1f; way += 0.25f)
        {
            Pointer.Feed(Camera.Main!.WorldToScreen(Vector3.Lerp(from, to, way)), true);
            GameLoop.Step();
        }
        Pointer.Feed(Pointer.Position, false);
        GameLoop.Step();
        Pointer.Feed(Pointer.Position, false);
    }

    public static T Field<T>(object of, string name)
    {
        for (var type = of.GetType(); type != null; type = type.BaseType)
            if (type.GetField(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public) is { } field)
                return (T)field.GetValue(of)!;
        throw new MissingFieldException(of.GetType().Name, name);
    }

    public void Dispose() => _battle.Dispose();
}
