namespace Vellaro.Match3.Views;

/// <summary>"Leave the game?"</summary>
public class QuitView : MonoBase
{
    [Field] private Button? _quitBtn, _closeBtn, _noBtn;

    public override void Init()
    {
        UIExpView.OnClick(_quitBtn, () =>
        {
            VLDebug.Log("退出");
            App.Quit();
        });
        UIExpView.OnClick(_closeBtn, Close);
        UIExpView.OnClick(_noBtn, Close);
        Open();
    }

    public override void Close() => EngineObject.Destroy(Object);
}

/// <summary>Asks whether the game may report usage data. Players who disagree have to leave.</summary>
public class PrivacyPolicy : Component
{
    public Action? OnPrivacyAgreed;

    public void OnClickAgree()
    {
        Consent.IsGiven = true;
        var agreed = OnPrivacyAgreed;
        OnPrivacyAgreed = null;
        agreed?.Invoke();
        EngineObject.Destroy(Object);
        SignalBus.OnLogOstrun?.Invoke("CS_PrivacyPolicy_Agree", 8, 0, 0, "success", "", false, false);
    }

    public void OnClickDisagree()
    {
        SignalBus.OnLogOstrun?.Invoke("CS_PrivacyPolicy_Disagree", 8, 1, 0, "", "disagree Privacy Policy", false, false);
        TansyTools.Instance.QuitGame();
    }
}

/// <summary>The game's age rating.</summary>
public class AgeTipsView : Component
{
    public void OnClickClose() => EngineObject.Destroy(Object);
}

/// <summary>Explains how to earn trophies.</summary>
public class UIExpView : MonoBase
{
    private const float SecondsToLeave = 0.3f;

    [Field] private Button? _closeButton, _bgCloseButton;
    [Field] private Animator? InfoAnimator;

    public override void Init()
    {
        base.Init();
        OnClick(_closeButton, Close);
        OnClick(_bgCloseButton, Close);
    }

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke("AL_switch");
        base.Open();
        Trigger("in");
    }

    public override void Close()
    {
        Trigger("out");
        OnRemovePopupOpenedRecord();
        TansyTools.Instance.DOLateExec(SecondsToLeave, () => EngineObject.Destroy(Object));
    }

    /// <summary>Called from the animation.</summary>
    public void OutAnimFinish() => Object.SetActive(false);

    internal static void OnClick(Button? button, Action action)
    {
        if (button.Alive())
            button.Clicked += () =>
            {
                SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
                action();
            };
    }

    private void Trigger(string way)
    {
        InfoAnimator.OrNone()?.SetTrigger(way);
        InfoAnimator.OrNone()?.SetTrigger("set");
    }
}
