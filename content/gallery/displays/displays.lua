-- The script of the gallery's page of displays.
local E, UI, Game = native.Engine, native.Ostra.UI, native.Ostra.Game
local Vector2, Vector3, Color = native.System.Numerics.Vector2, native.System.Numerics.Vector3, native.Engine.Color
local COLORS = {Color(0.88, 0.27, 0.37), Color(0.94, 0.69, 0.25), Color(0.25, 0.73, 0.54), Color(0.25, 0.44, 0.85), Color(0.6, 0.42, 0.85)}
local CELL, RELOAD = 114, 1.2
local BOARD = {
    "....#...",
    ".##.#.#.",
    "..#...#.",
    "#.#.##..",
    "....#..!",
    ".##...#.",
    "..#.#...",
    "....#.#.",
}

local Displays = {}
Displays.__index = Displays
function Displays.New(class) return setmetatable({}, class) end

function Displays:Part(path, type) return self.root:Find(path).SceneObject:Get(type) end

function Displays:Awake(arguments)
    self.root = arguments[0].Transform
    self.template = arguments[0]:Get(native.UI.WidgetExtend.ScrollRectItem):Get("cell")
    self:FillRing()
end

function Displays:Start()
    self:Part("most", UI.Radar):EasyRadar({160, 160, 160, 160, 160, 160})
    self:Part("chart", UI.Radar):EasyRadar({150, 95, 130, 110, 140, 80})
    self:Aim()
    self:FillBoard()
    local compass = self:Part("compass", UI.CompassImage)
    E.Tween.Number(0, 1, 20, function(place) compass.offset = place end):Repeat(-1):Eased(E.Ease.Linear):For(compass)
end

-- A shot spreads the arms and takes a while to load the next.
function Displays:Aim()
    local cross, cool = self:Part("aim", UI.Crosshair), E.SceneObject.Find("cool"):Get(native.Ostra.Render.FilledSprite)
    cross:CreateImgs()
    cross:SpreadChange(0)
    cross:Show()
    cool.fillAmount = 1
    self:Part("shoot", E.Button).OnClick:Add(function()
        if cool.fillAmount < 1 then return end
        cross:OnWeaponFire()
        E.Tween.Number(0, 1, RELOAD, function(share) cool.fillAmount = share end):Eased(E.Ease.Linear):For(cool)
    end)
end

function Displays:FillRing()
    local ring = self.root:Find("ring")
    local group = ring.SceneObject:Add(UI.CircleGroup)
    for i, color in ipairs(COLORS) do
        local angle = math.rad((i - 1) * 360 / #COLORS)
        local place = E.SceneObject("place", ring, true).Transform
        place.AnchoredPosition = Vector2(math.sin(angle), -math.cos(angle)) * 120
        local thing = E.SceneObject("thing" .. i, self.root, true)
        thing.Transform.SizeDelta = Vector2(90, 90)
        thing:Add(E.Image).Color = color
        thing:Get(E.Image).Sprite = self:Part("piece", E.Image).Sprite
        group.posGroup:Add(place)
        group.objectList:Add(thing)
    end
    self:Part("turn", E.Button).OnClick:Add(function() group:GodAhead() end)
end

-- Touch a cell, and the piece goes there, round the walls, and stops before what happens on the way.
function Displays:FillBoard()
    local board, manager = self.root:Find("board"), E.SceneObject.Find("Board"):Get(Game.GameManager)
    manager:InitMazeArray()
    local piece = self:Part("piece", Game.PathFindingPlayer)
    piece.Game = manager
    local at = Vector2(0, 0)
    for row, line in ipairs(BOARD) do
        for column = 1, #line do
            local kind, x, y = line:sub(column, column), column - 1, #BOARD - row
            local cell = E.EngineObject.Copy(self.template, board)
            cell.Name = string.format("%d_%d", x, y)
            cell.Transform.AnchoredPosition = Vector2(x - 3.5, y - 3.5) * CELL
            local grid = cell:Get(Game.MapGrid)
            if kind == "#" then
                manager:SetReachable(x, y, 1)
                cell:Get(E.Image).Color = Color(0.07, 0.08, 0.11)
            elseif kind == "!" then
                grid.eventSid = 1
                cell.Transform:Find("label").SceneObject:Get(E.Text).text = "!"
            end
            grid.onTouchItem = function() piece:GetPathRoute(at, Vector2(x, y)) end
            UI.EventTriggerListener.Get(cell):add_onClick(function() grid:OnTouched() end)
        end
    end
    local body = piece.Transform
    body:MoveToEnd()
    body.Position = E.SceneObject.Find("0_0").Transform.Position
    piece.pathHandle = function(_, positions, cells)
        if #cells < 2 then return end
        local way = {}
        for i = 0, #cells - 1 do way[i + 1] = positions[i] end
        at = cells[#cells - 1]
        E.Tween.KillAll(body)
        E.Tween.MoveAlong(body, way, #cells * 0.12, false)
    end
end

return Displays
