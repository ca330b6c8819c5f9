namespace Vellaro.Match3.Views;

/// <summary>A place for one sticker.</summary>
public class UIStickersPatent : MonoBase
{
    [Field] public Image? BackImage, StickersImage;
    [Field] public SceneObject? _stickNumberObj;
    [Field] public Label? _stickNumberTextj;

    public int _selfId;
    public IdConfig? _IdConfig;
    public SceneObject? _bookPro;
}

/// <summary>The progress of the open page; its script updates it.</summary>
public class UIbookPageStickersProg : UIStickersProg
{
    protected override void OnUpdate() => CallLua("DoUpdate");
}
