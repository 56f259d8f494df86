-- The part of the bridge that has to be Lua: whatever can raise an error or run a metamethod is done here, where the
-- bridge calls it protected. Also takes from scripts what reaches beyond the environment: files, processes, native
-- libraries, byte code and the parts of `debug` that can forge an object.

local error, load, pairs, setmetatable, tostring = error, load, pairs, setmetatable, tostring
local collectgarbage = collectgarbage
local metatable = debug.getmetatable

io, dofile, loadfile = nil, nil, nil
os = {time = os.time, clock = os.clock, date = os.date, difftime = os.difftime}
debug = {traceback = debug.traceback, getinfo = debug.getinfo}
package.loadlib, package.cpath, package.path = nil, "", ""
package.searchers = {package.searchers[1]}   -- package.preload; the environment adds its own
package.loaded.io, package.loaded.os, package.loaded.debug = nil, os, debug

function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end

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

return raiser, get, set, length, entries, collectgarbage, setmetatable({}, {__mode = "v"}), text
