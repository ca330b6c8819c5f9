namespace Vellaro.Match3.Views
{
    /// <summary>The versus card shown while searching for an opponent. Its script fills it and makes the icons fly.</summary>
    public class UISearchView : MonoBase
    {
        [Field] public Image? _userIconImg;
        [Field] public Image? _userFlagImg;
        [Field] public Image? _otherIconImg;
        [Field] public Image? _otherFlagImg;
        [Field] public Label? _userNameText;
        [Field] public Label? _userStageIndexText;
        [Field] public Label? _userStageNameText;
        [Field] public Label? _userCupText;
        [Field] public Label? _otherNameText;
        [Field] public Label? _otherStageIndexText;
        [Field] public Label? _otherStageNameText;
        [Field] public Label? _otherCupText;
        [Field] public UIRect? _userIcon;
        [Field] public UIRect? _userIdText;
        [Field] public UIRect? _otherIcon;
        [Field] public UIRect? _otherIdText;
        [Field] public SceneObject? _selfCupView;
        [Field] public SceneObject? _otherCupView;

        public BattleDatas? _battleConfig;
        public Sequence? sequence;

        public override void Init() => CallLua("Init");
        public string? GetStage(int cup) => CallLua<int, string>("GetStage", cup);
        public void FlyIcon(UIRect? selfIconTrans, UIRect? otherIconTrans) => CallLua("FlyIcon", selfIconTrans, otherIconTrans);
    }
}

namespace Vellaro.Match3.Presenters
{
    using Vellaro.Match3.Views;

    /// <summary>Creates the versus card and tells its icons where to fly.</summary>
    public class SearchPresenter : SceneSingleton<SearchPresenter>
    {
        [Field] private Transform? _searchParent;
        [Field] private UIRect? _userIconImage;
        [Field] private UIRect? _otherIconImage;
        [Field] public UIRect? _userIdText;
        [Field] public UIRect? _otherIdText;

        public UISearchView? uISearchView;

        public void CreatSearchView()
        {
            if (BattleResourceLoader.Instance.CreateUI("SearchView", _searchParent)?.GetComponent<UISearchView>() is not { } view)
                return;
            uISearchView = view;
            view.Init();
            view.Open();
        }

        public void FlyIcon() => uISearchView.OrNone()?.FlyIcon(_userIconImage, _otherIconImage);
    }
}
