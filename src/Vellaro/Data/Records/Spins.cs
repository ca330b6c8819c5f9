namespace Vellaro.Match3.Datas;

// Spin wheels.

public class SpinModel : BaseCommodity
{
    public int spinStar;  // stars collected on that wheel
}

public class SpinCommodity : BaseCommodity;

/// <summary>One slot of a wheel; its own `index` replaces the base's.</summary>
public class SpinReward : BaseCommodity
{
    public new int index;
}

public class SRotSpinParam : SCommonParam
{
    public int spinId;
}

public class SGetNewSpinPrizeParam : SCommonParam
{
    public int id;
}

public class SpinResult : SBaseResult
{
    public int indexOne, indexTwo, count, id, spinStar;
    public SPurchaseCommodityResult? productModel;
}
