namespace Vellaro.Match3.Datas;

/// <summary>The player's progress in each tutorial. Stored in the preferences as JSON.</summary>
public class TutorialParams
{
    public int Ladder, SeasonPass, Sticker, StickerTask, Team, Perks, Hammer, Shuffle, SpecialExchange, Shop;
    public int ForceChangePerkes, ChangePerkes, ForceBuyPerkes, AdvanceRank;
}
