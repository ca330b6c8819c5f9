using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using ZEPHEngine.Lua;
using MatchType = Vellaro.Match3.MatchType;

namespace Vellaro.Tests.Board;

/// <summary>Time runs out, scores are settled, somebody wins.</summary>
public sealed class EndTests : IDisposable
{
    private const string Input = "CheckInputState";

    private readonly HeadlessBattle _battle = new(7, true, PlayType.LocalAI, level: "Level_1");

    public EndTests() => Assert.True(_battle.RunTo(Input));

    public void Dispose() => _battle.Dispose();

    /// <summary>The hall answers the report with a result, which ends the battle. A later result changes nothing.</summary>
    [Theory]
    [InlineData(BattleType.NormalMode, true, "9 4 true false 2 1 0 3")]
    [InlineData(BattleType.NormalMode, false, "9 4 false true 2 1 0 0")]
    [InlineData(BattleType.TournamentMode, true, "9 4 true false 2 1 0 0")]
    [InlineData(BattleType.TournamentMode, false, "9 4 false true 2 1 0 0")]
    public void The_server_settles_a_battle_against_the_computer(BattleType type, bool isSurrender, string expected)
    {
        ConfigStateManager.Instance.BattleType = type;
        HttpService.Instance.Init();
        var lua = LuaEnvManager.GetInstance()!.Env!;
        lua.DoString("""
            require("Game/Network/BattleServiceBehaviour")
            local hall = require("Game/Network/Messages/HallMessage")
            send = hall.SendRequestBattleSettleInfo
            function hall.SendRequestBattleSettleInfo(my, other, concede, normal, room, three, four, five, skills)
                report = table.concat({ my, other, tostring(concede), tostring(normal), three, four, five, skills }, " ")
                require("Game/Model/ModelManager").GetInstance():SetBattleLocalEndInfoData({ win = true, reawrdRate = 2, myScore = 1000, coins = 40000 })
                CS.Vellaro.Match3.Services.HttpService.Instance:HandleHttpMsg("OnResponseBattleSettleInfo", 200, "")
            end
            """);
        try
        {
            (BattleInfo.UserInfo.Score, BattleInfo.OpInfo.Score) = (9, 4);
            var stored = _battle.Level.BattleStoredData;
            foreach (var match in (MatchType[])[MatchType.Line3, MatchType.Line3, MatchType.Line4H])
                stored.AddMatchCount(match);
            stored.UserSkillCount = 3;
            if (isSurrender)
                SignalBus.OnPressSurrender!();
            else
                SignalBus.OnLeaveBattle!(false, true);
            Assert.Equal(expected, lua.Global.Get<string>("report"));
            Assert.Equal("SurrenderEndState", _battle.State);
            var result = BattleInfo.EndInfo!;
            Assert.Equal((true, 9, 2, 40000L), (result.win, result.myscore, (int)result.doubleCup, result.coins));
            _battle.Level.HandleEndBattle(new WBattleOverResult());
            Assert.Same(result, BattleInfo.EndInfo);
        }
        finally
        {
            lua.DoString("""require("Game/Network/Messages/HallMessage").SendRequestBattleSettleInfo = send""");
            ConfigStateManager.Instance.BattleType = BattleType.NormalMode;
            HttpService.Instance.Dispose();
        }
    }

    /// <summary>A timeout is counted if the side still had moves; the turn then passes on.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(0, 0)]
    public void A_timeout_passes_the_turn_and_counts_if_moves_were_left(int steps, int expected)
    {
        BattleInfo.UserInfo.Step = steps;
        SignalBus.OnShowTimeup!();
        Assert.Equal((true, false, Input), (_battle.Level.IsImmediateTimeUp, _battle.Level.IsTimeup, _battle.State));
        SignalBus.OnTrueTimeup!();
        Assert.Equal(expected, _battle.Level.BattleStoredData.TimeupCount);
        Assert.True(GameLoop.StepUntil(() => !NetService.Instance.IsSelfTurn(), 5));
    }

    /// <summary>A round is over when its effects have delivered the points of all its pieces.</summary>
    [Fact]
    public void A_round_is_over_once_the_points_of_all_its_pieces_have_arrived()
    {
        _battle.Level.ResetRoundScore();
        NetService.Instance.ScoreMultiple = 2;
        BattleInfo.UserInfo.ScoreMultiple = 3;
        var cell = _battle.Level.GridPresenter[2, 2]!;
        cell.Multiple = 2;
        _battle.Level.CellPresenter.ExplodeCell(cell, null, null);
        Assert.True(GameLoop.StepUntil(() => cell.MatchItem == null, 2));
        SignalBus.OnAddScore!(true, 11);
        Assert.False(_battle.Level.IsRoundScoreFinished());
        SignalBus.OnAddScore1!(true);
        Assert.True(_battle.Level.IsRoundScoreFinished());
    }
}
