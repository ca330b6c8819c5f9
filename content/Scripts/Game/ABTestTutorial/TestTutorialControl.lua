-- Which lessons a player gets: D all of them, A the same battles without dialogue, B a practice battle, C none.
local Seen = require("Game/Tutorial/Seen")
local TestTutorialControl = {}
TestTutorialControl.__index = TestTutorialControl

local function own()
    local lessons = require("Game/Tutorial/Lessons")
    if lessons.isPractice then
        return "B"
    elseif not lessons.AreOn() then
        return "C"
    end
    return Seen.Has("skip") and "A" or "D"
end

for _, group in ipairs { "A", "B", "C", "D" } do
    TestTutorialControl["IsTutorial" .. group] = function()
        return own() == group
    end
end

local instance = setmetatable({}, TestTutorialControl)

return {
    GetInstance = function()
        return instance
    end,
}
