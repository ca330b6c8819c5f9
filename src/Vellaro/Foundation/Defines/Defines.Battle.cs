/*
 * Collects the numbers, colours and string keys that battle code shares: sizes, intervals, unlock
 * thresholds, tints, pool names and the vocabulary of the state machine. Nothing here runs a
 * battle; other code reads these values and applies them. Most are compile-time constants, copied
 * into the code that uses them, so a separately built assembly must be rebuilt to see a change.
 * Colours are created once at run time, and one threshold can be reassigned while the game runs.
 */
namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Gameplay and timing values; names with Cup hold trophy counts, names ending in ms milliseconds.</summary>
    public static class Val
    {
        public const float CellSizeDefaultVal = 1.44f;
        public const float CellFactor = 1f;
        public const float CellSpace = 0.08f;
        public const float ItemFactor = 1f;
        /// <summary>
        /// The same span as HeartbeatIntervalms, here in seconds: 3 × 1000 = 3000. Change both
        /// together, or code using one will drift from code using the other.
        /// </summary>
        public const int HeartbeatInterval = 3;
        /// <summary>
        /// 24 × 60 × 60 × 1000 milliseconds. The long type makes products 64-bit: 25 days are
        /// 2,160,000,000, which is more than an int can hold. DayMillSeconds repeats the value and
        /// has to stay equal.
        /// </summary>
        public const long OneDay = 86400000;
        public const int HeartbeatIntervalms = 3000;
        public const int ChatHeartbeatIntervalms = 10000;
        public const int PreCreatedColorCount = 1000;
        public const long DayMillSeconds = 86400000;
        public const float CoinFadeDuration = 0.5f;
        public const float CountdownFullDuration = 0.3f;
        public const int MaxTutorialLevel = 4;
        public const int HighLadderMax = 3800;
        public const int SeasonMax = 30000;
        public const float HighLadderSeasonoffsetY = 300f;
        public const float LoadingDisapperTime = 0.2f;
        public const int RobotSkillThreshold = 130;
        public const int RobotPerksThreshold = 62;
        /// <summary>
        /// Counts coins, not trophies, so it is unrelated to the equal trophy number in
        /// Community_Cup.
        /// </summary>
        public const int FacebookFirstLoginRewardCoins = 200;
        public const int TimeRankUnlockCup = 1400;
        public const int Community_Cup = 200;
        public const int UnlockPuppet = 200;
        /// <summary>
        /// The three survey limits rise in order, 120, 1110, 2000. Keep the closing limit above
        /// both others, or a survey could close before its trophy count is reached.
        /// </summary>
        public const int Survey1_Cup = 120;
        public const int Survey2_Cup = 1110;
        public const int Survey_Close_MaxCup = 2000;
        public const int TimeRankServerHandleTimeOut = 30000;
        public const int TeamUnlockMinCup = 900;
        public const int TournamentUnlockCup = 500;
        public const int ShopShowOnfireGiftCup = 150;
        public const int ShopShowPreksGiftCup = 2000;
        public const int ShowVer2Activity = 350;
        public const int ShowAdStage = 60;
        public const int SeasonPassUnlockCup = 200;
        public const int LadderStage1RewardCup = 60;
        public const int StickerJumpTutorial = 500;
        /// <summary>
        /// A plain static field among constants: code can assign it, and readers get the value
        /// current at that moment. It therefore cannot be a case label or a default argument, and a
        /// copy taken earlier does not follow later changes.
        /// </summary>
        public static int PerksViewUnlockCup = 500;
        public const int SkullEraseCount = 0;
        public const int InviteFriendsInputRewardCup = 1100;
        public const int ShowoffsDefaultId = 200000;
        public const int RobotMaxUid = 100000;
    }

    /// <summary>Drawing orders of the figures.</summary>
    public static class SortingOrderVal
    {
        public const int RoleFront = 120;
        public const int RoleDefault = 120;
    }

    /// <summary>
    /// These are static readonly because a Color built with new cannot be const. The fields cannot
    /// be reassigned after initialisation. The fourth argument is alpha, from 0 for invisible to 1
    /// for opaque.
    /// </summary>
    public static class ColorVal
    {
        /// <summary>
        /// Invisible, but still white, which matters when blending. Halfway to BrightColor this
        /// gives (1, 1, 1, 0.5), while BlackAlpha0 gives (0.5, 0.5, 0.5, 0.5), a grey tinge during
        /// the fade.
        /// </summary>
        public static readonly Color WhiteAlpha0 = new(1f, 1f, 1f, 0f);
        public static readonly Color BlackAlpha0 = new(0f, 0f, 0f, 0f);
        public static readonly Color DarkColor = new(0.7f, 0.7f, 0.7f, 1f);
        public static readonly Color BrightColor = new(1f, 1f, 1f, 1f);
        public static readonly Color DarkAlhpa08 = new(0f, 0f, 0f, 0.8f);
        public static readonly Color DarkAlhpa05 = new(0f, 0f, 0f, 0.5f);
        public static readonly Color DarkAlpha0 = new(0f, 0f, 0f, 0f);
        /// <summary>
        /// Channels given as 0–255 are divided by 255f to reach the 0–1 range: 102 becomes 0.4. The
        /// f suffix is essential, since the integer division 102 / 255 would give 0.
        /// </summary>
        public static readonly Color SelectCardGreenTitleColor = new(26f / 255f, 102f / 255f, 55f / 255f, 1f);
        public static readonly Color SelectCardGreenTextColor = new(165f / 255f, 1f, 203f / 255f, 1f);
        public static readonly Color SelectCardBlurTitleColor = new(0.15f, 0.3f, 0.5f, 1f);
        public static readonly Color SelectCardBlurTextColor = new(0.56f, 188f / 255f, 1f, 1f);
        /// <summary>
        /// Half-transparent, like the purple and orange outlines, whereas the title and text
        /// colours are opaque.
        /// </summary>
        public static readonly Color SelectCardBlurOutLineColor = new(0.8f, 0.88f, 1f, 0.5f);
        public static readonly Color SelectCardPurpleTitleColor = new(0.5f, 43f / 255f, 190f / 255f, 1f);
        public static readonly Color SelectCardPurpleTextColor = new(195f / 255f, 109f / 255f, 1f, 1f);
        public static readonly Color SelectCardPurpleOutLineColor = new(0.99f, 0.7f, 0.99f, 0.5f);
        public static readonly Color SelectCardOrangeTitleColor = new(145f / 255f, 91f / 255f, 22f / 255f, 1f);
        public static readonly Color SelectCardOrangeTextColor = new(1f, 185f / 255f, 99f / 255f, 1f);
        public static readonly Color SelectCardOrangeOutLineColor = new(1f, 0.95f, 162f / 255f, 0.5f);
        public static readonly Color _clearColor = new(0.15f, 0.2f, 0.8f, 0.2f);
    }

    /// <summary>The battle's object pools.</summary>
    public static class Pool
    {
        /// <summary>
        /// Pools are told apart by these texts, and CellPool, CoverPool and CellCoverPool are
        /// easily confused. A wrong pick still compiles, because each is just a string.
        /// </summary>
        public const string CellPool = "CellPool";
        public const string ItemPool = "ItemPool";
        public const string SkillObjectPool = "SkillObjectPool";
        public const string CoverPool = "CoverPool";
        public const string CellCoverPool = "CellCoverPool";
        public const string FXPool = "FXPool";
    }

    /// <summary>Events of the battle's state machine.</summary>
    public static class FSMEvents
    {
        /// <summary>
        /// Events are what is sent to the machine; FSMState names where it can be. Both are
        /// strings, so passing "Skill" where "SkillState" is wanted compiles. Which event leads
        /// from which state is not fixed by these constants.
        /// </summary>
        public const string Next = "Next";
        public const string CheckInput = "CheckInput";
        public const string Match = "Match";
        public const string Unmatch = "Unmatch";
        public const string Available = "Available";
        public const string Unavailable = "Unavailable";
        public const string Exchange = "Exchange";
        public const string MergeSpecial = "MergeSpecial";
        public const string NextRound = "NextRound";
        public const string NextTurn = "NextTurn";
        public const string Finish = "Finish";
        public const string End = "End";
        public const string Timeup = "Timeup";
        public const string Skill = "Skill";
        public const string Perks = "Perks";
        public const string Back = "Back";
        public const string Surrender = "Surrender";
        public const string ContinueSkill = "ContinueSkill";
        public const string EndContinueSkill = "EndContinueSkill";
        public const string CheckMatch = "CheckMatch";
        public const string Drop = "Drop";
    }

    /// <summary>States of the battle's state machine.</summary>
    public static class FSMState
    {
        /// <summary>
        /// Every value in this class ends in "State", which keeps it distinct from a like-named
        /// event, as in NextTurn and NextTurnState. Keep the suffix when adding a state.
        /// </summary>
        public const string InitState = "InitState";
        public const string GenerateBoardState = "GenerateBoardState";
        public const string PlayerEnterState = "PlayerEnterState";
        public const string InitDropState = "InitDropState";
        public const string CheckRoundState = "CheckRoundState";
        public const string NextTurnState = "NextTurnState";
        public const string NextRoundState = "NextRoundState";
        public const string TurnStartState = "TurnStartState";
        public const string RoundStartState = "RoundStartState";
        public const string PreStartState = "PreStartState";
        public const string BattleEndState = "BattleEndState";
        public const string SurrenderEndState = "SurrenderEndState";
        public const string CheckInputState = "CheckInputState";
        public const string CheckMatchState = "CheckMatchState";
        public const string NoneMatchedState = "NoneMatchedState";
        public const string MergeSpecialState = "MergeSpecialState";
        public const string SkillState = "SkillState";
        public const string IsDroppingState = "IsDroppingState";
        public const string DropCheckMatchState = "DropCheckMatchState";
        public const string PreMatchState = "PreMatchState";
        public const string ExecSpecialState = "ExecSpecialState";
        public const string DropNoneMatchedState = "DropNoneMatchedState";
        public const string CheckMatchAvailableState = "CheckMatchAvailableState";
        public const string ShuffleState = "ShuffleState";
        public const string PerksState = "PerksState";
    }

    public static class BattleKey
    {
        /// <summary>
        /// This is the key under which the flag is looked up, not the flag itself; the constant
        /// says nothing about whether the clock has exploded.
        /// </summary>
        public const string IsSandClockExploded = "IsSandClockExploded";
    }
}
