using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Utilities;
using Vellaro.Tools;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>Presses, taps and swaps anything at any moment. Set MONKEYS to run more of them.</summary>
public sealed class MonkeyTests : IDisposable
{
    private const int LongestStandstill = 50;
    private const int DeedsKept = 60;

    private readonly List<string> _errors = [];
    private readonly Queue<string> _deeds = [];
    private Random _random = null!;
    private BattleScreen? _screen;

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, int.Parse(Environment.GetEnvironmentVariable("MONKEYS") ?? "3"))];

    private static List<CellView> Cells => Controller.LevelPresenter.GridPresenter.ExistingCells;

    public void Dispose()
    {
        Log.Received -= Listen;
        // The monkeys find the settings too.
        (VLVibration.IsActive, AudioManager.Instance.MusicSoundEnable, AudioManager.Instance.EffectSoundEnable) = (true, true, true);
        _screen?.Dispose();
    }

    [Theory]
    [MemberData(nameof(Seeds))]
    public void A_battle_reaches_its_end_under_random_input(int seed)
    {
        (_random, _screen) = (new Random(seed), new BattleScreen(seed));
        Log.Received += Listen;
        var (since, last) = (Time.Now, ("", true));
        while (!Find("result").ActiveSelf && _errors.Count == 0)
        {
            GameLoop.Steps(_random.Next(1, 50));
            if (last != (State, Net.IsSelfTurn()))
                (since, last) = (Time.Now, (State, Net.IsSelfTurn()));
            if (Time.Now - since > LongestStandstill)
                Report("the battle stands still");
            if (State == "CheckInputState" && Cells.Exists(c => c.MatchItem == null))
                Report("there is a hole in the board");
            Act();
        }
        Assert.Empty(_errors);
        Assert.Equal((BattleInfo.UserInfo!.Score.ToString(), BattleInfo.OpInfo!.Score.ToString()), (TextOf("user/blue/score"), TextOf("other/red/score")));
    }

    private void Act()
    {
        var cell = Cells[_random.Next(Cells.Count)];
        switch (_random.Next(10))
        {
            case < 3:
                // Giving up would end the battle too soon.
                var buttons = Hud.Object.GetComponentsInChildren<Button>(false).Where(b => b.Name != "leave").ToArray();
                var button = buttons[_random.Next(buttons.Length)];
                Note($"press {button.Transform.Parent!.Name}/{button.Name}");
                button.Click();
                break;
            case < 5:
                Note($"tap {cell.X},{cell.Y}");
                Tap(cell.Position);
                break;
            case < 8 when Net.IsSelfTurn() && InputManager.Instance!.IsInputAvailable && DetectUtil.DetectPossibleSwaps() is { Count: > 0 } swaps:
                var swap = swaps[_random.Next(swaps.Count)];
                Note($"swap {swap.MovedCell!.X},{swap.MovedCell.Y} {swap.NativeCell!.X},{swap.NativeCell.Y}");
                Drag(swap.MovedCell.Position, swap.NativeCell.Position);
                break;
            case 8 when _random.Next(4) == 0:
                Note("full energy");
                BattleInfo.UserInfo!.Energy = BattleInfo.UserInfo.MaxEnergy;
                Hud.UserView.UpdateEnergy(BattleInfo.UserInfo.Energy);
                break;
        }
    }

    private void Listen(string text, string stack, LogKind kind)
    {
        if (kind >= LogKind.Error)
            Report(text);
    }

    private void Report(string what) => _errors.Add($"{what} in {State}, after\n{string.Join('\n', _deeds)}");

    private void Note(string deed)
    {
        _deeds.Enqueue($"{State}: {deed}");
        if (_deeds.Count > DeedsKept)
            _deeds.Dequeue();
    }
}
