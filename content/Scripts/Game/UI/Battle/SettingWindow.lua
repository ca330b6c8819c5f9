-- Music, sound and vibration settings during a battle.
local BackKey = require("Game/UI/Base/BackKey")
local Assets, Sprite = CS.Orrin.Assets, CS.Orrin.Sprite
local Audio = CS.Vellaro.Tools.AudioManager
local Vibration = CS.Vellaro.Tools.VLVibration

local SettingWindow = require("ZEPHLua/Utility/Class").extend()

local SWITCHES = {
    { "music", "musicImage", function() return Audio.Instance.MusicSoundEnable end, function(on) Audio.Instance.MusicSoundEnable = on end },
    { "sound", "soundImage", function() return Audio.Instance.EffectSoundEnable end, function(on) Audio.Instance.EffectSoundEnable = on end },
    { "shake", "shakeImage", function() return Vibration.IsActive end, function(on) Vibration.IsActive = on end },
}

function SettingWindow:Init()
    for _, switch in ipairs(SWITCHES) do
        local button, _, read, write = table.unpack(switch)
        self[button]:add_Clicked(function()
            write(not read())
            self:resetView()
        end)
    end
    self.shake.Transform.Parent.Object:SetActive(Vibration.IsAvailable)
    self.ok:add_Clicked(function() self:Close() end)
    self.closeButton:add_Clicked(function() self:Close() end)
    self:resetView()
end

function SettingWindow:resetView()
    for _, switch in ipairs(SWITCHES) do
        self[switch[2]].Sprite = Assets.Load(Sprite, switch[3]() and "UI/toggle-on.png" or "UI/toggle-off.png")
    end
end

function SettingWindow:Open()
    self.window.Object.Transform.Parent.Object:SetActive(true)
    self.window:Play("Default")
    BackKey.Add(self)
end

function SettingWindow:Close()
    self.window.Object.Transform.Parent.Object:SetActive(false)
    BackKey.Drop(self)
    if self.OnCloseMusicSetting then
        self.OnCloseMusicSetting()
    end
end

function SettingWindow:MobileBackDismiss()
    self:Close()
    return true
end

return SettingWindow
