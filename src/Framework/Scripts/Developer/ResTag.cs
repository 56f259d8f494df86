using Newtonsoft.Json;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>Lists of assets under tags, for people who make content.</summary>
[Replaceable(false)]
public class ResTag : DataAsset
{
    public string cTag = "mini";
    public List<ResTagItem> tags = [];
    public string parseList = "";
    public EngineObject? parsefile;

    public string[] GetTags() => [.. tags.Select(item => item.tag)];

    public static string ToJson(object? value) => Json.Write(value, JsonModule.Compact);

    public static T? ToObj<T>(string text) => Json.Read<T>(text);
}

/// <summary>One tag, and the names that its list exchanges with the clipboard.</summary>
[Authored, Replaceable(false)]
public class ResTagItem
{
    public string tag = "";
    [JsonIgnore] public List<EngineObject> adds = [];
    public List<string> list = [];
    public List<string> clist = [];

    public void ClearAddList() => adds = [];

    public void ClearList() => list = [];

    public void addList() { }

    public void ExportTag() => Export("");

    /// <summary>Writes nothing: there is no format for it.</summary>
    public string? Export(string path) => null;

    /// <summary>One name a line.</summary>
    public void ExportClipBoard()
    {
        LogHelp.clipboard = string.Concat(list.Select(name => name + "\n"));
        this.Print("已经添加到粘贴板");
    }

    /// <summary>Names with single spaces between them.</summary>
    public void ImportClipBoard() => list.AddRange(LogHelp.clipboard.Compose().Split(' '));
}
