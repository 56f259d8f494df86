-- The home screen: a crate to play with, mini-games, and the inn's goods from the config tables.
local async = require "async"
local language = require "language"
local games = require "games"
local clear_of_cutout = require "cutout"
local EngineObject, AssetLoader = native.Engine.EngineObject, native.Ostra.Base.AssetLoader
local Text, Image, Button, Color = native.Engine.Text, native.Engine.Image, native.Engine.Button, native.Engine.Color
local Vector2, Vector3 = native.System.Numerics.Vector2, native.System.Numerics.Vector3

local Preferences, Screen = native.Engine.Preferences, native.Engine.Screen

local TITLE, FOUND_IN, ONLY_HERE, STORE_ROOM, YARD, LEVEL, WON, LOST, LEFT = 1, 2, 3, 4, 21, 8, 9, 10, 11
local BUNDLES = {"home", "items", "demo/crate"}
local CHOSEN, OTHER = Color(1, 0.78, 0.29), Color(1, 1, 1, 0)
local CHOSEN_TEXT, OTHER_TEXT = Color(0.23, 0.16, 0.3), Color(1, 0.96, 0.88)

local home = {}
local screen, crate, rows, cards
local last                       -- the play that has just ended
local angle, height, speed = 30, 0, 0

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(object, path, text) object.Transform:Find(path).SceneObject:Get(Text).text = text end

local function drops(item)
    local places = {}
    for i = 0, item.drops.count - 1 do
        places[#places + 1] = language.places[math.tointeger(item.drops.data[i])].name
    end
    if #places == 0 then return language.text(ONLY_HERE) end
    return string.format(language.text(FOUND_IN), table.concat(places, language.code == "zh" and "、" or ", "))
end

local function level(game) return Preferences.GetInt(game.id .. ".level", 1) end

-- How the last play ended, and what the game itself reported of it.
local function report(game)
    if not last or last.game ~= game then return "" end
    local ending = last.won == nil and LEFT or last.won and WON or LOST
    return table.concat({string.format(language.text(ending), last.level), table.unpack(last.said)}, " · ")
end

-- Writes everything that is said in a language.
local function show()
    part("head/title"):Get(Text).text = language.text(TITLE)
    write(part("store"), "label", language.text(STORE_ROOM))
    write(part("yard"), "label", language.text(YARD))
    for game, card in pairs(cards) do
        write(card, "name", language.text(game.name))
        write(card, "note", language.text(game.note))
        write(card, "drops", report(game))
        write(card, "play/label", string.format(language.text(LEVEL), level(game)))
    end
    for id, row in pairs(rows) do
        local item, text = language.items[id], language.texts[id]
        write(row, "name", text.name)
        write(row, "note", text.note)
        write(row, "drops", drops(item))
        write(row, "price", string.format("%d", item.price))
    end
    for _, code in ipairs {"zh", "en"} do
        local button, chosen = part("head/language/" .. code), code == language.code
        button:Get(Image).Color = chosen and CHOSEN or OTHER
        button.Transform:Find("label").SceneObject:Get(Text).Color = chosen and CHOSEN_TEXT or OTHER_TEXT
    end
end

-- The screen has one row of each kind, the pattern for all.
local function add(pattern, picture)
    local row = EngineObject.Copy(pattern, pattern.Transform.Parent)
    row.Transform:Find("tile/icon").SceneObject:Get(Image).Sprite = picture
    row.Active = true
    return row
end

local function fill(pictures)
    cards, rows = {}, {}
    for _, game in ipairs(games) do
        local card = add(part("sheet/window/rows/game"), pictures:GetSprite(game.id))
        card.Transform:Find("play").SceneObject:Get(Button).OnClick:Add(function()
            Open("arena", {game = game, level = level(game)})
        end)
        cards[game] = card
    end
    for id = 1, #language.items do rows[id] = add(part("sheet/window/rows/row"), pictures:GetSprite(tostring(id))) end
end

local function speak(code)
    if code == language.code then return end
    async.run(function()
        language.choose(code)
        if screen then show() end
    end)
end

-- `played` is what the arena says of a play that has ended. After a win the next level is offered.
function home.open(played)
    last = played or last
    if played and played.won and played.level == level(played.game) then
        Preferences.SetInt(played.game.id .. ".level", played.level % played.game.levels + 1)
    end
    local template, pictures, box = async.load(BUNDLES[1]), async.load(BUNDLES[2]), async.load(BUNDLES[3])
    Screen.Orientation = native.Engine.ScreenOrientation.Portrait       -- a game may have turned it
    screen = EngineObject.Copy(template)
    crate = EngineObject.Copy(box, screen.Transform:Find("stand/crate")).Transform
    clear_of_cutout(part("head"))
    fill(pictures)
    show()
    for _, code in ipairs {"zh", "en"} do
        part("head/language/" .. code):Get(Button).OnClick:Add(function() speak(code) end)
    end
    part("touch"):Get(Button).OnClick:Add(function() speed = 3.6 end)
    part("store"):Get(Button).OnClick:Add(function() Open("storeroom") end)
    part("yard"):Get(Button).OnClick:Add(function() Open("yard") end)
end

function home.close()
    EngineObject.Destroy(screen)
    screen, crate = nil, nil
    for _, bundle in ipairs(BUNDLES) do AssetLoader.UnloadAssetBundle(bundle, false) end
end

-- The crate turns, and jumps when it is touched.
function home.update(seconds)
    if not crate then return end
    speed = speed - 12 * seconds
    height = height + speed * seconds
    if height <= 0 then height, speed = 0, 0 end
    angle = (angle + (20 + height * 400) * seconds) % 360
    crate.LocalPosition = Vector3(0, height, 0)
    crate.LocalAngles = Vector3(0, angle, 0)
end

return home
