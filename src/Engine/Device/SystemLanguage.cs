/*
 * Numbers the languages a device can report and groups the three Chinese values into one test.
 */
namespace Engine;

/// <summary>The device's language; scripts and stored files may hold the numbers.</summary>
public enum SystemLanguage
{
    Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian, Faroese, Finnish, French,
    German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese,
    Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
    /// <summary>
    /// Values follow from position, so Unknown is 42 and Hindi 43; insert a name earlier and stored
    /// numbers mean another language.
    /// </summary>
    ChineseSimplified, ChineseTraditional, Unknown, Hindi,
}

public static class SystemLanguages
{
    public static bool IsChinese(this SystemLanguage language) =>
        language is SystemLanguage.Chinese or SystemLanguage.ChineseSimplified or SystemLanguage.ChineseTraditional;
}
