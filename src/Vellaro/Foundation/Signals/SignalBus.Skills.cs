/*
 * Declares the slots for card, skill and perk events in battle. They are Actions without results,
 * so an answer can only travel back through a callback argument, as in OnSkillCarnation.
 */
namespace Vellaro.Match3;

public static partial class SignalBus
{
    // Cards, skills and perks in battle
    public static Action<string>? OnCardClicked;
    public static Action<string>? OnCancelCard;
    public static Action<int>? OnCardSelected;
    public static Action<bool>? OnOpCardNeedOperation;
    public static Action<bool>? OnOpPerksNeedOperation;
    public static Action<Action>? OnEndSkillBomberman;
    /// <summary>
    /// A handler answers by calling the second argument with cells and combos, which may happen
    /// after the raise has returned.
    /// </summary>
    public static Action<List<MatchCombo>, Action<List<CellView>, List<MatchCombo>>>? OnSkillCarnation;
    public static Action<CellView>? OnAstronautSkillCatchCell;
    public static Action<int>? OnDragonBallSkillCatchCell;
    public static Action<bool>? OnCardUsed;
    public static Action<bool>? OnCardCancel;
    public static Action? OnCardQuit;
    public static Action<bool>? OnCardCancelEnergy;
    public static Action<bool>? OnCardWilllingCancel;
    public static Action<bool>? OnAskCardSelectView;
    public static Action<Action>? OnSkinEnergyTriggerOnce;
    public static Action<Action>? OnRoleSkillEnergyRenew;
    public static Action? OnSkinRoundDurationTrigger;
    public static Action? OnSkinRoundDurationRenew;
}
