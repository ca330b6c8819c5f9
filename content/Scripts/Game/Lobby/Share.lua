-- A picture of a look to share with others, saved among the player's pictures.
local Figures = require("Game/UI/Cards/Figures")
local View = require("Game/UI/Base/View")
local Orrin, Tools = CS.Orrin, CS.Vellaro.Tools
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local WIDTH, HEIGHT, SCALE, SECONDS = 1080, 1920, 1.9, 1

local FILE = Tools.FileUtil.MainDataPath .. "/share.jpg"

local Share = {}

-- The page where the game can be found; without one, the player's number to look for in the game.
function Share.Address()
    local page = CS.Vellaro.Extensions.VLBuildSettings.StorePage
    return page ~= "" and page or ("%s %s"):format(View.Say("picture.logo"), Http.LoginResult.uid)
end

-- `shown` is a raw image that gets the picture; `done` gets the file, or nothing when it could not be saved.
function Share.Look(skin, name, shown, done)
    local object = Orrin.Templates.Instantiate(Configs:GetHomeUIPrefab("ShareView"))
    local view, picture = View.new(object), Orrin.Texture(WIDTH, HEIGHT, "layout")
    local camera = view:At("camera")
    camera:GetComponent(Orrin.Camera).Target = picture
    camera:SetActive(true)
    Figures.Put(view:At("layout/figure"), skin, SCALE)
    view:Text("layout/head/ribbon/title", name)
    view:Text("layout/player", Http.LoginResult.nickName)
    local share = object:GetComponent(Tools.ShareUtil)
    share:MergeCode(picture, shown, view:At("layout/paper/code"):GetComponent(Orrin.RawImage), Share.Address(), FILE)
    Tools.TansyTools.Instance:DOLateExec(SECONDS, object, function()
        share:Savelocal(skin.prefab_name .. ".jpg", function()
            local file = share.SavedFile
            if file ~= "" then
                share:ShareToApp(file)
            end
            done(file ~= "" and file or nil)
        end)
        Orrin.EngineObject.Destroy(object)
        picture:Dispose()
    end)
end

return Share
