-- What the home screen offers to play, in its order. To add a game, write its entry here, and beside it:
--   its texts ID.name and ID.note in Screen.csv, in both languages; its picture games/ID.png, 800 by 480.
-- An entry has the game itself (an IFGame), the bundle that is its `root`, how many levels there are, and what tells a win from a loss in
-- its results. `wide` games are played in a wide window. What isn't played in the arena names a `screen` of its own.
-- `prize` tells the coins that a won level brought, if it brought any.
-- `muted` tells whether the player has switched its effects off: its result is silent, too.
-- `rest` gives the eye some seconds for a level's end before the result is shown.
-- A game with a way back and a result of its `own` names the preference in which it keeps its last passed level.

-- The game that a class of this name is. Content also reaches programs that are older than it: they leave out the games that they lack.
local function entry(name)
    local found, game = pcall(function()
        local class = native
        for part in name:gmatch("[^.]+") do class = class[part] end
        return class.Instance
    end)
    if found then return game end
    native.Engine.Log.Warning("games.lua: this program has no game " .. name)
end

-- As many riddles as the content has and this program can play. Older programs know only of ninety, and say so.
local function riddles()
    local count, found, most = 0, pcall(function() return native.ryxTessolin.Scripts.Common.LevelMgr.Instance.MaxLevel end)
    local function can_play(level)
        return native.Ostra.Base.AssetBundleManager.CanMake("casualgame/tessolin/res/level/level" .. level .. ".prefab")
    end
    while found and count < most do
        local asked, can = pcall(can_play, count + 1)
        if not asked then return most end
        if not can then break end
        count = count + 1
    end
    return count
end

local games = {
    {
        id = "army", levels = 6, wide = true,
        root = "casualgame/kestrin/prefab/wembric/pass/lurq_1.prefab",
        entry = entry "Kestrin.KestrinEnter",
        won = function(results) return results[0] end,
    },
    {
        id = "ropes", levels = 14,
        root = "casualgame/snarvel/game/snarvelgame.prefab",
        entry = entry "SnarvelMiniGame.SnarvelEnter",
        won = function(results) return results[1] end, -- the first is a number
    },
    {
        id = "bubbles", levels = 105,
        root = "casualgame/bryllo/prefabs/bryllogame.prefab",
        entry = entry "BrylloEnter.BrylloEnter",
        won = function(results) return results[1] end,
    },
    {
        id = "miner", levels = 600, rest = 1.4,
        root = "casualgame/olmeth/prefabs/olmethyenter.prefab",
        entry = entry "Olmeth.OlmethyEnter",
        won = function(results) return results[0] end,
        muted = function() return not native.Olmeth.AudioManager.Instance.OpenEffectAudio end,
    },
    {
        id = "ladder", levels = 100, rest = 1.2,
        root = "casualgame/velkor/prefab/levelcomponents/minigame.prefab",
        entry = entry "VelkorEnter.VelkorEnter",
        won = function(results) return results[0] end,
        prize = function()
            local run = native.VelkorEnter.BattleCtrl.Instance
            local coins, times = run.getCoin, run.rewardMul
            if coins == 0 then return end
            return times > 1 and string.format("%d × %g = %d", coins, times, coins * times // 1) or "+" .. coins
        end,
    },
    {
        id = "soldiers", levels = 13, rest = 0.8,
        root = "casualgame/traxen/prefab/levelcomponents/minigame.prefab",
        entry = entry "TraxenEnter.TraxenEnter",
        won = function(results) return results[0] end,
    },
    {
        id = "punch", levels = 30,
        root = "casualgame/dovrik/prefab/levelcomponents/minigame.prefab",
        entry = entry "DovrikEnter.DovrikEnter",
        won = function(results) return results[0] end,
    },
    {
        id = "brain", levels = riddles(), own = "_passedIndex",
        root = "casualgame/tessolin/res/level/root.prefab",
        entry = entry "ryxTessolin.Scripts.BC.TessolinEnter",
    },
    {
        id = "battle", levels = #require "battles", rest = 0.8,
        root = "battle/screen",
        entry = require "battle",
        won = function(results) return results[0] end,
    },
}

-- Whether this program has all types that a game's root is made of. Older ones can't tell.
local function can_open(game)
    local asked, can = pcall(function() return native.Ostra.Base.AssetBundleManager.CanMake(game.root) end)
    return can or not asked
end

for i = #games, 1, -1 do
    if not games[i].entry or not can_open(games[i]) then table.remove(games, i) end
end
return games
