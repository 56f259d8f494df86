/// <summary>Which file serves which language; the others use the default texts.</summary>
public static class I18NConfig
{
    public static readonly Dictionary<SystemLanguage, string> SupportedLanguages = new()
    {
        [SystemLanguage.ChineseSimplified] = "i18n/zh_CN",
        [SystemLanguage.Chinese] = "i18n/zh_CN",
        [SystemLanguage.ChineseTraditional] = "i18n/zh_HK ", // with a blank in content made so far
        [SystemLanguage.English] = "i18n/en_US",
        [SystemLanguage.Indonesian] = "i18n/id_ID",
        [SystemLanguage.Vietnamese] = "i18n/vn_VN",
        [SystemLanguage.Thai] = "i18n/th_TH",
        [SystemLanguage.Korean] = "i18n/kr_KR",
    };

    public static string? GetLanguageResPath(SystemLanguage language) => SupportedLanguages.GetValueOrDefault(language);
}
