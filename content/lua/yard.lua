-- The yard: a well throws parcels, porters catch them. All that comes and goes is pooled; the screen counts it.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local E, Base, Script = native.Engine, native.Ostra.Base, native.Ostra.Script
local EngineObject, Text, Button, Image = E.EngineObject, E.Text, E.Button, E.Image
local Pool, AssetLoader, PoolType = Base.GameObjectPool, Base.AssetLoader, native.PoolType
local Vector2, Vector3, Vector4 = native.System.Numerics.Vector2, native.System.Numerics.Vector3, native.System.Numerics.Vector4

local YARD, PARCEL, PUFF = "demo/yard", "demo/parcel", "demo/puff"
local WELL = Vector3(0, 0, 0)
local A_SECOND, LIE, AT_ONCE, PAUSE = 60, 2.2, 80, 1.5     -- parcels thrown; seconds that they lie; parcels of a burst; seconds between bursts
local TRACK, TURN = 3.6, 0.34                              -- the porters' way: its radius, and rounds in a second times 2 pi
local PORTERS = {
    {"Mika", Vector4(0.93, 0.35, 0.36, 1)}, {"Ayo", Vector4(0.3, 0.62, 0.93, 1)}, {"Lin", Vector4(0.42, 0.78, 0.47, 1)},
    {"Rosa", Vector4(0.97, 0.68, 0.25, 1)}, {"Teo", Vector4(0.66, 0.46, 0.86, 1)},
}

local yard = {}
local screen, parts, camera, canvas, tracker, things
local out, lying, known, porters, news     -- parcels in the yard; when each is due to go; all instances seen; who runs; the last events
local lantern, poolRoot, clock, owed, counted

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(path, text) part(path):Get(Text).text = text end

local function tell(text)
    table.insert(news, 1, text)
    news[6] = nil
    write("sheet/news", table.concat(news, "\n"))
end

-- A copy of a tag that stays over something.
local function tag(kind, over, offset)
    local pattern = part(kind .. "/tag")
    local copy = EngineObject.Copy(pattern, pattern.Transform.Parent)
    tracker:SyncPosUI(over, camera, canvas, copy.Transform, offset)
    copy.Active = true
    return copy
end

-- ---- what comes and goes ----

local function puff(place)
    Pool.GetAsync(PUFF, "", function(cloud)
        if not cloud then return end
        known[cloud] = known[cloud] or {}
        cloud.Transform.Position = place
        cloud.Active = true      -- from now on it looks after itself
    end, false)
end

local function give_back(parcel)
    out[parcel].tag.Active = false
    out[parcel] = nil
    puff(parcel.Transform.Position + Vector3(0, 0.3, 0))
    Pool.Release(parcel)
    poolRoot = poolRoot or parcel.Transform.Parent
end

local function throw()
    Pool.GetAsync(PARCEL, "", function(parcel)
        if not parcel then return end
        local record = known[parcel]
        if not record then
            record = {number = counted + 1, tag = tag("parcels", parcel.Transform:Find("crate"), Vector2(0, 26))}
            counted = record.number
            record.tag:Get(Text).text = tostring(record.number)
            known[parcel] = record
        end
        record.tag.Active = true
        out[parcel] = record
        local angle, away = math.random() * 2 * math.pi, 1.5 + math.random() * 3.3
        parcel.Transform:SetParent(things, false)
        parcel.Transform.Position = WELL
        parcel.Active = true
        record.due = clock + 0.9 + LIE
        parcel:Get(Script.SimpleMove):MoveTo(Vector3(math.cos(angle) * away, 0, math.sin(angle) * away), 0.9, nil)
        table.insert(lying, {parcel = parcel, due = record.due})
    end, false)
end

local function take_away()
    while lying[1] and lying[1].due <= clock do
        local first = table.remove(lying, 1)
        local record = out[first.parcel]
        if record and record.due == first.due then give_back(first.parcel) end      -- else somebody caught it, and it is out again
    end
end

-- ---- porters ----

local function caught(porter, parcel)
    local stars = Pool.GetPrefabPoolGameObject(parts:Get("stars"), PoolType.HudEffect, things)
    stars.Transform.Position = porter.body.Transform.Position + Vector3(0, 1, 0)
    E.Tween.After(1, function() Pool.ReleasePrefabPoolGameObject(PoolType.HudEffect, stars) end):For(screen)
    porter.caught = porter.caught + 1
    porter.tag.Transform:Find("label").SceneObject:Get(Text).text = porter.name .. " · " .. porter.caught
    give_back(parcel)
end

-- What the engine's touches become: a name, who touched what, and what that is.
local function touched(event, body, target, organ)
    local porter, kind = porters[body], organ.componentSet[0].componentType
    if kind == "Barrel" and event == "OnCollisionEnter" then
        porter.jump = 0
        tell(string.format("%s: %s %s", porter.name, event, kind))
    elseif kind == "Parcel" and out[organ.SceneObject] then
        if porter.caught % 10 == 9 then tell(string.format("%s: %s %s", porter.name, event, kind)) end
        caught(porter, organ.SceneObject)
    end
end

local function hire()
    Script.ActionInfoList.AddGroupId(1)
    for i, who in ipairs(PORTERS) do
        local body = EngineObject.Copy(parts:Get("porter"), things)
        local member = body:Get(Script.ActionInfoList)
        member.playingFrames = member.actionList[0].frameList
        member.groupId, member.enableGroupAction = 1, true
        member:RegisterMemberEventHandler(touched)
        Script.Utility.SetMaterialBlockProperty(2, body.Transform:Find("coat").SceneObject:Get(E.MeshRenderer), "_Color", who[2])
        porters[body] = {name = who[1], body = body, angle = i / #PORTERS * 2 * math.pi, caught = 0, tag = tag("porters", body.Transform, Vector2(0, 118))}
        porters[body].tag.Transform:Find("label").SceneObject:Get(Text).text = who[1]
    end
end

local function run(seconds)
    for body, porter in pairs(porters) do
        porter.angle = porter.angle + TURN * seconds
        local height = 0
        if porter.jump then
            porter.jump = porter.jump + seconds / 1.5
            height = 4.4 * porter.jump * (1 - porter.jump)
            if porter.jump >= 1 then porter.jump, height = nil, 0 end
        end
        body.Transform.Position = Vector3(math.cos(porter.angle) * TRACK, height, math.sin(porter.angle) * TRACK)
        body.Transform.LocalAngles = Vector3(0, -math.deg(porter.angle), 0)
    end
end

-- ---- the lantern has a script of its own, which tells its calls here ----

local said

function LanternSays(call)
    if not news then return end
    tell("Lantern:" .. call)
    said = said and said .. " · " .. call or call
    if lantern then lantern.tag.Transform:Find("label").SceneObject:Get(Text).text = said end
end

local function toggle_lantern()
    if lantern then
        EngineObject.Destroy(lantern.body)
        EngineObject.Destroy(lantern.tag)
        lantern = nil
    else
        said = nil
        local body = EngineObject.Copy(parts:Get("lantern"), things)
        lantern = {body = body, tag = tag("porters", body.Transform, Vector2(0, 90))}
        lantern.tag.Layout.SizeDelta = Vector2(380, 40)
    end
end

-- ---- behind the pool's back ----

-- What low memory does to bundles: the parcels lose their shape, and the pool its template. It finds out at the next request.
local function unload()
    Base.AssetBundleManager.GetLoadState(PARCEL):Dispose()
    tell("AssetBundle:Dispose " .. PARCEL)
    for parcel in pairs(out) do give_back(parcel) end
end

-- ---- the screen ----

local function count()
    local made, idle = 0, 0
    for instance, record in pairs(known) do
        if IsNull(instance) then
            known[instance] = nil
            if record.tag then EngineObject.Destroy(record.tag) end
        else
            made = made + 1
            if instance.Transform.Parent == poolRoot then idle = idle + 1 end
        end
    end
    write("sheet/counts/made/number", tostring(made))
    write("sheet/counts/idle/number", tostring(idle))
    write("sheet/counts/lent/number", tostring(made - idle))
end

-- Grey and deaf for a while after each click.
local function burst()
    for _ = 1, AT_ONCE do throw() end
    local image = part("sheet/buttons/burst"):Get(Image)
    image:SetGray(true)
    E.Tween.After(PAUSE, function() image:SetGray(false) end):For(image)
end

function yard.needs() return {YARD} end

function yard.open()
    out, lying, known, porters, news = {}, {}, {}, {}, {}
    clock, owed, counted = 0, 0, 0
    screen = EngineObject.Copy(async.load(YARD))
    parts, tracker = screen:Get(native.UI.WidgetExtend.ScrollRectItem), screen:Get(Script.PosASyn)
    camera, canvas = screen.Transform:Find("Camera").SceneObject:Get(E.Camera), part("back").Transform.Parent.SceneObject:Get(E.Canvas)
    things = screen.Transform:Find("things")
    Pool.GetPrefabPool():SetActive(PoolType.HudEffect, true)
    hire()
    toggle_lantern()
    for path, text in pairs {["back/label"] = "workshop.back", ["sheet/counts/made/label"] = "yard.made", ["sheet/counts/idle/label"] = "yard.idle",
        ["sheet/counts/lent/label"] = "yard.lent", ["sheet/buttons/burst/label"] = "yard.burst",
        ["sheet/buttons/lantern/label"] = "yard.lantern", ["sheet/buttons/unload/label"] = "yard.unload"} do
        write(path, language.text(text))
    end
    clear_of_cutout(part("back"))
    part("back"):Get(Button).OnClick:Add(yard.back)
    part("sheet/buttons/burst"):Get(Button).OnClick:AddIntervalListener(burst, PAUSE)
    part("sheet/buttons/lantern"):Get(Button).OnClick:AddIntervalListener(toggle_lantern, 0.3)
    part("sheet/buttons/unload"):Get(Button).OnClick:AddIntervalListener(unload, PAUSE)
end

function yard.update(seconds)
    if not screen then return end
    clock = clock + seconds
    owed = owed + A_SECOND * math.min(seconds, 0.1)
    while owed >= 1 do
        owed = owed - 1
        throw()
    end
    take_away()
    run(seconds)
    if E.Input.KeyPressed(E.KeyCode.U) then part("sheet/buttons/unload"):Get(Button).OnClick:Invoke() end
    if math.floor(clock * 5) ~= math.floor((clock - seconds) * 5) then count() end
end

function yard.close()
    for name, listener in pairs {burst = burst, lantern = toggle_lantern, unload = unload} do
        part("sheet/buttons/" .. name):Get(Button).OnClick:RemoveIntervalListener(listener)
    end
    for instance in pairs(known) do
        if not IsNull(instance) and instance.Transform.Parent ~= poolRoot then Pool.Release(instance) end
    end
    Script.ActionInfoList.ClearGroup()
    Pool.GetPrefabPool():ClearPool(PoolType.HudEffect, true)
    EngineObject.Destroy(screen)
    screen, lantern, poolRoot, news = nil, nil, nil, nil
    Pool.Clear(true)
    AssetLoader.UnloadAssetBundle(YARD, false)
end

function yard.back()
    if screen then Open("workshop") end
end

return yard
