-- A line of text that floats up and away. It stays for the next one.
local TextTips = require("ZEPHLua/Utility/Class").extend()

function TextTips:ShowTip(text)
    self.gameObject:SetActive(true)
    self.text.Text = text
    self.player:Play("Default")
end

function TextTips:Close()
    self.gameObject:SetActive(false)
end

return TextTips
