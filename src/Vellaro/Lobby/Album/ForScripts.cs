namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>A new sticker.</summary>
public class UIStrickerPrizeItem : MonoBase
{
    [Field] public Image? _uiStrickerImg, _uiStrickerCountImg;
    [Field] public Label? _uiStrickerCountText, _RepeatText;
    [Field] public Animator? _animator;
    [Field] public SceneObject? _particle;

    public StickerConfig? bookConfig;
    public bool _isRepeat;
}

/// <summary>The books on a shelf.</summary>
public class UIStickersBookParentItem : MonoBase
{
    public List<UIStickersBookItem> uIStickersBooks = [];
}
