-- The home screen: the game to go on with, and all others.
local async = require "async"
local language = require "language"
local games = require "games"
local progress = require "progress"
local sounds = require "sounds"
local clear_of_cutout = require "cutout"
local E, Bundles, Pool = native.Engine, native.Ostra.Base.AssetBundleManager, native.Ostra.Base.GameObjectPool
local EngineObject, AssetLoader, Log = E.EngineObject, native.Ostra.Base.AssetLoader, E.Log
local Text, Image, Color, Tween, Vector2 = E.Text, E.Image, E.Color, E.Tween, native.System.Numerics.Vector2
local StateButton = native.Ostra.UI.StateButton

local BUNDLES = {"home", "games"}
local CHOSEN, OTHER = Color(1, 0.78, 0.29), Color(1, 1, 1, 0)
local CHOSEN_TEXT, OTHER_TEXT = Color(0.23, 0.16, 0.3), Color(1, 0.96, 0.88)
local READ = 6                    -- seconds to read a notice
local REST = 3                    -- seconds after which the player is taken to stay
local NEXT, WON, LOCKED = Color(1, 0.78, 0.29), Color(0.72, 0.87, 0.6), Color(0.94, 0.87, 0.8)

Bundles.MEM_UNLOAD_COUNT = 1     -- however few are released

local home = {}
local screen, pictures
local height                     -- the window's, for which the page was laid out
local tidy = true                -- nothing was played, or it is let go
local rested                     -- seconds without a touch since then; none once its memory is given back
local words                      -- what is written in the player's language: functions that write it
local sheet                      -- the game whose levels are shown, and its buttons

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(object, path, text) object.Transform:Find(path).SceneObject:Get(Text).text = text end
local function clicked(object, call) object:Get(StateButton).onClick:Add(call) end

-- `write` is called now, and again in each language that is chosen.
local function say(call)
    words[#words + 1] = call
    call()
end

local function paint(image, game)
    local picture = pictures:GetSprite(game.id)
    if picture then image:Get(Image).Sprite = picture
    else Log.Warning(string.format("the game '%s' has no picture games/%s.png", game.id, game.id)) end
    image.Active = picture ~= nil
end

local function play(game, level)
    progress.play(game)
    if game.screen then Open(game.screen) else Open("arena", {game = game, level = level}) end
end

-- ---- levels ----

local function hide_levels()
    if not sheet then return end
    for _, button in ipairs(sheet) do EngineObject.Destroy(button) end
    sheet = nil
    part("levels").Active = false
end

-- The list begins where the player is, with the next level in its middle.
local function scroll_to(button)
    local window, grid = part("levels/sheet/window").Layout, part("levels/sheet/window/grid").Layout
    E.LayoutBuilder.RebuildNow(grid)
    local middle, last = -button.Layout.AnchoredPosition.Y - window.Size.Y / 2, grid.Size.Y - window.Size.Y
    grid.AnchoredPosition = Vector2(0, math.max(0, math.min(middle, last)))
end

-- Levels that are won can be played again.
local function show_levels(game)
    if sheet then return end      -- a second finger touched another card
    local next, pattern = progress.next(game), part("levels/sheet/window/grid/level")
    sheet = {}
    for level = 1, game.levels do
        local button = EngineObject.Copy(pattern, pattern.Transform.Parent)
        local open = level <= next
        button:Get(Image).Color = level < next and WON or open and NEXT or LOCKED
        button:Get(StateButton).Interactable = open
        write(button, "label", open and tostring(level) or "")
        button.Transform:Find("lock").SceneObject.Active = not open
        if open then clicked(button, function() play(game, level) end) end
        button.Active = true
        sheet[level] = button
    end
    local first = next <= game.levels and next or 1
    paint(part("levels/sheet/picture"), game)
    write(part("levels/sheet"), "name", language.text(game.id .. ".name"))
    write(part("levels/sheet"), "back/label", language.text("arena.back"))
    write(part("levels/sheet"), "play/label", language.text("home.play", first))
    sheet.play = function() play(game, first) end
    part("levels").Active = true
    scroll_to(sheet[first])
    local moving = part("levels/sheet")
    moving.Layout.AnchoredPosition = Vector2(0, -1660)
    Tween.MoveAnchored(moving, Vector2(0, -60), 0.3)
end

-- ---- games ----

-- As long as there is nothing to choose, a game begins at once.
local function choose(game)
    if (game.levels or 1) > 1 and progress.next(game) > 1 then show_levels(game) else play(game, 1) end
end

local function add(pattern, game)
    local card = EngineObject.Copy(pattern, pattern.Transform.Parent)
    local levels, won = game.levels or 1, progress.next(game) - 1
    paint(card.Transform:Find("picture").SceneObject, game)
    card.Transform:Find("progress").SceneObject.Active = levels > 1
    local bar, share = card.Transform:Find("progress/bar").SceneObject, won / levels
    local fill = bar.Transform:Find("fill").SceneObject
    fill.Layout.AnchorMax = Vector2(share, 1)
    fill.Layout.SizeDelta = Vector2(bar.Layout.SizeDelta.Y * (1 - share), 0)       -- the shortest is round at both ends, too
    fill.Active = won > 0
    write(card, "progress/count", string.format("%d / %d", won, levels))
    say(function() write(card, "name", language.text(game.id .. ".name")) end)
    clicked(card, function() choose(game) end)
    card.Active = true
    return card
end

local function add_first(game)
    local card, next = add(part("page/first"), game), progress.next(game)
    say(function()
        write(card, "note", language.text(game.id .. ".note"))
        write(card, "play/label", next > 1 and next <= game.levels and language.text("home.play", next) or language.text("home.start"))
    end)
end

local function fill()
    local first, card = games[1], part("page/cards/card")
    for _, game in ipairs(games) do
        if game.id == progress.last() then first = game end
    end
    add_first(first)
    part("page/cards").Transform:MoveToEnd()
    for _, game in ipairs(games) do
        if game ~= first then add(card, game) end
    end
end

-- With few games the inn has more room: the page is as high as the window at least.
local function fit()
    local high = screen.Transform:Find("screen").SceneObject.Layout.Size.Y
    if high == height then return end
    height = high
    local page, scene = part("page"), part("page/scene")
    E.LayoutBuilder.RebuildNow(page.Layout)
    scene.Layout:SetSize(1, math.max(820, scene.Layout.Size.Y + high - page.Layout.Size.Y))
end

-- ---- the screen ----

-- Why the player is here again. He may click it away.
local function tell(word)
    local notice = part("notice")
    write(notice, "text", word)
    notice.Active = true
    local function hide() notice.Active = false end
    clicked(notice, hide)
    Tween.After(READ, hide):For(notice)
end

-- `chosen` is the language that the player has clicked, if he has.
local function speak(chosen)
    async.run(function()
        if chosen then language.choose(chosen) end
        if not screen then return end
        for _, call in ipairs(words) do call() end
        for _, each in ipairs {"zh", "en"} do
            local button, spoken = part("page/scene/head/language/" .. each), each == language.code
            button:Get(Image).Color = spoken and CHOSEN or OTHER
            button.Transform:Find("label").SceneObject:Get(Text).Color = spoken and CHOSEN_TEXT or OTHER_TEXT
        end
    end)
end

-- The notice board is a server's.
local function has_news()
    local config = native.AssetsUpdator.UpdateConfig
    return config and config.notice_url and true or false
end

local function show_switches()
    for _, kind in ipairs {"music", "effects"} do
        local heard, switch = sounds.heard(kind), part("page/scene/head/sounds/" .. kind).Transform
        switch:Find("on").SceneObject.Active, switch:Find("off").SceneObject.Active = heard, not heard
    end
end

function home.open(word)
    local template = async.load(BUNDLES[1])
    pictures = async.load(BUNDLES[2])
    sounds.play(sounds.home)     -- not before: it may have a long way, and nobody waits for it
    E.Screen.Orientation = E.ScreenOrientation.Portrait       -- a game may have turned it
    screen, words = EngineObject.Copy(template), {}
    fill()
    say(function()
        write(part("page/scene/head"), "title", language.text("home.title"))
        write(part("page/scene/head/news"), "label", language.text("news.name"))
    end)
    for _, code in ipairs {"zh", "en"} do clicked(part("page/scene/head/language/" .. code), function() speak(code) end) end
    clicked(part("page/scene/head/news"), function() Open("news") end)
    part("page/scene/head/news").Active = has_news()
    for _, kind in ipairs {"music", "effects"} do
        clicked(part("page/scene/head/sounds/" .. kind), function()
            sounds.switch(kind)
            show_switches()
        end)
    end
    show_switches()
    clicked(part("levels/sheet/back"), hide_levels)
    clicked(part("levels/sheet/play"), function()
        if sheet then sheet.play() end
    end)
    speak()
    clear_of_cutout(part("page/scene/head"))
    fit()
    if word then tell(word) end
end

-- What was played is let go: its files are quickly opened again, and its pictures take much room. Scripts hold some of it until their own
-- rubbish is taken away.
local function tidy_up()
    if tidy or not Bundles.IsIdle then return end
    tidy = true
    Pool.ClearAllCachePool()
    Pool.ClearAssetPrefab()
    Pool.Clear(true)
    Bundles.UnloadAllUnusedBundle(100)
    collectgarbage()
    E.Resources.ReleaseUnused()
    rested = 0
end

-- Whoever goes on with the next game at once would only wait for the same memory again. Older programs give it back by themselves.
local function give_back(seconds)
    if not rested then return end
    rested = E.Input.Touches.Count == 0 and rested + seconds or 0
    if rested < REST then return end
    rested = nil
    pcall(function() E.Resources.GiveBack() end)
end

function home.update(seconds)
    if not screen then return end
    fit()
    tidy_up()
    give_back(seconds)
end

function home.close()
    sounds.stop()
    EngineObject.Destroy(screen)
    screen, pictures, words, sheet, height, tidy, rested = nil, nil, nil, nil, nil, false, nil
    for _, bundle in ipairs(BUNDLES) do AssetLoader.UnloadAssetBundle(bundle, false) end
end

function home.back() hide_levels() end

return home
