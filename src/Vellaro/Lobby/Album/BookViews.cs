/*
 * Gives the scripts of an open sticker book typed places for its objects and state. UIOpenBookView
 * is the root: it refers to the pages, the area below them and the swipe area, and its Init is the
 * one method here that calls into a script. UIStickerBookView leads on to the sticker places and
 * the page prize. The views keep separate copies of the book's id and config, and nothing here
 * keeps those in step.
 */
namespace Vellaro.Match3.Views;

// The parts of an open sticker book; its script does all the work.

public class UIOpenBookView : MonoBase
{
    [Field] public Button? _backButton;
    [Field] public Transform? _bookParent, _defItemParent;
    [Field] public UIBookBottomView? uIBookBottomView;
    [Field] public SceneObject? _maskView;
    [Field] public UIBookDrugArea? _uIBookDrugArea;
    [Field] public UIStickerBookView? uIStickerBookView;
    [Field] public float _flipNextPageDuration = 0.2f;
    [Field] public Color _clearColor = Defines.ColorVal.BlackAlpha0;

    public List<SceneObject> _fadeObjs = [];
    public SceneObject? bookPro;
    /// <summary>
    /// The bottom and prize views have a _bookid of their own, so changing _bookId here doesn't
    /// reach them.
    /// </summary>
    public int _bookId, _strickerId, _targetPage;
    public bool IspagePrize, IsAutoFlip, autoFlip, _canClose;
    public Tween? TwImageFade, TwButtonFade, _tutorialBackHomeTweener;
    public List<StickersCommodity> _selectStickers = [];
    public UIStickersBookItem? _FirstFitbook;
    public Routine? _ctOpenBook;
    public Vector2 _bottomObjPos;

    /// <summary>
    /// The script function is found by the name "Init", so the two must be renamed together.
    /// Neither argument is stored here: _bookId stays 0 until other code sets it.
    /// </summary>
    public void Init(int bookId, UIStickersBookItem bookItem) => CallLua("Init", bookId, bookItem);
}

/// <summary>The pages themselves.</summary>
public class UIStickerBookView : MonoBase
{
    [Field] public List<UIStickersPatent> uIStickersPatents = [];
    [Field] public UIStrickerPagePrizeView? uIStrickerPagePrizeView;
    [Field] public Image? uIStickersCover;

    public BookConfig? _bookConfig;
    public SceneObject? _bookPro;
}

/// <summary>Below the pages: the stickers to place, the book's progress, and the prize for a full one.</summary>
public class UIBookBottomView : MonoBase
{
    [Field] public SceneObject? _newSticker, _albComplete, _collProgressView;
    [Field] public UIRect? _canvas;
    [Field] public UIbookPageStickersProg? uIStickersProg;
    [Field] public Image? _addImage;
    [Field] public UIStickerPrizeItem? _stickerPrizeItem;
    [Field] public UIStickersDragItem? _stickersDragItem;
    [Field] public Transform? uIStickerPrizeparent, uIStickerDragparent, _startTranfore, _endTranfore;

    public int _bookid, _composeCount;
    public BookConfig? _bookConfig;
    public List<UIStickerPrizeItem> _stickerPrizeItems = [];
    public List<UIStickersDragItem> uIStickersDrags = [];
    public Routine? _ctSetDrug;
    /// <summary>
    /// These callbacks are null until assigned and this class doesn't invoke them, so whoever
    /// raises them needs a null check.
    /// </summary>
    public Action<int>? OnChiosePage;
    public Action? OnCom;
    public Action<bool>? OnProgMove;
    public Sequence? FlyPrizeSequence;
    /// <summary>
    /// This class has no code that ends a flight: whoever starts one owns both the sequence and the
    /// pieces in this list.
    /// </summary>
    public List<SceneObject> _flyObjs = [];
    public bool _isOpenBook;
}

/// <summary>The prize for a full page.</summary>
public class UIStrickerPagePrizeView : MonoBase
{
    [Field] public Image? _pagrPrize;
    [Field] public Label? _pagrCount;
    [Field] public SceneObject? _finishCollet, _noCollet, cardobj, _CoinPrefan;
    [Field] public UICardView? cardView;
    [Field] public Transform? _startTranfore, _endTranfore;
    [Field] public Button? _clickButton;
    [Field] public UIClickInfoView? uIClickInfoView;

    public int _bookid, _prizeId, _prizeCount, CurretPage;
    public BookConfig? _bookConfig;
    public List<BaseCommodity> commodities = [];
    public Sequence? FlyPrizeSequence;
    public List<SceneObject> _flyObjs = [];
}
