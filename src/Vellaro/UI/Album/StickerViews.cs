namespace Vellaro.Match3.Views;

/// A place for one sticker.
public class UIStickersPatent : MonoBase
{
    [Field] public Image? BackImage, StickersImage;
    [Field] public SceneObject? _stickNumberObj;
    [Field] public Label? _stickNumberTextj;

    public int _selfId;
    public IdConfig? _IdConfig;
    public SceneObject? _bookPro;
}

/// The same for the page that lies open; its script watches it.
public class UIbookPageStickersProg : UIStickersProg
{
    protected override void OnUpdate() => CallLua("DoUpdate");
}
