namespace Vellaro.Match3.Datas;

public static class BattleSides
{
    public static PlayerData? Of(bool isUser) => isUser ? BattleInfo.UserInfo : BattleInfo.OpInfo;
}
