namespace Ostra.Battle;

public partial class BattleComponentHub
{
    // What the screen's own buttons need at its upper and lower end, in units of the canvases.
    const float above = 106, below = 84;

    public BattleFloatTextManager? textManager;
    public BattleTalkingBubbleManager? bubbleManager;

    /// <summary>The part of a canvas where something can be told.</summary>
    internal static Rect RoomOn(LayoutRect canvas) =>
        Rect.FromCorners(canvas.LocalRect.Min + new Vector2(0, below), canvas.LocalRect.Max - new Vector2(0, above));
}
