-- A tour through what scripts can do with C# objects. scripts.md explains it.
--   dotnet run --project src/Player -- --script docs/tour.lua
local Engine, Common, Vector3 = native.Engine, native.Ostra.Common, native.System.Numerics.Vector3

-- Objects have members, and structs calculate.
local bell = Engine.SceneObject("Bell")
bell.Transform.Position = Vector3(1, 2, 3) * 2
print(bell.Name, bell.Transform.Position)

-- A listener comes and goes.
local ringer = bell:Add(Common.AnimEvent)
local function hear(sound) print("heard " .. sound) end
ringer:add_animEvent(hear)
ringer:SenAnimEvent("ding")
ringer:remove_animEvent(hear)
ringer:SenAnimEvent("dong")

-- A table stands for a C# interface. Here it is the steps of a routine, and a coroutine goes on in every frame.
local function chime()
    for hour = 1, 3 do
        print("chime " .. hour)
        coroutine.yield(true)
    end
    return false
end
ringer:StartRoutine({MoveNext = coroutine.wrap(chime)})

-- A method gets another body, which calls the one that the class inherited. Then it gets its own back.
local Queue = Common.PriorityQueue(native.System.Int32)
local queue = Queue()
queue:Enqueue(5)
hotfix(Queue, "ToString", function(self) return "a queue, once " .. base(self):ToString() end)
print(queue)
hotfix(Queue, "ToString", nil)
print(queue)

-- An error three levels deep: C# calls Update, that calls C#, that calls a listener. The log shows all of them.
local frames = 0
function Update()
    frames = frames + 1
    if frames ~= 5 then return end
    ringer:add_animEvent(function(sound) return sound + 1 end)
    ringer:SenAnimEvent("crack")
end
