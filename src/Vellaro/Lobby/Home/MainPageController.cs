namespace Vellaro.Match3;

/// <summary>The lobby's root, where its scripts find the objects of the scene.</summary>
[NoHotfix]
public class MainPageController : SceneSingleton<MainPageController>
{
    [Field] public UIRect? CanvasRtsfm;
    [Field] public UIHomePagePresenter? HomePagePresenter;
    [Field] public UIShopPagePresenter? ShopPagePresenter;
    [Field] public UIBooksPagePresenter? uIBooksPagePresenter;
    [Field] public UITeamPagePresenter? TeamPagePresenter;
    [Field] public UICardSelectPresenter? CardSelectPresenter;
    [Field] public MonoBase? HomeUserView;
    [Field] public UILoadingView? UILoadingView;
    [Field] public MonoBase? uIMainPageCrownFly;
    [Field] public MonoBase? uIHomeBottomView;
    [Field] public MonoBase? uiRewardDistribution;
    [Field] public SceneObject? MainUI;
    [Field] public SceneObject? BottomUI;
    [Field] public Transform? MainPageTsfm;
    [Field] private SceneObject? _engryMask;
    [Field] public UIFriendMatchView? uIFriendMatchView;
    [Field] public Transform? CanvasOrder5Tsfm;

    /// <summary>The queue of popups, once the lobby has opened.</summary>
    public PopupWindowManager? WindowManager;

    /// <summary>What the back key does; scripts set it.</summary>
    public Action? OnBackCheckAction;

    public Transform? GetMainUICanvas() => CanvasRtsfm;

    protected override void OnUpdate()
    {
        if (BackKey.IsPressed)
            OnBackCheckAction?.Invoke();
    }

    protected override void OnDestroyed()
    {
        OnBackCheckAction = null;
        base.OnDestroyed();
    }
}
