/*
 * Gives calling code one place to take animation names from, so that a mistyped name becomes a
 * compile error instead of a lookup that fails at run time. The values have to match the names
 * inside the animation assets letter for letter, so an asset and its constant must be renamed
 * together. General names come first, and names for one particular view, marked by a prefix, come
 * later. Several constants share a text, because different animated objects can use the same state
 * name.
 */
namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Names of animation states and clips.</summary>
    public static class AnimVal
    {
        /// <summary>
        /// SeasonPass_In_Idle has this same text. Two constants with equal values cannot both be
        /// case labels of one switch; the compiler rejects the second.
        /// </summary>
        public const string Default = "Default";
        public const string Play = "Play";
        public const string Close = "Close";
        public const string Idle = "Idle";
        public const string Create = "Create";
        public const string PreExplode = "PreExplode";
        public const string Explode = "Explode";
        public const string Fall = "Fall";
        public const string Shine = "Shine";
        public const string Fire = "Fire";
        public const string Showup = "Showup";
        public const string Merge = "Merge";
        public const string FinalShowup = "FinalShowup";
        public const string Disappear = "Disappear";
        public const string LionHide = "LionHide";
        public const string ModeLionHide = "ModeLionHide";
        public const string Compress = "Compress";
        public const string Destroy = "Destroy";
        public const string Hide = "Hide";
        public const string Skill = "Skill";
        public const string Prepare = "Prepare";
        public const string Confirm = "Confirm";
        public const string Cancel = "Cancel";
        public const string Normal = "Normal";
        public const string Unclickable = "Unclickable";
        public const string Off = "Off";
        public const string Opened = "Opened";
        public const string Opening = "Opening";
        public const string Amplify = "Amplify";
        public const string Remind = "Remind";
        public const string MoveIdle = "MoveIdle";
        public const string Out = "Out";
        public const string Jump = "Jump";
        public const string FireJump = "FireJump";
        public const string Getting = "Getting";
        public const string Geted = "Geted";
        public const string Select = "Select";
        public const string Miss = "Miss";
        public const string Unselect = "Unselect";
        public const string Season01Open = "Season01Open";
        public const string Season01Idle = "Season01Idle";
        public const string Season02Open = "Season02Open";
        public const string Season02Idle = "Season02Idle";
        public const string Season03Open = "Season03Open";
        public const string ReLogin = "ReLogin";
        public const string Collect = "Collect";
        public const string Wait = "Wait";
        public const string Finish = "Finish";
        public const string RotateOut = "RotateOut";
        public const string RotateTwo = "RotateTwo";
        public const string ShowPrize = "ShowPrize";
        public const string IdleOut = "IdleOut";
        /// <summary>
        /// The value has an underscore that the name lacks, and "Skill_01" is a different animation
        /// name from "Skill".
        /// </summary>
        public const string Skill01 = "Skill_01";
        /// <summary>
        /// The three card constants drop the verb: their values are "OpenSilvery", "OpenGold" and
        /// "OpenLegend", so they name the opening and not the card at rest.
        /// </summary>
        public const string CardSilvery = "OpenSilvery";
        public const string CardGold = "OpenGold";
        public const string CardLegend = "OpenLegend";
        /// <summary>
        /// SeasonPass_In is also "In". The prefix tells which object the name is meant for and is
        /// not part of the text.
        /// </summary>
        public const string UnusualBullseyeScoreIn = "In";
        public const string UnusualBullseyeScoreHigher = "Higher";
        public const string UnusualBullseyeScoreOut = "Out";
        public const string UnusualBullseyeHit1 = "Hit1";
        public const string UnusualBullseyeHit2 = "Hit2";
        /// <summary>
        /// Here the prefix does belong to the value, "Pig_Empty_Idle", unlike the Over_ and
        /// SeasonPass_ names below.
        /// </summary>
        public const string Pig_EmptyIdle = "Pig_Empty_Idle";
        public const string Pig_EmptyUp = "Pig_Empty_Up";
        public const string Pig_FullIdle = "Pig_Full_Idle";
        public const string Over_Death = "Death";
        public const string Over_Win = "Win";
        public const string SeasonPass_In = "In";
        public const string SeasonPass_In_Idle = "Default";
        public const string SeasonPass_Full = "Full";
        public const string SeasonPass_Full_Idle = "Full_Idle";
    }
}
