/*
 * Answers requests for a text by key from one dictionary that holds four languages per key.
 * GameMgr calls init when it starts, which enters the built-in texts first and then fills the gaps
 * from the I18nStatic table. Until then each lookup gives an empty string. The language is chosen
 * at each lookup, so a change of language needs no new init, but callers must ask again for texts
 * they already hold.
 */
namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Tables;

/// <summary>
/// The order counts: entries are built by position, and all four are strings, so two swapped texts
/// compile and show up in the wrong language.
/// </summary>
public readonly record struct I18nInfo(string Zh_Cn, string En_Us, string ES_ES, string PT_PT);

/// <summary>All texts that the game shows, by key, in the language that is shown: its own ones, then those of the table.</summary>
public class I18nUtil : BaseManager<I18nUtil>
{
    /// <summary>
    /// Keys must be unique here, since ToDictionary throws on a duplicate and init would fail.
    /// </summary>
    static readonly (string Key, I18nInfo Texts)[] own =
    [
        ("Start", new("开始", "START", "empezar", "início")),
        ("Quiz", new("关卡", "Quiz", "Prue", "Quiz")),
        ("Day", new("天数", "Day", "Día", "Dia")),
        ("Reward", new("奖励", "Reward", "Premio", "prêmio")),
        ("Get Reward", new("获得奖励", "Get Reward", "Obtener recompensa", "Obtenha recompensa")),
        ("NextDay", new("明天再来", "Come back tomorrow\nto get your reward!", "¡Vuelve mañana para recibir\ntu recompensa!",
            "Volte amanhã para receber\nsua recompensa!")),
        ("Tips", new("敬请期待", "coming soon", "próximamente", "em breve")),
        ("Free", new("免费领取", "Free", "Gratis", "Grátis")),
        ("Next", new("下一关", "Next", "Next", "Next")),
        ("Comp", new("完成", "Complete", "Next", "Next")),
        ("AdOh", new("哎呀 !", "Oh !", "Maldita sea ！", "Droga !")),
        ("AdFail", new("广告加载失败。", "Ad loading failed.", "Error al cargar el anuncio.", "O carregamento do anúncio falhou")),
        ("AdTry", new("请稍后再试", "Please try again later", "Por favor, inténtelo de nuevo más tarde",
            "Por favor, tente novamente mais tarde")),
        ("AdLoad", new("赞助商广告加载中", "Sponsor ad loading", "Carga de anuncios de patrocinador",
            "Carregamento de anúncio do patrocinador")),
        ("Lv80_Desire1", new("环游世界", "Travel", "Viajar", "Viagens")),
        ("Lv80_Desire2", new("暴瘦暴富", "Richer", "Más rico", "Mais rico")),
        ("Lv80_Desire3", new("变美美美", "Beautiful", "Más hermoso", "Mais Bonita")),
        ("level$tips_i18n$1", new("阴天配雨伞-太阳配彩虹-雪人配雪花", "Cloudy day with umbrella - sun with rainbow - snowman with snowflake",
            "Día nublado con paraguas - sol con arco iris - Muñeco de nieve con nieve",
            "Dia nublado com guarda-chuva sol com arco-íris boneco de neve com flocos de neve")),
        ("level$title_i18n$50", new("找出有几处不同", "Find out how many differences are there in the image",
            "Descubre cuántas diferencias hay en la imagen.", "Descubra quantas diferenças existem na imagem.")),
    ];

    Dictionary<string, I18nInfo> _i18n = [];

    public void init()
    {
        // A new dictionary replaces the old one, so calling init again also drops the table's
        // earlier rows and reads them anew. This must precede AddToI18n, whose TryAdd lets the
        // first entry win: "level$title_i18n$50" keeps the text above even if the table has that
        // key.
        _i18n = own.ToDictionary(static text => text.Key, static text => text.Texts);
        AddToI18n();
    }

    /// <summary>The table's texts; keys that are known keep theirs.</summary>
    public void AddToI18n()
    {
        I18nStatic table = StaticPool.GetInstance().Get<I18nStatic>();
        // Rows are numbered from 1, so Count itself is included; a number without a row is
        // skipped.
        for (int i = 1; i <= table.Count; i++)
            if (table.Get(i) is { } row) _i18n.TryAdd(row.Key, new(row.ZhCn, row.EnUs, row.EsEs, row.PtPt));
    }

    /// <summary>Empty if there is no such text, or none in this language.</summary>
    public string Get(string key)
    {
        if (_i18n.TryGetValue(key, out I18nInfo texts))
            return ResourceLoad.CurLang switch
            {
                LanguageType.zh_cn => texts.Zh_Cn,
                LanguageType.en_us => texts.En_Us,
                LanguageType.es_es => texts.ES_ES,
                LanguageType.pt_pt => texts.PT_PT,
                _ => "",
            };
        // Only an unknown key gets here and is logged; a language outside the four returns empty
        // silently.
        DebugLog.Write("dadadas" + key);
        return "";
    }

    /// <summary>
    /// The unused number only gives this static shortcut a signature different from the instance
    /// method's.
    /// </summary>
    public static string Get(string key, int _) => Instance.Get(key);
}
