using System.Numerics;

namespace Ostra.UI;

/// <summary>Hides its object as soon as the screen is touched anywhere.</summary>
public class AnyTouch : Component
{
    protected override void OnUpdate()
    {
        if (Input.ButtonPressed(0) || Input.Touches.Count > 0) SceneObject.Active = false;
    }
}
