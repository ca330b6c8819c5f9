/*
 * Holds the lobby's shared settings: the channel id, loading progress, feature switches, button
 * order and latch names. Loading code passes a PctEnum step to PctVal.GetVal, which uses the
 * step's number as an index into a table of shares.
 */
namespace Vellaro.Match3;

public static partial class Defines
{
    public static class Channel
    {
        public static string Id = "";
    }

    /// <summary>Steps of the lobby's loading, each with its share of the bar.</summary>
    public enum PctEnum
    {
        /// <summary>
        /// Position is meaning here: a step inserted in the middle shifts the later ones onto their
        /// neighbours' shares.
        /// </summary>
        ConstConfigPct, UpgradingPct, VersionPct, PagePct, CheckDevicePct, UserLoginPct, UserIconPct, TutorialPct, InitInfoPct,
        ShopInitPct, ActivityPct, SeasonPct, GiftPct, UpdateConfigPct, SeasonPassPct, ScenePct, PrepareComplete, SceneStartPct,
        PapaLadderUserDataPct, HotFixDataPct,
    }

    public static class PctVal
    {
        /// <summary>
        /// One entry per PctEnum member, in the same order; the 20 shares add up to 0.8.
        /// </summary>
        private static readonly float[] Shares = [0.1f, 0f, 0f, 0.1f, 0f, 0.1f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0f, 0f, 0f, 0.05f, 0f];

        /// <summary>
        /// A number outside the table, such as -1 or 20, yields 0 instead of an exception, so the
        /// bar just does not advance.
        /// </summary>
        public static float GetVal(PctEnum pct) => (int)pct >= 0 && (int)pct < Shares.Length ? Shares[(int)pct] : 0f;
    }

    public static class teamVal
    {
        public const int CreateTeamCoin = 200;
    }

    /// <summary>Feature switches.</summary>
    public static class Set
    {
        public const bool ShowWatchAdGetSpin = true;
        public const bool ShowInter = true;
        public const bool OpenRewardState = false;
        public const bool OpenMouthCard = false;
    }

    /// <summary>Order of the lobby's activity buttons, lower first.</summary>
    public static class RightActivityPriority
    {
        public const int Frist = 0;
        /// <summary>
        /// Ties with Frist at 0, so the sort used decides their order.
        /// </summary>
        public const int MonthlyCardWinStreak = 0;
        public const int TimeRank = 1;
        public const int Arena = 2;
        public const int PigBank = 3;
        public const int GrandTotal = 4;
        public const int RichMan = 5;
        public const int SuperSale = 6;
        public const int LotteryTicket = 9;
        public const int NewSeason = 10;
    }

    /// <summary>Start-up latches.</summary>
    public static class Tapes
    {
        public const string ForceUpdate = "ForceUpdate";
        public const string ResOver50M = "ResOver50M";
    }
}
