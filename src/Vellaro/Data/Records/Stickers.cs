namespace Vellaro.Match3.Datas;

// Sticker books.

public class StickersCommodity : BaseCommodity
{
    public int status;
}

public class BookConfig
{
    public int id;
    public string? Icon, coverIcon;
    public int prog;
    public List<StickersCommodity>? ProgStricks;
    public int Unprog;
    public List<StickersCommodity>? UnProgStricks;
    public int count;
    public string? monthslocalizeKey;
    public int unlockLv, themeId, serial, seasonNum;
}

public class BookCompensation
{
    public int compensationCount, compensationGoal;
    public List<BaseCommodity>? rewardList;
}

public class SUpdateStickersStatusParam : SCommonParam
{
    public int stickersId;
}

public class SReceiveStickersRewardParam : SCommonParam
{
    public int albumId, albumPage;
}

public class SReceiveCompensateReward : SBaseResult
{
    public int compensationCount, compensationGoal;
    public List<BaseCommodity>? rewardList;
    public SPurchaseCommodityResult? productReward;
    public int lastCompensationGoal;
    public List<BaseCommodity>? lastRewardList;
}
