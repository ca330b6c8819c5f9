namespace Vellaro.Match3.Services;

/// <summary>Reads a battle's start record: its two sides, first turn, rules and generator.</summary>
public partial class NetService
{
    private const int FewestColours = 3;
    private const int UsualColours = 4;

    public void InitLocalBattleInfo(SLocalInitInfoResult reply) => InitBattleInfo(ChangeSInfo2WInfo(reply));
    public void InitBattleInfo(MatchInfo match) => InitBattleInfo(Change2WInfo(match));

    public void InitBattleInfo(WInitBattleInfoResult record)
    {
        BattleInfo.InitInfo = record;
        InitUserInfo();
        InitOpInfo();
        InitGenInfo();
        RandomTool.SetSeed(record.random);
        Moments.BattleStarted();
    }

    public void InitUserInfo()
    {
        var (start, login) = (BattleInfo.InitInfo, _httpService.LoginResult);
        BattleInfo.UserInfo = new PlayerData
        {
            UserId = login?.uid,
            CountryCode = login?.city,
            Flag = ConfigResourceLoader.Instance.GetCountryFlagSprite(_httpService.FlagName),
            CardId = start.selfCardId,
            SkinId = start.selfSkinId,
            ProtectStatus = start.selfProtectStatus,
            MaxEnergy = start.selfCharge,
            Cup = (int)(login?.team?.g_cup ?? 0),
            NickName = login?.nickName,
            Icon = _httpService.UserIcon,
            MonthlyCardLevel = start.selfMonthlyCardLevel,
            ShowoffsId = start.selfSettleSkin,
            Frame = start.selfFrame,
            HofRank = start.selfHofRank,
            MedalInfo = start.selfMedalInfo,
            NetworkLatency = WSManager.CreateInstance().GetLatency(),
        };
        TakePerks(BattleInfo.UserInfo, start.selfItemArray);
        BattleInfo.UserSavedInfo = new PlayerSavedData();
    }

    public void InitOpInfo()
    {
        var (start, configs) = (BattleInfo.InitInfo, ConfigResourceLoader.Instance);
        var opponent = new PlayerData
        {
            UserId = start.uid,
            CountryCode = string.IsNullOrEmpty(start.countryCode) ? configs.GetRandomCountryCode() : start.countryCode,
            CardId = start.cardId,
            SkinId = start.skinId,
            ProtectStatus = start.protectStatus,
            MaxEnergy = start.charge,
            Cup = start.cup,
            NickName = start.nickName is null or "" or "null" ? Match3Util.GetDefaultNickName(start.uid) : start.nickName,
            MonthlyCardLevel = start.monthlyCardLevel,
            ShowoffsId = start.settleSkin,
            Frame = start.frame,
            HofRank = start.hofRank,
            MedalInfo = start.medalInfo,
            NetworkLatency = start.networkLatency,
        };
        opponent.Flag = configs.GetCountryFlagSprite(opponent.CountryCode);
        TakePerks(opponent, start.itemArray);
        if (IsAddress(start.avatar))
            (start.icon, start.avatar) = (start.avatar, "");
        BattleInfo.OpInfo = opponent;
        BattleInfo.OpSavedInfo = new PlayerSavedData();
        if (!string.IsNullOrEmpty(start.avatar))
            opponent.Icon = configs.GetUserLocalIconImage(start.avatar);
        else if (string.IsNullOrEmpty(start.icon))
            opponent.Icon = configs.GetDefaultOtherIconImage();
        else if (IsAddress(start.icon))
            _httpService.RequestUserIcon(start.icon, (icon, _) => TakeIcon(opponent, icon), () => TakeIcon(opponent, null));
    }

    public void InitGenInfo()
    {
        var start = BattleInfo.InitInfo;
        BattleInfo.GenInfo = new BattleGenInfo
        {
            Possession = start.leader,
            IsFirst = start.leader == BattleInfo.UserInfo.UserId,
            Round = 1,
            Side = 1,
            SidePlayer = start.leader,
        };
        UnusualData = Describe("ElementDesc", start.elementDesc, UnusualData) ?? new UnusualData();
        UnusualData.UnusualType = (UnusualType)UnusualData.id;
        ModeDatas = Describe("ModeDesc", start.modeDesc, ModeDatas) ?? [];
        RandomTool.count = 0;
    }

    public WInitBattleInfoResult ChangeSInfo2WInfo(SLocalInitInfoResult s) => new()
    {
        time = s.time,
        rounds = s.rounds,
        step = s.stepNum,
        colorNum = Colours(s.colorNum),
        leader = s.leader,
        random = s.random,
        elementDesc = s.elementDesc,
        systemTime = s.systemTime,
        robot = "robot",
        roomNo = s.roomNo,
        uid = s.uid,
        nickName = s.nickName,
        icon = s.icon,
        countryCode = s.countryCode,
        cup = s.cup,
        cardId = s.cardId,
        charge = s.charge,
        itemArray = Perks(s.itemList),
        selfCardId = s.selfCardId,
        selfCharge = s.selfCharge,
        selfItemArray = Perks(s.selfItemList),
        modeArray = s.modeList,
        maxCup = s.maxCup,
        robotLevel = s.robotLevel,
        ResultPrediction = s.aiResult,
        modeDesc = s.modeDescList,
        skinId = s.skinId,
        selfSkinId = s.selfSkinId,
        protectStatus = s.protectStatus,
        selfProtectStatus = s.selfProtectStatus,
        avatar = s.avatar,
        avatarFrame = s.avatarFrame,
        monthlyCardLevel = s.monthlyCardLevel,
        selfMonthlyCardLevel = s.selfMonthlyCardLevel,
        settleSkin = s.settleSkin,
        selfSettleSkin = s.selfSettleSkin,
        frame = s.frame,
        selfFrame = s.selfFrame,
        hofRank = s.hofRank,
        selfHofRank = s.selfHofRank,
        networkLatency = s.networkLatency,
        roomRule = s.roomRule,
        goals = s.goals,
        medalInfo = s.medalInfo,
        selfMedalInfo = s.selfMedalInfo,
    };

    public WInitBattleInfoResult Change2WInfo(MatchInfo match)
    {
        var self = match.users?.Find(u => u.uid == _httpService.Uid);
        var other = match.users?.Find(u => u.uid != _httpService.Uid);
        if (match.round_time > short.MaxValue)
        {
            VLDebug.LogError($"NetService Round Time greater than short max value: {match.round_time}");
            match.round_time = short.MaxValue;
        }
        return new WInitBattleInfoResult
        {
            time = (short)match.round_time,
            rounds = (short)match.rounds,
            step = (short)match.round_step,
            colorNum = Colours(match.color_num),
            leader = match.leader_id,
            random = unchecked((uint)match.random_seed),
            elementDesc = match.element_desc,
            systemTime = match.system_time,
            robot = "robot",
            roomNo = match.room_no,
            uid = other?.uid,
            nickName = other?.nick_name,
            icon = other?.avatar?.StartsWith("Avatar", StringComparison.Ordinal) == false ? other.avatar : null,
            countryCode = string.IsNullOrEmpty(other?.avatar_frame) ? other?.country_code : other.avatar_frame,
            cup = (int)(other?.cup ?? 0),
            cardId = (int)(other?.card_id ?? 0),
            charge = (short)(other?.card_charge ?? 0),
            itemArray = Perks(other?.items),
            selfCardId = (int)(self?.card_id ?? 0),
            selfCharge = (short)(self?.card_charge ?? 0),
            selfItemArray = Perks(self?.items),
            modeArray = [.. (Describe<List<ModeData>>("ModeDesc", match.mode_desc, null) ?? []).Select(m => (short)m.id)],
            maxCup = (int)(self?.max_cup ?? 0),
            robotLevel = int.TryParse(other?.uid, out var id) && id <= 100000 && other!.robot_level >= 0 ? (byte)other.robot_level : (byte)20,
            ResultPrediction = 1,
            modeDesc = match.mode_desc,
            skinId = (int)(other?.skin_id ?? 0),
            selfSkinId = (int)(self?.skin_id ?? 0),
            selfProtectStatus = self?.protect_status ?? false,
            avatar = other?.avatar,
            monthlyCardLevel = other?.monthly_card_level ?? 0,
            selfMonthlyCardLevel = self?.monthly_card_level ?? 0,
            settleSkin = other?.settle_skin ?? 0,
            selfSettleSkin = self?.settle_skin ?? 0,
            frame = other?.frame ?? 0,
            selfFrame = self?.frame ?? 0,
            hofRank = other?.hof_rank ?? 0,
            selfHofRank = self?.hof_rank ?? 0,
            networkLatency = other?.network_latency ?? 0,
            roomRule = match.room_rule,
            goals = match.goals,
            medalInfo = other?.medalInfo,
            selfMedalInfo = self?.medalInfo,
        };
    }

    private static bool IsAddress(string? text) => text?.StartsWith("http", StringComparison.Ordinal) == true;

    private static void TakeIcon(PlayerData opponent, Sprite? icon)
    {
        var configs = ConfigResourceLoader.Instance;
        opponent.Icon = icon == null || icon == configs.GetDefaultUserIconImage() ? configs.GetDefaultOtherIconImage() : icon;
        if (opponent.Icon != null)
            SignalBus.OnOpIconLoaded?.Invoke(opponent.Icon);
    }

    private static void TakePerks(PlayerData side, List<WPerksItem>? perks)
    {
        if (perks is [var first, ..])
            (side.Perks1Id, side.IsPerks1Unlocked) = (first.itemId, first.unlock);
        if (perks is [_, var second, ..])
            (side.Perks2Id, side.IsPerks2Unlocked) = (second.itemId, second.unlock);
    }

    private static List<WPerksItem>? Perks(List<SPerksItem>? items) =>
        items?.ConvertAll(i => new WPerksItem { itemId = i.id, unlock = i.unlock });

    private static List<WPerksItem> Perks(List<ItemInfo>? items) =>
        items?.ConvertAll(i => new WPerksItem { itemId = (short)i.item_id, unlock = i.unlock }) ?? [];

    private static short Colours(int number)
    {
        if (number >= FewestColours)
            return (short)number;
        VLDebug.LogError($"NetService Color Number is wrong: {number}");
        return UsualColours;
    }

    /// <summary>A missing description keeps the old value; an unreadable one clears it.</summary>
    private static T? Describe<T>(string name, string? text, T? otherwise) where T : class
    {
        try
        {
            return string.IsNullOrEmpty(text) ? otherwise : Json.Read<T>(text);
        }
        catch (System.Text.Json.JsonException)
        {
            VLDebug.LogWarning($"Deserialize {name} Error->{text}");
            return null;
        }
    }
}
