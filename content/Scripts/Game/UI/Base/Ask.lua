-- A question. Any script can ask one: Windows.Open("Ask", question, function(answer) ... end), where the question has
-- `title` and `words`, and may have `name`, `picture`, `yes` and `no`, all in the player's language. The answer is true only
-- after a press on "yes"; without `no` there is one button in the middle. With `isFree`, as "yes" costs nothing, Tab chooses
-- it first.
local PICTURE_HEIGHT = 256

local Ask = require("Game/UI/Base/Window").extend()

function Ask:Fill(question)
    self:Text("window/ribbon/title", question.title)
    self:Show("window/said/name", question.name)
    self:Text("window/said/name", question.name or "")
    self:Text("window/said/words", question.words)
    self:Show("window/picture", question.picture)
    if question.picture then
        self:Picture("window/picture", question.picture)
    else
        local panel = self:At("window").Rect
        panel.Height = panel.Height - PICTURE_HEIGHT
    end
    for _, answer in ipairs { "no", "yes" } do
        local button = "window/buttons/" .. answer
        self:Show(button, question[answer] or answer == "yes")
        self:Text(button, question[answer] or self.Say("home.done"))
        self:Press(button, function() self:Close(answer == "yes") end)
    end
    if question.isFree then
        self:At("window/buttons/yes"):GetComponent(CS.Orrin.Button).TabOrder = -1
    end
end

return Ask
