-- The script of the gallery's page of rendering.
local E, Script = native.Engine, native.Ostra.Script
local Music, Sounds = Script.MusicController, Script.SoundEngine
local Vector3 = native.System.Numerics.Vector3
local PORTRAIT, SIZE, ROUND = "gallery portrait", 360, 14
local GROUPS = {{"Master", "All · 全部"}, {"BGM", "Music · 音乐"}, {"SFX", "Effects · 音效"}, {"UI", "Buttons · 按键"}}
local PIECES = {day = 100001, night = 100002}

local Rendering = {}
Rendering.__index = Rendering
function Rendering.New(class) return setmetatable({}, class) end

function Rendering:Part(path, type) return self.root:Find(path).SceneObject:Get(type) end

function Rendering:Awake(arguments)
    self.root = arguments[0].Transform
    self.template = arguments[0]:Get(native.UI.WidgetExtend.ScrollRectItem):Get("group")
    self.before = {}
    for _, group in ipairs(GROUPS) do self:AddGroup(Sounds.ChannelGroup[group[1]], group[2]) end
    for name, id in pairs(PIECES) do self:Part(name, E.Button).OnClick:Add(function() self:Play(id) end) end
end

function Rendering:Start()
    local ground = E.SceneObject.Find("ground")
    local baked = ground:Get(native.PrefabLightmapInfo)
    self:Part("baked", E.Toggle).OnChange:Add(function(on) baked.Enabled = on end)

    local lamp, shadows = E.SceneObject.Find("lamp").Transform, ground:Get(native.PlanarShadow)
    local studio = E.SceneObject.Find("studio").Transform
    local model, camera = studio:Find("model").SceneObject, studio:Find("camera").SceneObject:Get(E.Camera)
    local picture = self:Part("card/picture", E.RawImage)
    E.Tween.Number(0, 2 * math.pi, ROUND, function(angle)
        lamp.Position = Vector3(math.sin(angle) * 3.2, 4.7, math.cos(angle) * 1.2 - 3)
        lamp.Forward = lamp.Position * -1
        shadows:InitSunProperty()
        shadows:CalculateProjectionMT()
        picture.Texture = native.Ostra.Render.RenderObjectTool.Instance:RenderGameObject(model, PORTRAIT, SIZE, SIZE, camera)
    end):Repeat(-1):Eased(E.Ease.Linear):For(picture)
end

-- What plays fades out before the next begins.
function Rendering:Play(id)
    Music.SetBackgroundMusic(id, true, true, function(seconds)
        self:Part("said", E.Text).text = string.format("♪ %d:%02d", seconds // 60 | 0, seconds % 60 // 1 | 0)
    end)
end

function Rendering:AddGroup(group, name)
    local row = E.EngineObject.Copy(self.template, self.root:Find("groups")).Transform
    local slider, mute = row:Find("slider").SceneObject:Get(E.Slider), row:Find("mute").SceneObject:Get(E.Toggle)
    row:Find("name").SceneObject:Get(E.Text).text = name
    self.before[group] = {Sounds.GetVolume(group), Sounds.GetMute(group)}
    slider.Value, mute.IsOn = table.unpack(self.before[group])
    slider.OnChange:Add(function(volume) Sounds.SetVolume(group, volume) end)
    mute.OnChange:Add(function(on) Sounds.SetMute(group, on) end)
end

-- The rest of the game sounds as before.
function Rendering:OnDestroy()
    native.Ostra.Render.RenderObjectTool.Instance:ReleaseRenderTexture(PORTRAIT)
    for group, before in pairs(self.before) do
        Sounds.SetVolume(group, before[1])
        Sounds.SetMute(group, before[2])
    end
    Music.autoPlay = false -- nor begins what was asked for last
    if Music.AS then Music.AS:Stop() end
end

return Rendering
