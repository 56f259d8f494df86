/*
 * Looks up texts by key in JSON files from the resources. OnCreated publishes the instance and
 * loads the default texts; GetText then works through that instance, loading a language's file on
 * first use and keeping it by path.
 */
using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

/// <summary>Texts of the native screens in the player's language, for the time before the scripts and their tables are there.</summary>
public class I18NManager : Component
{
    const string DefaultPath = "i18n/default";

    public static I18NManager? Instance;

    Dictionary<string, string> _default = [];
    readonly Dictionary<string, Dictionary<string, string>> _languages = []; // by path

    protected override void OnCreated()
    {
        Instance = this;
        // After a failure _default stays empty, so keys without a translation are shown as they
        // are.
        if (Load(DefaultPath) is { } texts) _default = texts;
        else Log.Error("解析国际化文本文件失败 " + DefaultPath);
    }

    /// <summary>The text in the player's language, else the default one, else the key itself.</summary>
    [return: NotNullIfNotNull(nameof(key))]
    public static string? GetText(string? key)
    {
        if (Instance == null)
        {
            Log.Warning("国际化化异常:" + key);
            return key;
        }
        if (key is null) return null;
        // Only a missing key falls through to the next source; an empty translation is returned as
        // it stands.
        return Instance.CurrentTexts().GetValueOrDefault(key) ?? Instance._default.GetValueOrDefault(key) ?? key;
    }

    Dictionary<string, string> CurrentTexts()
    {
        // Asked on each call, so a change of language takes effect with the next lookup.
        if (I18NConfig.GetLanguageResPath(Device.PlayersLanguage) is not { } path) return _default;
        if (!_languages.TryGetValue(path, out Dictionary<string, string>? texts))
        {
            // The second try serves paths listed with a trailing blank. A failed load isn't kept,
            // so the next lookup tries again.
            texts = Load(path) ?? Load(path.TrimEnd());
            if (texts == null) return _default;
            _languages[path] = texts;
        }
        return texts;
    }

    static Dictionary<string, string>? Load(string path)
    {
        TextAsset? file = Resources.Load<TextAsset>(path);
        if (file == null) return null;
        try
        {
            return JObject.Parse(file.Text).Properties().ToDictionary(text => text.Name, text => text.Value.ToString());
        }
        catch (Exception e)
        {
            Log.Warning($"国际化化异常 {path} - {e.Message}");
            return null;
        }
    }
}
