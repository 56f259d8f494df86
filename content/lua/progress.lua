-- How far the player is in each game.
local Preferences = native.Engine.Preferences

local progress = {}

-- The first level that isn't won yet; one more than there are when all are.
function progress.next(game)
    local next = game.own and Preferences.GetInt(game.own, 0) + 1 or Preferences.GetInt(game.id .. ".level", 1)
    return math.min(next, (game.levels or 1) + 1)
end

function progress.won(game, level)
    if level < progress.next(game) then return end
    Preferences.SetInt(game.id .. ".level", level + 1)
    Preferences.Save()
end

-- The game to go on with.
function progress.last() return Preferences.GetText("home.last", "") end
function progress.play(game) Preferences.SetText("home.last", game.id) end

return progress
