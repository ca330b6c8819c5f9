namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Script modules, functions and tables that native code asks for.</summary>
    public static class Lua
    {
        public static readonly string AccountPath = Folders.Data + "/account.json";
        public const string CustomDataDir = "Game/Config/CustomData";
        public const string ConfigManager = "ZEPHLua/Managers/ConfigManager";
        public const string ModelManager = "Game/Model/ModelManager";
        public const string LuaGiftManager = "Game/Common/LuaGiftManager";
        public const string FileUtil = "ZEPHLua/Utility/file";
        public const string GameModeFileBasePath = "Game/Battle/Modes/";
        public const string LocalStoragePath = "Game/Utility/LocalStorage";
        public const string GetInstance = "GetInstance";
        public const string GetConfigAsArray = "GetConfigAsArray";
        public const string readasjson = "readasjson";
        public const string writeastext = "writeastext";
        public const string card_config = "card_config";
        public const string constant_config = "Game/Config/CustomData/constant_config";
        public const string id_config = "id_config";
        public const string prop_config = "prop_config";
        public const string skin_config = "skin_config";
        public const string spin_config = "spin_config";
        public const string papa_ladder_config = "papa_ladder_config";
        public const string sticker_config = "sticker_config";
        public const string stickers_award_config = "book_prize_config";
        public const string expression_config = "expression_config";
        public const string price_config = "price_config";
        public const string app_config = "App";
        public const string popup_config = "popup_config";
    }
}
