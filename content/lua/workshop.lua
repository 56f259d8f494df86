-- The workshop: pages for those who build the game. An entry opens the script that is called like it, or a scene of some bundles.
-- Its texts are ID.name and ID.note in Screen.csv.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local EngineObject, AssetLoader = native.Engine.EngineObject, native.Ostra.Base.AssetLoader
local Text, StateButton = native.Engine.Text, native.Ostra.UI.StateButton

local PAGES = {
    {id = "gallery", scene = "Gallery", bundles = {"gallery", "showcase"}},
    {id = "market"}, {id = "storeroom"}, {id = "yard"}, {id = "armies"},
    {id = "brainteaser"}, {id = "sandbox"}, {id = "letters"},
    {id = "skills", scene = "SkillWorkshop", bundles = {"battle/workshop"}},
}

local workshop = {}
local screen

local function write(object, path, text) object.Transform:Find(path).SceneObject:Get(Text).text = text end

-- Also for pages that aren't listed here.
function workshop.show(id)
    for _, page in ipairs(PAGES) do
        if page.id == id and page.scene then return Open("scenes", page.scene, page.bundles) end
    end
    Open(id)
end

function workshop.needs() return {"workshop"} end

function workshop.open()
    screen = EngineObject.Copy(async.load("workshop"))
    local sheet = screen.Transform:Find("screen").SceneObject
    write(sheet, "head/title", language.text("workshop.name"))
    write(sheet, "head/note", language.text("workshop.note"))
    write(sheet, "head/back/label", language.text("workshop.back"))
    clear_of_cutout(sheet.Transform:Find("head").SceneObject)
    sheet.Transform:Find("head/back").SceneObject:Get(StateButton).onClick:Add(workshop.back)
    local pattern = sheet.Transform:Find("rows/row").SceneObject
    for _, page in ipairs(PAGES) do
        local row = EngineObject.Copy(pattern, pattern.Transform.Parent)
        write(row, "name", language.text(page.id .. ".name"))
        write(row, "note", language.text(page.id .. ".note"))
        row:Get(StateButton).onClick:Add(function() workshop.show(page.id) end)
        row.Active = true
    end
end

function workshop.close()
    EngineObject.Destroy(screen)
    screen = nil
    AssetLoader.UnloadAssetBundle("workshop", false)
end

function workshop.back() Open("home") end

return workshop
