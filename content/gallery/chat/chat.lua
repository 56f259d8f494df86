-- The chat page: connects to a game server, says what is typed, shows what comes.
-- What the messages mean stands in tools/GameServer/Room.cs.
local E, Script, Base = native.Engine, native.Ostra.Script, native.Ostra.Base
local SceneObject, Text, Button, InputField = E.SceneObject, E.Text, E.Button, E.InputField
local Clock, Preferences = E.Clock, E.Preferences

local ROOM = 1                                       -- the module of all messages here
local NAME, SAY, LEFT, BURST, NUMBERED, ASK = 1, 2, 3, 3, 500, 501
local LINES = 80                                     -- kept
local COLOURS = {"#ffc94d", "#7fd6a2", "#8fb4ff", "#ff9d8a", "#d8a6ff", "#6fd3e0"}
local ENDS = {                                       -- by what the connection's function is told
    ["1:0"] = "Nobody knows this address.", ["1:1"] = "Nobody answers there.", ["1:3"] = "The connection broke.",
    ["1:7"] = "The server has been silent for ten seconds.", ["1:8"] = "The server ended the connection.",
    ["2:2"] = "The server closed the connection.",
}

local chat = {}

function chat:New() return setmetatable({}, {__index = chat}) end

function chat:part(path) return self.page.Transform:Find(path).SceneObject end
function chat:field(name) return self:part(name):Get(InputField) end

function chat:Awake(arguments)
    self.page = arguments[0]
    self.lines, self.way, self.note = {}, nil, "A server of your own starts by\ndotnet run --project tools/GameServer"
    if not Script.LuaEnvironment.GetInstance() then SceneObject("Lua"):Add(Script.LuaEnvironment) end
    self.net = SceneObject("Net"):Add(Script.Net)
    self.ping = self.net.SceneObject:Add(Script.PingCheck)
    self.net:RegistMessageFunction(function(...) self:hear(...) end)

    self:field("address").Text = Preferences.GetText("chat.address", "127.0.0.1:7070")
    self:field("name").Text = Preferences.GetText("chat.name", "")
    for name, action in pairs {
        tcp = function() self:connect("TCP") end, kcp = function() self:connect("KCP") end,
        leave = function() self:leave("You have left.") end, send = function() self:say() end,
        burst = function() self:burst() end,
    } do self:button(name).OnClick:Add(action) end
    native.ryx.MiniGameBase.GameObjectComs.AddOrGetLuaContainer(self.page):BindLuaGameObject({Update = function() self:update() end})
    self:show()
end

function chat:button(name) return self:part(name == "send" and name or "buttons/" .. name):Get(Button) end

function chat:OnDestroy()
    if not IsNull(self.net) then E.EngineObject.Destroy(self.net.SceneObject) end
end

-- ---- the connection ----

function chat:connect(way)
    local host, port = self:field("address").Text:match("^%s*(.-)[%s,:]+(%d+)%s*$")
    if not host then return self:leave("Write the server's host and port: 127.0.0.1:7070") end
    Preferences.SetText("chat.address", host .. ":" .. port)
    Preferences.SetText("chat.name", self:field("name").Text)
    self:leave("Connecting to " .. host .. " …")
    local net = self.net
    local function told(code, reason)
        if code == 0 then
            self.way, self.note = way, nil
            self:tell(NAME, self:field("name").Text)
            self.ping:Active(host)
        else
            self:leave(ENDS[code .. ":" .. reason] or "The connection ended: " .. code .. ", " .. reason)
        end
    end
    if way == "TCP" then return net:Connect(host, tonumber(port), 1, told) end
    -- The front offers no UDP by itself; it takes a client that is given to it.
    net:Connect(host, tonumber(port), 0, told)
    local client = Base.UDPSocketClient()
    net.m_nCurSocketID = net.m_nCurSocketID + 1
    client:SetSocketID(net.m_nCurSocketID)
    client:SetSink(net)
    net.m_CurrentSocketClient = client
    net:ReConnect(host, tonumber(port))
end

function chat:leave(note)
    self.net:Disconnect()
    self.ping:Dispose()
    self.way, self.note, self.answer, self.left = nil, note, nil, nil
    self:show()
end

function chat:tell(action, text) self.net:SendMessage(0, 0, ROOM, action, text) end

-- ---- what is said ----

function chat:say()
    local text = self:field("entry").Text
    if text == "" or not self.way then return end
    self:tell(SAY, text)
    self:field("entry").Text = ""
end

function chat:burst()
    if not self.way or self.left then return end
    self.left, self.longest = 10000, 0
    self:tell(BURST, "10000")
end

-- Somebody else's words are no tags.
local function plain(text) return (text:gsub("<", "<\u{2060}")) end

function chat:hear(_, _, _, action, guest, text)
    if action == ASK then
        self.answer = (Clock.RealTime - string.unpack("d", text)) * 1000
    elseif action == NUMBERED then
        self:add("Message " .. text)
        self.left = self.left and self.left > 1 and self.left - 1 or nil
        if not self.left then self:add(string.format("<b>All here. The longest frame took %.0f ms.</b>", self.longest * 1000)) end
    elseif action == LEFT then
        self:add("<i>" .. plain(text) .. " has left</i>")
    elseif action == SAY then
        local name, words = text:match("^(.-)\n(.*)$")
        name = string.format("<color=%s>%s</color>", COLOURS[guest % #COLOURS + 1], plain(name))
        self:add(words == "" and "<i>" .. name .. " is here</i>" or name .. "  " .. plain(words))
    end
end

function chat:add(line)
    table.insert(self.lines, line)
    if #self.lines > LINES then table.remove(self.lines, 1) end
    self.changed = true
end

-- ---- each frame ----

function chat:update()
    if E.Input.KeyPressed(E.KeyCode.Return) and self:field("entry").Text ~= "" then
        self:say()
        E.World.Current.Pointers:Select(self:part("entry"))
    end
    if self.left then self.longest = math.max(self.longest, Clock.UnscaledDelta) end
    if self.changed then
        self.changed = false
        self:part("said/window/lines"):Get(Text).text = table.concat(self.lines, "\n")
    end
    local second = math.floor(Clock.RealTime)
    if second ~= self.second then
        self.second = second
        if self.way then self:tell(ASK, string.pack("d", Clock.RealTime)) end
        self:show()
    end
end

function chat:show()
    local status = self.note
    if self.way then
        status = "Connected by " .. self.way
        local data = self.ping:GetPingData()
        if data.count > 1 then status = string.format("%s · ping %.1f ms", status, data.avgPing) end
        if self.answer then status = string.format("%s · answer after %.0f ms", status, self.answer) end
        if self.left then status = string.format("%s\n%d messages to come", status, self.left) end
    end
    self:part("status"):Get(Text).text = status
end

return chat
