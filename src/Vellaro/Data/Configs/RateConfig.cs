namespace Vellaro.Match3.Datas;

/// <summary>What a box can contain, and how likely it is.</summary>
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
