namespace Vellaro.Match3.Managers;

/// <summary>Books the contents of a gift and flies them, using a popup's own templates. The lobby uses `RewardDistribution`.</summary>
public static class RewardManager
{
    /// <summary>`onComplete` runs once, after the last flight. It does not run for a box: whoever opens the box takes over.</summary>
    public static void RewardPrize(AnimationManager.PrizeGameObjectParam prizeObjs, Transform startTransform, Vector3 endTransform,
        SPurchaseCommodityResult result, CommodityType commodityType, Action? onComplete)
    {
        if (result.hasFire && HttpService.Instance.LoginResult is { } login)
            login.fireTime = result.fireTime;
        if (result.hasBox)
        {
            SignalBus.OnOpenBox?.Invoke(result, commodityType);
            return;
        }
        var products = result.productList ?? [];
        foreach (var line in products)
            Guard.Run(() => Book(line, result.userProduct?.coin ?? -1));
        foreach (var held in result.userProduct?.userProductList ?? [])
            if (Match3Util.GetIdType(held.id) == IdType.Card)
                SignalBus.OnCommodityFromServer?.Invoke(new CardCommodity { id = held.id, count = held.count });
        AnimationManager.RewardItemsAnimation(prizeObjs, startTransform, endTransform, products, onComplete);
    }

    /// <summary>Updates the totals affected by a product. `coins`: the new balance, -1 for none.</summary>
    internal static void Book(Commodity line, long coins)
    {
        switch (Match3Util.GetIdType(line.id))
        {
            case IdType.coin when coins != -1:
                SignalBus.OnCoinFromServer?.Invoke(coins);
                break;
            case IdType.Spin:
                SignalBus.OnSpinFromServer?.Invoke(true, line.count, SpinType.NormalSpin, null!, null!);
                break;
            case IdType.SuperSpin:
                SignalBus.OnSpinFromServer?.Invoke(true, line.count, SpinType.SuperSpin, null!, null!);
                break;
            case IdType.Firecount or IdType.Firetime when HttpService.Instance.LoginResult is { } login:
                login.fireCount += line.count * Match3Util.GetFireCountType(line.id) switch
                {
                    FireCountType.FiveFire => 5,
                    FireCountType.TenFire => 10,
                    _ => 0,
                };
                break;
        }
    }
}
