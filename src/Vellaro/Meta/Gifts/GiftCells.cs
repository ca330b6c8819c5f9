using Vellaro.Match3.Datas;

namespace Vellaro.Match3.Views;

/// One of the things that an offer holds. Its script draws it, with `preStr` before the number, and runs `onClickInfo` when the
/// player has asked what it is; with a bubble if the cell has one of its own.
public class UIGiftCommon : MonoBase
{
    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("Init", item, preStr, onClickInfo);
    public virtual void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}

/// A character that an offer holds.
public class UIGiftCardView : MonoBase
{
    public void Init(CardConfig cardConfig, int count, bool isCardBtnAvailable, Action<UIClickInfoView?>? onClickInfo) =>
        CallLua("InitWithCardConfig", cardConfig, count, isCardBtnAvailable, onClickInfo);

    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("InitWithCommodity", item, preStr, onClickInfo);
    public void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}
