-- The start-up screen: its bar has moved a little before the first script, and goes on from there.
local SceneObject, EngineObject = native.Engine.SceneObject, native.Engine.EngineObject

local startup = {}
local BAR, FADE = 458, 0.2       -- the full bar's width, seconds

local canvas = SceneObject.Find("StartupCanvas")
local fading
local fill, percent, group

if canvas then
    local content = canvas.Transform:Find("Tips/content")
    fill = content:Find("progressBg/progressFill")
    percent = content:Find("percent").SceneObject:Get(native.Engine.Text)
    group = canvas:Get(native.Engine.ElementGroup)
end

function startup.reach(share)
    if not canvas then return end
    fill:SetSize(0, share * BAR)
    percent.text = string.format("%d%%", math.floor(share * 100))
end

-- What lies beneath can be touched from now on.
function startup.finish()
    if not canvas then return end
    startup.reach(1)
    group.Blocks = false
    fading = FADE
end

function startup.update(seconds)
    if not fading then return end
    fading = fading - math.min(seconds, 0.05)      -- the frame that made the screen was long
    group.Alpha = math.max(fading / FADE, 0)
    if fading > 0 then return end
    EngineObject.Destroy(canvas)
    canvas, fading = nil, nil
end

return startup
