-- The market: a crate to play with, and goods from the config tables.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local EngineObject, AssetLoader = native.Engine.EngineObject, native.Ostra.Base.AssetLoader
local Text, Image, Button, Vector3 = native.Engine.Text, native.Engine.Image, native.Engine.Button, native.System.Numerics.Vector3

local BUNDLES = {"demo/market", "items", "demo/crate"}

local market = {}
local screen, crate
local angle, height, speed = 30, 0, 0

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(object, path, text) object.Transform:Find(path).SceneObject:Get(Text).text = text end

local function drops(item)
    local places = {}
    for i = 0, item.drops.count - 1 do
        places[#places + 1] = language.places[math.tointeger(item.drops.data[i])].name
    end
    if #places == 0 then return language.text("market.only") end
    return language.text("market.found", table.concat(places, language.code == "zh" and "、" or ", "))
end

local function fill(pictures)
    local pattern = part("sheet/window/rows/row")
    for id, item in ipairs(language.items) do
        local row, text = EngineObject.Copy(pattern, pattern.Transform.Parent), language.texts[id]
        row.Transform:Find("tile/icon").SceneObject:Get(Image).Sprite = pictures:GetSprite(tostring(id))
        write(row, "name", text.name)
        write(row, "note", text.note)
        write(row, "drops", drops(item))
        write(row, "price", string.format("%d", item.price))
        row.Active = true
    end
end

function market.needs() return BUNDLES end

function market.open()
    local template, pictures, box = async.load(BUNDLES[1]), async.load(BUNDLES[2]), async.load(BUNDLES[3])
    screen = EngineObject.Copy(template)
    crate = EngineObject.Copy(box, screen.Transform:Find("stand/crate")).Transform
    clear_of_cutout(part("head"))
    part("head/title"):Get(Text).text = language.text("market.name")
    write(part("head/back"), "label", language.text("workshop.back"))
    part("head/back"):Get(native.Ostra.UI.StateButton).onClick:Add(market.back)
    part("touch"):Get(Button).OnClick:Add(function() speed = 3.6 end)
    fill(pictures)
end

function market.close()
    EngineObject.Destroy(screen)
    screen, crate = nil, nil
    for _, bundle in ipairs(BUNDLES) do AssetLoader.UnloadAssetBundle(bundle, false) end
end

-- The crate turns, and jumps when it is touched.
function market.update(seconds)
    if not crate then return end
    speed = speed - 12 * seconds
    height = height + speed * seconds
    if height <= 0 then height, speed = 0, 0 end
    angle = (angle + (20 + height * 400) * seconds) % 360
    crate.LocalPosition = Vector3(0, height, 0)
    crate.LocalAngles = Vector3(0, angle, 0)
end

function market.back() Open("workshop") end

return market
