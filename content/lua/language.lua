-- The config tables and the screens' texts in the player's language.
local async = require "async"
local Preferences, Device, Log = native.Engine.Preferences, native.Engine.Device, native.Engine.Log
local schemes = native.Ostra.Script.GameSchemeMgr.Instance

local language = {code = "en"}
local sets = {en = "LangEn.dsr", zh = "LangZh.dsr"}
local ITEM_TEXTS, PLACES, SCREEN, WORDS = 0, 1, 2, 3       -- the tables of a language, by their numbers
local screen, words, missed = {}, {}, {}

-- A table's records by a column whose values are all different.
local function records(export, number, column)
    local exported, found = {}, {}
    if export(number, exported) then
        for _, record in pairs(exported[number][2]) do
            local key = record[column]
            found[math.type(key) == "float" and math.tointeger(key) or key] = record
        end
    end
    return found
end

local function speak(code)
    if not sets[code] then code = "en" end
    async.wait(function(done) schemes:InitLangScheme("langtables", sets[code], done) end)
    language.code = code
    Preferences.SetText("language", code)
    language.texts = records(ExportGameSchemeToLua_Lang, ITEM_TEXTS, "id")
    language.places = records(ExportGameSchemeToLua_Lang, PLACES, "id")
    screen = records(ExportGameSchemeToLua_Lang, SCREEN, "key")
    words = records(ExportGameSchemeToLua_Lang, WORDS, "id")
end

-- Without a choice of the player's the game speaks the device's language, if it can. What it speaks is saved either way, since mini-games
-- go by that; but the start, which may know more languages, has to know whether it was chosen. Earlier scripts didn't save that.
function language.open()
    async.wait(function(done) schemes:Init(done) end)
    language.items = records(ExportGameSchemeToLua, 0, "id")
    local spoken = Device.Profile.Locale:sub(1, 2) == "zh" and "zh" or "en"
    local saved = Preferences.GetText("language", spoken)
    local chosen = Preferences.GetInt("language_chosen", saved ~= spoken and 1 or 0)
    speak(chosen == 1 and saved or spoken)
    Preferences.SetInt("language_chosen", chosen)
end

function language.choose(code)
    if code ~= language.code then speak(code) end
    Preferences.SetInt("language_chosen", 1)
end

-- A text by its number in Words.csv: content and native widgets know those.
function language.word(id) return words[id] and words[id].text or tostring(id) end

local proxy = native.Ostra.Common.GameSchemeProxy
native.Ostra.Base.UtilityTool.GetLanguage = language.word
proxy.OnGetLang = language.word
proxy.OnGetUseLang = function() return language.code end

-- Calls a function with each text below an object that knows its number.
local function each_text(object, change)
    local keys = object:GetAllInChildren(native.Ostra.UI.LocalizationText, true)
    for i = 0, keys.Length - 1 do
        local text = keys[i]:Get(native.Engine.Text)
        if text then change(text, keys[i].TextKey) end
    end
    return ""
end

proxy.OnTranslateGameObject = function(object)
    return each_text(object, function(text, key) text.text = language.word(key) end)
end

-- One language needs more room than another.
proxy.OnSetFontSize = function(object)
    return each_text(object, function(text) text.MaxSize, text.BestFit = text.FontSize, true end)
end

-- A text of the screens by its key in Screen.csv, with values for its %d and %s. In place of a missing one stands its key.
function language.text(key, ...)
    local record = screen[key]
    if record then return select("#", ...) > 0 and string.format(record.text, ...) or record.text end
    if not missed[key .. language.code] then Log.Warning(string.format("Screen.csv has no text '%s' in %s", key, sets[language.code])) end
    missed[key .. language.code] = true
    return key
end

return language
