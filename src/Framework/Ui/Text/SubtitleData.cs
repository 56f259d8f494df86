namespace Ostra.UI;

/// <summary>The lines that are shown while a video plays, in the order of time.</summary>
public class SubtitleData : DataAsset
{
    [Authored]
    public struct Data
    {
        public int start, end; // milliseconds
        public string text;
    }

    /// <summary>None leaves the text's own font, size and style.</summary>
    public Font? font;
    public int fontSize;
    public FontStyle fontStyle;
    public string lang = "";
    public List<Data> data = [];
}
