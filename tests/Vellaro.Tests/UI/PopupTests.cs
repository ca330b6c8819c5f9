using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Types;

namespace Vellaro.Tests;

public sealed class PopupTests : IDisposable
{
    private sealed class Stubborn : PopupWindow
    {
        public bool IsStubborn = true;

        public override bool MobileBackDismiss()
        {
            if (!IsStubborn)
                Close();
            return !IsStubborn;
        }
    }

    private readonly MobileTaskManager _back = MobileTaskManager.Instance;
    private readonly List<SceneObject> _made = [];

    public void Dispose()
    {
        _back.Clear();
        _back.SetEnable(true);
        SignalBus.OnLogEvents = null;
        SignalBus.CheckMainUIShow = null;
        _made.ForEach(EngineObject.DestroyNow);
    }

    private Stubborn Open(string name, int layer = 0)
    {
        var popup = new SceneObject(name, ui: true, active: false).AddComponent<Stubborn>();
        popup.Object.AddComponent<Canvas>().SortingOrder = layer;
        _made.Add(popup.Object);
        popup.Open(true);
        popup.AddPopupOpenedRecord();
        return popup;
    }

    [Fact]
    public void The_back_key_closes_the_newest_visible_popup()
    {
        Assert.False(_back.CloseTopViewWrapper());
        var (a, b, hidden) = (Open("a"), Open("b"), Open("hidden"));
        hidden.Object.SetActive(false);
        Assert.True(_back.CloseTopViewWrapper());
        Assert.True(b.Object.ActiveSelf);
        b.IsStubborn = a.IsStubborn = false;
        _back.SetEnable(false);
        var late = Open("late");
        late.IsStubborn = false;
        Assert.True(_back.CloseTopViewWrapper());
        Assert.True(_back.CloseTopViewWrapper());
        _back.SetEnable(true);
        Assert.Equal((true, false), (b.Object.ActiveSelf, late.Object.ActiveSelf));
        Assert.True(_back.CloseTopViewWrapper());
        Assert.Equal((true, false), (a.Object.ActiveSelf, b.Object.ActiveSelf));
        Assert.True(_back.CloseTopViewWrapper());
        Assert.False(a.Object.ActiveSelf);
        Assert.False(_back.CloseTopViewWrapper());
    }

    [Fact]
    public void The_back_key_closes_a_dialog_before_a_newer_window_below_it()
    {
        var (dialog, window) = (Open("dialog", layer: 1), Open("window"));
        dialog.IsStubborn = window.IsStubborn = false;
        Assert.True(_back.CloseTopViewWrapper());
        Assert.Equal((false, true), (dialog.Object.ActiveSelf, window.Object.ActiveSelf));
    }

    [Fact]
    public void A_popup_takes_the_keys_from_the_field_it_covers()
    {
        var field = new SceneObject("field", ui: true).AddComponent<InputField>();
        _made.Add(field.Object);
        field.Focus();
        Open("popup");
        Assert.False(InputField.IsAnyFocused);
    }

    [Fact]
    public void A_popup_destroyed_with_its_scene_can_be_opened_again()
    {
        var first = Open("same");
        Assert.False(_back.AddRecordWrapper(new PopupWrapper.Builder().SetName("same").Build()));
        EngineObject.DestroyNow(first.Object);
        Open("same").IsStubborn = false;
        Assert.True(_back.CloseTopViewWrapper());
        Assert.False(_back.CloseTopViewWrapper());
    }

    [Fact]
    public void Closing_a_popup_logs_how_long_it_was_open_and_continues_the_queue()
    {
        using var clock = new StandingClock("2026-05-01T12:00:00");
        var log = new List<string>();
        SignalBus.OnLogEvents = (name, values) => log.Add($"{name} {values["eventTargetId"]} {values["show_type"]} {values["duration"]}");
        var popup = Open("popup");
        popup.Init(PopupWindowType.Spin, true);
        popup.OnClosed = () => log.Add("closed");
        clock.Move(1.0 / 8);
        popup.Close();
        Assert.Equal(["display Spin 1 0.12", "closed"], log);
        popup.Open();
        Assert.False(popup.Object.ActiveSelf);
    }

    [Fact]
    public void A_close_listener_that_throws_is_called_again()
    {
        var asked = 0;
        var view = new SceneObject("view").AddComponent<LUAMonoBase>();
        _made.Add(view.Object);
        view.SetDismissListener(() =>
        {
            if (++asked == 1)
                throw new InvalidOperationException("a listener that fails");
        });
        view.Close();
        Assert.False(view.Object.ActiveSelf);
        view.OnRemovePopupOpenedRecord();
        view.OnRemovePopupOpenedRecord();
        Assert.Equal(2, asked);
    }

    [Fact]
    public void Views_over_the_main_screen_report_when_they_open_and_close()
    {
        var alive = new List<bool>();
        var view = new SceneObject("view", active: false).AddComponent<LUAMonoBase>();
        (view._hideMainUI, view._hideMainType) = (true, HideType.HideBottom);
        SignalBus.CheckMainUIShow = type => alive.Add(view.IsAlive && type == HideType.HideBottom);
        view.Open();
        view.Close();
        EngineObject.DestroyNow(view.Object);
        Assert.Equal([true, false, false], alive);
    }
}
