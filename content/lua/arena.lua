-- Plays a level of a mini-game: gives it what it loads, hears how it ended, and closes it again.
local async = require "async"
local language = require "language"
local EngineObject, AssetLoader, Screen = native.Engine.EngineObject, native.Ostra.Base.AssetLoader, native.Engine.Screen
local Text, Button, Tween = native.Engine.Text, native.Engine.Button, native.Engine.Tween
local Orientation = native.Engine.ScreenOrientation
local CanvasScaler, Vector2 = native.Engine.CanvasScaler, native.System.Numerics.Vector2

local BACK, LEVEL, WON, LOST, AGAIN = 5, 8, 12, 13, 14
local RESULT_TIME = 1.8          -- seconds for which the result is seen

local arena = {}
local frame, play, loaded, leaving

local function part(path) return frame.Transform:Find(path).SceneObject end
local function write(path, text) part(path).Transform:Find("label").SceneObject:Get(Text).text = text end

-- The screen before this one is seen until there is something to see of the game.
local function appear()
    if not frame or frame.Active then return end
    frame.Active = true
    if play.game.wide then Screen.Orientation = Orientation.LandscapeLeft end
end

local function load(path, done)
    loaded[#loaded + 1] = path
    AssetLoader.LoadAssetAsync(path, "", function(asset)
        appear()
        done(asset)
    end)
end

-- Closes the game and goes home. Not every game answers its closing, and some ask for it themselves.
local function leave()
    if play.left then return end
    play.left = true
    play.game.entry:Close()
    Open("home", play)
end

-- What the game says: "Finish" with its results, and "Close".
local function hear(message, values)
    local said = {}
    for i = 0, values and #values - 1 or -1 do said[#said + 1] = tostring(values[i]) end
    print(string.format("mini-game %s, level %d: %s %s", play.game.id, play.level, message, table.concat(said, " ")))
    play.said[#play.said + 1] = #said > 0 and string.format("%s (%s)", message, table.concat(said, ", ")) or message
    if message == "Finish" then
        play.won = play.game.won(values)
        part("result").Active = true
        write("result", language.text(play.won and WON or LOST))
        part("result/" .. (play.won and "won" or "lost")).Active = true
        Tween.After(RESULT_TIME, arena.back):For(frame)
    elseif message == "Close" then
        leave()
    end
end

-- `play` has a game of games.lua and the number of a level.
function arena.open(asked)
    play, loaded, leaving = asked, {}, false
    play.said = {}
    local template = async.load("arena")
    if leaving then return Open("home", play) end
    frame = EngineObject.Copy(template)
    frame.Active = false
    write("level", string.format(language.text(LEVEL), play.level))
    write("back", language.text(BACK))
    write("again", language.text(AGAIN))
    part("back"):Get(Button).OnClick:Add(arena.back)
    part("again"):Get(Button).OnClick:Add(function()
        part("result").Active = false
        play.game.entry:Reset()
    end)
    if not play.game.wide then frame:Get(CanvasScaler).ReferenceSize = Vector2(1080, 1920) end
    play.game.entry:Open(play.level, load, hear)
    if #loaded == 0 then appear() end
end

function arena.close()
    EngineObject.Destroy(frame)
    frame = nil
    for _, path in ipairs(loaded) do AssetLoader.UnloadAssetBundle(path, false) end
    AssetLoader.UnloadAssetBundle("arena", false)
end

function arena.back()
    if frame then leave() else leaving = true end
end

return arena
