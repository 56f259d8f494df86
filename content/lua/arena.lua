-- Plays levels of a mini-game: gives it what it loads, hears how each one ended, and offers what can be done then.
local async = require "async"
local bring = require "bring"
local language = require "language"
local progress = require "progress"
local E, AssetLoader, Bundles = native.Engine, native.Ostra.Base.AssetLoader, native.Ostra.Base.AssetBundleManager
local EngineObject, Screen, Text, Tween, Orientation, Log = E.EngineObject, E.Screen, E.Text, E.Tween, E.ScreenOrientation, E.Log
local StateButton, Vector2 = native.Ostra.UI.StateButton, native.System.Numerics.Vector2

local GOLD, PAPER = E.Color(1, 0.78, 0.29), E.Color(1, 0.96, 0.88)      -- of the button that most people want next, and of others
local PATIENCE, FAR = 2, 0.5     -- seconds: after so long a load is spoken of; sooner if it comes from a server
local STUCK = 0.5                -- seconds that a game may wait without a load that could still come,
local FRAME = 0.1                -- of which a frame counts as no more than this: in a minimised window each takes half a second

local arena = {}
local frame, game, level, loaded, leaving
local coming                     -- loads on their way
local needed                     -- what it has asked for since it loads, but for what it begins without
local blank                      -- it has got nothing yet, nor said that it loads: there can't be anything to see
local shown, waited, stuck       -- something is seen of the game; else how long that takes, and how long the game waits for nothing
local left                       -- the game has been closed
local passed                     -- the host knows that this play is won
local quiet                      -- the game is being closed or begun again: of what it says only a win counts
local ending                     -- waits to show the result

local function part(path) return frame.Transform:Find(path).SceneObject end
local function write(path, text) part(path):Get(Text).text = text end

-- The screen before this one, or the level before, is seen until there is something to see of the game: the last thing that it loads lets it
-- begin.
local function appear()
    if not frame or shown then return end
    shown, frame.Active = true, true
    part("waiting").Active, part("bar/again").Active = false, true
    part("bar/back").Active, part("bar/level").Active = not game.own, not game.own
    if not game.wide then return end
    Screen.Orientation, frame:Get(E.CanvasScaler).ReferenceSize = Orientation.LandscapeLeft, Vector2(1920, 1080)
end

-- The game loads, perhaps once more: its next level, for example.
local function disappear() shown, waited, needed = false, 0, {} end

-- Who waits long reads why, and can go back.
local function tell_waiting()
    local halted = bring.halted(needed)
    frame.Active, part("waiting").Active, part("bar/again").Active = true, true, false
    part("bar/back").Active, part("bar/level").Active = true, true
    part("waiting/again").Active = halted
    write("waiting/text", bring.word(needed))
end

-- Whether the content has a bundle, here or on a server.
local function exists(path)
    local here, there = Bundles.hashStreamingAssets, Bundles.hashRemote
    return not here and not there or here and here:Contains(path) or there and there:Contains(path)
end

-- Calls the game. If something fails in it, the log tells that, and the player can go on.
local function try(call, ...)
    local fine, problem = pcall(call, ...)
    if not fine then Log.Error(string.format("mini-game %s, level %d: %s", game.id, level, problem)) end
    return fine
end

-- The player goes on, perhaps before the game has told that he won.
local function quietly(call)
    quiet = true
    try(call, game.entry)
    quiet = false
end

-- Closes the game and goes home, with a word for the player if there is one. Not every game answers its closing, and some ask for it
-- themselves.
local function leave(word)
    if left then return end
    left = true
    quietly(game.entry.Close)
    if frame then frame.Active = false end -- the window keeps the game's last picture until home is there
    Open("home", word)
end

local function give_up() leave(language.text("home.failed", language.text(game.id .. ".name"))) end

local function is_loading() return game.entry:State() == native.ryx.GAME_STATE.LOADING end

-- Games know what they can begin without. Older programs don't tell.
local function is_needed(path)
    if is_loading() then blank = false elseif not blank then return false end
    local told, spare = pcall(function() return game.entry:BeginsWithout(path) end)
    return not (told and spare)
end

-- Nobody else tells the game that something doesn't exist.
local function load(path, done)
    if not exists(path) then return done(nil) end
    local mine = loaded
    mine[#mine + 1] = path
    if is_needed(path) then
        if shown then disappear() end
        needed[#needed + 1] = path
    end
    coming = coming + 1
    AssetLoader.LoadAssetAsync(path, "", function(asset)
        if mine ~= loaded then return end      -- the next game's by now
        coming, blank = coming - 1, false
        if not try(done, asset) and not shown then return give_up() end
        if not is_loading() then appear() end
    end)
end

local function show_result(won)
    local last = level >= (game.levels or 1)
    local muted = game.muted and game.muted() or false
    for _, ending in ipairs {"result/won", "result/lost"} do part(ending):Get(E.SoundSource).Mute = muted end
    part("bar").Active = false
    part("result").Active = true
    part("result/won").Active = won
    part("result/lost").Active = not won
    part("result/panel/buttons/next").Active = won and not last
    part("result/panel/buttons/again"):Get(E.Image).Color = won and PAPER or GOLD
    write("result/panel/title", language.text(not won and "arena.lost" or last and "arena.finished" or "arena.won"))
    local panel, prize = part("result/panel"), won and game.prize and game.prize()
    part("result/panel/prize").Active = prize and true or false
    if prize then write("result/panel/prize/text", prize) end
    panel.Layout.SizeDelta = Vector2(1000, prize and 560 or 420)
    panel.Transform.LocalScale = native.System.Numerics.Vector3(0.6, 0.6, 1)
    Tween.Scale(panel, 1, 0.25)
end

local function hide_result()
    if ending then ending:Kill() end
    for _, path in ipairs {"result/won", "result/lost", "result"} do part(path).Active = false end
    part("bar").Active = true
end

-- What the game says: "Finish" with its results, and "Close".
local function hear(message, values)
    local said = {}
    for i = 0, values and #values - 1 or -1 do said[#said + 1] = tostring(values[i]) end
    print(string.format("mini-game %s, level %d: %s %s", game.id, level, message, table.concat(said, " ")))
    if (message == "Close" or game.own) and not quiet then return leave() end
    if message ~= "Finish" or game.own then return end
    local won = game.won(values)
    if won then
        passed = true
        progress.won(game, level)
    end
    if quiet then return end
    if not game.rest then return show_result(won) end
    if ending then ending:Kill() end
    ending = Tween.After(game.rest, function() show_result(won) end):For(frame)
end

-- Of a double click on a button that leads on, the second one isn't for what comes. Older programs don't know that.
local function leave_buttons()
    pcall(function() native.Engine.World.Current.Pointers:Leave() end)
end

-- Also before the next level: a game is closed before it is opened.
local function begin(which)
    leave_buttons()
    if level then quietly(game.entry.Close) end
    level, passed = which, false
    hide_result()
    local counts = (game.levels or 1) > 1 and not game.own       -- one with a way of its own also goes on by itself
    write("bar/level", counts and language.text("arena.level", level) or language.text(game.id .. ".name"))
    disappear()
    blank, stuck, frame.Active = true, 0, false
    if not try(game.entry.Open, game.entry, level, load, hear) then give_up() end
end

-- The level begins anew, and whatever it had come to is past. After a win some games would go on to the next one.
local function again()
    leave_buttons()
    hide_result()
    if not passed then quietly(game.entry.Reset) end
    if passed then begin(level) end
end

function arena.needs() return {"arena"} end

-- `asked` has a game of games.lua and the number of a level.
function arena.open(asked)
    game, level, loaded, coming, leaving, left = asked.game, nil, {}, 0, false, false
    local template = async.load("arena")
    if leaving then return Open("home") end
    frame = EngineObject.Copy(template)
    for path, button in pairs {
        ["bar/back"] = {"arena.back", arena.back}, ["bar/again"] = {"arena.again", again},
        ["waiting/again"] = {"bring.again", function() Bundles.TryAgain() end},
        ["result/panel/buttons/home"] = {"arena.home", arena.back}, ["result/panel/buttons/again"] = {"arena.again", function() begin(level) end},
        ["result/panel/buttons/next"] = {"arena.next", function() begin(level + 1) end},
    } do
        write(path .. "/label", language.text(button[1]))
        part(path):Get(StateButton).onClick:Add(button[2])
    end
    begin(asked.level)
end

-- What there is of the game already isn't seen. Older programs show it.
local function hold_picture()
    pcall(function() native.Engine.World.Current.Drawing:Hold() end)
end

-- A game may have to load more later, its next level for example. One that still loads when nothing is on its way to it will never begin.
function arena.update(seconds)
    if not frame or left then return end
    local loading = is_loading()
    if loading and shown then disappear() elseif not loading and (not blank or coming == 0) then appear() end
    if not shown then
        waited = waited + seconds
        if waited > PATIENCE or waited > FAR and bring.from_afar(needed) then tell_waiting() end
        if not frame.Active then hold_picture() end
    end
    stuck = coming == 0 and loading and stuck + math.min(seconds, FRAME) or 0
    if stuck > STUCK then give_up() end
end

function arena.close()
    if ending then ending:Kill() end
    EngineObject.Destroy(frame)
    frame = nil
    for _, path in ipairs(loaded) do AssetLoader.UnloadAssetBundle(path, false) end
    AssetLoader.UnloadAssetBundle("arena", false)
end

function arena.back()
    if frame then leave() else leaving = true end
end

-- The program ends: a win that the game still cheers over is told.
pcall(function() native.Engine.World.Current:add_Ending(function()
    if frame and not left then quietly(game.entry.Close) end
end) end)

return arena
