namespace Ostra.UI;

/// <summary>The languages by the numbers that the scripts and tables use.</summary>
public enum LangKey { ZH = 1, EN, FA, IND, PI, VI, TH, PO, KO, FR, DE, MA }

/// <summary>Says which entry of the language table the text beside it shows.</summary>
public class LocalizationText : Component
{
    public int TextKey;
}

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

/// <summary>Gives the text beside it a font when it is asked to.</summary>
public class SetText : Component
{
    public Font? m_Font;
    [Runtime] public Engine.Text? m_Text;

    public void SetTextFont()
    {
        m_Text = Get<Engine.Text>();
        if (m_Text) m_Text.Font = m_Font;
    }
}
