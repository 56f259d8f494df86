using System.Globalization;
using System.Net;
using Ostra.Base;
using Ostra.Common;

namespace Ostra.Script;

// What the device is, where it stands, and small services of its system. Everything is answered by the device's profile.
public partial class Utility
{
    const string SocialApp = "com.example.social";

    /// <summary>The countries of the regions 1, 2 and 3.</summary>
    static readonly string[] NationZipCodes = ["MO TW CN", "CA US", "MM HK ID KH MY PH SG TH VN"];

    /// <summary>The login service's addresses in each area.</summary>
    static readonly string[][] IPLIST =
    [
        ["1.1.1.1", "1.1.1.5"],
        ["1.1.1.2", "1.1.1.3", "1.1.1.4", "1.1.1.6", "1.1.1.7", "1.1.1.8", "1.1.1.9"],
    ];

    public static void QuitGame() => World.Current.Quit();

    public static bool IsInEditor() => false;

    public static string GetMacAddress() => "nomacaddress";

    public static int GetCPUCount() => Environment.ProcessorCount;

    public static string GetCPUType() => Device.Profile.Processor;

    /// <summary>In megabytes.</summary>
    public static int GetSystemMemory() => Device.Profile.MemoryMegabytes;

    public static string GetDeviceModel() => Device.Profile.Model;

    public static string GetOperatingSystem() => Device.Profile.OperatingSystem;

    /// <summary>0 to 1.</summary>
    public static double GetBatteryLevel() => Device.Profile.BatteryLevel;

    public static double GetBatteryStatus() => (double)Device.Profile.BatteryStatus;

    /// <inheritdoc cref="Rom.getSystemLevel"/>
    public static int getSystemVersion() => global::Utility.Rom.getSystemLevel();

    /// <summary>In pixels; 0 while it is closed.</summary>
    public static int GetKeyboardHeight() => GameActivity.Current.GetKeyboardHeight();

    public static bool IsSystemLanguage(SystemLanguage language) => language == Device.Language;

    /// <summary>The host's first address; empty when there is none.</summary>
    public static string GetHostAddresses(string serverAddress)
    {
        try
        {
            return IP.Ask(serverAddress).FirstOrDefault()?.ToString() ?? "";
        }
        catch (Exception e)
        {
            Log.Warning(e.Message);
            return "";
        }
    }

    /// <summary>The same for a web address without a path. A host that isn't found is an error.</summary>
    public static string getIP(string domain) =>
        IP.Ask(domain.Replace("http://", "").Replace("https://", "")).First().ToString();

    /// <summary>
    /// Asks the network where the login service is found from here: 0 and 1 are its areas, -1 is neither. Any thread;
    /// a host that isn't found is an error.
    /// </summary>
    public static int GetAreaScope() => AreaOf(getIP(BuildSettings.LoginHost));

    internal static int AreaOf(string address) => Array.FindIndex(IPLIST, area => area.Contains(address));

    /// <summary>1 to 3, by the device's country; 1 for every country that belongs to none.</summary>
    public static int GetRegion()
    {
        string country = GameActivity.Current.getCountryZipCode();
        return Math.Max(1, Array.FindIndex(NationZipCodes, countries => countries.Contains(country)) + 1);
    }

    public static string GetTimezoneStr() => GameActivity.Current.getTimezoneStr();

    public static string GetSystemLanguage_Android() => GameActivity.Current.getLocalLanguage();

    public static void GotoAppSetting(string packageName) => GameActivity.gotoAppSetting(packageName);

    public static void Toast(string toastStr) => GameActivity.Current.toastMessage(toastStr);

    public static void CopyTextToClipboard(string text) => Device.Clipboard = text;

    public static string GetTextFromClipboard() => Device.Clipboard;

    public static bool checkSocialAppExist(string pageName) => Device.Profile.InstalledApps.Contains(pageName);

    /// <summary>The first address is for people who have the social app, the second for all others.</summary>
    public void OpenSocialPage(string url1, string url2) => Device.OpenPage(checkSocialAppExist(SocialApp) ? url1 : url2);

    public static void CallLowMemory() => Device.WarnOfLowMemory();
}
