/*
 * Writes the text on creation and again at each LangChange message, from the key and arguments
 * last given to Keep.
 */
namespace VelkorEnter;

/// <summary>Keeps a text in the game's language.</summary>
public class LangProxy : Component
{
    public string key = "";
    [Runtime] public string langKey = "";
    [Runtime] public Text? txt;
    [Runtime] public float fontSize;
    object[] objs = [];

    public void Keep(string key, object[] args) => (langKey, objs) = (key, args);

    protected override void OnCreated()
    {
        txt = Get<Text>();
        if (txt is { Alive: true } text)
        {
            fontSize = text.FontSize;
            // A key given by Keep before creation wins, then the one set in key, and last the text
            // already shown.
            if (langKey == "") langKey = key != "" ? key : text.text;
        }
        Write();
        Send.RegisterMsg(SendType.LangChange, OnLangChange);
    }

    protected override void OnDestroyed() => Send.UnregisterMsg(SendType.LangChange, OnLangChange);

    void OnLangChange(object[] _objs) => Write();

    void Write() => Util.SetText(txt, langKey, objs);
}
