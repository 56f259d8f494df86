using System.Numerics;

namespace Ostra.UI;

/// <summary>A button with three looks, which shrinks or grows under the finger. It can be clicked in all of them.</summary>
public class StateButton : Control
{
    public class ClickedEvent : SceneEvent;

    public new enum State { Blank, Normal, Selected }

    public ClickedEvent onClick = new();
    public State curState = State.Normal;
    public float blankOpacity = 1;
    /// <summary>The scale while it is pressed.</summary>
    public float pressedSize = 1;
    public Sprite? selectedSprite;

    // What the picture was before the state changed it; below 0 and none: nothing to put back.
    [Runtime] public float oldOpacity = -1;
    [Runtime] public Sprite? oldSprite;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (Enabled) Transform.LocalScale = new(pressedSize);
    }

    public override void OnPointerUp(PointerEvent e)
    {
        Transform.LocalScale = Vector3.One;
        base.OnPointerUp(e);
        if (Enabled && e.ClicksOn(Transform)) onClick.Invoke();
    }

    /// <param name="state">A <see cref="State"/>, as scripts count.</param>
    public void SetState(float state)
    {
        curState = (State)(int)state;
        if (Image is not { Alive: true } image) return;
        if (oldOpacity >= 0)
        {
            image.Color = image.Color.WithAlpha(oldOpacity);
            oldOpacity = -1;
        }
        if (oldSprite)
        {
            image.Sprite = oldSprite;
            oldSprite = null;
        }
        if (curState == State.Selected && selectedSprite)
        {
            oldSprite = image.Sprite;
            image.Sprite = selectedSprite;
        }
        else if (curState == State.Blank)
        {
            oldOpacity = image.Color.A;
            image.Color = image.Color.WithAlpha(blankOpacity);
        }
    }
}
