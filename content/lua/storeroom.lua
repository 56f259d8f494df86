-- The store room: a scene out of a bundle. The back key leads to the workshop, and so does a button.
local async = require "async"
local language = require "language"
local clear_of_cutout = require "cutout"
local EngineObject, SceneObject, AssetLoader = native.Engine.EngineObject, native.Engine.SceneObject, native.Ostra.Base.AssetLoader

local BUNDLE = "demo/level"
local storeroom = {}
local room

function storeroom.needs() return {BUNDLE} end

function storeroom.open()
    async.wait(function(done) AssetLoader.LoadLevelAsync(BUNDLE, "", false, done) end)
    room = SceneObject.Find("StoreRoom")
    local back = room.Transform:Find("screen/back")
    back:Find("label").SceneObject:Get(native.Engine.Text).text = language.text("workshop.back")
    clear_of_cutout(back.SceneObject)
    back.SceneObject:Get(native.Engine.Button).OnClick:Add(storeroom.back)
end

function storeroom.close()
    EngineObject.Destroy(room)
    room = nil
    AssetLoader.UnloadAssetBundle(BUNDLE, false)
end

function storeroom.back()
    if room then Open("workshop") end
end

return storeroom
