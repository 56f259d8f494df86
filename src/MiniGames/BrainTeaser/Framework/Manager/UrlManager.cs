using System.ComponentModel;
using Newtonsoft.Json.Linq;

namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>The servers' addresses, and whom the game was published for.</summary>
public class UrlManager : BaseManager<UrlManager>
{
    public enum EChannel
    {
        h5 = 0, channel_1 = 1, channel_2 = 2, channel_3 = 3, channel_5 = 5, channel_6 = 6, nosdk_ios = 100, ios = 101, channel_199 = 199,
        nosdk_android = 200, android = 201, channel_202 = 202, channel_203 = 203, channel_204 = 204, channel_205 = 205, channel_299 = 299,
        channel_301 = 301, channel_302 = 302, channel_303 = 303, channel_304 = 304, channel_305 = 305, channel_306 = 306,
    }

    /// <summary>
    /// The program was told to ask these servers for updates, whatever the configuration says: addresses of releases. The later ones are
    /// there in case that the first doesn't answer.
    /// </summary>
    [Browsable(false)]
    public static string[] Servers { get; set; } = [];

    ServerConfig m_serverConfig = new();
    int[] channelInfos = new int[5];
    readonly Dictionary<string, string> m_serverUrlDic = [];

    /// <summary>What is missing or damaged has its usual value.</summary>
    public void OnInitUrl()
    {
        m_serverConfig = ResourceLoad.ReadRecord<ServerConfig>(PathUtil.AppContentPath + PathConst.GAME_CONFIG_FILE_NAME) ?? new();
        if (Servers.Length > 0) (m_serverConfig.gameUrl, m_serverConfig.checkUpdate) = (FolderOf(Servers[0]), true);
        channelInfos = [0, 100, 100, 1, 1];
        string[] parts = (m_serverConfig.gameKey ?? "").Split('-');
        if (parts.Length != channelInfos.Length) return;
        int[] numbers = new int[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (int.TryParse(parts[i], out numbers[i])) continue;
            Log.Warning($"the game's key {m_serverConfig.gameKey} has more than numbers in it");
            return;
        }
        channelInfos = numbers;
    }

    /// <summary>Of a release: its configuration lies there.</summary>
    static string FolderOf(string address) => address.EndsWith(".json", StringComparison.Ordinal)
        ? address[..address.LastIndexOf('/')]
        : address.TrimEnd('/');

    internal static IEnumerable<string> OtherServers => Servers.Skip(1).Select(FolderOf);

    /// <summary>Addresses from the server, in place of earlier ones.</summary>
    public void ParseServerJson(JObject json)
    {
        foreach ((string key, JToken? _) in json) m_serverUrlDic[key] = ParseUtil.GetJsonValue<string>(json, key) ?? "";
    }

    /// <summary>Empty if the server told none.</summary>
    public string GetServerData(string key) => m_serverUrlDic.GetValueOrDefault(key, "");
    public string GetUpdateUrl(bool bSecondUrl) => GetServerData(bSecondUrl ? "update_url2" : "update_url");
    public string GetForceUpdateUrl() => GetServerData("force_update_url");
    public string GetGameUrl() => m_serverConfig.gameUrl;
    public string GetAccountUrl() => m_serverConfig.gameUrl;
    public string GetGameKey() => m_serverConfig.gameKey;
    public string GetSource() => m_serverConfig.source;
    public bool IsCheckUpdate() => m_serverConfig.checkUpdate;

    EChannel Channel => (EChannel)channelInfos[1];
    public bool IsNosdk() => Channel is EChannel.nosdk_ios or EChannel.nosdk_android;
    public bool IsChannel5() => Channel == EChannel.channel_5;
    public bool GetIsShowUpdateView() => true;
    public void OpenOLPrivacy() => Device.OpenPage(Settings.PrivacyPage);
}
