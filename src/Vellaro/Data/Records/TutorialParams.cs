namespace Vellaro.Match3.Datas;

/// <summary>How far the player is in each tutorial. Kept among the preferences as JSON.</summary>
public class TutorialParams
{
    public int Ladder, SeasonPass, Sticker, StickerTask, Team, Perks, Hammer, Shuffle, SpecialExchange, Shop;
    public int ForceChangePerkes, ChangePerkes, ForceBuyPerkes, AdvanceRank;
}
