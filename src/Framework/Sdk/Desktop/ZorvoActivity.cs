using Ostra.Common;
using Scripting.Replacement;
using static Zorvo.Desktop.EventFile;

namespace Zorvo.Desktop;

/// <summary>What the publisher adds to the game's part of the phone's system.</summary>
[PhoneClass, Replaceable(false)]
sealed class ZorvoActivity
{
    const string RegionKey = "publisher_region";

    public static ZorvoActivity Current { get; } = new();

    public object getApplicationContext() => this;
    public string getPackageName() => BuildSettings.PackageName;

    /// <summary>The person at the desk has started the game, and it runs with his rights.</summary>
    public bool checkDevicePermission(string? permission) => true;

    public void runOnUiThread(Action runnable) => Dispatcher.Post(runnable);
    public void RegisterDeepLink(IDeepLinkCallback callback) => DeepLinks.Listener = callback;
    public void saveLocalRegionID(int region) => Preferences.SetInt(RegionKey, region);
    public int getSaveRegionID() => Preferences.GetInt(RegionKey);

    public void channelSDKReport(string? eventName) => Write(new { eventName });
    public void channelAppReport(string? eventName, string? properties) => Write(new { eventName, properties });
    public void channelAdReport(string? eventName, string? properties) => Write(new { eventName, properties });
}

/// <summary>com.zorvo.ext.DeepLinks: links that lead into the game.</summary>
[PhoneClass, Replaceable(false)]
static class DeepLinks
{
    public static volatile IDeepLinkCallback? Listener;

    /// <summary>As if somebody had followed the link elsewhere.</summary>
    public static void follow(string? link) => SdkThreads.After(1, () => Listener?.OnUserActivity(link ?? ""));
}

/// <summary>com.zorvo.ext.PackageChannel: the channel that this very package was made for.</summary>
[PhoneClass, Replaceable(false)]
static class PackageChannel
{
    /// <summary>None in a package without one; the device profile can name it among the package's properties.</summary>
    public static string? getChannel(object context) =>
        Device.Profile.AppProperties.TryGetValue("CHANNEL", out System.Text.Json.JsonElement channel) ? channel.ToString() : null;
}
