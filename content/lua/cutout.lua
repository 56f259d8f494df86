-- Keeps what hangs at the upper edge of a screen below the phone's cut-out.
local NotchHelper, Screen, Vector2 = native.com.notch.NotchHelper, native.Engine.Screen, native.System.Numerics.Vector2

return function(object)
    local rect, top = object.Layout, NotchHelper.GetSafeArea().MaxY / Screen.Height
    rect.AnchorMin = Vector2(rect.AnchorMin.X, math.min(rect.AnchorMin.Y, top))
    rect.AnchorMax = Vector2(rect.AnchorMax.X, top)
end
