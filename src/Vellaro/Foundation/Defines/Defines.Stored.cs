namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Defaults and keys of the stored preferences.</summary>
    public static class PersisVal
    {
        public const int DefaultInt = -9999;
        public const short DefaultShort = -99;
        public const long DefaultLong = -999999;
        public const byte DefaultByte = 0;
        public const bool DefaultBool = false;
        public const string DefaultUid = "0";
        public const int DefaultAdLeft = 3;
        public const string SLoginParamKey = "SLoginParam";
        public const string TutorialLevelKey = "TutorialLevel";
        public const string AdLeftKey = "AdLeft";
        public const string AdDateKey = "AdDate";
        public const string NA = "N/A";
        public const string IsNewKey = "IsNew";
        public const string PlayerBattleCountKey = "PlayerBattleCount";
        public const string PlayerMaxCupKey = "PlayerMaxCup";
        public const string SelectedExpressionsKey = "SelectedExpressions";
        public const string PraiseStateKey = "PraiseState";
        public const string TutorialStateKey = "TutorialStateKey";
        public const string PlayerLogMaxCupKey = "PlayerLogMaxCup";
    }

    /// <summary>Keys of the local cache.</summary>
    public static class CacheKey
    {
        public const string PiggyBankBattleCount = "piggy_battle_count";
        public const string PiggyBankCupCount = "piggy_cup_count";
    }

    public static class PlayerPrefsKey
    {
        public const string PrivacyPolicy = "user_agree_privacy_policy";
    }
}
