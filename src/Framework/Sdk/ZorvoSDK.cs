/*
 * Makes the one SDK object on first use and starts it. Instance creates the ZorvoHelper, then the
 * object, then runs Start, which goes through Init, the configuration, analytics and the first
 * user properties in that order. A failed start is logged, and callers still get the object.
 */
using System.Globalization;
using Ostra.Base;
using Ostra.Common;

namespace Zorvo;

/// <summary>The way to the publisher's services.</summary>
public static class ZorvoSDK
{
    static IZorvoSDK? instance;
    static bool init, debug;

    /// <summary>Made and started when it is first asked for, which is on the main thread.</summary>
    public static IZorvoSDK Instance
    {
        get
        {
            ZorvoHelper.CreateObject(); // whatever fails below, answers find their way
            if (instance != null) return instance;
            // Kept before Start runs, so an exception there doesn't lead to a second object or a
            // second start at the next access.
            instance = new ZorvoSDK_Android();
            try
            {
                Start(instance);
            }
            catch (Exception e)
            {
                Log.Info("Zorvo Init Exception: " + e.Message);
            }
            return instance;
        }
    }

    public static bool IsEnable() => true;

    internal static void Start(IZorvoSDK sdk)
    {
        sdk.SetDebug(debug);
        init = sdk.Init();
        if (!init)
        {
            Log.Warning("ZorvoSDK initialization failed");
            return;
        }
        GameConfig config = new();
        debug = config.TryGetBool("ENABLE_ZORVO_DEBUG_MODE", false);
        // Without a CHANNEL_ID the text is empty and the parse throws, so neither analytics nor
        // the user properties below are reached.
        int channel = int.Parse(config.TryGetString("CHANNEL_ID", ""), CultureInfo.InvariantCulture);
        if (channel is 1001002 or 1001003)
            sdk.InitAnalytics(debug ? BuildSettings.AnalyticsDebugId : BuildSettings.AnalyticsId, BuildSettings.AnalyticsServer);
        sdk.UserSetOnce(Json.Write(new Dictionary<string, object?>
        {
            ["first_pid"] = channel,
            ["first_pid_name"] = "",
            ["first_install_id"] = sdk.GetInstallId(),
            ["first_source_id"] = sdk.GetSourceId(),
        }, JsonModule.Compact));
    }
}
