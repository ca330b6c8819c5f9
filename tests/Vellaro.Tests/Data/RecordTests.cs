using Vellaro.Match3.Datas;
using Vellaro.Tools;

namespace Vellaro.Tests.Data;

public class RecordTests
{
    public static TheoryData<object, string> Bodies => new()
    {
        { new SCommonParam(), "{}" },
        { new SSignParam { type = 1 }, """{"type":1,"signDay":0,"missDay":-1}""" },
        { new SConfirmRewardParam { type = CommodityType.RecoverPurchase }, """{"type":102,"receiveId":""}""" },
        { new SGetPlayerRankParam { type = "player" }, """{"language":null,"type":"player"}""" },
        { new SRequestSkinParam { skinId = 5, cardId = 110 }, """{"skinId":5,"cardId":110}""" },
        { new SOstrunPurchaseParam { orderId = "é1" }, """{"orderId":"é1","accessToken":null,"payToken":null,"payloadJson":null}""" },
    };

    [Theory, MemberData(nameof(Bodies))]
    public void Requests_are_written_field_by_field(object record, string json) => Assert.Equal(json, Json.Write(record));

    [Fact]
    public void Replies_read_by_exact_key_and_keep_defaults()
    {
        var reply = Json.Read<SPurchaseCommodityResult>(
            """{"HasBox":true,"unknown":[1],"productList":[{"id":110,"count":2,"lockTime":9000000000000}],"userProduct":{"coin":-1}}""")!;
        Assert.False(reply.hasBox);
        Assert.Equal("", reply.receiveId);
        Assert.Equal((110, 2, 9000000000000), (reply.productList![0].id, reply.productList[0].count, reply.productList[0].lockTime));
        Assert.Equal(-1, reply.userProduct!.coin);

        var rule = Json.Read<GetGiftReturn>("""{"param":[{"id":7,"trigger":2,"trigger_content":"1:500","priority":3}]}""")!.param![0];
        Assert.Equal((7, 2, "1:500", 3), (rule.id, rule.trigger, rule.trigger_content, rule.priority));

        var slot = Json.Read<SpinReward>("""{"index":3,"id":1001,"count":5}""")!;
        Assert.Equal((3, 0), (slot.index, ((BaseCommodity)slot).index));
    }

    [Fact]
    public void A_battles_start_can_be_read_into_interface_types()
    {
        var start = Json.Read<SLocalInitInfoResult>(
            """{"random":4000000000,"itemList":[{"id":201,"unlock":true}],"roomRule":{"consecutive":2},"medalInfo":{"id":3}}""")!;
        Assert.Equal(4000000000, start.random);
        Assert.Equal((201, true), ((int)start.itemList![0].id, start.itemList[0].unlock));
        Assert.Equal((2, 3), (start.roomRule!.consecutive, start.medalInfo!.id));
    }

    [Fact]
    public void Both_sides_have_their_own_saved_values()
    {
        BattleInfo.Reset();
        BattleInfo.UserSavedInfo = BattleInfo.OpSavedInfo = null;
        Assert.Same(BattleInfo.GetSavedInfo("me"), BattleInfo.OpSavedInfo);

        BattleInfo.UserInfo = new PlayerData { UserId = "me", Score = 0 };
        BattleInfo.OpInfo = new PlayerData { UserId = "you" };
        BattleInfo.UserInfo.Score = 70;
        BattleInfo.OpInfo.Score = 50;
        Assert.Equal(70, new PlayerData { UserId = "me" }.Score);
        Assert.Equal(50, new PlayerData { UserId = "anybody" }.Score);

        BattleInfo.Reset();
        Assert.Equal(70, BattleInfo.UserSavedInfo!.Score);
    }
}
