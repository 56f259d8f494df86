/*
 * Turns rows of the "i18n" table into items. Get reads a row when it is first asked for and keeps
 * it by place and by Id, so later calls with the same index return the same object. Arrived starts
 * I18nUtil.
 */
namespace ryxTessolin.Scripts.Tables;

using ryxTessolin.Scripts.Common;

/// <summary>A text in the languages of the game.</summary>
public class I18nStaticItem
{
    public int Id { get; set; }
    public string Key { get; set; } = "";
    public string ZhCn { get; set; } = "";
    public string EnUs { get; set; } = "";
    public string ZhTw { get; set; } = "";
    public string HiIn { get; set; } = "";
    public string EsEs { get; set; } = "";
    public string PtPt { get; set; } = "";
    public int SelfIndex { get; set; }
}

public class I18nStatic() : CsvStatic<I18nStaticItem>("i18n")
{
    protected override void Arrived() => I18nUtil.Instance.init();

    protected override I18nStaticItem Read(List<string> row, int place) => new()
    {
        Id = int.Parse(row[0]), Key = row[1], ZhCn = row[2], EnUs = row[3], ZhTw = row[4], HiIn = row[5], EsEs = row[6], PtPt = row[9],
        SelfIndex = place,
    };

    /// <param name="index">From 1 on.</param>
    public I18nStaticItem? Get(int index)
    {
        if (index > m_count) return null;
        if (m_listItem.TryGetValue(index - 1, out I18nStaticItem? known)) return known;
        // The list of rows is one ahead of the places: index 3 reads lists[3] and is kept at place
        // 2.
        I18nStaticItem row = Read(lists![index], index - 1);
        return m_mapItem[row.Id] = m_listItem[index - 1] = row;
    }
}
