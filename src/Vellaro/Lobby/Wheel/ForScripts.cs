namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

public class UISpinOutSideRotate : MonoBase;

/// <summary>Shows one prize after another: the last one shrinks before the next one grows.</summary>
public class SpinOutRotaryCell : MonoBase
{
    private const double Seconds = 0.2;
    private const float Scale = 0.45f;

    [Field] public Transform? _prizeParent;
    [Field] public RewardItemView? _rewardItemItem;

    public RewardItemView? _prizeItem;

    public void SetPrize(SpinReward spinReward)
    {
        if (!_prizeItem.Alive())
        {
            Show(spinReward);
            return;
        }
        var last = _prizeItem.Object;
        last.Transform.ScaleTo(0f, Seconds).BindTo(last).OnComplete(() =>
        {
            EngineObject.Destroy(last);
            Show(spinReward);
        });
    }

    private void Show(SpinReward prize)
    {
        _prizeItem = Templates.Instantiate(_rewardItemItem!, _prizeParent);
        _prizeItem.Object.SetActive(true);
        _prizeItem.SetData(prize, _prizeParent, Scale, false);
        _prizeItem.Transform.LocalScale = Vector3.Zero;
        _prizeItem.Transform.ScaleTo(1f, Seconds).BindTo(_prizeItem.Object);
    }
}
