namespace DovrikEnter;

/// <summary>A stroke, or a pattern of one.</summary>
[Authored]
public class GestureLine
{
    public List<Vector2> points = [];
    public bool closedLine;
}

/// <summary>What was drawn.</summary>
public class GestureData
{
    public List<GestureLine> lines = [];

    public GestureLine LastLine => lines[^1];
}

/// <summary>A shape that the recogniser knows. A closed one may be begun anywhere, and drawn either way round.</summary>
[Authored]
public class GesturePattern
{
    public string id = "";
    public GestureLine line = new();
}

/// <param name="gesture">None if nothing was drawn that could be compared.</param>
/// <param name="score">1 for the pattern itself, 0 for what has nothing in common with it.</param>
public readonly record struct RecognitionResult(GesturePattern? gesture, float score)
{
    public static RecognitionResult Empty => default;
}
