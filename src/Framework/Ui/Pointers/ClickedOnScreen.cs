using System.Numerics;

namespace Ostra.UI;

/// <summary>Tells of every press on the screen that no interface takes.</summary>
public class ClickedOnScreen : Component
{
    public class OnClickHandler : SceneEvent<Vector2>;

    /// <summary>With the place on the screen, in pixels.</summary>
    public OnClickHandler onClick = new();

    protected override void OnUpdate()
    {
        if ((Input.ButtonPressed(0) || Input.Touches is [{ Phase: TouchPhase.Began }, ..]) && !World.Current.Pointers.IsOver())
            onClick.Invoke(Input.MousePosition);
    }
}
