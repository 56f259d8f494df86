-- The config tables in the player's language.
local async = require "async"
local Preferences, Device = native.Engine.Preferences, native.Engine.Device
local schemes = native.Ostra.Script.GameSchemeMgr.Instance

local language = {code = "en"}
local sets = {en = "LangEn.dsr", zh = "LangZh.dsr"}
local ITEM_TEXTS, PLACES, SCREEN = 0, 1, 2       -- the tables of a language, by their numbers

-- A table's records by their id.
local function records(export, number)
    local exported, byId = {}, {}
    if export(number, exported) then
        for _, record in pairs(exported[number][2]) do byId[math.tointeger(record.id)] = record end
    end
    return byId
end

function language.open()
    async.wait(function(done) schemes:Init(done) end)
    language.items = records(ExportGameSchemeToLua, 0)
    local spoken = Device.Profile.Locale:sub(1, 2) == "zh" and "zh" or "en"
    language.choose(Preferences.GetText("language", spoken))
end

function language.choose(code)
    async.wait(function(done) schemes:InitLangScheme("langtables", sets[code], done) end)
    language.code = code
    Preferences.SetText("language", code)
    language.texts = records(ExportGameSchemeToLua_Lang, ITEM_TEXTS)
    language.places = records(ExportGameSchemeToLua_Lang, PLACES)
    language.screen = records(ExportGameSchemeToLua_Lang, SCREEN)
end

-- A text of the screens, by its number in Screen.csv.
function language.text(id) return language.screen[id].text end

return language
