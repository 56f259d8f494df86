/*
 * Turns the rows of the level table into LevelInfo lists, one list per language, each built when
 * first needed and then kept. Prepare loads the level table, then the texts, and only then calls
 * back. ChangeLanguage, which Init calls too, builds from both, and Of reads the current
 * language's list.
 */
using System.Text.RegularExpressions;

namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Tables;

/// <summary>The levels in the languages that were needed so far.</summary>
public partial class LevelConfig : BaseManager<LevelConfig>
{
    public List<LevelInfo> Zn_LevelInfos = [], En_LevelInfos = [], ES_LevelInfos = [], PT_LevelInfos = [];

    List<LevelInfo>? Current => ResourceLoad.CurLang switch
    {
        LanguageType.zh_cn => Zn_LevelInfos,
        LanguageType.en_us => En_LevelInfos,
        LanguageType.es_es => ES_LevelInfos,
        LanguageType.pt_pt => PT_LevelInfos,
        _ => null,
    };

    /// <param name="level">From 1 on.</param>
    public LevelInfo? Of(int level) => Current is { } all && level >= 1 && level <= all.Count ? all[level - 1] : null;

    /// <summary>Waits for the tables.</summary>
    public static void Prepare(Action done)
    {
        LevelStatic table = StaticPool.GetInstance().Get<LevelStatic>();
        table.Load(() =>
        {
            // An empty table leaves the old limit, since LevelMgr divides by maxLevel and can't
            // take 0.
            if (table.Count > 0) LevelMgr.maxLevel = table.Count;
            StaticPool.GetInstance().Get<I18nStatic>().Load(done);
        });
    }

    public void Init() => ChangeLanguage();

    /// <summary>Builds the levels of the current language, if they aren't there and the table is.</summary>
    public void ChangeLanguage()
    {
        // An unknown language gives null and a built list isn't empty, so both end here. A list
        // left empty by an empty table is tried again at the next call.
        if (Current is not { Count: 0 } levels) return;
        LevelStatic table = StaticPool.GetInstance().Get<LevelStatic>();
        // Keys must run from 1 without gaps: level n lands at n - 1, where Of looks.
        for (int key = 1; key <= table.Count; key++)
        {
            LevelStaticItem row = table.GetByKey(key)!;
            string hint = I18nUtil.Get(row.Tips, 0);
            LevelInfo level = new(row.Level, I18nUtil.Get(row.EndTips, 0), hint, I18nUtil.Get(row.Title, 0), row.EndEffect)
            {
                hintType = hint == "other" ? HintType.OTHER : PictureName().IsMatch(hint) ? HintType.IMAGE : HintType.STRING,
            };
            if (row.Night) level.TitleColor = level.HintColor = Color.White;
            levels.Add(level);
        }
    }

    /// <summary>
    /// "help12" is a picture's name; "help" and "help12a" are plain text.
    /// </summary>
    [GeneratedRegex("^help[0-9]+$")]
    private static partial Regex PictureName();
}
