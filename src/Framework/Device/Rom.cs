using System.Globalization;

namespace Utility;

/// <summary>Which maker's system the phone runs, told by the property that only this maker sets.</summary>
public static class Rom
{
    public const string TAG = "Rom";

    public const string ROM_MIUI = "MIUI";
    public const string ROM_EMUI = "EMUI";
    public const string ROM_FLYME = "FLYME";
    public const string ROM_OPPO = "OPPO";
    public const string ROM_SMARTISAN = "SMARTISAN";
    public const string ROM_VIVO = "VIVO";
    public const string ROM_QIKU = "QIKU";

    public const string KEY_VERSION_MIUI = "ro.miui.ui.version.name";
    public const string KEY_VERSION_EMUI = "ro.build.version.emui";
    public const string KEY_VERSION_OPPO = "ro.build.version.opporom";
    public const string KEY_VERSION_SMARTISAN = "ro.smartisan.version";
    public const string KEY_VERSION_VIVO = "ro.vivo.os.version";

    static readonly (string Key, string Name)[] makers =
    [
        (KEY_VERSION_MIUI, ROM_MIUI), (KEY_VERSION_EMUI, ROM_EMUI), (KEY_VERSION_OPPO, ROM_OPPO), (KEY_VERSION_VIVO, ROM_VIVO),
        (KEY_VERSION_SMARTISAN, ROM_SMARTISAN),
    ];

    static string sName = "";
    static string sVersion = "";
    static DeviceProfile? asked; // the phone that both were read from

    public static bool isMiui() => check(ROM_MIUI);
    public static bool isEmui() => check(ROM_EMUI);
    public static bool isOppo() => check(ROM_OPPO);
    public static bool isVivo() => check(ROM_VIVO);
    public static bool isSmartisan() => check(ROM_SMARTISAN);
    public static bool isFlyme() => check(ROM_FLYME);
    public static bool is360() => check(ROM_QIKU) || check("360");

    /// <summary>Empty for a system of no known maker.</summary>
    public static string getName()
    {
        Detect();
        return sName;
    }

    public static string getVersion()
    {
        Detect();
        return sVersion;
    }

    public static bool check(string rom)
    {
        Detect();
        return sName == rom;
    }

    static void Detect()
    {
        if (asked == Device.Profile) return;
        asked = Device.Profile;
        sName = makers.FirstOrDefault(maker => (sVersion = getProp(maker.Key)) != "").Name ?? "";
    }

    /// <summary>A property of the phone's system; empty when it isn't set.</summary>
    public static string getProp(string name) => Device.Profile.Properties.GetValueOrDefault(name, "");

    /// <summary>The level of the phone's programming interface; 0 where the system's name tells none.</summary>
    public static int getSystemLevel()
    {
        string system = Device.Profile.OperatingSystem;
        int at = system.IndexOf("API-", StringComparison.Ordinal) + 4;
        if (at < 4 || !system.Contains("Android")) return 0;
        return int.TryParse(system.AsSpan(at, Math.Min(2, system.Length - at)), CultureInfo.InvariantCulture, out int level) ? level : 0;
    }

    /// <summary>For a script to put its own in place.</summary>
    public static void Log(string str) { }
}
