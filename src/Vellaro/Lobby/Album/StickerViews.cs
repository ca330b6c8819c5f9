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

/// The progress of the open page; its script updates it.
public class UIbookPageStickersProg : UIStickersProg
{
    protected override void OnUpdate() => CallLua("DoUpdate");
}
