-- The card that shows both sides during the change from the lobby to the battle.
local Battle = require("Game/Battle/Battle")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS_TO_SEE, SECONDS_TO_READ = 1.3, 2.6

local Search = {}
local root, foundAt, goBack

-- `cancel` takes the player back while no opponent has been found. `friend`: the friend to wait for, if any.
function Search.Open(cancel, friend)
    -- It may say that somebody else is looking, which the player has just answered.
    Tools:CloseTextTip()
    root = Orrin.Templates.Instantiate(Orrin.Assets.Load(Orrin.SceneObject, "Search.prefab"))
    root:KeepAcrossScenes()
    foundAt, goBack = nil, cancel
    local presenter = Match3.Presenters.SearchPresenter.Instance
    presenter:CreatSearchView()
    local script = presenter.uISearchView:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table
    script:Search(cancel, friend)
end

local function card()
    return Match3.Presenters.SearchPresenter.Instance.uISearchView
end

-- As if the player had cancelled the search.
function Search.GoBack()
    goBack()
end

function Search.HasFound()
    return root ~= nil and foundAt ~= nil
end

function Search.Found()
    foundAt = Orrin.Time.Now
    card():CallLua("Found")
end

function Search.Company()
    card():CallLua("Company")
end

function Search.WhenSeen(open)
    local seconds = card():GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table.rule.ActiveSelf and SECONDS_TO_READ or SECONDS_TO_SEE
    Tools:DOLateExec(math.max(0, seconds - (Orrin.Time.Now - foundAt)), open)
end

function Search.Leave()
    Match3.Presenters.SearchPresenter.Instance:FlyIcon()
end

function Search.IsOpen()
    return root ~= nil
end

-- The pictures that flew to the battle's panels stay there.
function Search.Close()
    if root then
        Orrin.EngineObject.Destroy(root)
        root = nil
        Battle.Raise("OnSelfIcon")
        Battle.Raise("OnOtherIcon")
    end
end

return Search
