-- Two small armies that think for themselves fight for each other's castle. What is seen of it is the stage's; here are the choices that a
-- person has, and the words. A battle is told by its number: the same one takes the same course.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local E, AssetLoader = native.Engine, native.Ostra.Base.AssetLoader
local EngineObject, Text, Image, Input, Tween = E.EngineObject, E.Text, E.Image, E.Input, E.Tween
local StateButton = native.Ostra.UI.StateButton
local Vector2, Vector3 = native.System.Numerics.Vector2, native.System.Numerics.Vector3

local KINDS, SPEEDS = {1, 3, 5}, {1, 2, 4}                 -- of Rules.xml; how many times as fast
local CHOSEN, OTHER = E.Color(1, 0.96, 0.88), E.Color(0.72, 0.62, 0.76)

local armies = {}
local screen, stage
local kind, seed = 1, 1
local ended                                                -- since when the battle is over, in seconds

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(path, text) part(path):Get(Text).text = text end
local function clicked(path, call) part(path):Get(StateButton).onClick:Add(call) end

local function choose(name, all, chosen)
    for _, each in ipairs(all) do part("foot/" .. name .. each):Get(Image).Color = each == chosen and CHOSEN or OTHER end
end

local function choose_kind(which)
    kind = which
    choose("kind", KINDS, which)
end

local function choose_speed(times)
    stage.speed = times
    choose("speed", SPEEDS, times)
end

local function begin(which)
    seed, ended = which, nil
    part("result").Active = false
    write("foot/seed", language.text("armies.seed", seed))
    stage:Begin(seed)
end

-- ---- what is to be read ----

local function name(unit) return language.text("armies.unit." .. unit.Row.look) end

local function time(field)
    local seconds = (field.Winner == 0 and field.Frame or field.EndedAt) // 20      -- frames of the battle
    return seconds // 60, seconds % 60
end

-- Who the unit under the pointer is, what it does, and why.
local function explain()
    local unit = not ended and stage:UnitAt(Input.MousePosition) or nil
    stage.marked = unit
    part("card").Active = unit ~= nil
    if not unit then return end
    local text = language.text("armies." .. (unit.Doing or "new"))
    if text:find("%%s") then text = text:format(unit.Target and name(unit.Target) or "") end
    if unit.HasBuff then text = text .. " " .. language.text("armies.buff") end
    write("card/name", language.text("armies.camp" .. unit.Camp, name(unit)))
    write("card/health", string.format("%d / %d", math.max(unit.Health, 0), unit.MostHealth))
    write("card/doing", text)
end

local function count()
    local field = stage.Field
    write("head/time", string.format("%d:%02d", time(field)))
    for camp = 1, 2 do
        local castle = field:Base(camp)
        part("head/camp" .. camp .. "/fill/value").Layout.AnchorMax = Vector2(castle and castle.Health / castle.MostHealth or 0, 1)
        part("head/camp" .. camp .. "/fill/value").Active = castle ~= nil
    end
end

local function announce()
    local field = stage.Field
    print(string.format("armies, battle %d: camp %d wins after %d casts", seed, field.Winner, field.CastCount))
    local minutes, seconds = time(field)
    write("result/panel/title", language.text("armies.won" .. field.Winner))
    write("result/panel/score", language.text("armies.score", minutes, seconds, field.CastCount))
    part("result").Active = true
    local panel = part("result/panel")
    panel.Transform.LocalScale = Vector3(0.6, 0.6, 1)
    Tween.Scale(panel, 1, 0.25)
end

-- ---- the screen ----

function armies.needs() return {"armies"} end

function armies.open()
    screen = EngineObject.Copy(async.load("armies"))
    E.Screen.Orientation = E.ScreenOrientation.LandscapeLeft
    stage = screen.Transform:Find("stage").SceneObject:Get(native.Armies.ArmyStage)
    stage.say = function(number) return language.text("armies.say" .. number) end
    for path, text in pairs {["head/back/label"] = "workshop.back", ["head/again/label"] = "armies.again", ["foot/add"] = "armies.add",
        ["result/panel/again/label"] = "armies.again", ["result/panel/next/label"] = "armies.next"} do
        write(path, language.text(text))
    end
    clear_of_cutout(part("head"))
    clicked("head/back", armies.back)
    for _, path in ipairs {"head/again", "result/panel/again"} do clicked(path, function() begin(seed) end) end
    clicked("result/panel/next", function() begin(seed + 1) end)
    clicked("foot/less", function() begin(math.max(1, seed - 1)) end)
    clicked("foot/more", function() begin(seed + 1) end)
    for _, each in ipairs(KINDS) do clicked("foot/kind" .. each, function() choose_kind(each) end) end
    for _, each in ipairs(SPEEDS) do clicked("foot/speed" .. each, function() choose_speed(each) end) end
    part("meadow"):Get(E.PointerEvents):Add(E.PointerKind.Click, function(event) stage:Add(kind, event.Position) end)
    choose_kind(KINDS[1])
    choose_speed(1)
    begin(seed)
end

function armies.update(seconds)
    if not screen then return end
    count()
    explain()
    if stage.Field.Winner == 0 then return end
    if ended and ended < 1 and ended + seconds >= 1 then announce() end      -- a second to see the last blow
    ended = (ended or 0) + seconds
end

function armies.close()
    EngineObject.Destroy(screen)
    screen, stage, ended = nil, nil, nil
    E.Screen.Orientation = E.ScreenOrientation.Portrait
    AssetLoader.UnloadAssetBundle("armies", false)
end

function armies.back()
    if screen then Open("workshop") end
end

return armies
