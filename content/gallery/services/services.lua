-- The services page: each part shows one thing that scripts ask the phone for.
local E, Script = native.Engine, native.Ostra.Script
local Text, Button, InputField, Push = E.Text, E.Button, E.InputField, Script.PushLuaBridge

local STATES = {
    [native.GPS_STATE.FAIL] = "The phone could not find out.", [native.GPS_STATE.TIMEOUT] = "That took too long.",
    [native.GPS_STATE.NOT_ENABLE_BY_USER] = "The phone's owner doesn't allow it.",
}

local services = {}

function services:New() return setmetatable({}, {__index = services}) end

function services:part(path) return self.page.Transform:Find(path).SceneObject end
function services:write(path, text) self:part(path):Get(Text).text = text end
function services:field(name) return self:part(name):Get(InputField).Text end

function services:Awake(arguments)
    self.page, self.news = arguments[0], {}
    self.view = self.page:Add(Script.WebView)
    self:part("address"):Get(InputField).Text = "https://example.com"
    self:part("server"):Get(InputField).Text = "localhost:8025"
    for name, action in pairs {open = self.open, locate = self.locate, send = self.send} do
        self:part(name):Get(Button).OnClick:Add(function() action(self) end)
    end
    Push.RegisterTokenHandler(function(token) self:hear("The phone's address for messages: " .. token) end)
    Push.RegisterMessageHandler(function(title, body) self:hear(title .. ": " .. body) end)
    native.ryx.MiniGameBase.GameObjectComs.AddOrGetLuaContainer(self.page):BindLuaGameObject({Update = function() self:update() end})
end

function services:OnDestroy()
    self.view:Destroy()
    Push.HandleTokenReceived, Push.HandleMessageReceived = nil, nil
end

function services:hear(text)
    table.insert(self.news, 1, text)
    self:write("news", table.concat(self.news, "\n", 1, math.min(#self.news, 5)))
end

function services:open()
    if IsNull(self.view.webViewGo) then
        self.view:Create("web page")
        self.view:SetPanelform(self:part("frame").Layout)
    end
    self.view:Load(self:field("address"), true)
end

function services:locate()
    if self.gps then E.EngineObject.Destroy(self.gps) end
    self.gps = self.page:Add(native.GPS)
    self.gps:StartGPS()
    self:write("place", "Looking around …")
end

function services:update()
    if not self.gps or not self.gps:IsFinished() then return end
    local place = self.gps:GetLatLng()
    self:write("place", self.gps:IsSuc() and string.format("%.2f° north, %.2f° east", place.X, place.Y) or STATES[self.gps.m_state])
    self.gps:StopGPS()
    E.EngineObject.Destroy(self.gps)
    self.gps = nil
end

function services:send()
    local sent = Script.SmtpClass.SendMail(self:field("server"), "player@ostra.example", "player", "", {self:field("receiver")},
        "A letter from Ostra", self:field("letter"), nil)
    self:hear(sent and "The letter is on its way." or "The letter was not taken; the log says why.")
end

return services
