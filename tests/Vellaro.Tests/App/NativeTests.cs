using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Tools;
using Vellaro.Tools.Native;

namespace Vellaro.Tests.App;

/// <summary>Messages from the device to the game.</summary>
public sealed class NativeTests : IDisposable
{
    private readonly SceneObject _object = new("receiver");
    private readonly NativeReceiver _receiver;
    private readonly List<string> _heard = [];

    public NativeTests() => _receiver = _object.AddComponent<NativeReceiver>();

    public void Dispose()
    {
        (SignalBus.OstrunOnAdComplete, SignalBus.OnReportEvent) = (null, null);
        EngineObject.DestroyNow(_object);
        foreach (var o in NativeFactory.NativeGameObjects.Values.Append(NativeFactory.NativeDefaultGameObject))
            EngineObject.DestroyNow(o);
        NativeFactory.NativeGameObjects.Clear();
    }

    [Fact]
    public void Tokens_and_device_ids_reach_listeners_but_not_the_log()
    {
        NativeReceiver.OnRecvKorvathLoginResult += _heard.Add;
        NativeReceiver.OnRecvIMEI += _heard.Add;
        var lines = new List<string>();
        VLDebug.Init(VLLogLevel.Verbose);
        void Note(string text, string stack, LogKind kind) => lines.Add(text);
        Log.Received += Note;
        try
        {
            _receiver.RecvKorvathLoginResult("""{"uid":"7","token":"hush-hush"}""");
            _receiver.RecvIMEI("358240051111110");
        }
        finally
        {
            Log.Received -= Note;
            NativeReceiver.OnRecvKorvathLoginResult -= _heard.Add;
            NativeReceiver.OnRecvIMEI -= _heard.Add;
        }
        Assert.Equal(["""{"uid":"7","token":"hush-hush"}""", "358240051111110"], _heard);
        Assert.Equal(2, lines.Count);
        Assert.DoesNotContain(lines, line => line.Contains("hush") || line.Contains("1111110"));
    }

    [Fact]
    public void Native_video_and_privacy_messages_raise_their_signals()
    {
        SignalBus.OstrunOnAdComplete = (isComplete, isFailed) => _heard.Add($"{isComplete} {isFailed}");
        SignalBus.OnReportEvent = _heard.Add;
        _receiver.RecvOnRewardError("");
        _receiver.RecvOpenOstrunAdPrivacy("a b&ü");
        Assert.Equal(["False True", "a%20b%26%C3%BC"], _heard);
    }

    [Fact]
    public void The_default_receiver_passes_on_named_events_and_ignores_others()
    {
        var receiver = NativeTools.AddDefaultNativeReceiver();
        Assert.Same(receiver, NativeTools.AddDefaultNativeReceiver());
        receiver.ReceiveFromNative("""{"eventName":"a"}""");
        receiver.OnReceiveFromNative = (name, param) => _heard.Add($"{name}={param}");
        receiver.ReceiveFromNative("{a");
        receiver.ReceiveFromNative("""{"eventName":"a","param":"b"}""");
        Assert.Equal(["a=b"], _heard);
    }

    [Fact]
    public void A_native_receiver_is_created_once_for_each_name()
    {
        var name = nameof(NativeDefaultReceiverGameObject);
        Assert.Null(NativeFactory.GetComponent(""));
        Assert.Null(NativeFactory.GetComponent("NoSuchThing"));
        var made = NativeFactory.GetComponent(name);
        Assert.NotNull(made);
        Assert.Equal(name, made.Object.Name);
        Assert.Null(NativeFactory.GetComponent(name));
        Assert.Null(NativeFactory.GetComponent(made.GetType()));
        Assert.Same(made, NativeTools.AddNativeReceiver<NativeDefaultReceiverGameObject>());
    }

    [Theory]
    [InlineData(true, "")]
    [InlineData(false, "https://x.test/\nCome")]
    public void Links_are_shared_through_the_networks_own_app_if_installed(bool isThere, string shared)
    {
        var (device, social) = (NativeTools.NativeToolsImplInstance, VLSDKManager.Social);
        var (phone, kit) = (new Phone(isThere), new FakeSocialKit());
        kit.Replies.Enqueue(new());
        (NativeTools.NativeToolsImplInstance, VLSDKManager.Social) = (phone, kit);
        try
        {
            new ShareLinkManager().ShareLink("https://x.test/", "Title", "Come", () => _heard.Add("done"));
        }
        finally
        {
            (NativeTools.NativeToolsImplInstance, VLSDKManager.Social) = (device, social);
        }
        Assert.Equal((shared, isThere ? 0 : 1), (phone.Shared, kit.Replies.Count));
        Assert.Equal(["done"], _heard);
    }

    private sealed class Phone(bool hasNetwork) : OtherNativeImpl, INativeTools
    {
        public string Shared { get; private set; } = "";
        bool INativeTools.IsAppInstalled(string pkgName) => hasNetwork;
        void INativeTools.ShareTextToMoreApp(string text, string url, Texture? textureData) => Shared = text;
    }

    [Fact]
    public void Queued_popups_open_one_after_the_other()
    {
        var queue = new PopUpManager();
        foreach (var name in new[] { "a", "b", "a", "c", "" })
            queue.AddPopWin(name, () => _heard.Add(name));
        Assert.Equal((1, -1), (queue.GetWinIndex("b"), queue.GetWinIndex("")));
        queue.removePopWin("b");
        queue.removePopWin("never there");
        Assert.Equal(["a"], _heard);
        queue.removePopWin("a");
        queue.removePopWin("c");
        Assert.False(queue.isOpen);
        queue.AddPopWin("b", () => _heard.Add("b"));
        Assert.Equal(["a", "c", "b"], _heard);
    }
}
