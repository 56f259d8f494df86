-- The start-up screen: its bar has moved a little before the first script, and goes on from there.
local SceneObject, EngineObject = native.Engine.SceneObject, native.Engine.EngineObject
local LuaManager = native.Ostra.Script.LuaManager

local startup = {}
local BAR, SPEED, FADE = 458, 1.4, 0.4       -- the full bar's width, bars a second, seconds

local canvas = SceneObject.Find("StartupCanvas")
local shown, goal, fading = LuaManager.Instance:GetDecryptorPercent(), 0.2, nil
local fill, percent, group

if canvas then
    local content = canvas.Transform:Find("Tips/content")
    fill = content:Find("progressBg/progressFill")
    percent = content:Find("percent").SceneObject:Get(native.Engine.Text)
    group = canvas:Get(native.Engine.ElementGroup)
end

function startup.reach(share) goal = share end

function startup.finish() goal = 1 end

function startup.update(seconds)
    if not canvas then return end
    if fading then
        fading = fading - seconds
        group.Alpha = math.max(fading / FADE, 0)
        if fading <= 0 then
            EngineObject.Destroy(canvas)
            canvas = nil
        end
        return
    end
    shown = math.min(shown + SPEED * seconds, goal)
    fill:SetSize(0, shown * BAR)
    percent.text = string.format("%d%%", math.floor(shown * 100))
    if shown >= 1 then fading = FADE end
end

return startup
