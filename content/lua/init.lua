-- The first script of the game: from here on Lua drives it.
local async = require "async"
local bring = require "bring"
local startup = require "startup"
local language = require "language"
local home = require "home"

local screen = home      -- what is shown, and gets the frames and the back key

function Update(seconds)
    startup.update(seconds)
    bring.update(seconds)
    if screen.update then screen.update(seconds) end
end

function ClickBackBtn()
    if not bring.back() and screen.back then screen.back() end
end

local turning            -- the way from one screen to the next, as long as it lasts, and the frame in which it began
local since
local beginning          -- its first steps are being taken: whoever opens something now is the next screen itself
local wanted             -- what was asked for on the way; it follows

local function turn(asked)
    repeat
        local next = require(asked[1])
        if not next.needs or bring.all(next.needs(table.unpack(asked, 2, asked.n))) then
            if screen.close then screen.close() end
            screen = next
            screen.open(table.unpack(asked, 2, asked.n))
        end
        asked, wanted = wanted, nil
    until not asked
end

-- A screen that can't be opened is told, and home again is whoever wanted it.
local function recover(problem)
    native.Engine.Log.Error(problem)
    pcall(screen.close)      -- what there is of it
    screen, wanted = home, nil
    home.open(language.text("home.broken"))
end

-- Screens open one another by name, with whatever the other one wants to know. `needs` tells which bundles have to be here for that: until
-- then the screen before it stays, and the player may want to go back to it. Each is left once: of two buttons that were pressed in the
-- same frame, the first one counts, and who pressed one in a screen that goes isn't heard.
function Open(...)
    pcall(function() native.Engine.World.Current.Pointers:Leave() end)
    if turning then
        local next = beginning or coroutine.running() == turning or native.Engine.Clock.Frame ~= since
        if next then wanted = table.pack(...) end
        return
    end
    since, beginning = native.Engine.Clock.Frame, true
    local asked = table.pack(...)
    async.run(function()
        turning = coroutine.running()
        local fine, problem = xpcall(turn, debug.traceback, asked)
        if not fine then fine, problem = xpcall(recover, debug.traceback, problem) end
        turning, beginning, wanted = nil, false, nil
        if not fine then error(problem, 0) end
    end)
    beginning = false
end

async.run(function()
    startup.reach(0.5)
    language.open()
    startup.reach(0.8)
    bring.open()
    home.open()
    startup.finish()
    if AskedGame then require "play"(AskedGame, AskedLevel) end
    if AskedPage then require "workshop".show(AskedPage) end
end)
