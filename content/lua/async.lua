-- Lets a script write one after the other what takes several frames.
local async = {}

local function go(task, ...)
    local fine, problem = coroutine.resume(task, ...)
    if not fine then error(debug.traceback(task, problem), 0) end
end

-- Runs a function that may wait.
function async.run(task)
    go(coroutine.create(task))
end

-- Hands `start` a callback, and gives what it is called with: now or some frames later.
function async.wait(start)
    local task, answer, waiting = coroutine.running(), nil, false
    start(function(...)
        if waiting then go(task, ...) else answer = table.pack(...) end
    end)
    if answer then return table.unpack(answer, 1, answer.n) end
    waiting = true
    return coroutine.yield()
end

local AssetLoader = native.Ostra.Base.AssetLoader

-- What a bundle is about; AssetLoader.UnloadAssetBundle gives it back.
function async.load(bundle)
    return async.wait(function(done) AssetLoader.LoadAssetAsync(bundle, "", done) end)
end

return async
