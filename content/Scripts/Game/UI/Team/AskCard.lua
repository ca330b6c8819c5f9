-- Lets the player choose a card to ask the team for. The native view requests the cards of the day.
local COLUMNS, MOST_ROWS, HEIGHT_OF_ROW = 3, 2, 396

local AskCard = require("Game/UI/Base/Window").extend()

function AskCard:Fill()
    if not self.hasCards then
        self.waiting = self:Wait("window", function() self:Ask() end)
    end
end

function AskCard:Ask()
    CS.Vellaro.Match3.Services.HttpService.Instance:GetTeamHelpCard(function(cards)
        if self.gameObject:IsValid() then
            self.native.AsdCardData = cards
            self.native:SetData(cards)
        end
    end, function()
        if self.gameObject:IsValid() then
            self:ShowFailure()
        end
    end)
end

function AskCard:ShowFailure()
    self.waiting:Fail()
end

-- The cards have arrived: fit the window's height to them.
function AskCard:ShowCards()
    self.hasCards = true
    if self.waiting then
        self.waiting:End()
    end
    local count = 0
    for _, card in ipairs(self:At("window/cards").Transform.Children) do
        count = count + (card.Object.ActiveSelf and 1 or 0)
    end
    local panel = self:At("window").Rect
    panel.Height = panel.Height - (MOST_ROWS - math.ceil(count / COLUMNS)) * HEIGHT_OF_ROW
    if count == 0 then
        self:Text("window/words", self.Say("team.ask.none"))
        self:Text("window/ok", self.Say("home.done"))
    end
end

return AskCard
