/*
 * Turns a locale's text into a lower-case language and an upper-case country, and picks the
 * engine's SystemLanguage from the two. Device sends the profile's locale and the player's saved
 * choice through Parse. The switch compares exact case, so a Locale built without Parse must
 * already be in that form.
 */
namespace Engine;

/// <summary>A language and a country as systems write them ("zh-TW", "en_US.UTF-8").</summary>
public readonly record struct Locale(string Language, string Country)
{
    public static Locale Parse(string text)
    {
        // Encoding and modifier go first: "en_US.UTF-8" leaves "en" and "US". An empty text still
        // gives one empty part, which ends as Unknown.
        string[] parts = text.Split('.', '@')[0].Split('-', '_');
        // Skips the language, which may have two letters itself, and passes over a script by its
        // length: "zh-Hant-HK" gives "HK", "es-419" no country.
        string country = parts.Skip(1).LastOrDefault(p => p.Length == 2) ?? "";
        // Without this, "zh-Hant" would have no country and count as simplified.
        if (country == "" && parts.Contains("Hant", StringComparer.OrdinalIgnoreCase)) country = "TW";
        return new(parts[0].ToLowerInvariant(), country.ToUpperInvariant());
    }

    /// <summary>
    /// Country matters for Chinese alone; a bare "zh" is simplified.
    /// </summary>
    public SystemLanguage SystemLanguage => Language switch
    {
        "zh" => Country is "TW" or "HK" or "MO" ? SystemLanguage.ChineseTraditional : SystemLanguage.ChineseSimplified,
        "af" => SystemLanguage.Afrikaans, "ar" => SystemLanguage.Arabic, "eu" => SystemLanguage.Basque, "be" => SystemLanguage.Belarusian,
        "bg" => SystemLanguage.Bulgarian, "ca" => SystemLanguage.Catalan, "cs" => SystemLanguage.Czech, "da" => SystemLanguage.Danish,
        "nl" => SystemLanguage.Dutch, "en" => SystemLanguage.English, "et" => SystemLanguage.Estonian, "fo" => SystemLanguage.Faroese,
        "fi" => SystemLanguage.Finnish, "fr" => SystemLanguage.French, "de" => SystemLanguage.German, "el" => SystemLanguage.Greek,
        "he" or "iw" => SystemLanguage.Hebrew, "hi" => SystemLanguage.Hindi, "hu" => SystemLanguage.Hungarian,
            "is" => SystemLanguage.Icelandic,
        "id" or "in" => SystemLanguage.Indonesian, "it" => SystemLanguage.Italian, "ja" => SystemLanguage.Japanese,
            "ko" => SystemLanguage.Korean,
        "lv" => SystemLanguage.Latvian, "lt" => SystemLanguage.Lithuanian, "no" or "nb" or "nn" => SystemLanguage.Norwegian,
        "pl" => SystemLanguage.Polish, "pt" => SystemLanguage.Portuguese, "ro" => SystemLanguage.Romanian, "ru" => SystemLanguage.Russian,
        "sr" or "hr" or "bs" => SystemLanguage.SerboCroatian, "sk" => SystemLanguage.Slovak, "sl" => SystemLanguage.Slovenian,
        "es" => SystemLanguage.Spanish, "sv" => SystemLanguage.Swedish, "th" => SystemLanguage.Thai, "tr" => SystemLanguage.Turkish,
        "uk" => SystemLanguage.Ukrainian, "vi" => SystemLanguage.Vietnamese,
        _ => SystemLanguage.Unknown,
    };
}
