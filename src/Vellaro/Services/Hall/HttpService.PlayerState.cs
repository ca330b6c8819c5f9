namespace Vellaro.Match3.Services;

// Views and scripts announce on the bus what the server granted. It is stored here, and everyone reads it from here.
public partial class HttpService
{
    private Tween? _change;

    /// <summary>Resets the lobby. Handlers are assigned, not added, so that a second call doesn't duplicate them.</summary>
    private void InitData()
    {
        BattleBuyMonthCard = new();
        (UnlockNewCards, UnlockNewPerks, _unlockNewbook, _bookInfo) = ([], [], [], []);
        BattleExpendMonthCardPop = BattleUseProtectCard = Isfire = IsShowSign = FriendReMatch = FriendLeave = false;
        UserIconType = UserIconType.None;
        UserIcon = UserFBIcon = null;
        ActiveState = new();
        friendMatchData = new();
        TeamInfo = new();

        Book(ref SignalBus.OnCoinFromServer, ApplyCoinFromServer);
        Book(ref SignalBus.OnCrownFromServer, ApplyCrownFromServer);
        Book(ref SignalBus.OnChangeNickName, ApplyNickNameFromServer);
        SignalBus.OnNewCardUnlock = AddNewCardUnlock;
        Book(ref SignalBus.OnCommodityFromServer, ApplyCommodity);
        Book(ref SignalBus.OnSelectSkinFromServer, ApplySleectSkinCommodity);
        Book(ref SignalBus.OnSkinFromServer, ApplySkinCommodity);
        Book(ref SignalBus.OnProtectCardFromServer, ApplyProtectCard);
        Book(ref SignalBus.OnMonthCardFromServer, ApplyMonthCard);
        Book(ref SignalBus.OnExpressionFromServer, ApplyExpression);
        SignalBus.OnSpinFromServer = ApplySpinFromServer;
        Book(ref SignalBus.OnStickersFromServer, ApplyStricker);
        Book(ref SignalBus.OnRefreshPerksFromServer, ApplyPropCommodity);
        SignalBus.OnSetSignRedPointState = shown => SettingSginRedPoint = shown;
        SignalBus.OnSetCommunityRedPointState = shown => SettingCommunityRedPoint = shown;
        SignalBus.OnSetSpinRedPointState = shown => SettingSpinRedPoint = shown;
    }

    /// <summary>Every view of the player's data listens to this one signal, so code that changes the data needs to know none of
    /// them.</summary>
    private void TellChange()
    {
        if (_change is not { IsActive: true })
            _change = Tween.After(0, () => SignalBus.OnPlayerChanged?.Invoke()).SetUnscaled();
    }

    private void Book<T>(ref Action<T>? signal, Action<T> apply) => signal = value =>
    {
        apply(value);
        TellChange();
    };

    private void ApplyCoinFromServer(long coin)
    {
        if (LoginResult?.team is not { } team)
            return;
        var spent = team.coin - coin;
        if (spent > 0)
            LocalDataManager.Instance.SetCoinsOverlay(spent);
        team.coin = coin;
        SignalBus.OnCoinFadeChanged?.Invoke();
    }

    private void ApplyCrownFromServer(int crown)
    {
        if (LoginResult?.team is not { } team)
            return;
        team.g_cup = crown;
        SignalBus.OnCroemFadeChanged?.Invoke();
    }

    private void ApplyNickNameFromServer(string nickName)
    {
        if (LoginResult == null || LoginResult.nickName == nickName)
            return;
        LoginResult.nickName = nickName;
        SignalBus.OnNickNameChanged?.Invoke();
    }

    private void ApplyExpression(BaseCommodity commodity)
    {
        var emotes = InitInfo!.userExpression ??= new();
        Hold(emotes.expressionList ??= [], commodity);
        Hold(emotes.choiceExpressionList ??= [], commodity);
    }

    private void ApplyPropCommodity(BaseCommodity commodity)
    {
        if (!Hold(InitInfo!.item ??= [], commodity))
            return;
        if (!Preferences.HasKey($"ShowPerks{commodity.id}") && UnlockNewPerks.All(perk => perk.id != commodity.id))
            UnlockNewPerks.Add(commodity);
    }

    private void ApplyMonthCard(Commodity commodity)
    {
        var card = InitInfo!.monthlyCard ??= new();
        card.expireTime = commodity.lockTime;
        card.receiveStatus = commodity.id;
    }

    private void ApplyProtectCard(Commodity commodity)
    {
        var card = InitInfo!.protectionCard ??= new();
        (card.count, card.id, card.expireTime) = (commodity.count, commodity.id, commodity.lockTime);
    }

    public bool GetProtectCardType() => InitInfo?.protectionCard is { count: >= 1, expireTime: not 0 } card && !IsOver(card.expireTime);

    public bool GetMonthCardType() => InitInfo?.monthlyCard is { expireTime: >= 1 } card && !IsOver(card.expireTime);

    private static bool IsOver(long time) => time < TansyTools.Instance.GetTimeStamp(false);

    private void ApplyStricker(StickersCommodity commodity)
    {
        var owned = InitInfo!.stickers ??= [];
        if (BookOf(commodity.id) is not { } book)
            VLDebug.LogWarning($"sticker_config has no sticker {commodity.id}");
        else if (owned.All(sticker => BookOf(sticker.id) != book))
            _unlockNewbook.Add(book);

        if (owned.Find(sticker => sticker.id == commodity.id) is { } same)
        {
            VLDebug.Log("增加！！");
            same.count++;
        }
        else
        {
            owned.Add(commodity);
        }
    }

    private static int? BookOf(int sticker) => ConfigResourceLoader.Instance.GetStickerConfig(sticker)?.belong;

    /// <summary>True if the id was new to the list; otherwise its entry gets the new count.</summary>
    private static bool Hold<T>(List<T> list, T goods) where T : BaseCommodity
    {
        var held = list.Find(one => one.id == goods.id);
        if (held == null)
            list.Add(goods);
        else
            held.count = goods.count;
        return held == null;
    }
}
