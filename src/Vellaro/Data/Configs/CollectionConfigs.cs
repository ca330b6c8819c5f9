namespace Vellaro.Match3.Datas;

// Rows of emotes, stickers, the prizes of sticker books, and spin wheels.

public class ExpressionConfig
{
    public int id { get; set; }
    public int type { get; set; }
    public string? icon { get; set; }
    public string? info { get; set; }
}

public class StickerConfig
{
    public int id { get; internal set; }
    public int type { get; internal set; }
    public int unlock { get; internal set; }
    public int page { get; internal set; }
    public int belong { get; internal set; }  // the book
    public int cover { get; internal set; }
    public string? name { get; internal set; }
    public string? icon { get; internal set; }
    public int totalcount { get; internal set; }
    public string? monthslocalizeKey { get; internal set; }
    public int compensation { get; internal set; }
}

public class StickersAwardConfig
{
    public int belong { get; internal set; }
    public int pages { get; internal set; }
    public string? pageawd { get; internal set; }
    public string? awards { get; internal set; }
    public int complete { get; internal set; }
}

public class SpinConfig
{
    public int id { get; internal set; }
    public string? Name { get; internal set; }
    public int consume { get; internal set; }
    public int productId { get; internal set; }
    public int gainSpinStar { get; internal set; }
    public int type { get; internal set; }
    public int serial { get; internal set; }
    public int minSerial { get; internal set; }
    public int unlockCup { get; internal set; }
    public int maxSpinStar { get; internal set; }
    public string? insideRewardcs { get; internal set; }  // "index,id,count|..."
    public string? outsideRewards { get; internal set; }
    public SpinType e_type => (SpinType)type;
}
