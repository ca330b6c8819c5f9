namespace Vellaro.Test;

/// <summary>Stands in for an ad network: each ad is a panel with a button for every way it can end. For test scenes and scripts.</summary>
public class ADSimulator : Component
{
    private const string Template = "DebugTools/ADSimulator.prefab";
    private static ADSimulator? _instance;

    [Field] private SceneObject? _mask, _reward, _inter, _banner;
    [Field] private Button? _success, _failure, _close;

    public event Action? OnRewardClose, OnRewardComplete, OnInterClose, OnBannerDisplayed, OnBannerPresented;

    public static ADSimulator Instance =>
        _instance.OrNone() ?? (_instance = Templates.Instantiate(Assets.Load<SceneObject>(Template)!).GetComponent<ADSimulator>()!);

    public bool IsRewardReady(string position) => true;
    public bool IsInterReady(string position) => true;
    public void ShowReward(string position) => Show(_reward);
    public void ShowInter(string position) => Show(_inter);

    public void ShowBanner(string position)
    {
        _banner!.SetActive(true);
        Guard.Run(OnBannerDisplayed);
        Guard.Run(OnBannerPresented);
    }

    public void HideBanner() => _banner!.SetActive(false);

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        EndWith(_success, _reward, () => OnRewardComplete, () => OnRewardClose);
        EndWith(_failure, _reward, () => OnRewardClose);
        EndWith(_close, _inter, () => OnInterClose);
    }

    private void Show(SceneObject? panel)
    {
        _mask!.SetActive(true);
        panel!.SetActive(true);
    }

    private void EndWith(Button? button, SceneObject? panel, params Func<Action?>[] events) => button!.Clicked += () =>
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_Normal_Click);
        panel!.SetActive(false);
        foreach (var raised in events)
            Guard.Run(raised());
        _mask!.SetActive(false);
    };
}
