-- The part of the bridge that has to be Lua: whatever can raise an error or run a metamethod is done here, where the
-- bridge calls it protected. Also takes from scripts what reaches beyond the environment: files, processes, native
-- libraries, byte code and the parts of `debug` that can forge an object.

local error, load, pairs, pcall, setmetatable, tostring, type = error, load, pairs, pcall, setmetatable, tostring, type
local collectgarbage, concat, dump = collectgarbage, table.concat, string.dump
local metatable, getinfo = debug.getmetatable, debug.getinfo

io, dofile, loadfile = nil, nil, nil
os = {time = os.time, clock = os.clock, date = os.date, difftime = os.difftime}
debug = {traceback = debug.traceback}
string.dump = nil
package.loadlib, package.searchpath, package.cpath, package.path = nil, nil, "", ""
package.searchers = {package.searchers[1]}   -- package.preload; the environment adds its own
package.loaded.io, package.loaded.os, package.loaded.debug = nil, os, debug

-- Whoever is called by `load` itself must not find it on the stack: it takes byte code.
function _G.load(chunk, name, _, ...)
    if type(chunk) == "function" then
        local pieces, n = {}, 0
        repeat
            local good, piece = pcall(chunk)
            if not good then return nil, piece end
            if piece ~= nil and type(piece) ~= "string" then return nil, "reader function must return a string" end
            n = n + 1
            pieces[n] = piece or ""
        until pieces[n] == ""
        chunk, name = concat(pieces), name or "=(load)"
    end
    return load(chunk, name, "t", ...)
end

-- A level of the stack is counted from the caller, one below this function.
function debug.getinfo(first, ...)
    local info
    if type(first) == "number" then info = getinfo(first + 1, ...) else info = getinfo(first, ...) end
    if info then info.func = nil end
    return info
end

-- Raises the error that a managed function left behind, once its frames are gone.
local raiser = {__close = function(box) error(box[1], 0) end}

local function get(table, key) return table[key] end
local function set(table, key, value) table[key] = value end
local function length(table) return #table end

-- A table as a flat list of keys and values, so that nobody has to walk it while it may change.
local function entries(table)
    local list, n = {}, 0
    for key, value in pairs(table) do
        list[n + 1], list[n + 2], n = key, value, n + 2
    end
    return list
end

-- What an error object says of itself.
local function text(table)
    local meta = metatable(table)
    if meta and meta.__tostring then return tostring(table) end
end

-- What `require` runs for a module. `note` hears that it begins and, with the error second if there is one, that it has ended. It has no
-- lines, like `require` itself: a module that blames its caller names neither.
local loader = load(dump(function(setmetatable)
    return function(module, note)
        return function(...)
            note()
            local _ <close> = setmetatable({}, {__close = note})
            return module(...)
        end
    end
end, true), "bridge", "b")(setmetatable)

return raiser, get, set, length, entries, collectgarbage, setmetatable({}, {__mode = "v"}), text, getinfo, loader
