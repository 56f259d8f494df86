-- The brain-teaser's framework, as it stands after its boot: what is shown is read from it, nothing is written here.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local EngineObject, Text = native.Engine.EngineObject, native.Engine.Text
local Core = native.ryxTessolin.Plugins.Corvane.VemCore
local GameManager, GameTimers = Core.Manager.GameManager, Core.Utils.GameTimers
local ResourceLoad, SQLite, Reader = Core.ResourceManager.ResourceLoad, Core.ExSQLite.SQLite, Core.ExSQLite.SQLiteStaticReader

local BUNDLE = "demo/brainteaser"
local TABLES = {"global_config", "sign", "store"}

local page = {}
local screen, seconds, clock

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end

local function line(card, cells)
    local row = EngineObject.Copy(card.Transform:Find("line").SceneObject, card.Transform)
    local cell = row.Transform:Find("cell").SceneObject
    for i, text in ipairs(cells) do
        local copy = i < #cells and EngineObject.Copy(cell, row.Transform) or cell
        copy.Transform:MoveToEnd()
        copy:Get(Text).text = text
    end
    row.Active = true
    return cell:Get(Text)      -- the last one
end

local function card(name)
    local pattern = part("window/cards/card")
    local copy = EngineObject.Copy(pattern, pattern.Transform.Parent)
    copy.Transform:Find("name").SceneObject:Get(Text).text = name
    copy.Active = true
    return copy
end

local function managers()
    local sheet = card(language.text("brainteaser.managers"))
    local names = {}
    local all = GameManager.Instance.SceneObject:GetAll(native.Engine.Component)
    for i = 1, #all - 1 do names[#names + 1] = tostring(all[i]):match("%((.-)%)") end      -- the first is where it stands
    for i = 1, #names, 3 do line(sheet, {names[i], names[i + 1] or "", names[i + 2] or ""}) end
end

local function record()
    local sheet, info = card("appinfo.json"), ResourceLoad.GetLocalAppInfo()
    for _, field in ipairs {"appVersion", "curLevel", "isReleaseOk"} do line(sheet, {field, tostring(info[field])}) end
    line(sheet, {"curLanguage", ResourceLoad.GetLanguageMark()})
end

local function rows(name)
    local sheet, path = card(name), "Release/DB/" .. name .. ".db"
    local base, heads = SQLite.Create(path), {}
    if not base then return end
    base:Prepare("select sql from sqlite_master where name = ?", name)      -- how it was made: NAME(column type, column type)
    if base:Step() == SQLite.SQLITE_ROW then
        for head in base:ColumnText(0):match("%((.*)%)"):gmatch('"?([%w_]+)[^,]*') do heads[#heads + 1] = head end
    end
    line(sheet, heads)
    local reader = Reader.Create(path)
    reader:OpenTable(name)
    for index = 0, reader:GetTableRowCount() - 1 do
        local cells = {}
        if reader:ReadAtIndex(name, index) then
            reader:GetRow()
            for _ = 1, #heads do cells[#cells + 1] = reader:NextTextColumn() end
            line(sheet, cells)
        end
    end
end

local function tick()
    seconds = seconds + 1
    clock.text = tostring(seconds)
end

function page.needs() return {BUNDLE} end

function page.open()
    screen = EngineObject.Copy(async.load(BUNDLE))
    clear_of_cutout(part("head"))
    part("head/title"):Get(Text).text = language.text("brainteaser.name")
    part("head/back/label"):Get(Text).text = language.text("workshop.back")
    part("head/back"):Get(native.Ostra.UI.StateButton).onClick:Add(page.back)
    GameManager.Instance:Init("Mirelo2", 60, 1080, 1920, nil, true)
    managers()
    record()
    for _, name in ipairs(TABLES) do rows(name) end
    seconds, clock = 0, line(card(language.text("brainteaser.timer")), {"GameTimers", "0"})
    GameTimers.inst:Add(1, 0, tick)
end

function page.close()
    GameTimers.inst:Remove(tick)
    GameManager.Shutdown()
    EngineObject.Destroy(screen)
    screen, clock = nil, nil
    native.Ostra.Base.AssetLoader.UnloadAssetBundle(BUNDLE, false)
end

function page.back() Open("workshop") end

return page
