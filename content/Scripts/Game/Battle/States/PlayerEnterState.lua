-- The curtain goes up.
local Battle = require("Game/Battle/Battle")
local Enter = require("Game/Battle/States/BaseState").extend()

function Enter:Run()
    self:BePatient()
    Battle.Info.IsInBattle = true
    local hud = Battle.Hud(self.agent)
    if hud then
        hud:CloseLoading(nil)
        hud:ShowRoles()
        hud:SetExpressionBtnPos()
        hud:SetBattleRoundCount(Battle.Info.InitInfo.rounds)
    end
    Battle.Raise("OnBattleNetStart")
    require("Game/Battle/CatchUp").Begin(self.agent)
    self:Send("Next")
end

return Enter
