-- Letters over the brain-teaser's own network: messages to whoever else is in the room of tools/GameServer, and a report of a level to the
-- game's server, which tools/Publisher plays.
local async = require "async"
local json = require "json"
local language = require "language"
local clear_of_cutout = require "cutout"
local E, StateButton = native.Engine, native.Ostra.UI.StateButton
local Core = native.ryxTessolin.Plugins.Corvane.VemCore
local GameManager, Center = Core.Manager.GameManager, Core.Sdk.Center.AnalysisCenter
local Reports, Rpc = Core.VemAnalysis, Core.Network.RPC

local BUNDLE = "demo/letters"
local SAY = 1                       -- the command of what is said; its body is {"text":"..."}, and comes back with "from"
local LINES = 60                    -- kept
local ADDRESS = "letters.address"

local letters = {}
local screen, client, lines, asked

local function part(path) return screen.Transform:Find("screen/" .. path).SceneObject end
local function write(path, text) part(path):Get(E.Text).text = text end
local function field(path) return part(path):Get(E.InputField) end

local function press(path, text, action)
    write(path .. "/label", text)
    part(path):Get(StateButton).onClick:Add(action)
end

-- Somebody else's words are no tags.
local function plain(text) return (tostring(text):gsub("<", "<\u{2060}")) end

local function add(line)
    lines[#lines + 1] = line
    if #lines > LINES then table.remove(lines, 1) end
    write("talk/said/window/lines", table.concat(lines, "\n"))
end

local function hear(command, text)
    local fine, message = pcall(json, text)
    if command ~= SAY or not fine or type(message) ~= "table" then return end
    if message.text == "" then return add("<i>" .. language.text("letters.came", plain(message.from)) .. "</i>") end
    add("<b>" .. plain(message.from) .. "</b>  " .. plain(message.text))
end

local function connect()
    local host, port = field("talk/address").Text:match("^%s*(.-):(%d+)%s*$")
    if not host then return write("talk/state", language.text("letters.where")) end
    E.Preferences.SetText(ADDRESS, host .. ":" .. port)
    write("talk/state", language.text("letters.connecting"))
    client:Connect(host, tonumber(port))
end

local function quoted(text) return '"' .. text:gsub('[%c"\\]', function(c) return string.format("\\u%04x", c:byte()) end) .. '"' end

local function say()
    local text = field("talk/entry").Text
    if text == "" or not client.IsConnected then return end
    local message = Rpc.RPCData.Create()
    message:SetData(SAY, '{"text":' .. quoted(text) .. "}")
    client:SendData(message)
    field("talk/entry").Text = ""
end

local function report()
    asked = true
    write("report/answer", language.text("letters.waiting"))
    Center.Instance:OnLevelEnd(1, true, 12)
end

function letters.needs() return {BUNDLE} end

function letters.open()
    screen, lines, asked = E.EngineObject.Copy(async.load(BUNDLE)), {}, false
    clear_of_cutout(part("head"))
    write("head/title", language.text("letters.name"))
    press("head/back", language.text("workshop.back"), letters.back)
    press("talk/connect", language.text("letters.connect"), connect)
    press("talk/send", language.text("letters.send"), say)
    press("report/go", language.text("letters.report"), report)
    write("talk/entry/hint", language.text("letters.hint"))
    write("report/note", language.text("letters.about"))
    field("talk/address").Text = E.Preferences.GetText(ADDRESS, "127.0.0.1:7071")

    Center.Instance:AddSDK(Reports.VemAnalysis())
    Reports.VemDataGA.Instance.Answered = function(answer)
        if not screen or not asked then return end       -- a game's first report is that it has begun
        write("report/answer", answer.Response and language.text("letters.arrived", plain(answer.Response))
            or language.text("letters.lost", answer.Url))
    end
    GameManager.Instance:Init("Mirelo2", 60, 1080, 1920, nil, true)

    client = Rpc.RPCClient()
    client.OnConnectResultCallback = function(fine) write("talk/state", language.text(fine and "letters.connected" or "letters.nobody")) end
    client.OnDisconnectCallback = function() write("talk/state", language.text("letters.ended")) end
    client.OnOneRPCDataFinishCallback = hear
    connect()
end

function letters.close()
    client:Close()
    Center.Instance:Destroy()       -- with the reports' adapter: the game itself sends none
    Reports.VemDataGA.Instance.Answered = nil
    GameManager.Shutdown()
    E.EngineObject.Destroy(screen)
    screen, client = nil, nil
    native.Ostra.Base.AssetLoader.UnloadAssetBundle(BUNDLE, false)
end

function letters.back() Open("workshop") end

return letters
