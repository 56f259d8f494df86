-- The notice board: news with pictures, and the game's servers with the time that the way to them takes. A release brings both.
local async = require "async"
local json = require "json"
local language = require "language"
local clear_of_cutout = require "cutout"
local EngineObject, SceneObject, AssetLoader = native.Engine.EngineObject, native.Engine.SceneObject, native.Ostra.Base.AssetLoader
local Text, Image, Button, Preferences = native.Engine.Text, native.Engine.Image, native.Engine.Button, native.Engine.Preferences
local Script = native.Ostra.Script

local news = {}
local page, test, result

local function write(object, path, text) object.Transform:Find(path).SceneObject:Get(Text).text = text end

local function add(pattern)
    local rows = page.Transform:Find("screen/sheet/window/rows")
    local row = EngineObject.Copy(rows:Find(pattern).SceneObject, rows)
    row.Active = true
    return row
end

local function line(text)
    local row = add("line")
    write(row, "text", text)
    return row
end

-- Fetches a document; what comes after the page was closed is for nobody.
local function fetch(address, use)
    local asked = page
    page:Get(Script.Notice):GetJson(address, function(text)
        if asked ~= page then return end
        local fine, document = pcall(json, text)
        if fine then use(document) else line(language.text("news.silent")) end
    end)
end

local function show_news(board, folder)
    for _, notice in ipairs(board.notices or {}) do
        local row, words = add("notice"), notice[language.code] or notice.en
        write(row, "title", words.title)
        write(row, "text", words.text)
        page:Get(Script.HTTPReq):DownLoadImage(folder .. notice.picture, function(picture)
            if not IsNull(row) then row.Transform:Find("picture").SceneObject:Get(Image).Sprite = picture end
        end)
    end
end

local function measure(ways)
    if not ways then return end
    result = line(language.text("news.measuring"))
    Preferences.Delete("ConnectTest_lastTime")       -- who opens the board wants to know it now
    test = SceneObject("ConnectTest"):Add(Script.ConnectTest)
    test:SendRequest(ways.ip[1], ways.domain[1])
end

local function show_servers(document)
    line("<b>" .. language.text("news.servers") .. "</b>")
    for _, server in ipairs(document.server_list or {}) do
        local row = add("server")
        write(row, "name", server.server_name)
        write(row, "state", language.text(server.is_repaired and "news.repair" or server.is_new and "news.new" or "news.open"))
    end
    measure((document.connect_test or {})[1])
end

function news.needs() return {"news"} end

function news.open()
    page = EngineObject.Copy(async.load("news"))
    page:Add(Script.Notice)
    page:Add(Script.HTTPReq)
    write(page, "screen/title", language.text("news.name"))
    write(page, "screen/back/label", language.text("workshop.back"))
    clear_of_cutout(page.Transform:Find("screen/back").SceneObject)
    page.Transform:Find("screen/back").SceneObject:Get(Button).OnClick:Add(news.back)

    local config = native.AssetsUpdator.UpdateConfig
    if not config or not config.notice_url then return line(language.text("news.nowhere")) end
    fetch(config.notice_url, function(board)
        show_news(board, config.notice_url:match("^.*/"))
        fetch(config.server_info_url, show_servers)
    end)
end

function news.update()
    if not test or not (test:GetDirectlyConnectComplete() and test:GetIndirectlyConnectComplete()) then return end
    write(result, "text", language.text("news.ways", test:GetDirectlyAverageConnectTime(), test:GetIndirectlyAverageConnectTime()))
    EngineObject.Destroy(test.SceneObject)
    test = nil
end

function news.close()
    if test then EngineObject.Destroy(test.SceneObject) end
    EngineObject.Destroy(page)
    page, test, result = nil, nil, nil
    AssetLoader.UnloadAssetBundle("news", false)
end

function news.back()
    if page then Open("home") end
end

return news
