namespace Vellaro.Match3.Views;

/// <summary>A character's face, shown wherever one can be won or bought; its script draws it.</summary>
public class UICardView : MonoBase
{
    [Field] public UICardStarView? _cardStar;
    [Field] public Image? _backImg, _roleImg;
    [Field] public UIClickInfoView? _UIClickInfoView;
    [Field] public Button? _cardBtn;
    [Field] public SceneObject? _goldEffect, _legendEffect, _diamondEffect, _skinGoldEffect, _skinLegendEffect, _skinDiamondEffect, _skinMask, _skinIcon;
    [Field] public Label? _numText;
    [Field] public ClipPlayer? _anim;

    public List<SceneObject> _effectObjs = [];

    /// <summary>Passes the character and the count.</summary>
    public Action<int, int>? OnClickCard;

    public void Init(CardConfig? cardConfig, int count = 0, bool isCardBtnAvailable = true, Sprite? cardIconSprite = null, SkinConfig? skinConfig = null) =>
        CallLuaWith("Init", [cardConfig, count, isCardBtnAvailable, cardIconSprite, skinConfig]);

    public void showCount(int count) => CallLua("showCount", count);
    public void SetRoleImg(string cardrole) => CallLua("SetRoleImg", cardrole);
    public void SetMat(Material material) => CallLua("SetMat", material);
    public void PlayChoose() => CallLua("PlayChoose");
    public void PlayIdle() => CallLua("PlayIdle");
    public void PlayCancle() => CallLua("PlayCancle");
    public void HideMask() => CallLua("HideMask");
}
