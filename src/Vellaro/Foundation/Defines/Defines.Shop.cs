namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Where advertisements are offered.</summary>
    public static class AD
    {
        public const string FreeCard = "Freecard";
        public const string FreeCard1 = "Freecard1";
        public const string FreeCard2 = "Freecard2";
        public const string FreeCard3 = "Freecard3";
        public const string FreeCoin = "Freecoins";
        public const string DoubleCoin = "TripleCoins";
        public const string ReopenCardBox = "Replacecard";
        public const string ReopenPerksBox = "Replaceperks";
        public const string ChooseCard = "ChooseCardLayer";
        public const string SpinWatchAd = "ShopSpin";
        public const string OnfireWatchAdView = "Onfire";
        public const string AdOnly = "AdonlyCard";
        public const string AdStage = "UIAdStageView";
        public const string HappyHoles = "HappyHolesView";
        public const string ShopWatchAD = "ShopWatchAD";
        public const string RewardView = "RewardView";
        public const string Resign = "Resign";
    }

    /// <summary>Store products.</summary>
    public static class ShopItemId
    {
        /// <summary>The suffix of every product id in the stores, set for each release.</summary>
        public static string Suffix { get; set; } = ".vellaro";

        public static string Coin1 => "1coin" + Suffix;
        public static string Coin2 => "2coin" + Suffix;
        public static string Coin3 => "3coin" + Suffix;
        public static string Coin4 => "4coin" + Suffix;
        public static string Coin5 => "5coin" + Suffix;
        public static string Coin6 => "6coin" + Suffix;
        public static string Pkg099 => "pkg099" + Suffix;
        public static string Pkg199 => "pkg199" + Suffix;
        public static string Pkg299 => "pkg299" + Suffix;
        public static string Pkg399 => "pkg399" + Suffix;
        public static string Pkg449 => "pkg449" + Suffix;
        public static string Pkg499 => "pkg499" + Suffix;
        public static string Pkg599 => "pkg599" + Suffix;
        public static string Pkg699 => "pkg699" + Suffix;
        public static string Pkg799 => "pkg799" + Suffix;
        public static string Pkg899 => "pkg899" + Suffix;
        public static string Pkg999 => "pkg999" + Suffix;
        public static string Pkg1099 => "pkg1099" + Suffix;
        public static string Pkg1199 => "pkg1199" + Suffix;
        public static string Pkg1299 => "pkg1299" + Suffix;
        public static string Pkg1399 => "pkg1399" + Suffix;
        public static string Pkg1499 => "pkg1499" + Suffix;
        public static string Pkg1599 => "pkg1599" + Suffix;
        public static string Pkg1699 => "pkg1699" + Suffix;
        public static string Pkg1799 => "pkg1799" + Suffix;
        public static string Pkg1899 => "pkg1899" + Suffix;
        public static string Pkg1999 => "pkg1999" + Suffix;
        public static string Pkg2499 => "pkg2499" + Suffix;
        public static string Pkg2999 => "pkg2999" + Suffix;
        public static string Pkg3599 => "pkg3599" + Suffix;
        public static string Pkg3999 => "pkg3999" + Suffix;
        public static string Pkg4999 => "pkg4999" + Suffix;
        public static string Pkg5999 => "pkg5999" + Suffix;
        public static string Pkg6999 => "pkg6999" + Suffix;
        public static string Pkg7999 => "pkg7999" + Suffix;
        public static string Pkg8999 => "pkg8999" + Suffix;
        public static string Pkg9999 => "pkg9999" + Suffix;
    }

    /// <summary>Item ids by card grade.</summary>
    public static class GameFlyCardBg
    {
        public const int Copper = 20045;
        public const int Silver = 20016;
        public const int Gold = 20017;
        public const int Diamonds = 20018;
        public const int Legend = 20042;
    }

    /// <summary>Item ids by purchase kind and group.</summary>
    public static class MoneyBuyCard
    {
        public const int One122 = 50781;
        public const int Five122 = 50782;
        public const int Sale122 = 50783;
        public const int One126 = 50784;
        public const int Five126 = 50785;
        public const int Sale126 = 50786;
        public const int One123 = 50787;
        public const int Five123 = 50788;
        public const int Sale123 = 50789;
    }

    /// <summary>Gift events.</summary>
    public static class PackageEvtID
    {
        public const int Open = 1;
        public const int Click = 2;
        public const int Buy = 3;
    }
}
