namespace Vellaro.Match3.Views;

/// <summary>What a season is about, page by page.</summary>
public class UINewSeasonInfoView : PopupWindow
{
    [Field] public List<UISeasonInfoItem> uISeasonInfoItems = [];
    [Field] public List<Button> _nextBtns = [], _closeBtns = [];
    [Field] public UIInfoPageController? uIInfoPageController;
}

public class UISeasonInfoItem : MonoBase;

/// <summary>The player's place last season, and its prizes.</summary>
public class UISeasonEndView : PopupWindow
{
    public override void Init() => CallLua("Init");
    public void ShowSeason(RewardActivityResult rewardActivityResult, bool isPositive) => CallLua("ShowSeason", rewardActivityResult, isPositive);
}

/// <summary>A season prize: a card, a medal with place and season, or any other item by its picture.</summary>
public class UISeasonCardView : Component
{
    private const int GoldMedal = 172005, SilverMedal = 172006, BronzeMedal = 172007, FirstTenMedal = 172008;

    [Field] public Image? _prizeImg, _cupImg, _medalIcon;
    [Field] public Label? _NameText, _medalSeason, _medalRank;
    [Field] public UICardView? uICardView;
    [Field] public SceneObject? _medal;
    [Field] public Color seasonColor172005 = new(0.9921569f, 0.7960785f, 0.0627451f, 1f);
    [Field] public Color seasonColor172006 = new(0.3490196f, 0.9333334f, 0.9921569f, 1f);
    [Field] public Color seasonColor172007 = new(0.9529412f, 0.8313726f, 0.6f, 1f);

    public void Init(Commodity commodity, int rank, int seasonNum)
    {
        if (ConfigResourceLoader.Instance.GetIdConfig(commodity.id) is not { } item)
            return;
        var name = TansyTools.Instance.GetLocalizedString(item.localizeKey ?? "");
        _cupImg.OrNone()?.Object.SetActive(false);
        _medal.OrNone()?.SetActive(false);
        _prizeImg!.Enabled = true;
        switch (Match3Util.GetIdType(commodity.id))
        {
            case IdType.Card when ConfigResourceLoader.Instance.GetCardConfig(commodity.id) is { } card && uICardView.Alive():
                var view = Templates.Instantiate(uICardView.Object, _prizeImg.Transform).GetComponent<UICardView>()!;
                view.Transform.LocalScale = new Vector3(0.85f);
                view.Object.SetActive(true);
                view.Init(card);
                _prizeImg.Enabled = false;
                _NameText!.Text = name;
                break;
            case IdType.Medal:
                ShowMedal(item, rank, seasonNum);
                break;
            default:
                PrizePicture.Load(_prizeImg, item, commodity.count);
                _NameText!.Text = $"{commodity.count} {name}";
                break;
        }
    }

    public void ShowCup(string Cupid, string titleName)
    {
        _prizeImg!.Enabled = false;
        _cupImg!.Object.SetActive(true);
        PrizePicture.Load(_cupImg, AssetType.ConfigImage, Cupid);
        _NameText!.Text = titleName;
    }

    private void ShowMedal(IdConfig item, int rank, int season)
    {
        PrizePicture.Load(_medalIcon, item, 1);
        _medal!.SetActive(true);
        _prizeImg!.Enabled = false;
        _medalSeason!.Text = season > 0 ? $"S{season}" : "";
        _medalRank!.Text = rank > 0 && item.id is GoldMedal or SilverMedal or BronzeMedal ? $"{rank}" : "";
        _NameText!.Text = TansyTools.Instance.GetLocalizedString(item.name ?? "").Replace("{0}", $"{season}");
        Color? colour = item.id switch
        {
            GoldMedal or FirstTenMedal => seasonColor172005,
            SilverMedal => seasonColor172006,
            BronzeMedal => seasonColor172007,
            _ => null,
        };
        if (colour is { } own)
            _medalSeason.Color = _medalRank.Color = own;
    }
}

public class seasonImage
{
    [Field] public string Lightimg = "", LinerImg = "", Bgimg = "";
}

public class lLadderInfo;

/// <summary>A sign-in day and its gift.</summary>
public class UISignDayItemView : MonoBase
{
    [Field] public int DayIndex;
    [Field] public float _normalPrizeSize = 154f;
    [Field] public SceneObject? _normalBack, _selectedBack, _blackMask, _checkMark, _missed;
    [Field] public List<Label> _dayTexts = [];
    [Field] public Image? _prizeImg;
    [Field] public Label? _normalCountText, _selectedCountText;
    [Field] public ClipPlayer? _anim, _lightAnim;
    [Field] public UICardView? _cardItem;
    [Field] public UIClickInfoView? _InfoView;
    [Field] public Button? _InfoClick;
    [Field] public Transform? _uiTrans;
    [Field] public SceneObject? _uiRelogin;

    public SignRewardInfo? Info;
    public UICardView? _card;
    public BaseCommodity? _selfCom;
}

/// <summary>A target number of sign-in days in a season, and its reward.</summary>
public class UISignTargetView : MonoBase
{
    [Field] public float _normalPrizeSize = 115f;
    [Field] public Image? _prizeImg;
    [Field] public SceneObject? _light, _normalPnl, _checkedPnl;
    [Field] public Label? _dayText, _countText;
    [Field] public UICardView? _cardItem;
    [Field] public Material? _hsvMat;
    [Field] public UIRect? _rtsfm;
    [Field] public UIClickInfoView? _InfoView;
    [Field] public Button? _InfoClick;

    public SignRewardInfo? Info;
    public UICardView? _card;
    public Material? _mat;
    public BaseCommodity? _selfCom;
}
