namespace Vellaro.Match3.Tools;

/// <summary>A mode whose rules are elsewhere. They apply while its slot is set.</summary>
public abstract class FlagMode(Action<Func<Combo, int>?> setSlot) : BaseModeElement
{
    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        setSlot(_ => 0);
    }

    public override void Release()
    {
        base.Release();
        setSlot(null);
    }
}

public class ModeColorBoom() : FlagMode(slot => SignalBus.OnModeColorBoom = slot);
public class ModeShareEnergy() : FlagMode(slot => SignalBus.OnModeShareEnergy = slot);
public class ModeLightningRounds() : FlagMode(slot => SignalBus.OnModeLightningRounds = slot);
public class ModeArcadeSlash() : FlagMode(slot => SignalBus.OnModeArcadeSlash = slot);
public class ModeScoreLadder() : FlagMode(slot => SignalBus.OnModeScoreLadder = slot);
public class ModeVerticalMultiple() : FlagMode(slot => SignalBus.OnModeVerticalMultiple = slot);
public class ModeBoosted() : FlagMode(slot => SignalBus.OnModeBoosted = slot);
public class ModeRampUp() : FlagMode(slot => SignalBus.OnModeRampUp = slot);
public class ModeLaserMatches() : FlagMode(slot => SignalBus.OnModeLaserMatches = slot);
public class ModeCrushDown() : FlagMode(slot => SignalBus.OnModeCrushDown = slot);
