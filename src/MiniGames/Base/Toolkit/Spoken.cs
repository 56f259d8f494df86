/*
 * Shows one of two texts on the object's Text: the Chinese one if the language preference, which
 * defaults to the device's locale, starts with "zh".
 */
namespace ryx.MiniGameBase;

/// <summary>Writes its object's text in the player's language.</summary>
public sealed class Spoken : Component
{
    public string en = "", zh = "";

    protected override void OnCreated() => Say(en, zh);

    public void Say(string english, string chinese)
    {
        (en, zh) = (english, chinese);
        string language = Preferences.GetText("language", Device.Profile.Locale);
        Get<Text>()!.text = language.StartsWith("zh", StringComparison.Ordinal) ? chinese : english;
    }
}
