namespace ryxTessolin.Scripts.Common;

/// <summary>How a hint is shown: as text, as the picture that it names, or by the riddle itself.</summary>
public enum HintType { STRING, IMAGE, OTHER }

/// <summary>One level in one language.</summary>
public class LevelInfo(int index, string tag, string hint, string title, string endEffect)
{
    /// <summary>The number of its template, which several levels can share.</summary>
    public int Index = index;
    /// <summary>The last word.</summary>
    public string TAG = tag;
    public Color TAGColor = new(15 / 255f, 62 / 255f, 94 / 255f);
    public string Hint = hint;
    public Color HintColor = new(50 / 255f, 50 / 255f, 50 / 255f);
    public string Title = title;
    public Color TitleColor = new(50 / 255f, 50 / 255f, 50 / 255f);
    /// <summary>What is seen when it is solved.</summary>
    public string EndEffect = endEffect;
    public HintType hintType;
}
