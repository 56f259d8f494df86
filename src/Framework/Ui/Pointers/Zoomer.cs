using System.Numerics;

namespace Ostra.UI;

/// <summary>The wheel, and two fingers that move apart or together.</summary>
public class Zoomer : Component
{
    public delegate void OnZoomEventHandler(Vector2 place, float step);

    const float StepOfFingers = 0.05f; // of the screen's width, for what a step of the wheel does

    /// <summary>Gets the place between the fingers or under the mouse, in the object's own rectangle, and the steps.</summary>
    [Runtime] public OnZoomEventHandler? onZoom;

    float apart; // the two fingers, in the frame before; 0 while there are not two

    protected override void OnUpdate()
    {
        if (Input.Wheel.Y != 0) Tell(Input.MousePosition, Input.Wheel.Y);
        if (Input.Touches is not [{ Phase: not TouchPhase.Ended } a, { Phase: not TouchPhase.Ended } b, ..])
        {
            apart = 0;
            return;
        }
        float now = Vector2.Distance(a.Position, b.Position), change = now - apart;
        if (apart > 0 && change != 0) Tell((a.Position + b.Position) / 2, change / (StepOfFingers * Screen.Size.X));
        apart = now;
    }

    void Tell(Vector2 screen, float steps)
    {
        Camera? camera = GetInParents<Canvas>() is { Alive: true } canvas ? canvas.EventCamera : null;
        if (Layout is { Alive: true } rect && rect.TryGetLocalPoint(screen, camera, out Vector2 place)) onZoom?.Invoke(place, steps);
    }
}
