using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tools;

namespace Vellaro.Tests.UI;

public sealed class TicketTests : IDisposable
{
    private readonly SceneObject _root = new("window", ui: true);

    public void Dispose()
    {
        HttpService.Instance.Ver2ActivityInfos = null;
        EngineObject.DestroyNow(_root);
    }

    private T Part<T>(string name) where T : Component, new() => new SceneObject(name, _root.Transform, ui: true).AddComponent<T>();

    private static void Run(ActivityType type, long endsIn, long showTime = 0) => HttpService.Instance.Ver2ActivityInfos = new()
    {
        items = [new() { activityId = type, endTime = TansyTools.Instance.GetTimeStamp(false) + endsIn, showTime = showTime }],
    };

    [Theory]
    [InlineData(60_000, 0, false, true)]
    [InlineData(-60_000, 90_000, true, true)]
    [InlineData(-60_000, 30_000, true, false)]
    public void An_event_that_has_ended_stays_on_show_for_a_while(long endsIn, long showTime, bool isClosed, bool isShown)
    {
        Run(ActivityType.RichMan, endsIn, showTime);
        var events = Ver2ActivityManager.Instance;
        Assert.Equal((isClosed, isShown), (events.IsActivityClosed(17), events.IsActivityShowTime(17)));
        Assert.Equal((true, false, 0), (events.IsActivityClosed(21), events.IsActivityShowTime(21), events.GetActEntTime(21)));
    }

    /// <summary>Each ticket is a copy below the jar; a second press does nothing while they fly.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(4, 4)]
    [InlineData(25, 10)]
    public void The_jar_can_be_handed_in_once_after_its_event(int tickets, int flying)
    {
        TestContent.OpenTexts();
        var jar = _root.AddComponent<UIRichManView>();
        (jar._ticket, jar._endTime, jar._chechBtn) = (Part<Label>("count"), Part<Label>("time"), Part<Button>("claim"));
        (jar._ticketAnimation, jar._endTransform) = (Part<ClipPlayer>("jar"), Part<Image>("box").Transform);
        jar._prizePropObj = Part<Image>("ticket").Object;
        jar.SetTickets(tickets);
        Run(ActivityType.RichMan, 500);
        jar.StartTiming();
        Assert.False(jar._chechBtn.Interactable);
        Run(ActivityType.RichMan, -1);
        GameLoop.Steps(70);
        Assert.True(jar._chechBtn.Interactable);
        Assert.Equal("Over", jar._endTime.Text);
        jar._chechBtn.Click();
        Assert.Equal((false, flying), (jar._chechBtn.Interactable, jar._perksObjs.Count));
    }

    [Theory]
    [InlineData(0, 60, 1, false, 0, true)]
    [InlineData(0, 10, 1, false, 3, false)]
    [InlineData(1, 80, 1, false, 1, false)]
    [InlineData(1, 1, 20016, true, 0, true)]
    [InlineData(1, 7, 999, false, 3, false)]
    public void A_drawn_prize_is_shown_with_the_rarity_from_its_table(int draw, int count, int id, bool hasBox, int rank, bool shines)
    {
        var view = _root.AddComponent<UILotteryTicketView>();
        view._uiParticalFx = new SceneObject("fx", _root.Transform, active: false);
        view.SelectRedeem = draw;
        view.richManData = new()
        {
            minRewards = [new() { id = 1, count = 60, type = 3 }, new() { id = 1, count = 10 }],
            maxRewards = [new() { id = 20016, count = 1, type = 3 }, new() { id = 1, count = 80, type = 2 }],
        };
        Assert.Equal(rank, view.FindRewardRank(new() { hasBox = hasBox, productList = [new() { id = id, count = count }] }));
        Assert.Equal(shines, view._uiParticalFx.ActiveSelf);
        Assert.Equal(3, view.FindRewardRank(new() { productList = [] }));
    }
}
