namespace Vellaro.Match3.Views;

// Small character views: they hold the objects that their scripts work with.

public enum StarType { None, StarView, Crown, UR }

public class UIArtCardStarView : MonoBase
{
    [Field] public SceneObject? _star1, _star2, _star3, _crown, _skinStar1, _skinStar2, _skinStar3, _skinCrown;
    [Field] public bool _isSkin;

    public void SetStar(int star) => CallLua("SetStar", star);
    public void SetCrown(int crown) => CallLua("SetCrown", crown);
    public void SetUR(int crown) => CallLua("SetUR", crown);
    public void SetMark(StarType starType, int mark) => CallLua("SetMark", starType, mark);
    public void CloseAllStar() => CallLua("CloseAllStar");
}

public class UIArtCardSetStar : MonoBase
{
    [Field] public List<Image> _images = [], _backs = [];
    [Field] public StarType _starType;

    public void SetStar() => CallLua("SetStar");
}

public class UIBattleCardReBack : MonoBase
{
    [Field] public Image? _leftCardBack, _rightCardBack, _leftRole, _rightRole;
    [Field] public UICardStarView? _cardStarView;
}

public class UINewCardUnlockView : MonoBase
{
    [Field] public Image? _roleImg;
    [Field] public Label? _nameText, _unlockText;
    [Field] public Button? _closeBtn;

    public int _newCardCount;
}

public class UIOnfireItemView : MonoBase
{
    public string _productId = "";
    public int _goodsId, _extraValue, _index;

    [Field] public Button? _btn;
    [Field] public Label? _extraText, _extraText2;
    [Field] public Transform? _startTransform;
}

/// Shows the skill's video enlarged.
public class UISelectCardMovieLayer : Component
{
    [Field] public SceneObject? _cardPnl;
    [Field] public List<Button> _movieBtns = [];
    [Field] public Button? _closeBtn;
}
