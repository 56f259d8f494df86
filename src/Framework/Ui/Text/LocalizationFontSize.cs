namespace Ostra.UI;

/// <summary>How large the text beside it is in some languages; the scripts apply it.</summary>
public class LocalizationFontSize : Component
{
    [Authored]
    public class Script
    {
        public LangKey langKey = LangKey.EN;
        public int fontSize = 30;

        public int GetLangKey() => (int)langKey;
    }

    public List<Script> scripts = [];
}
