namespace Zorvo.Desktop;

/// <summary>
/// The publisher's SDK as phones know it, by the names of its classes. Here they are played by the types of this folder, which ask the
/// person at the desk, keep a small store and write events to a file. Scripts can call all of it by name, so it must be safe.
/// </summary>
static class SdkClasses
{
    static SdkClasses()
    {
        PhoneObject.Calling += SdkCalls.Tell;
        Register();
    }

    public static PhoneObject Find(string name) => PhoneObject.Class(name);

    /// <summary>Puts them in the place of others that a test gave these names.</summary>
    public static void Register()
    {
        PhoneObject.AddClass("com.zorvo.support.ZorvoSDKWrapper", typeof(ZorvoSDKWrapper));
        PhoneObject.AddClass("com.zorvo.sdk.AppEventsLogger", typeof(AppEventsLogger));
        PhoneObject.AddClass("com.zorvo.sdk.ZorvoSdkOpenApi", typeof(ZorvoSdkOpenApi));
        PhoneObject.AddClass("com.zorvo.sdk.callback.ZorvoCallBackCode", typeof(ZorvoCallBackCode));
        PhoneObject.AddClass("com.zorvo.ext.DeepLinks", typeof(DeepLinks));
        PhoneObject.AddClass("com.zorvo.ext.PackageChannel", typeof(PackageChannel));
        if (!OperatingSystem.IsWindows()) PhoneObject.AddClass("com.zorvo.sample.logcat.LogcatManager", typeof(NativeOutput));
    }
}

[PhoneClass]
static class ZorvoCallBackCode
{
    public const int ZORVO_LOGIN_CANCEL = 101, ZORVO_PAY_SUCCESS = 200;
}
