-- The class of a paper lantern. LuaBehaviour makes one for its object and calls what stands here by these names.
local Vector3 = native.System.Numerics.Vector3

local Lantern = {}
Lantern.__index = Lantern

function Lantern.New(class) return setmetatable({angle = 0}, class) end

function Lantern:Awake(arguments)
    self.object = arguments[0]
    LanternSays("Awake")
end

-- Named in the template, with these texts.
function Lantern:Hang(texts)
    self.radius, self.height = tonumber(texts[0]), tonumber(texts[1])
    LanternSays(string.format("Hang(%s, %s)", texts[0], texts[1]))
end

function Lantern:Start()
    LanternSays("Start")
    self.flight = native.Ostra.Script.BaseObject()
    self.flight:SetUpdateTimer(function(seconds)
        self.angle = self.angle + seconds * 0.6
        self.object.Transform.Position = Vector3(math.cos(self.angle) * self.radius, self.height + math.sin(self.angle * 3) * 0.25, math.sin(self.angle) * self.radius)
    end)
end

function Lantern:OnDestroy()
    self.flight:Dispose()
    LanternSays("OnDestroy")
end

return Lantern
