-- The script of the page on which skills are tried.
local E, Battle = native.Engine, native.Ostra.Battle
local Config = native.Ostra.Base.Config
local PLAIN, CHOSEN = E.Color(0.48, 0.42, 0.55), E.Color(0.91, 0.65, 0.18)
local SPEEDS = {{"1×", 1}, {"½", 0.5}, {"¼", 0.25}, {"⅒", 0.1}}

local Skills = {}
Skills.__index = Skills
function Skills.New(class) return setmetatable({}, class) end

function Skills:Awake(arguments)
    self.root = arguments[0].Transform
    self.before = {Config.EnableDimEffect, Config.EnableCrazingBehaviour}
    Config.EnableDimEffect, Config.EnableCrazingBehaviour = true, true
end

function Skills:OnDestroy()
    Config.EnableDimEffect, Config.EnableCrazingBehaviour = self.before[1], self.before[2]
    self.player:UnRegisterOnLuaCallbackHandler(self.lean)
end

-- A button that says what it does. `chosen` tells whether it is lit; all of them are asked again after each click.
function Skills:Offer(row, text, act, chosen)
    local pattern = self.root:Find("button").SceneObject
    local button = E.EngineObject.Copy(pattern, self.root:Find(row))
    button.Transform:Find("label").SceneObject:Get(E.Text).text = text
    button.Active = true
    self.offers[#self.offers + 1] = {image = button:Get(E.Image), chosen = chosen}
    button:Get(E.Button).OnClick:Add(function()
        act()
        self:Mark()
    end)
end

function Skills:Mark()
    for _, offer in ipairs(self.offers) do offer.image.Color = offer.chosen and offer.chosen() and CHOSEN or PLAIN end
end

function Skills:Start()
    self.offers = {}
    local bench = E.SceneObject.Find("bench")
    local preview, helper = bench:Get(native.SkillPreview), bench:Get(native.SkillEditHelper)
    local skills, heroes, buffs = preview.Skills, preview.heroes, preview.buffs

    -- As the game's own script does it.
    self.player = bench.Transform:Find("BattlePlayer"):Get(Battle.BattlePlayer)
    self.lean = function(text)
        local camera = self.player.hub.battleCamera:GetInParents(Battle.BattleCloseUp)
        if text:find("^near#") then camera:Near(self.player:GetRole(1, false).node, 0.35) elseif text:find("^far#") then camera:Far(0.2) end
    end
    self.player:RegisterOnLuaCallbackHandler(self.lean)

    for i = 0, skills.Length - 1 do
        local skill = skills[i]
        self:Offer("skills/rows", skill.Name, function() preview:Show(skill) end, function() return preview.Skill == skill end)
    end
    for i = 0, heroes.Count - 1 do
        local hero = heroes[i]
        local name = hero.Name:match("^[^.]+")
        self:Offer("attackers", name, function() preview:ShowHeroes(hero, nil) end, function() return helper.attacker == hero end)
        self:Offer("defenders", name, function() preview:ShowHeroes(nil, hero) end, function() return helper.defender == hero end)
    end
    self:Offer("looks", "Dark field · 暗场", function() preview.Lit = not preview.Lit end, function() return preview.Lit end)
    for i = 0, buffs.Count - 1 do
        local buff = buffs[i]
        self:Offer("looks", buff.Name:match("^[^.]+"), function() preview.Buff = preview.Buff ~= buff and buff or nil end,
            function() return preview.Buff == buff end)
    end
    for _, speed in ipairs(SPEEDS) do
        self:Offer("speeds", speed[1], function() preview.Halted, preview.Speed = false, speed[2] end,
            function() return not preview.Halted and preview.Speed == speed[2] end)
    end
    self:Offer("speeds", "Halt · 停", function() preview.Halted = not preview.Halted end, function() return preview.Halted end)
    self:Offer("speeds", "Step · 步", function() preview:Step() end)
    preview.OnHalt = function() self:Mark() end
    if skills.Length > 0 then preview:Show(skills[0]) end
    self:Mark()
end

return Skills
