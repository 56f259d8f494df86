-- What a battle tells beside its blows: numbers, words of the heroes, scenes before and after.
local language = require "language"

local telling = {}

-- Top, bottom and edge of the letters.
local STRUCK, HEALED, SAID = "fff4e0-ffb03a-5a1b12", "f4ffe0-6fd048-1d4a12", "fff4e0-ffc84a-3a2a4d"
local OVER_HEAD, SIDE = 50, 60
local SCENES = "battle/story/"
local BUFFS = {frozen = 1, strong = 2}

-- What is known of each hero: camp and stars.
local HEROES = {
    knight = {camp = 1, stars = 5}, archer = {camp = 3, stars = 3}, monk = {camp = 1, stars = 4},
    witch = {camp = 2, stars = 5}, golem = {camp = 3, stars = 6}, fox = {camp = 2, stars = 4},
}
local TALKS = 5       -- one blow of so many comes with a word

function telling.introduce(player, id, name, title)
    local hero = HEROES[name]
    player:SetActorBubbleData(id, title, hero.stars, language.text("hero." .. name .. ".note"),
        language.text("hero." .. name .. ".skill"), hero.camp, language.text("hero." .. name .. ".words"))
end

function telling.damage(player, id, amount, hit)
    player:AppendFloatText(id, "damage", "-" .. amount, 0, 0, OVER_HEAD, hit, STRUCK)
end

function telling.healing(player, id, amount, hit)
    player:AppendFloatText(id, "heal", "+" .. amount, 0, 0, OVER_HEAD, hit, HEALED)
end

-- One number for a flurry of hits: what they come to so far. Call its result for each hit.
function telling.total(player, id)
    local text, sum, hit = player:AppendMultiSegmentFloatText(), 0, 0
    local side = (id - 1) % 3 == 2 and -SIDE or SIDE      -- towards the middle
    return function(amount)
        sum = sum + amount
        player:AppendMultiSegmentFloatTextInfo(id, "total", "-" .. sum, 0, side, OVER_HEAD, text, hit, "")
        hit = hit + 1
    end
end

-- A buff's name as it begins, and its picture over the bars until it ends. Whoever has it several times sees how often.
function telling.gains(player, id, name, hit)
    player:AppendFloatText(id, "buff", language.text("buff." .. name) .. "#" .. name, 0.2, 0, 0, hit, SAID)
    player:AppendAddBuff(id, BUFFS[name], name, hit)
end

function telling.loses(player, id, name, hit) player:AppendRemoveBuff(id, BUFFS[name], hit) end

-- Now and then somebody speaks as he strikes.
function telling.maybe_talk(player, id, name, index)
    if (index + id) % TALKS == 0 then player:AppendTalkingBubble(id, language.text("hero." .. name .. ".shout"), -1, 0) end
end

-- Scenes around a battle, by the names of their files.
function telling.begin(player, battle)
    for _, scene in ipairs(battle.before or {}) do player:SetupPreludeCutscene(SCENES .. scene) end
end

function telling.finish(player, battle, won)
    if won and battle.after then player:SetupPostludeCutscene(SCENES .. battle.after) end
end

-- What the board beside a boss says, if there is one.
function telling.sign(battle) return battle.sign and language.text(battle.sign) end

-- The battle stands still on a hero until somebody taps.
function telling.halt(player, id) player:SetupSuspend(id, SCENES .. "Halt") end

-- A hero who felled another one, and then one more.
function telling.streak(player, id, target, count, hit)
    if count < 2 then return end
    player:AppendWinningStreak(id, target, SCENES .. "Streak", 0.2, 0, 0, hit)
    player:AppendFloatText(id, "word", language.text("battle.streak", count), 0.2, 0, OVER_HEAD + 12, hit, SAID)      -- above "strong"
end

return telling
