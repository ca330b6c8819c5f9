namespace Vellaro.Match3.Services;

// The player's characters and their skins.
public partial class HttpService
{
    private void ApplyCommodity(CardCommodity? commodity)
    {
        if (commodity == null)
            return;
        // Cards that can be obtained are in the list with a count of 0.
        var isNew = InitInfo!.card?.Find(card => card.id == commodity.id) is not { count: > 0 };
        if (Hold(InitInfo.card ??= [], commodity))
            commodity.skins = [];
        if (isNew && !Preferences.HasKey($"ShowPerson{commodity.id}"))
            AddNewCardUnlock(commodity);
        SignalBus.OnBuyCardRef?.Invoke();
    }

    private void AddNewCardUnlock(CardCommodity? commodity)
    {
        if (commodity == null || UnlockNewCards.Exists(card => card.id == commodity.id))
            return;
        UnlockNewCards.Add(commodity);
        SetNewCardState(true, commodity.id);
    }

    /// <summary>A card's "new" mark stays until a view removes it.</summary>
    public void SetNewCardState(bool saveOrDelete, int id)
    {
        if (saveOrDelete)
            Preferences.SetInt($"NewCard{id}", 1);
        else
            Preferences.DeleteKey($"NewCard{id}");
    }

    public bool GetNewCardState(int id) => Preferences.HasKey($"NewCard{id}");

    private void ApplySleectSkinCommodity(CardCommodity commodity)
    {
        if (InitInfo!.card?.Find(card => card.id == commodity.id) is { } owned)
            (owned.count, owned.skinId, owned.skins) = (commodity.count, commodity.skinId, commodity.skins);
    }

    private void ApplySkinCommodity(Commodity commodity)
    {
        if (ConfigResourceLoader.Instance.GetIdConfig(commodity.id) is not { card_id: > 0 } item)
        {
            VLDebug.LogWarning($"id_config has no skin {commodity.id}");
            return;
        }
        const int forADay = 18, forFiveUses = 19;
        var skin = item.type switch
        {
            forFiveUses => new SkinEntity { count = 5, expireTIme = -1, remainTimes = 5 },
            forADay => new SkinEntity { count = 1, expireTIme = Day / 1000 },
            _ => new SkinEntity { count = -1, expireTIme = -1 },
        };
        skin.skinId = commodity.id;

        var cards = InitInfo!.card ??= [];
        var owner = cards.Find(card => card.id == item.card_id);
        if (owner == null)
            cards.Add(owner = new() { id = item.card_id });
        if (owner.skins?.Find(old => old.skinId == skin.skinId) is { } held)
            Extend(held, skin);
        else
            (owner.skins ??= []).Add(skin);
    }

    /// <summary>Getting the same skin again adds to its days and uses.</summary>
    private static void Extend(SkinEntity held, SkinEntity more)
    {
        held.expireTIme += Math.Max(0, more.expireTIme);
        held.remainTimes += more.remainTimes;
        if (more.remainTimes > 0)
            held.count += more.count;
    }
}
