-- Back to the side that moves first.
local Battle = require("Game/Battle/Battle")
local Turns = require("Game/Battle/Turns")
local NextRound = require("Game/Battle/States/BaseState").extend()

function NextRound:Run()
    self.level:RequestSwitchRound()
    Battle.Info.GenInfo.Round = Battle.Info.GenInfo.Round + 1
    Turns.Pass(1)
    Battle.Raise("OnTurnChange")
    self:Send("Next")
end

return NextRound
