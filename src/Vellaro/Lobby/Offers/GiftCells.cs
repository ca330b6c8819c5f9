using Vellaro.Match3.Datas;

namespace Vellaro.Match3.Views;

/// One of the items in an offer. Its script draws it, with `preStr` before the number, and calls `onClickInfo` when the
/// player asks what it is, passing the cell's own info bubble if it has one.
public class UIGiftCommon : MonoBase
{
    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("Init", item, preStr, onClickInfo);
    public virtual void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}

/// A character included in an offer.
public class UIGiftCardView : MonoBase
{
    public void Init(CardConfig cardConfig, int count, bool isCardBtnAvailable, Action<UIClickInfoView?>? onClickInfo) =>
        CallLua("InitWithCardConfig", cardConfig, count, isCardBtnAvailable, onClickInfo);

    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("InitWithCommodity", item, preStr, onClickInfo);
    public void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}
