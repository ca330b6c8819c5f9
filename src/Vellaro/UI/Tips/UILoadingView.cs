using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A cover with a spinner during a call, or a short text for as long as it takes to read.</summary>
public class UILoadingView : MonoBase
{
    private const float DegreesPerSecond = -100f;
    private const float ByLength = 3f;

    /// <summary>The most recently initialised instance.</summary>
    public static UILoadingView? instance;

    [Field] private SceneObject? LoadingBGImg;
    [Field] private Image? LoadingImg;
    [Field] private SceneObject? PrompImg;
    [Field] private Label? Prompttext;
    [Field] private UITipsView? Tips;
    [Field] private Button? _tipCloseBtn;
    [Field] private UIRect? _layoutImg;

    private Routine? IEwaitloading;
    private Routine? _prompt;
    private bool _isWaiting;

    public override void Init()
    {
        Tips.OrNone()?.Init();
        instance = this;
        if (_tipCloseBtn.Alive())
            _tipCloseBtn.Clicked += Close;
        Close();
    }

    public void OpenWait()
    {
        Show(isWaiting: true);
        IEwaitloading = StartRoutine(Spin());
    }

    public void CloseWait()
    {
        LoadingBGImg.OrNone()?.SetActive(false);
        LoadingImg.OrNone()?.Object.SetActive(false);
        Close();
    }

    /// <summary>By default the delay depends on the length of the text.</summary>
    public void OpenPromp(string proText, float delay = ByLength)
    {
        Show(isWaiting: false);
        _prompt = StartRoutine(Prompt(proText, delay == ByLength ? GetDelayTime(proText) : delay));
    }

    /// <summary>Seconds needed to read the text: at least 3; wide characters count twice.</summary>
    public int GetDelayTime(string proText) =>
        Math.Max(3, proText.EnumerateRunes().Sum(r => r.Value == ' ' ? 0 : r.Utf8SequenceLength > 2 ? 2 : 1) / 8);

    public override void Close()
    {
        StopAll();
        base.Close();
    }

    /// <summary>The back key closes a text, but cannot interrupt a request.</summary>
    public override bool MobileBackDismiss()
    {
        if (!_isWaiting)
            Close();
        return !_isWaiting;
    }

    public override void LetGo()
    {
        if (_isWaiting)
            CloseWait();
    }

    private void Show(bool isWaiting)
    {
        StopAll();
        _isWaiting = isWaiting;
        PrompImg.OrNone()?.SetActive(false);
        LoadingBGImg.OrNone()?.SetActive(isWaiting);
        LoadingImg.OrNone()?.Object.SetActive(isWaiting);
        Open();
        ListenToBackKey();
    }

    /// <summary>Routines started by an earlier opening must not close this one.</summary>
    private void StopAll()
    {
        IEwaitloading?.Stop();
        _prompt?.Stop();
    }

    private IEnumerator Spin()
    {
        if (!LoadingImg.Alive())
            yield break;
        while (LoadingImg.Alive())
        {
            LoadingImg.Transform.LocalEuler += new Vector3(0f, 0f, DegreesPerSecond * Time.Delta);
            yield return null;
        }
        CloseWait();
    }

    private IEnumerator Prompt(string text, float seconds)
    {
        if (Prompttext.Alive())
            Prompttext.Text = text;
        PrompImg.OrNone()?.SetActive(true);
        Layout.RebuildNow(_layoutImg.OrNone());
        yield return Wait.Seconds(seconds);
        PrompImg.OrNone()?.SetActive(false);
        if (Prompttext.Alive())
            Prompttext.Text = "";
        Close();
    }
}
