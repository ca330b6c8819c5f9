namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// A new sticker.
public class UIStrickerPrizeItem : MonoBase
{
    [Field] public Image? _uiStrickerImg, _uiStrickerCountImg;
    [Field] public Label? _uiStrickerCountText, _RepeatText;
    [Field] public Animator? _animator;
    [Field] public SceneObject? _particle;

    public StickerConfig? bookConfig;
    public bool _isRepeat;
}

/// The books on a shelf.
public class UIStickersBookParentItem : MonoBase
{
    public List<UIStickersBookItem> uIStickersBooks = [];
}
