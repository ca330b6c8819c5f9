-- Language, sound and music.
local Lobby = require("Game/Lobby/Lobby")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Languages = CS.Vellaro.Tools.VLLocalizationSettings
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Audio = CS.Vellaro.Tools.AudioManager.Instance

-- Each in its own words.
local LANGUAGES = {
    { "en", "English" }, { "de", "Deutsch" }, { "es", "Español" }, { "fr", "Français" },
    { "ja", "日本語" }, { "ko", "한국어" }, { "ru-RU", "Русский" }, { "zh-CN", "简体中文" },
}

local SettingsWindow = {}
SettingsWindow.__index = SettingsWindow

function SettingsWindow.new()
    return setmetatable({}, SettingsWindow)
end

function SettingsWindow:Open()
    for _, button in ipairs { self.ok, self.close } do
        button:add_Clicked(function() Lobby.CloseWindow(self) end)
    end
    self.music:add_Clicked(function()
        Audio.MusicSoundEnable = not Audio.MusicSoundEnable
        self:ShowSwitches()
    end)
    self.sound:add_Clicked(function()
        Audio.EffectSoundEnable = not Audio.EffectSoundEnable
        self:ShowSwitches()
    end)
    for _, language in ipairs(LANGUAGES) do
        self:AddLanguage(table.unpack(language))
    end
    self:ShowSwitches()
end

function SettingsWindow:AddLanguage(code, name)
    local button = Orrin.Templates.Instantiate(self.language, self.languages.Transform)
    button:SetActive(true)
    button:Find("text"):GetComponent(Orrin.Label).Text = name
    button:Find("chosen"):SetActive(code == Languages.CurrentLanguage)
    button:GetComponent(Orrin.Button):add_Clicked(function()
        if code == Languages.CurrentLanguage then
            return
        end
        Lobby.Play("AL_Normal_Click")
        Languages.CurrentLanguage = code
        Configs:InitLocale(function() Lobby.Open("MainPage") end)
    end)
end

function SettingsWindow:ShowSwitches()
    Lobby.Play("AL_switch")
    for switch, isOn in pairs { [self.music] = Audio.MusicSoundEnable, [self.sound] = Audio.EffectSoundEnable } do
        switch.Object:GetComponent(Orrin.Image).Sprite = Orrin.Assets.Load(Orrin.Sprite, isOn and "UI/toggle-on.png" or "UI/toggle-off.png")
    end
end

return SettingsWindow
