namespace Ostra.UI;

public class EnglishWrapText : Component
{
    /// <summary>Shows a text that breaks at no space.</summary>
    public void SetWarpText(string temp_content)
    {
        if (Get<Text>() is { Alive: true } text) text.text = temp_content.Replace(' ', '\u00a0');
    }
}
