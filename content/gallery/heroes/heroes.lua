-- The script of the gallery's page of heroes.
local E, Battle = native.Engine, native.Ostra.Battle
local Color = native.Engine.Color
local ALL, DISSOLVE, COLOUR, GREY = -1, Battle.CardResetting.CardDisslove, Battle.CardResetting.CardColor, Battle.CardResetting.Grayness
local MOVES = {"attack", "hit", "die", "chuchang"}
local TINT = Color(1, 0.45, 0.4)

local Heroes = {}
Heroes.__index = Heroes
function Heroes.New(class) return setmetatable({}, class) end

function Heroes:OnClick(path, call) self.root:Find(path).SceneObject:Get(E.Button).OnClick:Add(call) end

function Heroes:Awake(arguments)
    self.root = arguments[0].Transform
end

function Heroes:Start()
    self.stage = E.SceneObject.Find("stage").Transform
    self:Show(self.stage:Child(0).SceneObject)
    for i = 0, self.stage.ChildCount - 1 do
        local hero = self.stage:Child(i).SceneObject
        self:OnClick("names/" .. hero.Name, function()
            self:Show(hero)
            self.card.animator:SetTrigger("chuchang")
        end)
    end
    local effects = E.SceneObject.Find("/effects").Transform
    for i = 0, effects.ChildCount - 1 do
        local effect = effects:Child(i).SceneObject
        self:OnClick("effects/" .. effect.Name, function() -- it begins when it is shown
            effect:SetActive(false)
            effect:SetActive(true)
        end)
    end
    for _, move in ipairs(MOVES) do
        self:OnClick("moves/" .. move, function() self.card.animator:SetTrigger(move) end)
    end
    self:OnClick("looks/grey", function()
        self.card:MarkResetting(GREY)
        self:Run(0, 1, 0.4, function(share) self.card:SetGrayness(share) end)
    end)
    self:OnClick("looks/colour", function()
        self.card:MarkResetting(COLOUR)
        self:Run(0, 1, 0.3, function(share) self.card:SetSpriteColor(Color.Lerp(Color.White, TINT, share), ALL) end)
    end)
    self:OnClick("looks/dissolve", function()
        self.card:MarkResetting(DISSOLVE)
        self:Run(0, 1, 1.4, function(share) self.card:SetDissolve(share) end)
    end)
    self:OnClick("looks/reset", function() self:Show(self.card.SceneObject) end)
end

function Heroes:Run(from, to, seconds, step)
    if self.running then self.running:Kill() end
    self.running = E.Tween.Number(from, to, seconds, step):For(self.card)
end

-- A hero that is shown anew stands as on its first day.
function Heroes:Show(hero)
    if self.running then self.running:Kill() end
    for i = 0, self.stage.ChildCount - 1 do self.stage:Child(i).SceneObject:SetActive(false) end
    self.card = hero:Get(Battle.Card)
    self.card:Reset()
    hero:SetActive(true)
end

return Heroes
