-- Lays out the board and brings both sides in. Each step draws from the shared generator, so this order is part of the rules.
local Battle, Rules = require("Game/Battle/Battle"), require("Game/Battle/Rules")
local TurnModes, Guests = require("Game/Battle/Modes/TurnModes"), require("Game/Battle/Modes/Guests")
local Record = CS.Vellaro.Match3.Utilities.BattleRecord
local Generate = require("Game/Battle/States/BaseState").extend()

-- A practice battle may request a level by name, once.
Generate.wanted = nil

-- The battle's seed also selects the level, without a draw: both devices pick the same one of those that suit the rules.
local function pickLevel(loader)
    local names = {}
    for _, level in ipairs(loader.BattleLevels) do
        if level.Name:find("^Level_") then
            names[#names + 1] = level.Name
        end
    end
    if Generate.wanted then
        loader:SetTutorialLevel(Generate.wanted)
        Generate.wanted = nil
    elseif #names > 0 then
        local fitting = Rules.Fitting(names)
        loader:SetTutorialLevel(fitting[Battle.Info.InitInfo.random % #fitting + 1])
    end
end

-- The bed under the tiles follows the board's outline, including its holes.
local function layBed(grid)
    local pieces = {}
    for i = 1, 15 do
        pieces[i] = CS.Orrin.Assets.Load(CS.Orrin.Sprite, ("Board/border-%02d.png"):format(i - 1))
    end
    CS.Vellaro.Match3.BorderBuilder(grid, pieces):Build()
end

function Generate:Run()
    self:BePatient()
    local level, agent = self.level, self.agent
    Battle.EndLast()
    pickLevel(CS.Vellaro.Match3.Managers.BattleResourceLoader.Instance)
    level:CreateLevel(false)
    TurnModes.Begin(agent)
    Guests.Begin(agent)
    Record.Begin(level)
    level:CreatePreCreatedColors()
    if Battle.Alive(agent.CardPresenter) then
        agent.CardPresenter:CreateRoles()
    end
    local hud = Battle.Hud(agent)
    if hud then
        layBed(level.GridPresenter)
        hud:CreateRoleViews()
    end
    if Battle.Alive(agent.PerksPresenter) then
        agent.PerksPresenter:CreatePerks()
    end
    if hud then
        self:Place(hud)
    end
    require("Game/Tutorial/Lessons").Begin(agent)
    level:InitMask()
    if Battle.Alive(level.FXPresenter) then
        level.FXPresenter:PreCreateFX()
    end
    self:Send("Next")
end

-- The board is centred in the space that the screen leaves free.
function Generate:Place(hud)
    local place = hud:GetGrid3dPos()
    self.cells.Transform.Position = place
    Battle.Raise("OnGridPosSetComplete", place)
    hud:SetFrame()
end

return Generate
