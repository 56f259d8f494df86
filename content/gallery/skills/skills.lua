-- The script of the gallery's page of skills.
local E, Battle, Pool = native.Engine, native.Ostra.Battle, native.Ostra.Base.GameObjectPool
local Vector3 = native.System.Numerics.Vector3

local Skills = {}
Skills.__index = Skills
function Skills.New(class) return setmetatable({}, class) end
function Skills:Awake(arguments) self.canvas = arguments[0].Transform end

function Skills:Start()
    if not Pool.GetPrefabPool() then Pool.Initialize() end      -- nobody did, when the program was started for this page
    local buttons, stage = self.canvas:Find("heroes"), self.canvas.Parent:Find("stage")
    stage:Get(Battle.BattleActorManager).sceneBounds = E.Bounds(Vector3(0, 0.9, 0), Vector3(7.2, 9, 0))
    self.node = stage:Find("figure"):Get(Battle.BattleActorNode)
    self.heroes = self.canvas.Parent:Find("heroes")
    for i = 0, buttons.ChildCount - 1 do
        local button = buttons:Child(i)
        button:Get(E.Button).OnClick:Add(function() self:Show(button.Name) end)
    end
    self:Show("knight")
end

function Skills:Show(name)
    local hero = self.heroes:Find(name)
    if not hero then return end                                   -- it is he who stands there
    self.node:Get(native.UIAssistant):Stop()
    if self.hero then
        self.node:DettachActor()
        self.hero:SetParent(self.heroes, false)
    end
    self.hero = hero
    hero:SetParent(self.node.Transform, false)                    -- awake from here on
    self.node:AttachActor(hero.SceneObject)
end

return Skills
