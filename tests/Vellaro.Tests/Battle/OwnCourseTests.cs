using Vellaro.Match3;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>Scripts that replace the whole course of a perk or skill, down to `Init`, and use only what they need of the native
/// view.</summary>
public sealed class OwnCourseTests : IDisposable
{
    private const string Input = "CheckInputState";

    private BattleScreen? _screen;

    public void Dispose() => _screen?.Dispose();

    /// <summary>A perk that does nothing but begin and end. Each signal must come once, or the battle goes on too early.</summary>
    [Fact]
    public void A_perks_script_runs_the_use_from_the_press_to_the_end()
    {
        var signals = new List<string>();
        Begin("perks=201", "Game/Perks/HammerView", """
            function It:Init(isSelf, index)
                self.PerksId, self.PerksIndex, self.Btn, self.Anim = self._perksId, index, self._btn, self._anim
                self.ClickState = CS.Vellaro.Match3.Types.PerksBtnClickType.NonClicked
                local view = self.selfBehaviour
                self._btn:add_Clicked(function()
                    view.OnClick(view)
                    view:ExecutePerks()
                end)
            end
            function It:ExecutePerks()
                self.IsExecuting = true
                Signals.OnPauseTime()
                Signals.OnPerks()
                self.selfBehaviour:SetIconFront()
                Tools:DOLateExec(0.5, function() self.selfBehaviour:FinishPerks() end)
            end
            function It:FinishPerks()
                self.IsExecuting = false
                self.selfBehaviour:SetIconDefault()
                self.selfBehaviour.OnFinish(self.selfBehaviour)
                Signals.OnFinish()
            end
            function It:CancelPerks()
                self.IsExecuting = false
                Signals.OnBack()
            end
            """);
        SignalBus.OnPerks += () => signals.Add("begin");
        SignalBus.OnFinish += () => signals.Add("finish");
        SignalBus.OnBack += () => signals.Add("back");
        var (perks, perk) = (Controller.PerksPresenter!, Controller.PerksPresenter!.UserPerks1!);
        perk.CancelPerks();
        Assert.Equal("back", Assert.Single(signals));
        perk.Btn!.Click();
        Pass(0.2);
        Assert.Equal(("PerksState", perks.FrontParent), (State, perk.Anim!.Transform.Parent));
        Assert.True(GameLoop.StepUntil(() => State == Input, 5), State);
        Assert.Equal(["back", "begin", "finish"], signals);
        Assert.False(perks.IsPerksAvailable(perk, 1));
    }

    /// <summary>What the script leaves out, such as `QuitCard`, the view does by itself.</summary>
    [Fact]
    public void Giving_up_while_a_scripts_skill_acts_ends_in_the_result()
    {
        Begin("card=130 energy=1", "Game/Card/DreamerView", """
            function It:Init(cardId, skinId)
                self.CardId, self.SkinId, self.Role = cardId, skinId, self._role
                self._role.Object:SetActive(false)
            end
            function It:ExecuteCard()
                self.IsSkillActivating = true
                Signals.OnPauseTime()
            end
            """);
        Controller.CardPresenter!.ExecCard(true);
        Pass(0.5);
        Assert.Equal(("SkillState", true), (State, Controller.CardPresenter.UserRole!.IsSkillActivating));
        SignalBus.OnLeaveBattle!(true, true);
        Assert.True(GameLoop.StepUntil(() => Find("result").ActiveInHierarchy, 20), State);
        Assert.False(Controller.CardPresenter.UserRole.IsSkillActivating);
    }

    private void Begin(string cast, string module, string functions) => _screen = new BattleScreen(cast: cast, script: $"""
        package.loaded["{module}"] = (function()
            local Signals, Tools = CS.Vellaro.Match3.SignalBus, CS.Vellaro.Tools.TansyTools.Instance
            local It = require("ZEPHLua/Utility/Class").extend()
            {functions}
            return It
        end)()
        """);
}
