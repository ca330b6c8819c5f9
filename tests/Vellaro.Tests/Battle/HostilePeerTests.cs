using Vellaro.Match3.Datas;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

public sealed class HostilePeerTests : IDisposable
{
    private readonly BattleScreen _screen = new();
    private readonly List<string> _errors = [];

    public HostilePeerTests() => Log.Received += Hear;

    public void Dispose()
    {
        Log.Received -= Hear;
        _screen.Dispose();
    }

    private void Hear(string text, string stack, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            _errors.Add(text);
    }

    /// The battle goes on as if nothing had been received.
    [Theory]
    [InlineData(2, 99, -1, 3, int.MinValue)]
    [InlineData(3, int.MaxValue, 2, 0, 0)]
    [InlineData(4, 999, 0, 0, 0)]
    [InlineData(4, 201, 77, 0, 0)]
    [InlineData(4, 0, -5, 0, 0)]
    [InlineData(5, 999, 3, 0, 0)]
    [InlineData(6, 12345, 0, 0, 0)]
    [InlineData(7, 0, 0, 0, 0)]
    [InlineData(8, 123456, 0, 0, 0)]
    [InlineData(8, -1, 0, 0, 0)]
    [InlineData(77, 1, 2, 3, 4)]
    public void Nonsense_from_the_other_device_changes_nothing(int code, int a, int b, int c, int d)
    {
        Controller.LevelPresenter.IsTimeup = true;
        Assert.True(GameLoop.StepUntil(() => BattleInfo.GenInfo.SidePlayer == BattleInfo.OpInfo.UserId && State == "CheckInputState", 30), State);
        _errors.Clear();
        Net.HandlePreCustomData(code, a, b, c, d);
        Assert.True(GameLoop.StepUntil(() => BattleInfo.GenInfo.SidePlayer != BattleInfo.OpInfo.UserId && State == "CheckInputState", 90),
            State + string.Join('\n', _errors));
        Assert.Empty(_errors);
    }
}
