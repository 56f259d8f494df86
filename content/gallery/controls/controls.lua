-- The script of the gallery's page of controls.
local E, UI = native.Engine, native.Ostra.UI
local Vector2, Vector3, Color = native.System.Numerics.Vector2, native.System.Numerics.Vector3, native.Engine.Color
local THINGS = {{"1", Color(0.88, 0.27, 0.37)}, {"2", Color(0.94, 0.69, 0.25)}, {"3", Color(0.25, 0.73, 0.54)}, {"×", Color(0.5, 0.55, 0.65)}}
local WALK, RUN = 260, 620   -- units a second

local Controls = {}
Controls.__index = Controls
function Controls.New(class) return setmetatable({}, class) end

function Controls:Part(path, type) return self.root:Find(path).SceneObject:Get(type) end
function Controls:Say(text) self:Part("said", E.Text).text = text end

function Controls:Awake(arguments)
    self.root = arguments[0].Transform
    self:FillSlots(arguments[0]:Get(native.UI.WidgetExtend.ScrollRectItem):Get("slot"))
    self:Steer()
    UI.EventTriggerListener.Get(self.root:Find("shape").SceneObject):add_onClick(function() self:Say("Inside the shape · 点中了") end)
    self:Part("tour", E.Button).OnClick:Add(function() self:Tour(1) end)
    self:Say("Swap, steer, zoom, press · 交换、驾驶、缩放、点击")
end

-- Things swap their places; the one marked with a cross can't be taken.
function Controls:FillSlots(template)
    for i, thing in ipairs(THINGS) do
        local slot = E.EngineObject.Copy(template, self.root:Find("slots"))
        slot.Transform.AnchoredPosition = Vector2(-360 + (i - 1) * 240, 0)
        local item = slot.Transform:Find("item").SceneObject
        item:Get(E.Image).Color = thing[2]
        item.Transform:Find("label").SceneObject:Get(E.Text).text = thing[1]
        local drag = item:Get(UI.Draggable)
        drag.getDragEnable = function() return thing[1] ~= "×" end
        drag.getUserData = function() return thing[1] end
        drag.onAccept = function(other)
            if thing[1] == "×" then self:Say("This one stays · 它不动") return false end
            self:Say(other .. " ↔ " .. thing[1])
            return true
        end
    end
end

-- The stick pushed out of its ring makes the figure run; held there, it goes on by itself until the next touch.
function Controls:Steer()
    local figure, field = self.root:Find("field/figure"), self.root:Find("field")
    local function go(way, speed)
        if way.X == 0 and way.Y == 0 then return end
        local place, room = figure.AnchoredPosition + way * (speed * E.Clock.Delta), field.Size * 0.5
        figure.AnchoredPosition = Vector2(math.max(-room.X, math.min(room.X, place.X)), math.max(-room.Y, math.min(room.Y, place.Y)))
        figure.LocalAngles = Vector3(0, 0, math.deg(math.atan(-way.X, way.Y)))
    end
    local stick = self:Part("ring", UI.Joystick)
    stick.onWalk:Add(function(way) go(way, WALK) end)
    stick.onRun:Add(function(way) go(way, RUN) end)
    self:Part("field", UI.Zoomer).onZoom = function(_, steps)
        local size = math.max(0.4, math.min(3, figure.LocalScale.X * 1.1 ^ steps))
        figure.LocalScale = Vector3(size, size, 1)
    end
end

-- A cover with a hole: only what is pointed at can be clicked.
function Controls:Tour(step)
    local stops = {{"shape", "Press the shape · 点这个形状"}, {"ring", "Now the stick · 再推摇杆"}}
    local cover, stop = self.root:Find("cover").SceneObject, stops[step]
    cover.Active = stop ~= nil
    if not stop then return end
    cover:Get(UI.UIMakeHole):SetArrow(self.root:Find(stop[1]))
    cover.Transform:Find("hint").SceneObject:Get(E.Text).text = stop[2]
    local listener, done = UI.EventTriggerListener.Get(self.root:Find(stop[1]).SceneObject), nil
    done = function()
        listener:remove_onDown(done)
        self:Tour(step + 1)
    end
    listener:add_onDown(done)
end

return Controls
