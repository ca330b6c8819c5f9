-- Language, sound and music.
local Languages = CS.Vellaro.Tools.VLLocalizationSettings
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Audio = CS.Vellaro.Tools.AudioManager.Instance

-- Each in its own words.
local LANGUAGES = {
    { "en", "English" }, { "de", "Deutsch" }, { "es", "Español" }, { "fr", "Français" },
    { "ja", "日本語" }, { "ko", "한국어" }, { "ru-RU", "Русский" }, { "zh-CN", "简体中文" },
}
local SWITCHES = { music = "MusicSoundEnable", sound = "EffectSoundEnable" }

local SettingsWindow = require("Game/UI/Base/Window").extend()

function SettingsWindow:Fill()
    self:Press("ok", self.Close)
    for switch, setting in pairs(SWITCHES) do
        self:Press(switch, function()
            Audio[setting] = not Audio[setting]
            self:ShowSwitch(switch)
        end)
        self:ShowSwitch(switch)
    end
    self:List("languages", LANGUAGES, function(button, language)
        local code, name = table.unpack(language)
        button:Text(nil, name)
        button:Show("chosen", code == Languages.CurrentLanguage)
        button:Press(nil, function() self:Speak(code) end)
    end)
end

function SettingsWindow:ShowSwitch(switch)
    self:Picture(switch, Audio[SWITCHES[switch]] and "UI/toggle-on.png" or "UI/toggle-off.png")
end

function SettingsWindow:Speak(code)
    if code ~= Languages.CurrentLanguage then
        Languages.CurrentLanguage = code
        Configs:InitLocale(function() require("Game/Lobby/Lobby").Open("MainPage") end)
    end
end

return SettingsWindow
