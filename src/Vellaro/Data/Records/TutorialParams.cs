namespace Vellaro.Match3.Datas;

/// How far the player is in each tutorial. Kept among the preferences as JSON.
public class TutorialParams
{
    public int Ladder, SeasonPass, Sticker, StickerTask, Team, Perks, Hammer, Shuffle, SpecialExchange, Shop;
    public int ForceChangePerkes, ChangePerkes, ForceBuyPerkes, AdvanceRank;
}
