/*
 * Declares the slots where game-mode rules plug in: one group takes a Combo and returns an int to
 * the sender, others pass cells together with an Action for the handler to run, or carry display
 * updates. Having a slot per rule lets a sender ask one rule without reaching the others.
 */
namespace Vellaro.Match3;

public static partial class SignalBus
{
    // Game-mode and rule-element hooks
    public static Func<Combo, int>? OnModeShareEnergy;
    /// <summary>
    /// Results are not added up: if one handler returns 3 and a later one 5, the sender gets 5.
    /// Without a handler `?.Invoke` gives null, not 0.
    /// </summary>
    public static Func<Combo, int>? OnModeColorBoom;
    public static Func<Combo, int>? OnModeLightningRounds;
    public static Func<Combo, int>? OnModeArcadeSlash;
    public static Func<Combo, int>? OnModeScoreLadder;
    public static Func<Combo, int>? OnModeVerticalMultiple;
    public static Func<Combo, int>? OnModeCrushDown;
    public static Func<Combo, int>? OnModeBountyHunter;
    public static Func<Combo, int>? OnModeBoosted;
    public static Func<Combo, int>? OnModeRampUp;
    public static Func<Combo, int>? OnModeBombing;
    public static Func<Combo, int>? OnModeGreenBest;
    public static Func<Combo, int>? OnModeLaserMatches;
    public static Func<Combo, int>? OnModeScoreMarket;
    public static Func<Combo, int>? OnModeColumnMania;
    public static Func<Combo, int>? OnModeLadderColumns;
    public static Func<Combo, int>? OnModeButterflyEffect;
    public static Func<Combo, int>? OnModeMovesMultiplier;
    public static Func<Combo, int>? OnModeExtraMove;
    public static Func<Combo, int>? OnModeRedDanger;
    public static Func<Combo, int>? OnUnusualRainbow;
    public static Func<Combo, int>? OnUnusualTreasure;
    public static Action<ItemView>? OnModeRedDangerExplodeItem;
    public static Action? OnShowModeMultiplierUI;
    public static Action<List<CellView>, Action>? OnColorBoomExplode;
    /// <summary>
    /// The outer list keeps groups of cells apart, unlike the flat list of OnColorBoomExplode. The
    /// Action is only passed along; it runs when a handler calls it.
    /// </summary>
    public static Action<List<List<CellView>>, Action>? OnArcadeSlashExplode;
    public static Action<bool, string, int>? OnScoreMultiplierUpdate;
    public static Action<List<CellView>, Action>? OnCrushDownExplode;
    public static Action<int, Action>? OnModeMaxEnergyChangeTrigger;
    public static Action<List<ColorType>>? OnModeItemSpecialScoreUpdate;
    public static Action<List<int>>? OnModeColumnMultipleUpdate;
    public static Action<string, List<CellView>, float>? OnFXShowMultipleTip;
    public static Action? OnShowRoundTip;
    public static Action? OnRegenerateRainbow;
    public static Action? OnRegenerateDoubleScore;
    public static Action? OnRegenerateExtraMove;
    public static Action? OnRegenerateMonster;
    public static Action? OnRegenerateModeExtraMove;
}
