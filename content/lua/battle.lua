-- Battles of heroes. Each is decided by its rules first, and described to the player of battles while that happens; then it is shown.
-- The arena plays them like a game with levels.
local bring, language = require "bring", require "language"
local battles, telling, spectacle, sounds = require "battles", require "telling", require "spectacle", require "sounds"
local E, Battle = native.Engine, native.Ostra.Battle
local EngineObject, StateButton, Numerics = E.EngineObject, native.Ostra.UI.StateButton, native.System.Numerics
local CHOSEN, OTHER = E.Color(1, 0.96, 0.88), E.Color(0.72, 0.62, 0.76)
local Bundles, Pool, PoolType = native.Ostra.Base.AssetBundleManager, native.Ostra.Base.GameObjectPool, native.PoolType

local PLACES, FIGURES, SKILLS = "art/maps/battle/background/%s.prefab", "art/characters/%s.prefab", "battle/skills/"

-- ---- the rules ----

-- Each has a blow for one of the enemies and, at full energy, a feat: it strikes all of them, or one several times, or it heals friends.
-- Both are timelines in battle/skills. Friends of his kind who have their energy too join him in a feat, and rest when it is their turn.
-- Whoever fights hand to hand and stands behind the others throws himself at the enemy, cell and all. Frost holds whom it strikes, who
-- misses his turn then, until the round is over or something else strikes him.
local HEROES = {
    knight = {health = 1300, power = 170, blow = "cut", feat = "leap", hands = true},
    golem = {health = 1700, power = 130, blow = "fist", feat = "slam", hands = true, mark = "crack"},
    fox = {health = 800, power = 240, blow = "stab", feat = "flurry", times = 4, hands = true}, archer = {health = 800, power = 220, blow = "shot", feat = "shot"},
    witch = {health = 700, power = 260, blow = "frost", feat = "fireball"}, monk = {health = 1000, power = 180, blow = "palm", feat = "heal", heals = true, hands = true},
}
local FLIGHTS = {stab = true, charge = true}      -- blows for which a hero leaves his place, cell and all: nobody would be there to speak
local FULL, GAINED = 100, 35                      -- energy, and what a blow brings of it
local EVERYONE, OFTEN, HEALED = 65, 45, 90        -- parts of his power: when a hero strikes all, when he strikes several times, when he heals
local STRONGER = 110                              -- percent of his power that a hero has after he felled somebody
local BOSS_LAYERS = 3                             -- of a boss's bar
local LONGEST = 20                                -- rounds
local READ = 2.5                                  -- seconds for a page of a hero's card
local FAST = 2                                    -- times as fast, for those who want it
local GLANCE = 0.5                                -- seconds between looks at what is on its way
local LAST_BLOW = 0.9                             -- seconds to see it, before the winners cheer

local function friends(heroes, of)
    local found = {}
    for _, hero in ipairs(heroes) do
        if hero.ours == of.ours and hero.health > 0 then found[#found + 1] = hero end
    end
    return found
end

-- Those who can still be struck: whoever stands in front covers those behind.
local function targets(heroes, of)
    local front, back = {}, {}
    for _, hero in ipairs(heroes) do
        if hero.ours ~= of.ours and hero.health > 0 then table.insert(hero.position % 6 < 3 and front or back, hero) end
    end
    return #front > 0 and front or back
end

local function thaw(player, hero, hit)
    if not hero.frozen then return end
    hero.frozen = false
    spectacle.thaw(player, hero, hit)
    telling.loses(player, hero.id, "frozen", hit)
end

-- `show` tells what all hits of a flurry come to; without it each has a number of its own.
local function hurt(player, hero, target, part, hit, show)
    if target.health == 0 then return end
    thaw(player, target, hit)
    local damage = math.min(target.health, hero.power * part * player:RandomRange(85, 116) // 10000)
    target.health = target.health - damage
    player:AppendHud(target.id, -damage, 0, 0, hit, hero.id, damage)
    if show then show(damage) else telling.damage(player, target.id, damage, hit) end
    local reaction = player:AppendAction(target.id, SKILLS .. (target.health > 0 and (HEROES[hero.name].mark or "suffer") or "fall"), hit)
    if target.health > 0 then return end
    reaction:SetSkillProperty("die", 1)
    hero.felled, hero.power = hero.felled + 1, hero.power * STRONGER // 100
    telling.gains(player, hero.id, "strong", hit)
    telling.streak(player, hero.id, target.id, hero.felled, hit)
end

local function freeze(player, hero, target, part, hit)
    hurt(player, hero, target, part, hit)
    if target.health == 0 then return end
    target.frozen = true
    spectacle.freeze(player, target, hit)
    telling.gains(player, target.id, "frozen", hit)
end

local function heal(player, hero, target, part, hit)
    local healed = math.min(target.full - target.health, hero.power * part // 100)
    target.health = target.health + healed
    player:AppendHud(target.id, healed, 0, 0, hit, hero.id, 0)
    if healed > 0 then telling.healing(player, target.id, healed, hit) end
end

-- A hero's skill, and what it does to its targets at each of its hits. It begins together with another one, if there is one to join.
local function use(player, hero, skill, whom, hits, effect, part, index, joined)
    local ids = {}
    for i, target in ipairs(whom) do ids[i] = target.id end
    player:BeginSkill(hero.id, SKILLS .. skill, index)
    local action = player.currentAction
    if joined then
        player.episodes:Remove(action)
        joined:AppendViceEpisode(action)
    end
    if hero.energy >= FULL then spectacle.light(player, hero, whom) end
    local show, felled = hits > 1 and telling.total(player, whom[1].id) or nil, hero.felled
    for hit = 0, hits - 1 do
        player:AppendSegmentTarget(ids)
        for _, target in ipairs(whom) do effect(player, hero, target, part, hit, show) end
    end
    -- On whoever felled somebody enough is written.
    if hero.felled == felled and not FLIGHTS[skill] then telling.maybe_talk(player, hero.id, hero.name, index) end
    local gained = hero.energy < FULL and math.min(GAINED, FULL - hero.energy) or -FULL
    hero.energy = hero.energy + gained
    player:AppendHud(hero.id, 0, gained, 0, 0, hero.id, 0)
    player:EndSkill()
    return action
end

local function feat(player, hero, heroes, enemies, index, joined)
    local kind = HEROES[hero.name]
    if kind.heals then return use(player, hero, kind.feat, friends(heroes, hero), 1, heal, HEALED, index, joined) end
    if not kind.times then return use(player, hero, kind.feat, enemies, 1, hurt, EVERYONE, index, joined) end
    return use(player, hero, kind.feat, {enemies[player:RandomRange(1, #enemies + 1)]}, kind.times, hurt, OFTEN, index, joined)
end

local function act(player, hero, heroes, enemies, index)
    if hero.energy < FULL then
        local kind, target = HEROES[hero.name], {enemies[player:RandomRange(1, #enemies + 1)]}
        local blow = kind.hands and hero.position % 6 >= 3 and "charge" or kind.blow
        return use(player, hero, blow, target, 1, blow == "frost" and freeze or hurt, 100, index)
    end
    local action = feat(player, hero, heroes, enemies, index)
    for _, friend in ipairs(friends(heroes, hero)) do
        local left = targets(heroes, friend)
        if friend.name == hero.name and friend.energy == FULL and not friend.frozen and #left > 0 then
            feat(player, friend, heroes, left, index, action)
            friend.rests = true
        end
    end
end

-- Fights it out, in turns.
local function decide(player, heroes, halt)
    local index = 0
    for round = 1, LONGEST do
        player:RoundStart(round, index)
        for _, hero in ipairs(heroes) do thaw(player, hero, 0) end
        if round == halt then telling.halt(player, heroes[1].id) end
        for _, hero in ipairs(heroes) do
            local enemies = targets(heroes, hero)
            if #enemies == 0 then return hero.ours end
            if hero.rests then hero.rests = false
            elseif hero.health > 0 and not hero.frozen then
                index = index + 1
                act(player, hero, heroes, enemies, index)
            end
        end
    end
    return false
end

local function describe(player, battle)
    player:BattleBegin(battle.boss and 1 or -1, 1)         -- on a field that suits those who come
    player:SetBackground(PLACES:format(battle.place))
    player:InitializeRandom(battle.seed)
    local heroes = {}
    for place = 1, 6 do
        for _, side in ipairs {{battle.ours, 0}, {battle.theirs, 6}} do
            local name, position = side[1][place], side[2] + place - 1
            if name then
                local kind, id = HEROES[name], position + 1
                local health = kind.health * (position >= 6 and battle.boss or 1)
                player:RegisterActor(id, position, FIGURES:format(name))
                player:SetActorHudData(id, health, 0, health, FULL, 1, "", false, BOSS_LAYERS, false)
                local title = position >= 6 and battle.named and language.word(battle.named) or language.text("hero." .. name)
                telling.introduce(player, id, name, title)
                heroes[#heroes + 1] =
                    {id = id, name = name, title = title, ours = position < 6, position = position, health = health, full = health, energy = 0,
                     power = kind.power, felled = 0}
            end
        end
    end
    player:SetupPrelude(SKILLS .. "opening")
    telling.begin(player, battle)
    local won = decide(player, heroes, battle.halt)
    telling.finish(player, battle, won)
    return heroes, won
end

-- ---- what is seen ----

local battle = {}
local screen, player, hear
local asked                      -- how it was opened
local fight                      -- what battles.lua says of it
local heroes, won                -- of the battle that is shown, as they are at its end
local ready                      -- it is loaded
local skipped                    -- all but the story after it
local standing                   -- who did when it was skipped, until it is shown how they fall
local fallen                     -- how many of those who lose
local decided                    -- the last of them has fallen, whatever is still shown
local told                       -- its end
local fast = false               -- for all battles, until the program ends
local turning                    -- the page of a hero's card
local visits = 0                 -- whoever leaves at once is gone before there is a screen

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(path, text) part(path):Get(E.Text).text = text end

-- Who waits for what can't be fetched now may ask for it at once.
local function offer_again()
    part("cover/again").Active = bring.halted()
    E.Tween.After(GLANCE, offer_again):For(part("cover"))
end

-- Taps on the cover aren't for the battle beneath it.
local function set_cover(covers)
    part("cover").Active, Battle.BattleInput.s_EnableInput = covers, not covers
    E.Tween.KillAll(part("cover"))
    if covers then offer_again() end
end

local function show_progress(progress) part("cover/bar/fill").Layout.AnchorMax = Numerics.Vector2(progress, 1) end

-- Time runs faster only while they fight: stories, results and all other screens have the usual pace.
local function set_pace(fighting)
    E.Clock.Scale = fighting and fast and FAST or 1
    if screen then part("pace").Active = fighting end
end

local function show_pace() part("pace"):Get(E.Image).Color = fast and CHOSEN or OTHER end

local function change_pace()
    fast = not fast
    show_pace()
    set_pace(true)
end

local function show_round(round)
    write("round/label", language.text("battle.round", round))
    part("hint").Active = round == 1
    set_pace(true)
end

local function show_name(role)
    local name = role.node and role.node.Hud and role.node.Hud.Transform:Find("name")
    for _, hero in ipairs(heroes) do
        if name and hero.id == role.id then name:Get(E.Text).text = hero.title end
    end
end

-- A hero's card opens with a tap, and the next one closes it. By itself it turns to his words, and goes.
local function turn()
    local bubbles = player and player.hub and player.hub.bubbleManager
    if not bubbles or not bubbles.introductionBubble then return end
    bubbles.introductionBubble:Get(Battle.BattleIntroductionBubble):SwitchState()
    turning = E.Tween.After(READ, turn):For(screen)
end

-- Whoever is tapped greets.
local function greet(position)
    if turning then turning:Kill() end
    if player.hub.bubbleManager.introductionBubble then
        player.hub.bubbleManager:DestroyBattleIntroductionBubble()
        return true
    end
    local place = player.hub.battleCamera:ScreenToWorld(Numerics.Vector3(position, 0))
    local node = player.hub.actorManager:GetNodeAtPosition(place.X, place.Y)
    if not node or not node.card or not node.card.animator then return false end
    node.card.animator:SetTrigger("chuchang")
    turning = E.Tween.After(READ, turn):For(screen)
    return false -- his card opens, too
end

local function begin()
    ready = true
    set_cover(false)
    if player.hub then player.hub.input:RegisterOnClickHandler(greet) end
    player:Play()
end

local function cheer(wait)
    decided = true
    set_pace(false)
    local winners = 0
    for _, hero in ipairs(heroes) do
        if hero.ours == won and hero.health > 0 then
            spectacle.cheer(player, player:GetRole(hero.id, false), wait + winners * 0.15)
            winners = winners + 1
        end
    end
    local cheers = part("cheers")
    E.Tween.After(wait, function() cheers:Get(E.SoundSource):Play() end):For(cheers)
end

-- Somebody has got his last blow.
local function count_fallen(id)
    local all = 0
    for _, hero in ipairs(heroes) do
        if hero.ours ~= won then
            all = all + 1
            if hero.id == id then fallen = fallen + 1 end
        end
    end
    if fallen == all and not decided then cheer(LAST_BLOW) end
end

local function find_standing()
    local found = {}
    for _, hero in ipairs(heroes) do found[hero.id] = not player:GetRole(hero.id, false):IsDead() end
    return found
end

-- Whoever doesn't want to see the rest sees how it ended.
local function settle()
    if not standing then return end
    for _, hero in ipairs(heroes) do
        local role = player:GetRole(hero.id, false)
        local bars = role.node and role.node.Hud
        if bars then bars:AnimateHp(math.tointeger(hero.health - bars.hp), 0, hero.id, 0) end
        if hero.health == 0 and standing[hero.id] then spectacle.fall(role) end
    end
    standing = nil
    if not decided then cheer(0.4) end
end

-- The story before a battle, the fight, and the story after it: each is skipped for itself.
local function skip()
    local now = player:GetPlayingEpisode()
    if player.prelude:Contains(now) then return now:Stop() end
    if skipped or player.postlude:Contains(now) then return player:Stop() end
    skipped, standing = true, find_standing()
    player:SkipToPostlude()
    settle() -- at once if there is a story still to come
end

local function tell(result)
    if told then return end
    told = true
    hear("Finish", array(native.System.Boolean, {result}))
end

-- Who leaves or begins anew while the winners cheer has won, too.
local function tell_decided()
    if decided and won then tell(true) end
end

local function calm()
    E.Tween.KillAll(part("cheers"))
    for _, hero in ipairs(heroes or {}) do spectacle.calm(player:GetRole(hero.id, false)) end
end

local function ended(event)
    local begins = event == "BattleBegin"
    part("skip").Active, part("round").Active = begins, begins
    set_pace(false)
    if begins then
        calm()
        skipped, standing, fallen, decided = false, nil, 0, false
        write("round/label", "")
        return
    end
    part("hint").Active = false
    if event == "BattleSkip" then standing = standing or find_standing() end
    settle()
    if player.hub then player.hub.bubbleManager:DestroyBattleIntroductionBubble() end
    tell(won)
end

local function lean(text) spectacle.lean(player, text) end

local LISTENERS = {
    LoadingProgressChanged = show_progress, LoadingComplete = begin, BattleEvent = ended, RoundEvent = show_round, RoleLoaded = show_name,
    OnRoleDead = count_fallen, OnLuaCallback = lean, RequireBubbleText = function() return telling.sign(fight) end,
}

-- What comes and goes in a battle is used again, until the battle is cleared: the next one loads its effects anew.
local POOLED = {PoolType.ParticleSystemDriver, PoolType.BuffFx, PoolType.BuffIcon, PoolType.MpEffect, PoolType.IntroductionBubble, PoolType.WinningStreak}

local function clear()
    ready, decided, told = false, false, false
    calm()
    if player.hub then player.hub.input:DeregisterOnClickHandler(greet) end
    player:ClearBattle()
    for _, kind in ipairs(POOLED) do Pool.GetPrefabPool():ClearPool(kind, true) end
end

local function switch(on)
    spectacle.switch(on)
    for _, kind in ipairs(POOLED) do Pool.GetPrefabPool():SetActive(kind, on) end
end

local function show(level)
    set_pace(false)
    clear()
    write("round/label", "")
    part("skip").Active = false
    set_cover(true)
    fight = battles[level]
    heroes, won = describe(player, fight)
    player:Load()
end

-- ---- what the arena calls ----

function battle:Open(level, load, listener)
    hear, told, asked = listener, false, {level, load, listener}
    if screen then return show(level) end
    visits = visits + 1
    local visit = visits
    load("battle/screen", function(template)
        if visit ~= visits then return end
        screen = EngineObject.Copy(template)
        switch(true)
        sounds.play(sounds.battle)
        player = screen.Transform:Find("player").SceneObject:Get(Battle.BattlePlayer)
        for event, listen in pairs(LISTENERS) do player["Register" .. event .. "Handler"](player, listen) end
        write("skip/label", language.text("battle.skip"))
        write("hint/label", language.text("battle.hint"))
        write("pace/label", "×" .. FAST)
        write("cover/again/label", language.text("bring.again"))
        part("cover/again"):Get(StateButton).onClick:Add(function() Bundles.TryAgain() end)
        part("skip"):Get(StateButton).onClick:Add(skip)
        part("pace"):Get(StateButton).onClick:Add(change_pace)
        show_pace()
        show(level)
    end)
end

-- It has a cover of its own while it loads.
function battle:State() return native.ryx.GAME_STATE.PLAYING end

-- Tells a win that is still being cheered. False if the host closed the battle inside the result, or opened another one.
local function tell_and_stay()
    local shown = heroes
    tell_decided()
    return screen and heroes == shown
end

function battle:Reset()
    if hear and told and not ready then return self:Open(table.unpack(asked, 1, 3)) end -- given up while it loaded
    if not ready then return Bundles.TryAgain() end
    if not tell_and_stay() then return end
    told = false
    player:Replay()
end

-- Whoever gives up while it loads doesn't get it any more.
function battle:Fail()
    if not hear or told then return end
    if ready then tell_decided()
    else
        visits = visits + 1
        if screen then clear() end
    end
    tell(false)
end

function battle:Close()
    set_pace(false)
    visits = visits + 1
    if screen and not tell_and_stay() then return end
    hear = nil
    if not screen then return end
    sounds.stop()
    clear()
    set_cover(false)
    for event, listen in pairs(LISTENERS) do player["UnRegister" .. event .. "Handler"](player, listen) end
    player:Close()
    EngineObject.Destroy(screen)
    screen, player = nil, nil
    switch(false)
end

return battle
