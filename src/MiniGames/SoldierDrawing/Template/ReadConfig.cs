namespace TraxenEnter;

/// <summary>Reads settings: "[section]" lines, and "key > value" lines below them.</summary>
public static class ReadConfig
{
    /// <summary>A file that came with the program.</summary>
    public static Dictionary<string, Dictionary<string, string>> Load(string ConfigFile)
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "package");
        try { return BuildDic(GameFiles.ReadText(SafePath.Inside(folder, ConfigFile) ?? throw new IOException(ConfigFile))); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { throw new IOException("配置文件读取异常", e); }
    }

    /// <summary>Lines that are neither are left out; of two with one key the last one counts.</summary>
    public static Dictionary<string, Dictionary<string, string>> BuildDic(string lines)
    {
        Dictionary<string, Dictionary<string, string>> sections = [];
        Dictionary<string, string>? section = null;
        foreach (string line in lines.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (line[0] == '[')
            {
                string name = line[1..].Split(']')[0];
                if (!sections.TryGetValue(name, out section)) sections[name] = section = [];
            }
            else if (section is not null && line.Split('>') is [string key, string value, ..]) section[key.Trim()] = value.Trim();
        return sections;
    }
}
