namespace Ostra.UI;

/// <summary>The languages by the numbers that the scripts and tables use.</summary>
public enum LangKey { ZH = 1, EN, FA, IND, PI, VI, TH, PO, KO, FR, DE, MA }

/// <summary>Says which entry of the language table the text beside it shows.</summary>
public class LocalizationText : Component
{
    public int TextKey;
}
