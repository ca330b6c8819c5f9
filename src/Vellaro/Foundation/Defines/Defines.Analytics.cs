/*
 * Supplies the strings under which play, purchases, ads and start-up are reported, grouped by the
 * log or funnel that receives them. There is no logic or state here: calling code picks a constant
 * and passes its text on. Event names and field names are both plain strings, so the compiler
 * cannot tell when one is used in place of the other. The value is what ends up in the data, so a
 * constant can be renamed freely, while a changed value starts a new series beside the old one.
 */
namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Names in the attribution log.</summary>
    public static class LogEvtName
    {
        public const string EventTargetId = "eventTargetId";
        /// <summary>
        /// The value has a small d in "desc", unlike the constant's name. C# compares strings case
        /// by case, so use the constant rather than typing the text again.
        /// </summary>
        public const string EventTargetDesc = "eventTargetdesc";
        public const string EventAdId = "eventAdId";
        public const string Unavailable = "unavailable";
        public const string Ready = "ready";
        /// <summary>
        /// The logged text is "role_view", so a search of the log for "adreward" misses this step
        /// and AdrewardStart, but finds the rewarded and click steps below.
        /// </summary>
        public const string AdrewardAttached = "role_view";
        /// <summary>
        /// Logged as "click_event", while AdrewardClick is "adreward_click". Swapping the two
        /// compiles and would count starts as clicks.
        /// </summary>
        public const string AdrewardStart = "click_event";
        public const string AdrewardRewarded = "adreward_rewarded";
        public const string AdrewardClick = "adreward_click";
        public const string RoleRecharge = "role_recharge";
        public const string Package = "package";
        public const string GoodsId = "goodsid";
        public const string EventType = "event_type";
        public const string Ad_Type = "ad_type";
        public const string Ad_Placement = "ad_placement_name";
        public const string EventDesc = "EventDesc";
        public const string action_type = "action_type";
        public const string season_level = "season_level";
        public const string is_pass = "is_pass";
        public const string reward_type = "reward_type";
        public const string show_type = "show_type";
        public const string duration = "duration";
        public const string show_cnt = "show_cnt";
        public const string click_cnt = "click_cnt";
        public const string pay_cnt = "pay_cnt";
        /// <summary>
        /// Holds the same text as TDLogEvtName.climb_ladder, but the two constants are independent:
        /// changing one leaves the other log as it was.
        /// </summary>
        public const string climb_ladder = "climb_ladder";
        public const string climb_ladder_id = "climb_ladder_id";
        public const string climb_ladder_group = "climb_ladder_group";
        public const string climb_ladder_stage = "climb_ladder_stage";
    }

    /// <summary>Names in the event analytics.</summary>
    public static class TDLogEvtName
    {
        public const string RoleLogin = "role_login";
        public const string NewGuide = "new_guide";
        /// <summary>
        /// Differs from PaySubmit so that the two can be counted apart: 10 submits and 7 successes
        /// leave 3 purchases that were sent but not completed.
        /// </summary>
        public const string Pay = "purchase_success";
        public const string PaySubmit = "purchase_submit";
        /// <summary>
        /// Reported as "battle_start", which makes BattleEnd's "battle_end" its counterpart in the
        /// data, although the constant's name speaks of a match.
        /// </summary>
        public const string Match = "battle_start";
        public const string ShopMonthCard = "month_card";
        public const string BattleEnd = "battle_end";
        public const string CreateRole = "role_create";
        public const string ClientStart = "client_start";
        public const string HttpInterval = "http_interval";
        public const string WinActivity = "win_activity";
        public const string AD_view = "ad_view_event";
        public const string AD_click = "ad_click_event";
        public const string AD_show = "ad_show_event";
        public const string AD_finish = "ad_finish_event";
        public const string AD_fail = "ad_fail_event";
        public const string Spin = "spin";
        public const string Shop = "shop_function";
        public const string SkinClick = "skin_click";
        public const string WinActivityPoint = "win_activity_point";
        public const string SuperSale = "coins_super_sale";
        public const string GrandTotal = "cumulative_recharge";
        public const string BigWinner = "big_winner";
        public const string TimeRank = "time_rank";
        /// <summary>
        /// Queries must use the value exactly as spelled here, "role_hearbeat"; any other spelling
        /// names a different event.
        /// </summary>
        public const string RoleHeart = "role_hearbeat";
        /// <summary>
        /// The constants of this group say LuckyWay, but their values begin with "luck_way", so
        /// filter logged data by that shorter prefix.
        /// </summary>
        public const string LuckyWay = "luck_way_scratch";
        public const string LuckyWay_ID = "luck_way_id";
        public const string LuckyWay_TicketId = "luck_way_ticket_id";
        public const string LuckyWay_Level = "luck_way_reward_level";
        /// <summary>
        /// The text names a ticket number from before, not a claim, so go by the value when
        /// deciding what to send with it.
        /// </summary>
        public const string LuckyWay_Claim = "luck_way_ticket_num_before";
        public const string LuckyWay_Reward_Info = "luck_way_reward_info";
        public const string LuckyWayClick = "luck_way_click";
        public const string UserInfoChange = "personal_info_change";
        /// <summary>
        /// Team and union are mixed between names and values: this team constant logs
        /// "union_chang", while union_id below logs "team_id". Check the value before building a
        /// query.
        /// </summary>
        public const string TeamChange = "union_chang";
        public const string ChatEvent = "chat_event";
        public const string InviteFriends = "invite_friends";
        public const string InterfaceClick = "interface_click";
        public const string union_id = "team_id";
        public const string ClientEvent = "client_event";
        public const string info_change_type = "info_change_type";
        public const string union_change_type = "union_change_type";
        public const string chat_type = "chat_type";
        public const string chat_target_id = "chat_target_id";
        public const string chat_content = "chat_content";
        public const string invite_type = "invite_type";
        public const string interface_first = "interface_first";
        public const string interface_second = "interface_second";
        public const string climb_ladder = "climb_ladder";
        public const string app_start = "app_start";
        /// <summary>
        /// From here down, five start-up steps are named in Start and End pairs. A session that
        /// logs a Start without its End stopped or stalled inside that step, so a new step needs
        /// both names.
        /// </summary>
        public const string MLCHttpServiceInitStart = "MLCHttpServiceInitStart";
        public const string MLCHttpServiceInitEnd = "MLCHttpServiceInitEnd";
        public const string MLCConfigResLoaderInitStart = "MLCConfigResLoaderInitStart";
        public const string MLCConfigResLoaderInitEnd = "MLCConfigResLoaderInitEnd";
        public const string MLCInitLocalizationStart = "MLCInitLocalizationStart";
        public const string MLCInitLocalizationEnd = "MLCInitLocalizationEnd";
        public const string MLCLoadLogoStart = "MLCLoadLogoStart";
        public const string MLCLoadLogoEnd = "MLCLoadLogoEnd";
        public const string MLCLoadInitResStart = "MLCLoadInitResStart";
        public const string MLCLoadInitResEnd = "MLCLoadInitResEnd";
    }

    /// <summary>The conversion funnel.</summary>
    public static class LuaEvent
    {
        public const string Convert = "convert_event";
        public const string ConvertType = "event_id";
        public const string Country = "country_code";
        /// <summary>
        /// The general name stands for one specific field, "network"; other details of a conversion
        /// have fields of their own.
        /// </summary>
        public const string ConvertInfo = "network";
        public const string ConvertSystem = "system_code";
        public const string ConvertRam = "ram";
        public const string ConvertResult = "convert_event_result";
        public const string Duration = "duration";
        /// <summary>
        /// Start and Fail are written as "Request" and "Failed". These outcome texts are
        /// capitalised, unlike the field names above, and must be matched that way.
        /// </summary>
        public const string Start = "Request";
        public const string Fail = "Failed";
        public const string Success = "Success";
    }

    /// <summary>Steps of the win-point funnel.</summary>
    public static class WinPoint
    {
        public const string ShowIcon = "show_icon";
        public const string ShowView = "show_view";
        /// <summary>
        /// The value ends in "relive", not "relife", so a search built from the constant's name
        /// finds nothing.
        /// </summary>
        public const string ShowReLife = "show_relive";
        public const string Use_Vip = "use_vip";
        public const string Use_Buy = "use_buy";
    }
}
