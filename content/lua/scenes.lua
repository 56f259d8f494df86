-- Scenes that lead from one to another by themselves, like the gallery's pages. The way back goes to the first one, and from there to
-- the workshop.
local async = require "async"
local language = require "language"
local EngineObject, AssetLoader, World = native.Engine.EngineObject, native.Ostra.Base.AssetLoader, native.Engine.World

local scenes = {}
local first, bundles, frame

function scenes.needs(_, from) return {"workshop", table.unpack(from)} end

-- `scene` lies in the first of the bundles; the scenes that it leads to, in any of them.
function scenes.open(scene, from)
    first, bundles = scene, from
    frame = EngineObject.Copy(async.load("workshop").Transform:Find("frame").SceneObject)
    frame.Name = "WayBack"                       -- by which a page finds it that has a way back of its own
    frame.Transform:Find("back/label").SceneObject:Get(native.Engine.Text).text = language.text("workshop.back")
    frame.Transform:Find("back").SceneObject:Get(native.Ostra.UI.StateButton).onClick:Add(scenes.back)
    for _, bundle in ipairs(bundles) do async.load(bundle) end
    frame:KeepAcrossScenes()
    async.wait(function(done) AssetLoader.LoadLevelAsync(bundles[1], scene, false, done) end)
    frame.Active = true
end

function scenes.close()
    EngineObject.Destroy(frame)
    frame = nil
    async.wait(function(done) AssetLoader.LoadLevelAsync("workshop", "Nothing", false, done) end)
    AssetLoader.UnloadAssetBundle(bundles[1], false)
    for _, bundle in ipairs(bundles) do AssetLoader.UnloadAssetBundle(bundle, false) end
    for _ = 1, 2 do AssetLoader.UnloadAssetBundle("workshop", false) end
end

function scenes.back()
    if not frame then return end
    if World.Current.Scenes.Current.Name == first then Open("workshop") else World.Current.Scenes:Load(first) end
end

return scenes
