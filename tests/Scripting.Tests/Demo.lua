-- What a script can do with C# objects, in the order in which one meets it.
local W, Vector3 = native.Scripting.Tests.Woven, native.System.Numerics.Vector3

-- Objects, and records that calculate.
local rex = W.Dog("Rex")
print(rex.Name, rex:Run(3, "home"), rex:Jump(Vector3(1, 2, 3) * 2))

-- A listener is the same function when it comes and when it goes.
local function listen(name) print(name .. " barked") end
rex:add_Barked(listen)
rex:Speak()
rex:remove_Barked(listen)
rex:Speak()

-- A table stands for a C# interface.
local owner = {name = "Ann"}
function owner:Call(dog) return self.name .. " calls " .. dog.Name end
print(W.Kennel.Visit(owner, rex))

-- A coroutine goes on from one call to the next.
local steps = coroutine.wrap(function() for i = 1, 3 do coroutine.yield("step " .. i) end end)
print(steps(), steps())

-- A running method is replaced, calls the body that its class inherited, and is given back.
hotfix(W.Dog, "Speak", function(self) return "I, " .. self.Name .. ", say " .. base(self):Speak() end)
print(rex:Speak())
hotfix(W.Dog, "Speak", nil)
print(rex:Speak())

-- An error three levels deep: C# -> Lua -> C# -> Lua.
function fail()
    W.Kennel.Each({rex}, function(dog) return dog.Name + 1 end)
end
