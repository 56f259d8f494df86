-- The first script of the game: from here on Lua drives it.
local async = require "async"
local startup = require "startup"
local language = require "language"
local home = require "home"

local screen = home      -- what is shown, and gets the frames and the back key

function Update(seconds)
    startup.update(seconds)
    if screen.update then screen.update(seconds) end
end

function ClickBackBtn()
    if screen.back then screen.back() end
end

-- Screens open one another by name, with whatever the other one wants to know.
function Open(name, ...)
    local about = table.pack(...)
    async.run(function()
        if screen.close then screen.close() end
        screen = require(name)
        screen.open(table.unpack(about, 1, about.n))
    end)
end

async.run(function()
    startup.reach(0.5)
    language.open()
    startup.reach(0.8)
    home.open()
    startup.finish()
    if AskedGame then require "play"(AskedGame, AskedLevel) end
end)
