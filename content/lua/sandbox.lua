-- Pieces of the brain-teaser's framework: a row that scrolls, a follower, effects from a pool, an animation that turns round, and fingers.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local E, Core = native.Engine, native.ryxTessolin.Plugins.Corvane.VemCore
local EngineObject, Text, Vector3 = E.EngineObject, E.Text, native.System.Numerics.Vector3
local Manager, Behaviour, Pools = Core.Manager, Core.Behaviour, Core.Pool.PrefabPoolManager

local Effects = native.ryxTessolin.RovoveRidor02.Scripts.PostEffect

local PAGE, GOODS = "casualgame/tessolin/sandbox", "items"
local NUMBER = 10                            -- of goods on the shelf

local page = {}
local screen, row, moon, camera, news
local scrolled, scrolling, shown, made, back

local function part(path) return screen.Transform:Find(path).SceneObject end
local function write(path, text) part("screen/" .. path):Get(Text).text = text end

local function tell(text)
    table.insert(news, 1, text)
    news[9] = nil
    write("sheet/news", table.concat(news, "\n"))
end

local function place(status) return camera:ScreenToWorld(Vector3(status.Position.X, status.Position.Y, 10)) end

-- An effect that was shown before if one lies idle, else a new one.
local function burst(where)
    local effect = Pools.Instance:Get("puff")
    if not effect then
        effect = EngineObject.Copy(part("puff"))
        effect.Active = true
        made = made + 1
    end
    effect.Transform:SetParent(screen.Transform)
    effect.Transform.Position = where
    Manager.RecycleManager.Instance:RecycleDelay(1, effect.Transform)
    shown = shown + 1
    write("sheet/effects", language.text("sandbox.effects", shown, made))
end

local function fingers(input)
    input:add_onDownScene(function(finger, status)
        local where = place(status)
        scrolling = where.Y > 3.6 and finger == 0
        burst(where)
        tell(language.text("sandbox.down", finger + 1))
    end)
    input:add_onUp(function(finger) tell(language.text("sandbox.up", finger + 1)) end)
    input:add_onDragScene(function(finger, status)
        if finger > 0 or not scrolling then return end
        scrolled = math.max(0, math.min(NUMBER * row.spaceDis - row.visibleDis, scrolled - status.Delta.X * 10.8 / E.Screen.Width))
        row:SetScrollPer(scrolled)
    end)
    input:add_onWheelEvent(function(pixels)
        local size = math.max(1, math.min(4, moon.LocalScale.X + pixels / 100))
        moon.LocalScale = Vector3(size, size, 1)
        tell(language.text("sandbox.pinch", pixels))
    end)
    input:add_onRotateEvent(function(degrees)
        moon:Rotate(Vector3(0, 0, degrees))
        tell(language.text("sandbox.turn", degrees))
    end)
end

local function fill(pictures)
    local pattern = part("goods")
    row.itemRenderer = function(index, item, show)
        if not show or item.ChildCount > 0 then return end
        local goods = EngineObject.Copy(pattern, item)
        goods.Transform.LocalPosition = Vector3(0, 0.9, 0)
        goods.Transform.LocalScale = Vector3(1.7, 1.7, 1)
        goods:Get(E.SpriteRenderer).Sprite = pictures:GetSprite(tostring(index + 1))
        goods.Active = true
    end
    row.numItems = NUMBER
end

function page.needs() return {PAGE, GOODS} end

function page.open()
    local pictures = async.load(GOODS)
    screen = EngineObject.Copy(async.load(PAGE))
    clear_of_cutout(part("screen/head"))
    write("head/title", language.text("sandbox.name"))
    write("head/back/label", language.text("workshop.back"))
    write("swing/label", language.text("sandbox.swing"))
    write("effect/label", language.text("sandbox.effect"))
    write("hint", language.text("sandbox.hint"))
    part("screen/head/back"):Get(native.Ostra.UI.StateButton).onClick:Add(page.back)
    news, scrolled, shown, made, back = {}, 0, 0, 0, true
    row, moon, camera = part("row"):Get(Behaviour.ScrollBehaviour), part("moon").Transform, part("Camera"):Get(E.Camera)
    fill(pictures)
    part("star"):Get(Behaviour.FollowBehaviour):SetIsFollow(true)
    Manager.GameManager.Instance:Init("Mirelo2", 60, 1080, 1920, nil, true)
    fingers(Manager.InputManager.Instance)
    part("screen/swing"):Get(native.Ostra.UI.StateButton).onClick:Add(function()
        back = not back
        part("arm"):Get(Behaviour.SingleInAnimator):Play("Swing", back)
    end)
    local speech, Files = part("screen/speech"), Core.ResourceManager.ResourceLoad
    speech:Get(native.Ostra.UI.StateButton).onClick:Add(function()
        Files.CurLang = Files.CurLang == 1 and 2 or 1 -- Chinese, English
        speech:Get(native.ryxTessolin.Scripts.UI.I18nImgSwitch):RefreshImg(Files.CurLang)
    end)
    local blur, spot = part("Camera"):Get(Effects.GaussianPost), part("Camera"):Get(Effects.ChangePost)
    part("screen/effect"):Get(native.Ostra.UI.StateButton).onClick:Add(function()
        blur.Enabled, spot.Enabled = not blur.Enabled and not spot.Enabled, blur.Enabled
    end)
end

function page.close()
    Manager.GameManager.Shutdown()
    EngineObject.Destroy(screen)
    screen, row, moon, camera = nil, nil, nil, nil
    for _, bundle in ipairs {PAGE, GOODS} do native.Ostra.Base.AssetLoader.UnloadAssetBundle(bundle, false) end
end

function page.back() Open("workshop") end

return page
