-- Reads JSON: objects and lists become tables, null becomes nil. An error says where the text stops making sense.
local ESCAPES = {b = "\b", f = "\f", n = "\n", r = "\r", t = "\t"}
local WORDS = {["true"] = true, ["false"] = false}
local value

local function fail(text, at) error("no JSON at character " .. at .. ": " .. text:sub(at, at + 20), 0) end
local function skip(text, at) return text:find("%S", at) or #text + 1 end

local function word(text, at)
    local parts, last = {}, at + 1
    while true do
        local stop = text:find('["\\]', last) or fail(text, at)
        parts[#parts + 1] = text:sub(last, stop - 1)
        if text:sub(stop, stop) == '"' then return table.concat(parts), stop + 1 end
        local mark, code = text:sub(stop + 1, stop + 1), text:match("^u(%x%x%x%x)", stop + 1)
        parts[#parts + 1] = code and utf8.char(tonumber(code, 16)) or ESCAPES[mark] or mark
        last = stop + (code and 6 or 2)
    end
end

-- What stands between brackets; `take` reads one entry and answers where it ends.
local function each(text, at, close, take)
    at = skip(text, at + 1)
    while text:sub(at, at) ~= close do
        at = skip(text, take(at))
        local mark = text:sub(at, at)
        if mark == "," then at = skip(text, at + 1) elseif mark ~= close then fail(text, at) end
    end
    return at + 1
end

function value(text, at)
    local first, result = text:sub(at, at), {}
    if first == '"' then return word(text, at) end
    if first == "[" then
        local count = 0
        return result, each(text, at, "]", function(from)
            count = count + 1
            result[count], from = value(text, from)
            return from
        end)
    end
    if first == "{" then
        return result, each(text, at, "}", function(from)
            if text:sub(from, from) ~= '"' then fail(text, from) end
            local key, colon = word(text, from)
            colon = skip(text, colon)
            if text:sub(colon, colon) ~= ":" then fail(text, colon) end
            result[key], from = value(text, skip(text, colon + 1))
            return from
        end)
    end
    local plain = text:match("^[%w.+-]+", at) or fail(text, at)
    if WORDS[plain] ~= nil then return WORDS[plain], at + #plain end
    if plain == "null" then return nil, at + #plain end
    return tonumber(plain) or fail(text, at), at + #plain
end

return function(text) return (value(text, skip(text, 1))) end
