namespace ryx.Lang;

/// <summary>
/// The texts of one comma-separated table: a line of languages, then a key and its texts a line. Fills every <see cref="LangText"/>, once
/// it has been given the table. The last line and the last column aren't read.
/// </summary>
public class LanguageMgr
{
    static LanguageMgr? _instance;
    public static LanguageMgr Instance => _instance ??= new();

    string currentArea = "";
    readonly Dictionary<string, Dictionary<string, string>> dictionaries = new[]
    {
        "English", "Portuguese", "Japanese", "Russian", "Finnish", "German", "French", "Thai", "Indonesian", "Spanish", "Korean",
    }.ToDictionary(language => language, _ => new Dictionary<string, string>());
    readonly List<Action> cbList = [];

    public bool IsDone { get; private set; }

    /// <param name="t">The language to show.</param>
    public void Parsing(string s, string t)
    {
        currentArea = t;
        string[][] rows = [.. s.Split("\r\n", StringSplitOptions.RemoveEmptyEntries).Select(row => row.Split(','))];
        for (int i = 1; i < rows.Length - 1; i++)
            for (int j = 1; j < rows[i].Length - 1 && j < rows[0].Length; j++)
                if (dictionaries.TryGetValue(rows[0][j], out Dictionary<string, string>? texts)) texts.TryAdd(rows[i][0], rows[i][j]);
        IsDone = true;
        for (int i = 0; i < cbList.Count; i++) cbList[i]();
    }

    /// <summary>The text in the language of now; the key itself if it has none, and nothing before there is a language.</summary>
    public string Lang(string key) =>
        dictionaries.TryGetValue(currentArea, out Dictionary<string, string>? texts) ? texts.GetValueOrDefault(key, key) : "";

    /// <summary>Calls at once if the table is there, else when it comes.</summary>
    public void RegisterCB(Action cb)
    {
        if (IsDone) cb();
        else cbList.Add(cb);
    }

    public void Init() => LangText.regist_action = text => RegisterCB(() => SetText(text));

    public void SetText(LangText lt)
    {
        if (!lt.Alive) return;
        if (lt.Get<Text>() is { Alive: true } text) text.text = Lang(lt.key);
        else if (lt.Get<TextMesh>() is { Alive: true } mesh) mesh.Text = Lang(lt.key);
    }
}
