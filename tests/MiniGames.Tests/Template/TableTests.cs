/*
 * Checks how tables come from text to records and on to the labels shown on screen. Texts are
 * first split into rows of named cells, then read into typed records; the language tests go
 * further and watch labels change with the table or the language. Log messages above Info level
 * are collected in errors while a test runs, so the number of complaints can be compared too.
 */
using ryx.Lang;
using T = TraxenEnter;
using V = VelkorEnter;

namespace MiniGames.Tests.Template;

public sealed class TableTests : IDisposable
{
    readonly Host host = new();
    readonly List<string> errors = [];

    /// <summary>
    /// Log.Message is static and would keep calling this instance, so Dispose has to take the
    /// handler off again. Messages logged while the host is made aren't collected, as the field
    /// comes first.
    /// </summary>
    public TableTests() => Log.Message += Keep;

    public void Dispose()
    {
        Log.Message -= Keep;
        host.Dispose();
    }

    void Keep(LogMessage message)
    {
        if (message.Level != LogLevel.Info) errors.Add(message.Text);
    }

    static string Rows(string text) =>
        string.Join(" | ", V.D2TableMgr.LoadTableByText("t", text, 2, 3).Select(row => $"{row.Key}: {Cells(row.Value)}"));
    static string Cells(Dictionary<string, string> row) => string.Join(' ', row.Select(cell => $"{cell.Key}={cell.Value}"));

    /// <summary>
    /// The first cell of a line is the row's key and the first row with a key wins. Blank lines are
    /// passed over without complaint, and cells beyond the named columns are dropped.
    /// </summary>
    [Theory]
    [InlineData("notes\nA\tB\n1\tx\n2\ty", "1: A=1 B=x | 2: A=2 B=y", 0)]
    [InlineData("notes\r\nA\tB\r\n1\tx\r\n\r\n2\t y \r\n", "1: A=1 B=x | 2: A=2 B=y", 0)]
    [InlineData("\n\nnotes\n\nA\tB\tC\n1\n2\ty\tz\tmore\n2\tagain\n", "2: A=2 B=y C=z", 2)] // an empty line, and one whose key is taken
    [InlineData("notes\nA\tB\n3\t\n 3\tx", "3: A=3 B= |  3: A=3 B=x", 0)] // rows keep their spaces, cells don't
    [InlineData("notes\n \n1\tx", "", 1)]
    [InlineData("\n\n\n", "", 0)]
    public void Tables_are_read_line_by_line(string text, string rows, int complaints)
    {
        Assert.Equal(rows, Rows(text));
        Assert.Equal(complaints, errors.Count);
    }

    [Fact]
    public void Records_are_read_by_column_and_broken_ones_left_out()
    {
        OrderedDictionary<int, T.RefShop> shop = [];
        T.D2TableMgr.LoadByTable(shop, T.D2TableMgr.LoadTableByText("shop",
            "notes\nDesc\tUnLockType\tItemId\nfirst\tgold\t2\nsecond\t7\t1\nthird\tpearls\tx\nlast\t\t2", 2, 3));
        // Item 2 appears twice: the later record replaces the first but keeps its place. x is read
        // as 0 without an error, 7 stays as a number without a name, and an empty type is None.
        Assert.Equal("2 last None, 1 second 7, 0 third None",
            string.Join(", ", shop.Select(each => $"{each.Key} {each.Value.Desc} {each.Value.UnLockType}")));
        Assert.Equal(5, errors.Count); // a missing column in each line, and one word that means nothing
        // Without its UnLockType column the record for item 5 is left out, so the count stays at
        // 3.
        T.D2TableMgr.LoadByTable(shop, T.D2TableMgr.LoadTableByText("shop", "notes\nDesc\tItemId\nno type\t5", 2, 3));
        Assert.Equal(3, shop.Count);
    }

    [Fact]
    public void Texts_follow_the_language_with_their_numbers()
    {
        V.D2TableMgr.LoadByTable(V.RefLanguage.cacheMap,
            V.D2TableMgr.LoadTableByText("language", "notes\nKey\tCN\nLevel {0}\t第{0}关\nOnly\t", 2, 3));
        SceneObject label = new("label", layout: true);
        Text text = label.Add<Text>();
        text.text = "Only";
        label.Add<V.LangProxy>();
        // The label keeps the key and the 7, so a change of language can write it anew.
        V.Util.SetText(text, "Level {0}", 7);
        V.RefLanguage.CurLang = (int)SystemLanguage.ChineseSimplified;
        Assert.Equal("第7关", text.text);
        // A key with an empty translation, an unknown key and an empty text come back as they are.
        Assert.Equal(["Only", "no key\\n", ""], new[] { "Only", "no key\\n", "" }.Select(V.RefLanguage.GetValue));
        int before = V.Send.Instance.Listeners;
        EngineObject.DestroyNow(label);
        Assert.Equal(before - 1, V.Send.Instance.Listeners);
        // The language is static and is set back for other tests.
        V.RefLanguage.CurLang = (int)SystemLanguage.English;
    }

    [Fact]
    public void A_language_table_fills_texts_that_came_before_and_after_it()
    {
        LanguageMgr texts = new();
        texts.Init();
        Text Label()
        {
            Text text = new SceneObject("label", layout: true).Add<Text>();
            SceneObject template = SceneObject.CreateTemplate("l", layout: true);
            template.Add<Text>();
            // The key is set on a template, so it is in place when the copy starts.
            template.Add<LangText>().key = "hello";
            return EngineObject.Copy(template).Get<Text>()!;
        }
        Text early = Label();
        Assert.Equal("", texts.Lang("hello"));
        // German picks the third column, and for a repeated key the first row counts: Hallo, not
        // Hey. The key last comes back as itself.
        texts.Parsing("key,English,German,x\r\nhello,Hello,Hallo,-\r\nhello,Hi,Hey,-\r\nlast,a,b,c\r\n", "German");
        Assert.Equal(("Hallo", "Hallo", "last"), (early.text, Label().text, texts.Lang("last")));
        LangText.regist_action = null;
    }
}
