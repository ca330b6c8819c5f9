namespace Vellaro.Match3.Datas;

/// What a box can give, and how likely.
public class RateConfig
{
    public int id;
    public List<RateItemData>? rate;
}

public class RateItemData
{
    public int cardId;
    public string? rate;  // as shown
}
