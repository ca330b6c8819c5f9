/*
 * Shows a perk with the number owned, and the button for more when there are none. `Init` and
 * `UpdateInfo` both redraw the number through `ShowOwned`, after the base class has had its turn.
 * `SetSelectDisplayState` turns a selection into `UseState`, but refuses it if none are owned.
 */
namespace Vellaro.Match3.Views;

/// <summary>A perk of which the player owns a limited number.</summary>
public class UIPropPayItemview : UIPropBaseItemview
{
    [Field] public Image? _countImg;
    [Field] public Label? _countText;
    [Field] public Button? _addBtn;
    [Field] public Sprite? _payBackSprite, _lockBackSprite;

    public override void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        if (_backImg.Alive())
            _backImg.Sprite = useState == PerksUseState.Lock ? _lockBackSprite : _payBackSprite;
        base.Init(porpconfig, baseCommodity, useState);
    }

    public override void Init()
    {
        base.Init();
        ListenTo(_selectBtn, Choose);
        ListenTo(_addBtn, () => OnClickPerks?.Invoke(this));
        ShowOwned();
    }

    public override void UpdateInfo(BaseCommodity? baseCommodity)
    {
        base.UpdateInfo(baseCommodity);
        ShowOwned();
    }

    public override void SetSelectDisplayState(bool isSelected)
    {
        // A locked perk keeps its state. Its mask can be switched on here, but not off.
        if (UseState == PerksUseState.Lock)
        {
            if (isSelected)
                _selectMask.OrNone()?.SetActive(true);
            return;
        }
        isSelected &= Commodity is { count: >= 1 };
        _selectMask.OrNone()?.SetActive(isSelected);
        UseState = isSelected ? PerksUseState.Using : PerksUseState.None;
    }

    private void ShowOwned()
    {
        // A missing commodity is treated like a count of 0.
        var isOwned = Commodity is { count: not 0 };
        _addBtn.OrNone()?.Object.SetActive(!isOwned);
        _emptyMask.OrNone()?.SetActive(!isOwned);
        _countImg.OrNone()?.Object.SetActive(isOwned);
        if (_countText.Alive())
            _countText.Text = $"{Commodity?.count ?? 0}";
    }
}
