-- A player's account, purchases and talks with the publisher. Every answer comes later, in any order, and perhaps after the page is gone.
local E, Zorvo = native.Engine, native.Zorvo
local Text, Image, StateButton, Color, Preferences = E.Text, E.Image, native.Ostra.UI.StateButton, E.Color, E.Preferences

local GOLD, QUIET = Color(1, 0.78, 0.29), Color(0.9, 0.84, 0.78)
local GEMS = "publisher_gems"
local MOST_CALLS = 30
local LOGIN = {[1] = "You cancelled the login.", [2] = "That didn't work: %s."}
local BOUND = {[1] = "This account is safe already.", [2] = "The account stays as it is."}

local page = {}

function page:New() return setmetatable({calls = {}, busy = {}}, {__index = page}) end

function page:part(path) return self.page.Transform:Find(path).SceneObject end
function page:write(path, text) self:part(path):Get(Text).text = text end
function page:say(text, ...) self:write("said", string.format(text, ...)) end

-- For answers: what comes after the page is gone is nobody's any more.
function page:later(answer)
    return function(...) if self.page then answer(...) end end
end

function page:Awake(arguments)
    self.page = arguments[0]
    self.listen = function(...) self:note(...) end
    Zorvo.SdkCalls.add_Sent(self.listen) -- before the SDK starts, to see how it does
    self.sdk = Zorvo.ZorvoSDK.Instance
    for name, action in pairs {
        ["player/login"] = self.login, ["services/bind"] = self.bind, ["services/share"] = self.share, ["services/invite"] = self.invite,
        ["services/help"] = self.help, ["services/event"] = self.event, ["services/crash"] = self.crash, upload = self.upload,
    } do
        self:part(name):Get(StateButton).onClick:Add(function() action(self) end)
    end
    for _, product in ipairs {"gems_60", "gems_300", "gems_980"} do self:offer(product) end
    self.sdk:RegisterOnUserActivity(self:later(function()
        local links = native.DeepLink.GetDeepLink()
        self:say("A link brought you here: %s", links[#links - 1])
    end))
    self.sdk:SupportInit("", "", "", self:later(function() self.helpful = true end), self:later(function(unread)
        self:write("services/help/label", unread > 0 and "Get help · " .. unread or "Get help")
        if unread > 0 then self:say("The customer service has answered.") end
    end))
    self.sdk:getLatestSession(self:later(function(found)
        self.user = found and tonumber(self.sdk:GetCurrentUser():match('"id":(%d+)')) or nil
        self:show()
    end))
    self:show()
end

function page:OnDestroy()
    Zorvo.SdkCalls.remove_Sent(self.listen)
    self.page = nil
end

function page:show()
    self:write("player/name", self.user and "Player " .. self.user or "Nobody is logged in")
    self:write("player/gems", Preferences.GetInt(GEMS) .. " gems")
    self:write("player/login/label", self.user and "Log out" or "Log in")
    self:part("player/login"):Get(Image).Color = self.user and QUIET or GOLD
end

function page:note(class, method, values)
    values = values:gsub("<", "‹")
    table.insert(self.calls, 1, string.format("<color=#b7a3d0>%s</color>.<b>%s</b>(%s)", class, method, values))
    self.calls[MOST_CALLS + 1] = nil
    self:write("sent/calls", table.concat(self.calls, "\n"))
end

function page:login()
    if self.user then
        self.sdk:Logout()
        self.user = nil
        self:say("See you soon!")
        return self:show()
    end
    self.sdk:Login(self:later(function(code, message, token, user)
        if code == 0 then self.user = user end
        self:say(LOGIN[code] or "Welcome, player %s!", message or user)
        self:show()
    end), "guestLogin")
end

-- The store is asked for each thing at once; which price comes first is chance.
function page:offer(product)
    local place = "store/" .. product
    self.sdk:QueryStoreProductInfoById(product, self:later(function(found, code, details)
        if not found then return end
        local gems = tonumber(product:match("%d+"))
        self:write(place .. "/title", details:match('"title":"(.-)"'))
        local price = "$" .. details:match('"price":"(.-)"')
        self:write(place .. "/buy/label", price)
        self:part(place .. "/buy"):Get(StateButton).onClick:Add(function() self:buy(product, gems, price) end)
    end))
end

function page:buy(product, gems, price)
    if self.busy[product] then return self:say("This is on its way already.") end
    self.busy[product] = true
    self:write("store/" .. product .. "/buy/label", "…")
    local order = string.format("%s-%d", product, E.Clock.Frame)
    local done = self:later(function(...)
        self.busy[product] = nil
        self:write("store/" .. product .. "/buy/label", price)
        self:say(...)
        self:show()
    end)
    self.sdk:PayOrder(1, tostring(self.user or 0), price:sub(2), product, order, "", false, 1, function(answered, code, text)
        if answered and code == self.sdk.ZORVO_PAY_SUCCESS then
            Preferences.SetInt(GEMS, Preferences.GetInt(GEMS) + gems) -- whoever has paid gets it, also when he has left
            done("%d gems are yours!", gems)
        else
            done("Nothing was bought: %s.", text)
        end
    end, "1")
end

function page:bind()
    self.sdk:UserBind(1, self:later(function(done, code) self:say(done and "Your account is safe now." or BOUND[code]) end))
end

function page:share() self.sdk:ShareSocial("https://example.com/ostra") end
function page:help() self.sdk:SupportConversation(1) end

function page:invite()
    self.sdk:CallStatic("com.zorvo.ext.DeepLinks", "follow", {""}, {"ostra://invite?from=Ann"})
end

function page:event()
    local properties = native.Ostra.Base.Json.Write({place = "gallery", note = [[He said "你好" \o/]]}, native.Ostra.Base.JsonModule.Compact)
    self.sdk:TrackEvent("page_button", properties)
    self.sdk:logPurchaseWithUSD(0.99, "gems_60")
    self:say("Two events lie in the player's folder, Publisher/events.jsonl.")
end

-- Sends the file of events to a server, and asks that what it has now.
function page:upload()
    local user, password, host = self:part("server"):Get(E.InputField).Text:match("^([^:@]+):(.*)@(.+)$")
    if not host then return self:say("Where to? Write name:password@host.") end
    local folder = native.Ostra.Script.Utility.GetPersistentDataPath() .. "/Publisher/"
    local ftp = native.FtpWeb(host, "", user, password)
    if ftp:Upload(folder .. "events.jsonl") then
        self:say("%s has events.jsonl with %d bytes.", host, ftp:GetFileSize("events.jsonl"))
    else
        self:say("%s didn't take it; the log says why.", host)
    end
end

function page:crash()
    self:say("Its report lies in the player's folder, Publisher/Crashes.")
    error("this mistake was asked for")
end

return page
