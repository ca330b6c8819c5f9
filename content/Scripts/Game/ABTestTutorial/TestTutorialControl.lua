-- Which kind of lessons a player gets. Everybody belongs to the group without any.
local TestTutorialControl = {}
TestTutorialControl.__index = TestTutorialControl

for _, group in ipairs { "A", "B", "C", "D" } do
    TestTutorialControl["IsTutorial" .. group] = function()
        return false
    end
end

local instance = setmetatable({}, TestTutorialControl)

return {
    GetInstance = function()
        return instance
    end,
}
