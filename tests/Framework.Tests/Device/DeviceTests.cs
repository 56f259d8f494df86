/*
 * Describes a phone through the static Device.Profile, then checks what Utility, Rom, NotchHelper
 * and PhoneObject tell scripts about it. Tests set the profile directly or load it from JSON with
 * the Profile helper, call the script-facing methods and compare the answers. The profile and the
 * notch answer are static, so Dispose resets them between tests. The World gives the tests a
 * screen, a scene and text entry.
 */
using System.Text.Json;
using com.notch;
using Engine;
using Ostra.Base;
using Utility;

namespace Framework.Tests;

using Utility = Ostra.Script.Utility; // here, because there is also a namespace of that name

/// <summary>What scripts learn of the phone, which a profile describes.</summary>
public sealed class DeviceTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no two cases share a World.
    /// </summary>
    readonly World world = new();

    public void Dispose()
    {
        Device.Profile = new();
        // Static like the profile; without this, the answer found for one test's phone could reach
        // the next test.
        NotchHelper.hasNotch = null;
        world.Dispose();
    }

    /// <summary>
    /// The temporary folder is deleted when this returns, so Load has to read the file completely
    /// and keep no hold on it.
    /// </summary>
    static DeviceProfile Profile(string json)
    {
        using TempFolder folder = new();
        return DeviceProfile.Load(folder.Write("device.json", json));
    }

    [Fact]
    public void Three_hundred_pages_at_once_are_one()
    {
        // The browser is static and Dispose does not restore it, so the test keeps the old one and
        // puts it back before asserting.
        Func<string, bool> browser = Device.Browser;
        List<string> opened = [];
        Device.Browser = page =>
        {
            opened.Add(page);
            return true;
        };
        Utility utility = new();
        // The world is not stepped between the calls, so they all fall into the same moment and
        // the first one wins.
        for (int i = 0; i < 300; i++) utility.OpenSocialPage($"https://example.com/{i}", $"https://example.com/{i}");
        Device.Browser = browser;
        Assert.Equal(["https://example.com/0"], opened);
    }

    /// <summary>
    /// The part behind the hyphen decides: US gives 2, HK gives 3, and other countries or a locale
    /// without one fall back to 1.
    /// </summary>
    [Theory]
    [InlineData("en-US", 2)]
    [InlineData("zh-HK", 3)]
    [InlineData("zh-CN", 1)]
    [InlineData("fr-FR", 1)]
    [InlineData("fr", 1)]
    public void The_country_tells_the_region(string locale, int region)
    {
        Device.Profile = new() { Locale = locale };
        Assert.Equal(region, Utility.GetRegion());
    }

    /// <summary>
    /// The version is the number behind "API-", taken only from a text that names Android. A
    /// missing number or another system gives 0, not an exception.
    /// </summary>
    [Theory]
    [InlineData("Android OS 10 / API-29 (x)", 29)]
    [InlineData("Android OS 10 / API-", 0)]
    [InlineData("Android OS 10", 0)]
    [InlineData("Other 10 / API-29", 0)]
    public void The_system_tells_its_version(string system, int version)
    {
        Device.Profile = new() { OperatingSystem = system };
        Assert.Equal(version, Utility.getSystemVersion());
    }

    [Fact]
    public void The_address_of_the_login_service_tells_the_area()
    {
        // An address that belongs to neither area is answered with -1.
        Assert.Equal((0, 1, -1), (Utility.AreaOf("1.1.1.5"), Utility.AreaOf("1.1.1.9"), Utility.AreaOf("1.1.1.10")));
        Assert.Equal("127.0.0.1", Utility.getIP("https://127.0.0.1"));
        // The two lookups fail differently: getIP throws for a name that is no host,
        // GetHostAddresses returns an empty text.
        Assert.ThrowsAny<Exception>(() => Utility.getIP("no host"));
        Assert.Equal("", Utility.GetHostAddresses("no host"));
    }

    [Fact]
    public void Only_the_property_of_its_maker_names_a_system()
    {
        // The name follows from which property exists, the version is that property's value; with
        // no such property both are empty texts.
        Device.Profile = new() { Properties = { ["ro.build.version.emui"] = "EmotionUI_10.0" } };
        Assert.Equal(("EMUI", "EmotionUI_10.0", true, false), (Rom.getName(), Rom.getVersion(), Rom.isEmui(), Rom.isMiui()));
        Device.Profile = new();
        Assert.Equal(("", "", false), (Rom.getName(), Rom.getVersion(), Rom.isEmui()));
    }

    [Fact]
    public void The_package_answers_in_the_kind_of_the_default()
    {
        Device.Profile = Profile("""{ "appProperties": { "channel": 1001, "name": "inn", "trial": true } }""");
        Assert.Equal(1001, Utility.GetAppIntProperty("channel", 5, "", 0));
        // "name" holds a text, so asking for a whole number yields the default 5 instead of a
        // conversion error.
        Assert.Equal(5, Utility.GetAppIntProperty("name", 5, "", 0));
        Assert.Equal(true, Utility.GetAppProperty("trial", false, "", 0));
        Assert.Equal("none", Utility.GetAppProperty("missing", "none", "", 0));

        // The return value is a status and the answer comes through the out parameter: 0 with the
        // value found, 2 with the default when the group is unknown.
        Assert.Equal(0, Utility.GetApplicationProperty("name", "", "metaData", 128, out object? value));
        Assert.Equal("inn", value);
        Assert.Equal(2, Utility.GetApplicationProperty("name", "none", "other", 128, out value));
        Assert.Equal("none", value);

        using LogCapture log = new();
        // The default's type selects the kind of value to read. Null has no type, so the call logs
        // an error and returns null.
        Assert.Null(Utility.GetAppProperty("name", null, "", 0));
        Assert.Contains((LogLevel.Error, "不支持获取此数据类型"), log.Lines);
    }

    [Fact]
    public void Calls_by_name_reach_the_publishers_classes_and_the_game_s_own()
    {
        // A profile lists classes with their methods and the answer of each; null stands for a
        // method that returns nothing.
        Device.Profile = Profile("""{ "classes": { "com.zorvo.sdk.ZorvoPlatformSDK": { "getChannel": 7, "openShop": null } } }""");
        Assert.Equal(7, Utility.CallSDKFunc<int>("getChannel", []));
        // The same 7 is converted to whichever type the caller asks for.
        Assert.Equal("7", Utility.CallSDKFunc<string>("getChannel", []));
        Utility.CallSDKFunc_void("openShop", ["sword"]);
        // The misspelt name is deliberate: the message has to list the methods that the profile
        // does offer.
        Assert.Contains("getChannel, openShop", Assert.Throws<PhoneException>(() => Utility.CallSDKFunc<int>("getChanel", [])).Message);
        Device.Profile = new();
        Assert.Contains("com.zorvo.sdk.ZorvoPlatformSDK",
            Assert.Throws<PhoneException>(() => Utility.CallSDKFunc<int>("getChannel", [])).Message);

        using LogCapture log = new();
        // This call ends in the game's own code, which puts a Text into the scene, so no profile
        // entry is needed.
        Utility.CallDrumalFunc("toastMessage", ["hello"]);
        Assert.Equal("hello", SceneObject.FindFirst<Text>()!.text);
        Assert.Empty(log.Own);
        // A call without the expected argument does not throw; it leaves one log line that names
        // the method.
        Utility.CallDrumalFunc("toastMessage", []);
        Assert.Contains("toastMessage", Assert.Single(log.Own).Text);
    }

    [Fact]
    public void A_member_of_a_phone_object_is_called_read_and_written_until_it_is_released()
    {
        PhoneObject cutOut = new(new GameActivity());
        cutOut.Write("layoutInDisplayCutoutMode", 1L); // scripts have whole numbers of one kind only
        Assert.Equal(1, cutOut.Read<int>("layoutInDisplayCutoutMode"));
        Assert.Equal(1280, cutOut.Call<double>("getScreenHeight"));
        cutOut.Dispose();
        Assert.Throws<ObjectDisposedException>(() => cutOut.Call("getScreenHeight"));

        // GetData and X do exist on these types, so the refusal comes from the kind of object and
        // not from a missing member.
        PhoneObject program = new(AppDomain.CurrentDomain); // nothing that a phone has
        Assert.Throws<PhoneException>(() => program.Call("GetData", "a"));
        Assert.Throws<PhoneException>(() => new PhoneObject(new System.Numerics.Vector3()).Write("X", 1));
    }

    /// <summary>
    /// A cut-out counts unless it is hidden or the system is as old as API 27. The "ro.miui.notch"
    /// property counts only beside the version name of the same system. A listed class must also
    /// answer true, since its presence alone is not enough.
    /// </summary>
    [Theory]
    [InlineData("{}", false)]
    [InlineData("""{ "cutOut": 0.05 }""", true)]
    [InlineData("""{ "cutOut": 0.05, "cutOutHidden": true }""", false)]
    [InlineData("""{ "cutOut": 0.05, "operatingSystem": "Android OS 8 / API-27" }""", false)]
    [InlineData("""{ "properties": { "ro.miui.ui.version.name": "V12", "ro.miui.notch": "1" } }""", true)]
    [InlineData("""{ "properties": { "ro.miui.notch": "1" } }""", false)]
    [InlineData("""{ "classes": { "com.huawei.android.util.HwNotchSizeUtil": { "hasNotchInScreen": true } } }""", true)]
    [InlineData("""{ "classes": { "android.util.FtFeature": { "isFeatureSupport": false } } }""", false)]
    [InlineData("""{ "features": ["com.oppo.feature.screen.heteromorphism"] }""", true)]
    public void Phones_say_in_their_own_ways_that_they_have_a_notch(string profile, bool notch)
    {
        Device.Profile = Profile(profile);
        // Has to come before isNotch is read, because the test relies on this call to look at the
        // new profile.
        NotchHelper.GetSafeArea();
        Assert.Equal(notch, NotchHelper.isNotch);
    }

    [Fact]
    public void The_safe_area_leaves_out_the_side_with_the_notch()
    {
        Device.Profile = new() { CutOut = 0.05f };
        // 0.05 of the height 1280 is 64, which leaves 1216.
        Assert.Equal(new Rect(0, 0, 720, 1216), NotchHelper.GetSafeArea());

        world.Drawing.ScreenSize = new(2400, 1080);
        Screen.Orientation = ScreenOrientation.LandscapeLeft;
        // Turned left, the area starts at 80; turned right, it starts at 0. Both are 2400 - 80 =
        // 2320 wide.
        Assert.Equal(new Rect(80, 0, 2320, 1080), NotchHelper.GetSafeArea());
        Screen.Orientation = ScreenOrientation.LandscapeRight;
        Assert.Equal(new Rect(0, 0, 2320, 1080), NotchHelper.GetSafeArea());
        Screen.Orientation = ScreenOrientation.Portrait;
    }

    [Fact]
    public void The_keyboard_covers_the_screen_while_somebody_writes()
    {
        Device.Profile = new() { KeyboardHeight = 0.4f };
        Assert.Equal(0, Utility.GetKeyboardHeight());
        TextEntry.Open(default);
        // 0.4 of 1280 is 512 for the keyboard, and the visible part ends at 1280 - 512 = 768.
        // Before the entry was opened the height was 0.
        Assert.Equal((512, 768), (Utility.GetKeyboardHeight(), GameActivity.Current.GetWindowVisibleBottom()));
    }
}
