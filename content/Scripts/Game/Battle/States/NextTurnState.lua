-- The other side of the round.
local Battle = require("Game/Battle/Battle")
local Turns = require("Game/Battle/Turns")
local NextTurn = require("Game/Battle/States/BaseState").extend()

function NextTurn:Run()
    self.level:RequestSwitchRound()
    Turns.Pass(2)
    Battle.Raise("OnTurnChange")
    self:Send("Next")
end

return NextTurn
