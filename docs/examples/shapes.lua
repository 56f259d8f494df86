-- Shapes that only this script moves. Run it with
--   dotnet run --project src/Player -- --script docs/examples/shapes.lua
-- Click anywhere to slow time down and speed it up again; press Escape once, or twice quickly.

local E, S = native.Engine, native.Ostra.Script
local Vector2, Vector3 = native.System.Numerics.Vector2, native.System.Numerics.Vector3

local camera = E.SceneObject("Camera"):Add(E.Camera)
camera.Orthographic, camera.OrthographicSize = true, 8
camera.Background = E.Color(0.08, 0.1, 0.16, 1)
camera.Transform.Position = Vector3(0, 0, -10)

local canvas = E.SceneObject("Canvas"):Add(E.Canvas)
local label = E.SceneObject("Label", canvas.Transform):Add(E.Text)
label.Layout.AnchorMin, label.Layout.AnchorMax, label.Layout.Pivot = Vector2(0, 1), Vector2(1, 1), Vector2(0.5, 1)
label.Layout.SizeDelta, label.Layout.AnchoredPosition = Vector2(-40, 140), Vector2(0, -24)
label.FontSize = 24
local function say(text) label.text = text print(text) end

-- A disc that is drawn once; every shape shows it in a colour of its own.
local disc = E.Texture(64, 64)
for y = 0, 63 do
    for x = 0, 63 do
        local away = math.sqrt((x - 31.5) ^ 2 + (y - 31.5) ^ 2)
        disc:SetPixel(x, y, E.Color(1, 1, 1, math.max(0, math.min(1, 31 - away))))
    end
end
local sprite = E.Sprite(disc)

local function shape(color, size)
    local renderer = E.SceneObject("Shape"):Add(E.SpriteRenderer)
    renderer.Sprite, renderer.Color = sprite, color
    renderer.Transform.LocalScale = Vector3(size, size, 1)
    return renderer
end

-- Each of these objects has a function that runs every frame.
for i = 1, 60 do
    local object, dot, angle = S.BaseObject(), shape(E.Color(0.3 + i / 90, 0.5, 1 - i / 90, 1), 0.6), i * 0.105
    object:SetUpdateTimer(function(delta)
        angle = angle + delta
        local radius = 2.2 + math.sin(angle * 3 + i) * 0.8
        dot.Transform.Position = Vector3(math.cos(angle) * radius, math.sin(angle) * radius, 0)
    end)
end

-- And this one a timer: it answers how long to wait until the next call.
local clock, hand, beats = S.BaseObject(), shape(E.Color(1, 0.8, 0.3, 1), 1.6), 0
clock:AddTimer(0, function()
    beats = beats + 1
    hand.Transform.Position = Vector3(((beats % 5) - 2) * 1.2, -5.5, 0)
    return 0.5
end)

function Update(delta)
    if E.Input.ButtonPressed(0) then
        E.Clock.Scale = E.Clock.Scale == 1 and 0.2 or 1
        say(string.format("Time runs at %.1f", E.Clock.Scale))
    end
    if not failed and beats == 4 then
        failed = true
        local nothing
        nothing.field = 1 -- a fault: the log shows it with its stack, and the game goes on
    end
end

-- A method of the framework gets another body while the game runs, and its own back.
local replaced = false
function ClickBackBtn(double)
    if double then
        replaced = not replaced
        hotfix(S.ObjectManager, "RunCount", replaced and function() return 1000 end or nil)
    end
    say((double and "Escape, twice. " or "Escape. ") .. "Objects with work: " .. S.ObjectManager.RunCount())
end

say("Objects with work: " .. S.ObjectManager.RunCount())
