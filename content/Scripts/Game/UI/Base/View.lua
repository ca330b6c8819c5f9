-- What pages, windows and the rows of lists have in common: their buttons, texts, pictures and lists. `where` is a name that the
-- template gives its script, a path below the view's own object, an object or a component; the view's own object when it is nil.
local Class = require("ZEPHLua/Utility/Class")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local View = Class.extend()

-- Plain views, for the rows of lists, are made on an object.
function View:Create(object)
    self.gameObject, self.actions = object, {}
end

function View:At(where)
    if where == nil then
        return self.gameObject
    end
    if type(where) == "string" then
        local bound = self[where]
        where = type(bound) == "userdata" and bound or self.gameObject:Find(where)
            or error(("%s has no %s"):format(self.gameObject.Name, where), 2)
    end
    return where.Transform.Object
end

function View:Show(where, isShown)
    self:At(where):SetActive(isShown and true or false)
end

-- A button clicks and acts. The next action takes the place of the one before.
function View:Press(where, action)
    local button = self:At(where):GetComponent(Orrin.Button)
    local id = button.Id
    if not self.actions[id] then
        button:add_Clicked(function()
            View.Play("AL_Normal_Click")
            self.actions[id](self)
        end)
    end
    self.actions[id] = action
end

-- Whether a button can be pressed.
function View:Allow(where, isAllowed)
    self:At(where):GetComponent(Orrin.Button).Interactable = isAllowed and true or false
end

-- On the label there, or on the first one below.
function View:Text(where, text)
    self:At(where):GetComponentInChildren(Orrin.Label, true).Text = tostring(text)
end

-- A picture of the game's tables by its name there, shown when it has arrived, or one with its address, such as "UI/coin.png".
function View:Picture(where, name)
    local object = self:At(where)
    if name:find("/", 1, true) then
        object:GetComponent(Orrin.Image).Sprite = Orrin.Assets.Load(Orrin.Sprite, name)
    else
        Configs:LoadAssetAsync(object, Match3.Managers.AssetType.ConfigImage, name, function(sprite)
            object:GetComponent(Orrin.Image).Sprite = sprite
        end)
    end
end

-- One cell for each item, copied from the first object below `where`. `fill(cell, item, place)` gets a view of the cell; the same
-- cells serve again when the list is shown anew.
function View:List(where, items, fill)
    local parent = self:At(where)
    self.lists = self.lists or {}
    local cells = self.lists[parent.Id]
    if not cells then
        local template = parent.Transform:GetChild(0).Object
        template:SetActive(false)
        cells = { template = template }
        self.lists[parent.Id] = cells
    end
    for i, item in ipairs(items) do
        cells[i] = cells[i] or View.new(Orrin.Templates.Instantiate(cells.template, parent.Transform))
        cells[i].gameObject:SetActive(true)
        fill(cells[i], item, i)
    end
    for i = #items + 1, #cells do
        cells[i].gameObject:SetActive(false)
    end
end

-- The player's language, with `{0}`, `{1}` and so on filled in.
function View.Say(key, ...)
    local values = { ... }
    return (Tools:GetLocalizedString(key):gsub("{(%d+)}", function(i)
        local value = values[i + 1]
        return value ~= nil and tostring(value) or nil
    end))
end

function View.Play(sound)
    local play = Match3.SignalBus.OnPlayAudio
    if play then
        play(sound)
    end
end

return View
