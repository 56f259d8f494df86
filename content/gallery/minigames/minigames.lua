-- Opens mini-games as the home screen would, in the ways that are easy to get wrong.
local E = native.Engine
local Button, Toggle, Text, Tween = E.Button, E.Toggle, E.Text, E.Tween

local LEVEL, LATE, LINES = 3, 0.4, 14
local GAMES = {
    punch = native.DovrikEnter.DovrikEnter.Instance,
    ladder = native.VelkorEnter.VelkorEnter.Instance,
    soldiers = native.TraxenEnter.TraxenEnter.Instance,
}

local menu = {}

function menu:New() return setmetatable({}, {__index = menu}) end

function menu:part(path) return self.page.Transform:Find(path).SceneObject end

function menu:Awake(arguments)
    self.page, self.said = arguments[0], {}
    self.assets = self.page:Get(native.UI.WidgetExtend.ScrollRectItem)
    self.bar = E.SceneObject.Find("/Host").Transform:Find("bar").SceneObject
    self.way_back = E.SceneObject.Find("/WayBack/back")          -- none if the page was opened alone
    self.canvas = self.page.Transform.Parent.SceneObject:Get(E.Canvas)
    for name in pairs(GAMES) do self:part("games/" .. name):Get(Button).OnClick:Add(function() self:open(name) end) end
    for name, action in pairs {reset = "Reset", close = "Close"} do
        self.bar.Transform:Find(name).SceneObject:Get(Button).OnClick:Add(function() self.game[action](self.game) end)
    end
end

function menu:OnDestroy()
    if self.game then self.game:Close() end
end

function menu:on(toggle) return self:part(toggle):Get(Toggle).IsOn end

function menu:open(name)
    self.game = GAMES[name]
    local late = self:on("late")
    local function load(path, done)
        local asset = self.assets:Get(path)
        if not late then return done(asset) end
        Tween.After(LATE, function() done(asset) end)
    end
    for _ = 1, self:on("twice") and 2 or 1 do
        self.game:Open(LEVEL, load, function(message, values) self:hear(name, message, values) end)
    end
    self:show(false)
end

-- The menu makes room for a game, which may bring things that lie behind it, and its own way back to where the workshop's is.
function menu:show(shown)
    if not IsNull(self.way_back) then self.way_back.Active = shown end
    if IsNull(self.page) or IsNull(self.bar) then return end     -- the page ends, and the game with it
    self.bar.Active = not shown
    self.canvas.Enabled = shown
end

-- A game that has ended is closed at once, inside its own message.
function menu:hear(name, message, values)
    local told = {}
    for i = 0, values and #values - 1 or -1 do told[#told + 1] = tostring(values[i]) end
    self:say(string.format("%s: %s %s", name, message, values and "[" .. table.concat(told, ", ") .. "]" or ""))
    if message == "Finish" then
        self.game:Close()
    else
        self.game = nil
        self:show(true)
    end
end

function menu:say(line)
    print(line)
    table.insert(self.said, line)
    if #self.said > LINES then table.remove(self.said, 1) end
    if not IsNull(self.page) then self:part("said/lines"):Get(Text).text = table.concat(self.said, "\n") end
end

return menu
