using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests.Hall;

public sealed class TeamViewTests : IDisposable
{
    private readonly Func<IHttpUtil> _realQueue = HttpService.NewHttpUtil;
    private readonly FakeQueue _queue = new();
    private readonly SceneObject _object = new("window");

    public TeamViewTests()
    {
        HttpService.GetInstance()?.Dispose();
        var lua = TestScripts.Start();
        HttpService.Instance.ResetSingleton();
        HttpService.NewHttpUtil = () => _queue;
        HttpService.Instance.Init();
        lua.Env!.DoString("user = {uid = 'u1', team = {tid = 7, t_level = 2}}");
        HttpService.Instance.LoginResult = lua.Env.Global.Get<LoginRecord>("user");
    }

    public void Dispose()
    {
        SignalBus.OnTeamLeave = null;
        EngineObject.DestroyNow(_object);
        HttpService.NewHttpUtil = _realQueue;
        HttpService.Instance.Dispose();
        LuaEnvManager.DestroyInstance();
    }

    [Fact]
    public void The_player_has_no_team_any_more_when_leaving_is_announced()
    {
        var window = _object.AddComponent<UIJoinOrLeaveTeamView>();
        var (team, heard) = (HttpService.Instance.LoginResult!.team!, new List<long>());
        SignalBus.OnTeamLeave = () => heard.Add(team.tid);
        window.OnLeaveTeam();
        _queue.Last.Fail!(4132, "no");
        Assert.Equal(7, team.tid);
        Assert.Empty(heard);
        window.OnLeaveTeam();
        _queue.Last.Succeed!("""{"code":200}""");
        Assert.Equal([0], heard);
    }

    [Fact]
    public void Players_can_only_ask_their_team_for_cards_of_the_day()
    {
        var window = _object.AddComponent<UITeamHelpChooseCardView>();
        window._cardViews = new RewardItemView?[2];
        // One card more than there are slots.
        var cards = new TeamHelpCardData { cardList = [.. new[] { 101, 102, 103 }.Select(id => new TeamHelpCardItem { id = id, count = 1 })] };
        window.SetData(cards);
        window.AsdCardData = cards;
        window.OnClickCard(3);
        Assert.Empty(_queue.All);
        window.OnClickCard(1);
        Assert.Equal("""{"cardId":102}""", _queue.Last.Body);
    }

    [Fact]
    public void Five_marks_show_how_many_members_have_helped()
    {
        var marks = _object.AddComponent<UITeamHelpCountView>();
        marks._HelpcountImage = [.. Enumerable.Range(0, 5).Select(i => new SceneObject($"{i}", _object.Transform, active: false).AddComponent<Image>())];
        Assert.Equal([true, true, true, true, false, true], Enumerable.Range(0, 6).Select(_ => marks.BeHelp()));
        Assert.All(marks._HelpcountImage, mark => Assert.True(mark.Object.ActiveSelf));
    }
}
