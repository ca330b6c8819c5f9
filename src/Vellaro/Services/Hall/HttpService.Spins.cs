namespace Vellaro.Match3.Services;

public partial class HttpService
{
    public int GetSpinCount(int spinid) => FindSpins(spinid)?.count ?? 0;

    public int GetSpinStar(int spinid) => FindSpins(spinid)?.spinStar ?? 0;

    private SpinModel? FindSpins(int spinid) => InitInfo?.spins?.Find(spins => spins.id == spinid);

    /// <summary>A model from the server has both count and stars, and takes precedence over the plain count.</summary>
    public void SetSpinCount(SpinType spinType, int Count, SpinModel? spinModel = null)
    {
        var spins = FindSpins((int)spinType);
        if (spins == null)
            (InitInfo!.spins ??= []).Add(spins = new() { id = (int)spinType });
        spins.count = spinModel?.count ?? Count;
        spins.spinStar = spinModel?.spinStar ?? spins.spinStar;
    }

    private void ApplySpinFromServer(bool isAdd, int spinCount, SpinType spinType, SpinModel? normalSpin, SpinModel? SuperSpin)
    {
        if (spinType is SpinType.NormalSpin or SpinType.SuperSpin)
        {
            var held = isAdd ? GetSpinCount((int)spinType) : 0;
            SetSpinCount(spinType, held + spinCount, spinType == SpinType.SuperSpin ? SuperSpin : normalSpin);
        }
        var any = GetSpinCount((int)SpinType.SuperSpin) > 0 || GetSpinCount((int)SpinType.NormalSpin) > 0;
        RedPointManage.Instance.SettingSpinRedPointState(any);
        SignalBus.OnSpinFadeChanged?.Invoke();
        TellChange();
    }

    private void ApplySpinCountChange() => SignalBus.OnSpinCountFadeChanged?.Invoke();
}
