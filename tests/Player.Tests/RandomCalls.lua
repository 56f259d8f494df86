-- Calls whatever it finds, with arguments that nobody thought of. Each call is written down before it is made: the last line tells which
-- one ended the program.
local types, run = require("types"), require("run")
local seed, frames, calls = table.unpack(run)
local random, pcall, floor = math.random, pcall, math.floor
math.randomseed(seed)

local file = native.System.IO.FileStream(native.Ostra.Script.Utility.GetPersistentDataPath() .. "/calls", 2)
local function note(text)
    file:Write(text .. "\n")
    file:Flush()
end

local function pick(list) return list[random(#list)] end

local numbers = {0, 1, 2, 3, 0.5, 10, 100, -1, -2, 31, 64, 255, 65536, 1e6, 2147483647, -2147483648, 4294967296, 9007199254740993, 1e30, -1e30,
    1e308, 1 / 0, -1 / 0, 0 / 0, 1e-30, math.mininteger}
local texts = {"", " ", "a b", "\0", "%s%n {0} {", "-1", "127.0.0.1", "http://127.0.0.1:9/ ", "../ ..", "/ /", "<b><size=9999999999>", "[[{\"a\":",
    "\xff\xfe\xc0", ("not "):rep(100000), ("[ "):rep(100000), "OnCreated", "Enabled", "name ", "你好 🙂"}
local functions = {function() end, function(...) return ... end, function() error("no") end, function() return 2147483647 end}

local held = {}                                     -- objects by the name of each type that they are of
local function hold(object)
    local kind = type(object) == "userdata" and types[tostring(object:GetType())]
    if not kind then return end
    for _, name in ipairs(kind.is) do
        local all = held[name] or {}
        held[name] = all
        all[#all < 20 and #all + 1 or random(20)] = object
    end
end

local any
local function instance(name)
    local all, kind = held[name], types[name]
    if all and random() < 0.8 then return pick(all) end
    if not kind then return nil end
    note("new " .. name)
    local object
    if kind.component then object = native.Engine.SceneObject("made"):Add(kind.type)
    elseif kind.make then object = kind.type(any(pick(kind.make))) end
    pcall(hold, object)
    return object
end

local makers = {
    n = function() return pick(numbers) end,
    s = function() return pick(texts) end,
    b = function() return random() < 0.5 end,
    f = function() return pick(functions) end,
    t = function() return pick(types).type end,
    a = function() return pick {pick(numbers), pick(texts), pick(functions), {}, {1, 2, 3}, instance(pick(types).name)} end,
    v = function() return native.System.Numerics.Vector2(pick(numbers), pick(numbers)) end,
    w = function() return native.System.Numerics.Vector3(pick(numbers), pick(numbers), pick(numbers)) end,
}

local function value(kind)
    if random() < 0.05 then return nil end
    if random() < 0.03 then kind = "a" end
    local first = kind:sub(1, 1)
    if first == "o" then return instance(kind:sub(2)) end
    if first ~= "l" then return makers[first]() end
    local list = {}
    for i = 1, random(0, 4) do list[i] = value(kind:sub(2)) end
    return list
end

function any(kinds)
    local values = table.pack()
    for i, kind in ipairs(kinds) do values[i] = value(kind) end
    return table.unpack(values, 1, #kinds)
end

local function text(...)
    local all = table.pack(...)
    for i = 1, all.n do
        local v = all[i]
        all[i] = type(v) == "string" and ("%q"):format(v:sub(1, 30)) or type(v) == "number" and tostring(v) or type(v)
    end
    return table.concat(all, ", ")
end

local function call(kind, member, object, ...)
    note(("%s.%s(%s)"):format(kind.name, member.name, text(...)))
    if member.field then object[member.name] = ...
    elseif member.static then hold((object[member.name](...)))
    else hold((object[member.name](object, ...))) end
end

local function step()
    local kind = pick(types)
    if #kind.members == 0 then return end
    local member = pick(kind.members)
    local object = member.static and kind.type or instance(kind.name)
    if object == nil then return end
    if member.field and random() < 0.5 then
        note(kind.name .. "." .. member.name)
        hold(object[member.name])
    elseif random() < 0.005 then
        note("hotfix " .. kind.name .. "." .. member.name)
        hotfix(kind.type, member.name, pick(functions))
    else call(kind, member, object, any(member.takes)) end
end

for i = #types, 1, -1 do                             -- those that scripts don't see are gone
    local found, type = pcall(function()
        local t = native
        for part in types[i].name:gmatch("[^.+]+") do t = t[part] end
        return t
    end)
    types[i].type = type
    if found then types[types[i].name] = types[i] else table.remove(types, i) end
end

-- A tween goes on when all objects and scenes are gone.
local frame, After = 0, native.Engine.Tween.After
local function step_frame()
    After(0, step_frame):RealTime()
    frame = frame + 1
    if frame > frames then return end
    for _ = 1, calls do pcall(step) end
    note("frame " .. frame)
    if frame == frames then note("all calls were made") end
end
step_frame()
