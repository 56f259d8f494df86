-- Opens the game and level that the program was started for, with its switch --play.
local games = require "games"
local Log = native.Engine.Log

return function(id, level)
    local known = {}
    for _, game in ipairs(games) do
        known[#known + 1] = game.id
        if game.id == id then
            local last = game.levels or 1
            if level <= last then return Open(game.screen or "arena", {game = game, level = level}) end
            return Log.Error(string.format("--play: %s has no level %d; its last one is %d.", id, level, last))
        end
    end
    Log.Error(string.format("--play: there is no game %s; there are %s.", id, table.concat(known, ", ")))
end
