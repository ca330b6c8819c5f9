-- What the rings inside the wheels hold. With `param`, { isSuper =, won = }, the last star has just come and the ring turns.
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Sheets, wheels = require("Game/UI/Common/Sheets"), require("Game/Config/spin_config")

local Spins = require("Game/UI/Base/Window").extend()

function Spins:Fill(param)
    local view, rings = self.view, {}
    for i, panel in ipairs { view._uINormalSpin, view._uISuperSpin } do
        local script = panel._uISpinInsideRotate:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
        script:InitBinder()
        rings[i] = script.Table
        local most = wheels.defaults.maxSpinStar
        rings[i]:Begin(wheels[i].insideRewardcs, param and most or Http:GetSpinStar(wheels[i].id), most)
    end
    self:Text("window/words", self.Say("wheel.stars", wheels.defaults.maxSpinStar))
    local function show(isSuper)
        view._uINormalSpin.Object:SetActive(not isSuper)
        view._uISuperSpin.Object:SetActive(isSuper)
    end
    local choose = Sheets.In(self, { "window/tabs/normal", "window/tabs/super" }, function(place) show(place == 2) end)
    choose(1)
    -- This closes the window, and the wheel is behind it.
    self:Show("window/spin", not param)
    self:Press("window/spin", self.Close)
    if not param then
        return
    end
    self.isTurning = true
    show(param.isSuper)
    self:Show("window/tabs", false)
    self:Show("window/close", false)
    self:Show(view._maskObj, true)
    rings[param.isSuper and 2 or 1]:Run(param.won, function()
        self.isTurning = false
        self:Close()
    end)
end

function Spins:MayClose()
    return not self.isTurning
end

return Spins
