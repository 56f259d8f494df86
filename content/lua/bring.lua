-- Brings the bundles of the next screen while the one before it still stands. Who has to wait for them reads why, can go back, and can try
-- again.
local async = require "async"
local language = require "language"
local E, AssetLoader, Bundles = native.Engine, native.Ostra.Base.AssetLoader, native.Ostra.Base.AssetBundleManager
local Text, StateButton = E.Text, native.Ostra.UI.StateButton

local PATIENCE = 0.5                 -- seconds without a word
local MEGABYTE, LEAST = 1048576, 52429     -- bytes; fewer than the least would read as 0.0 MB
local TROUBLES = {fetch_failed = "bring.fetch_failed", disk_full = "bring.disk_full", load_failed = "home.broken"}

local bring = {}
local cover                          -- what lies over the screen meanwhile
local bundles, asked                 -- what is on its way, and the request that counts
local lost                           -- something doesn't exist
local waited, finish                 -- since when, in seconds; whom to tell how it ended

local function part(path) return cover.Transform:Find(path).SceneObject end
local function write(path, text) part(path):Get(Text).text = text end

-- Whoever opens the next screen now has it at once: what is given back stays open for a while.
local function give_back()
    asked = nil
    for _, bundle in ipairs(bundles) do AssetLoader.UnloadAssetBundle(bundle, false) end
end

local function leave(here)
    give_back()
    cover.Active = false
    local done = finish
    finish = nil
    done(here)
end

-- A bundle that holds scenes alone is here without an asset to give.
local function holds_scenes(bundle)
    local here = Bundles.GetLoadedAssetBundle(bundle, true)
    return here and here.AssetName == ""
end

local function ask()
    local mine, coming = {}, #bundles
    asked, lost = mine, false
    for _, bundle in ipairs(bundles) do
        AssetLoader.LoadAssetAsync(bundle, "", function(asset)
            if asked ~= mine then return end
            coming, lost = coming - 1, lost or asset == nil and not holds_scenes(bundle)
            if coming == 0 and not lost then leave(true) end
        end)
    end
end

-- What the program knows of the way of some bundles, or of all at once. Older programs only know of all, and the oldest don't tell.
local function known(what, of)
    local told, answer
    if of then told, answer = pcall(function() return Bundles[what .. "Of"](array(native.System.String, of)) end) end
    if not told then told, answer = pcall(function() return Bundles[what] end) end
    return told and answer or nil
end

-- Something of it can't be fetched at the moment.
function bring.halted(of)
    local trouble = known("Trouble", of)
    return trouble == "fetch_failed" or trouble == "disk_full"
end

-- Whether a server has to send it: that may take long.
function bring.from_afar(of) return bring.halted(of) or (known("BytesLeft", of) or 0) > 0 end

-- What a player reads who waits for bundles.
function bring.word(of)
    local trouble, left = known("Trouble", of), known("BytesLeft", of) or 0
    if trouble then return language.text(TROUBLES[trouble]) end
    return left >= LEAST and language.text("bring.left", left / MEGABYTE) or language.text("arena.waiting")
end

-- Gives whether all of it is here. If not, the player has gone back.
function bring.all(of)
    if #of == 0 then return true end
    bundles, waited = of, 0
    part("sheet").Active = false
    cover.Active = true
    return async.wait(function(done)
        finish = done
        ask()
    end)
end

function bring.update(seconds)
    if not finish then return end
    waited = waited + seconds
    if waited < PATIENCE then return end
    part("sheet").Active = true
    part("sheet/panel/buttons/again").Active = bring.halted(bundles)
    write("sheet/panel/text", lost and language.text("home.broken") or bring.word(bundles))
    write("sheet/panel/buttons/back/label", language.text("arena.back"))
    write("sheet/panel/buttons/again/label", language.text("bring.again"))
end

-- Tells whether there was something to go back from.
function bring.back()
    if not finish then return false end
    leave(false)
    return true
end

function bring.open()
    cover = E.EngineObject.Copy(async.load("waiting"))
    cover:KeepAcrossScenes()
    part("sheet/panel/buttons/back"):Get(StateButton).onClick:Add(bring.back)
    part("sheet/panel/buttons/again"):Get(StateButton).onClick:Add(function()
        if not finish then return end
        give_back()
        ask()
    end)
end

return bring
