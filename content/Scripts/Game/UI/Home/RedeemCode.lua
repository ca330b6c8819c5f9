-- Takes a gift code and hands out what it brings.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

-- The texts for some of the server's error codes.
local WORDS = { [4130] = "code.none", [4131] = "code.enough" }

local RedeemCode = require("Game/UI/Base/Window").extend()

function RedeemCode:Fill()
    self:Press("window/ok", self.Send)
    self.field:add_Submitted(function() self:Send() end)
    self.field:add_Changed(function() self:Text("window/note", "") end)
    self.field:Focus()
end

function RedeemCode:Send()
    local code = self.field.Text:match("^%s*(.-)%s*$")
    if code == "" or self.isSent then
        self.field:Focus()
        return
    end
    local param = Match3.Datas.SRedeemCodeInfoParam()
    param.redeemCode = code
    self.isSent = true
    self:Allow("window/ok", false)
    Http:GetRedeemReward(param, function(reply)
        Goods.Give(reply, Match3.Datas.CommodityType.RedeemCode, self:At("window/picture"), function() self:Close() end)
    end, function(why) self:Refuse(why) end)
end

function RedeemCode:Refuse(why)
    if self.gameObject:IsNull() then
        return
    end
    self.isSent = false
    self:Allow("window/ok", true)
    self:Text("window/note", self.Say(WORDS[why] or self.Reason(why) or "game.allinfo.fail"))
    self.field:Focus()
end

function RedeemCode:MayClose()
    return not self.isSent
end

return RedeemCode
