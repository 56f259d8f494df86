-- The script of the gallery's page of lists: ten thousand lanterns, and cards in pages and on shelves.
local E, UI = native.Engine, native.Ostra.UI
local Vector2, Color = native.System.Numerics.Vector2, native.Engine.Color
local RECORDS, PAGE = 10000, 960
local COLORS = {Color(0.88, 0.27, 0.37), Color(0.94, 0.69, 0.25), Color(0.25, 0.73, 0.54), Color(0.25, 0.44, 0.85), Color(0.6, 0.42, 0.85)}
local PAGES = {"Spring · 春", "Summer · 夏", "Autumn · 秋", "Winter · 冬", "And again · 又一年"}

local Lists = {}
Lists.__index = Lists
function Lists.New(class) return setmetatable({}, class) end

function Lists:Part(path, type) return self.root:Find(path).SceneObject:Get(type) end
function Lists:Say(text) self:Part("said", E.Text).text = text end

function Lists:Awake(arguments)
    self.root = arguments[0].Transform
    self.card = arguments[0]:Get(native.UI.WidgetExtend.ScrollRectItem):Get("card")
    self:FillTable()
    self:FillPages()
    self:FillShelves()
    self:Say("Scroll, swipe, remove · 滚动、翻页、删除")
end

function Lists:FillTable()
    local records = {}
    for i = 1, RECORDS do records[i] = {name = "Lantern " .. i .. " · 灯笼", price = i * 37 % 990 + 10} end
    local table = self:Part("records/window/table", native.UI.WidgetExtend.ScrollRectTable)
    self.table = table

    table.onItemRender = function(item, index, record)
        item:Get("name").text = record.name
        item:Get("note").text = string.format("%d / %d · %d", index, table.recordCount, record.price)
        local remove = item:Get("remove").OnClick
        remove:Clear()                                     -- the row was another record's before
        remove:Add(function()
            self:Say("Removed · 已删除: " .. record.name)
            table:RemoveChild(item)
            table:Refresh(0, -1)
        end)
    end
    table.data = records

    self:Part("jumps/first", E.Button).OnClick:Add(function() self:Jump(0) end)
    self:Part("jumps/last", E.Button).OnClick:Add(function() self:Jump(math.max(0, table.recordCount - 6)) end)
    self:Part("jumps/add", E.Button).OnClick:Add(function()
        table:InsertData({name = "New lantern · 新灯笼", price = 0}, table.currFirstIndex)
        table:Refresh(0, -1)
    end)
end

function Lists:Jump(index)
    self:Part("records", E.ScrollArea):StopMovement()
    self.table:ScrollTo(index)
end

function Lists:Card(parent, x, y, width, height, color, text)
    local card = E.EngineObject.Copy(self.card, parent)
    local rect = card.Transform
    rect.AnchorMin, rect.AnchorMax, rect.Pivot = Vector2(0, 1), Vector2(0, 1), Vector2(0, 1)
    rect.AnchoredPosition, rect.SizeDelta = Vector2(x, -y), Vector2(width, height)
    card:Get(E.Image).Color = color
    rect:Find("label").SceneObject:Get(E.Text).text = text
end

-- The area says on which page a swipe ends, and the script takes it there.
function Lists:FillPages()
    local area = self:Part("pages", UI.CScrollRect)
    for i, text in ipairs(PAGES) do self:Card(area.Content, (i - 1) * PAGE + 20, 20, PAGE - 40, 220, COLORS[i], text) end
    area.onBeginDrag = function() E.Tween.KillAll(area.Content) end
    area.onEndDrag = function(way, from, to)
        if way == 0 then to = math.floor(from / PAGE + 0.5) * PAGE end
        to = math.max(-PAGE * (#PAGES - 1), math.min(0, to))
        E.Tween.MoveAnchored(area.Content, Vector2(to, area.Content.AnchoredPosition.Y), 0.25)
        self:Say(PAGES[math.tointeger(-to // PAGE) + 1])
    end
end

-- Shelves that go to the sides, on a wall that goes up and down.
function Lists:FillShelves()
    local wall = self:Part("shelves", E.ScrollArea)
    for row = 0, 3 do
        local shelf = E.SceneObject("shelf" .. row, wall.Content, true)
        local rect = shelf.Transform
        rect.AnchorMin, rect.AnchorMax, rect.Pivot = Vector2(0, 1), Vector2(1, 1), Vector2(0.5, 1)
        rect.AnchoredPosition, rect.SizeDelta = Vector2(0, -20 - row * 240), Vector2(0, 220)
        local cards = E.SceneObject("cards", rect, true).Transform
        cards.AnchorMin, cards.AnchorMax, cards.Pivot = Vector2(0, 0), Vector2(0, 1), Vector2(0, 0.5)
        cards.AnchoredPosition, cards.SizeDelta = Vector2(0, 0), Vector2(20 + 12 * 240, 0)
        shelf:Add(UI.NoDrawingRayCast)
        local area = shelf:Add(UI.VHScrollRect)
        area.Content, area.Vertical, area.parentScroll = cards, false, wall
        for i = 0, 11 do self:Card(cards, 20 + i * 240, 10, 220, 200, COLORS[(row + i) % #COLORS + 1], tostring(row * 12 + i + 1)) end
    end
end

return Lists
