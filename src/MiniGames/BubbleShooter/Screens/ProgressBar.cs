namespace BrylloEnter;

/// <summary>A bar that fills from the left.</summary>
public sealed class ProgressBar : Component
{
    public LayoutRect? fill;

    float shown;

    public void UpdateDisplay(float part)
    {
        shown += (Math.Clamp(part, 0, 1) - shown) * MathF.Min(Clock.Delta * 8, 1);
        fill!.AnchorMax = new(shown, 1);
    }
}
