namespace Vellaro.Match3.Managers;

/// <summary>The player's offers: which ones exist, which rule makes the server create another, and which one opens first. Scripts add
/// checks and the pause between offers that open by themselves.</summary>
public partial class GiftManager : Singleton<GiftManager>
{
    public const string Module = "Game/Common/LuaGiftManager";

    public int OpenGiftCup = 200;
    public List<GiftConfig> giftTriggerContent = [];
    public List<GiftData> giftInfoList = [];

    /// <summary>The active offer of each type.</summary>
    public Dictionary<int, GiftData> giftItemData = [];
    public Dictionary<int, int> giftState = [];

    /// <summary>The rule that fired last.</summary>
    public GiftConfig? CheckEndItem;

    /// <summary>The offer created by that rule.</summary>
    public GiftData? checkData;

    /// <summary>The type that the player chose last; for scripts.</summary>
    public int SelectGift = -1;
    public long OpenWinCdTime;
    public int GamePlayedTimes;
    public LuaTable? luaGiftManager;

    private UIGiftButton? giftButtonPrefab;
    private Transform? giftButtonParent;

    private static HttpService Hall => HttpService.Instance;
    private static UserGiftLocalManager Local => UserGiftLocalManager.Instance;
    private static long Now => TansyTools.Instance.GetTimeStamp();
    private static int MaxCups => Hall.LoginResult?.team?.max_cup ?? 0;

    public void Init() => luaGiftManager = ScriptModules.Ask(Module, module => module.CallStaticFunc<LuaTable>("GetInstance"));

    /// <summary>Stores the server's offers, at login and whenever they are requested again.</summary>
    public void SaveGiftResult(GetGiftReturn result)
    {
        (giftInfoList, giftTriggerContent) = (result.list ?? [], result.param ?? []);
        for (var i = 0; i < giftInfoList.Count; i++)
            if (giftItemData.TryGetValue(giftInfoList[i].triggerType, out var held) && held.Update(giftInfoList[i]))
                giftInfoList[i] = held;
            else
                giftItemData[giftInfoList[i].triggerType] = giftInfoList[i];
        CheckHavaWhatGift();
        SetTestData();
        if (Hall.GetLoginGiftOver)
            return;
        // The page opened before its offers arrived.
        Hall.GetLoginGiftOver = true;
        CheckStageGift();
    }

    public void CheckHavaWhatGift()
    {
        if (Hall.LoginResult != null && MaxCups <= OpenGiftCup)
            return;
        foreach (var offer in giftInfoList)
            if (offer.triggerType != GiftDefines.Type.Tear)
                NoteType(offer.triggerType);
    }

    public void SetGiftData(int trigger, GiftData data) => giftItemData[trigger] = data;

    /// <summary>The script decides which offer is returned for a type.</summary>
    public GiftData? GetGiftData(int type) => luaGiftManager?.CallFunc<int, GiftData>("GetGiftData", type);
    public GiftData GetCSGiftData(GiftData data) => data;
    public GiftConfig? GetCheckEndItem() => CheckEndItem;

    public GiftData? GetSelectGiftData() => MaxCups <= OpenGiftCup ? null : giftInfoList.Find(offer => offer.triggerType == GiftDefines.Type.Select);

    /// <summary>Asks the server for a rule's offer; the server may refuse.</summary>
    public virtual void GetTriggerGift(int giftId)
    {
        if (Hall.LoginResult == null || MaxCups > OpenGiftCup)
            Hall.GetTriggerGift(new GetStageGiftPrizeParam { giftId = giftId }, reply => Guard.Run(() => Add(reply?.gift)), (_, _) => AskNext());
    }

    // The buttons of the first page --------------------------------------------------------------------------------------------

    public void OnHomeCheckGift(UIGiftButton btnPrefab, Transform parent)
    {
        (giftButtonPrefab, giftButtonParent) = (btnPrefab, parent);
        CheckStageGift();
        if (Local.IsPerksGiftViewDateExpire())
            return;
        SetGiftData(GiftDefines.Type.Perks, Local.GetPerksGiftData());
        AddButton(giftItemData[GiftDefines.Type.Perks], parent.ChildCount);
    }

    /// <summary>Offers that haven't arrived yet get their buttons from `SaveGiftResult`. The `Select` offer is on the character
    /// page.</summary>
    private void CheckStageGift()
    {
        if ((Hall.LoginResult?.team?.g_cup ?? 0) < OpenGiftCup)
            return;
        if (giftInfoList.Count == 0)
        {
            Hall.GetLoginGiftOver = false;
            return;
        }
        foreach (var offer in giftInfoList.Where(offer => offer.triggerType != GiftDefines.Type.Select && offer.endTime > Now))
            Guard.Run(() => AddButton(offer, offer.priority));
    }

    private void AddButton(GiftData offer, int place)
    {
        if (!giftButtonPrefab.Alive() || !giftButtonParent.Alive())
            return;
        var button = Templates.Instantiate(giftButtonPrefab, giftButtonParent);
        button.Object.SetActive(true);
        button.Init(offer);
        button.Transform.SiblingIndex = Math.Min(place, giftButtonParent.ChildCount - 1);
        SignalBus.OnAddGiftTrigger?.Invoke();
    }

    /// <summary>Adds an offer that arrived after the others.</summary>
    public void Add(GiftData? offer)
    {
        if (offer == null)
            return;
        checkData = offer;
        NoteType(offer.triggerType);
        giftInfoList.RemoveAll(old => old.triggerType == offer.triggerType);
        giftInfoList.Add(offer);
        giftItemData[offer.triggerType] = offer;
        if (offer.triggerType != GiftDefines.Type.Select)
            AddButton(offer, 0);
    }

    private static void NoteType(int type)
    {
        if (Hall.ActiveState is not { } state)
            return;
        switch (type)
        {
            case GiftDefines.Type.Daily or GiftDefines.Type.Season_Login or GiftDefines.Type.Act_Login:
                state.haveLoginGift = true;
                break;
            case GiftDefines.Type.Stage or GiftDefines.Type.Season_Stage or GiftDefines.Type.Act_State:
                state.haveStageGift = true;
                break;
            case GiftDefines.Type.Select:
                state.haveSelectCardGift = true;
                break;
            case GiftDefines.Type.Tear:
                state.haveTearCardGift = true;
                break;
            case GiftDefines.Type.Ice:
                state.haveBigRGift = true;
                break;
        }
    }
}
