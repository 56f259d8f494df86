namespace ryx.Quiblet;

/// <summary>What the scripts of another game ask.</summary>
public static class GameHelp
{
    /// <summary>"#ff8000"; clear black if it is no colour.</summary>
    public static Color HtmlStringToColor(string htmlStr) => Color.TryParse(htmlStr, out Color color) ? color : Color.Clear;
}
