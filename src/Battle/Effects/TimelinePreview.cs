namespace Ostra.Battle;

/// <summary>Whether somebody moves timelines by hand to look at them: then particles follow their time.</summary>
public static class TimelinePreview
{
    public static bool Active;
}
