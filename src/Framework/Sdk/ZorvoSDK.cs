namespace Zorvo;

/// <summary>The way to the publisher's services.</summary>
public static class ZorvoSDK
{
    static IZorvoSDK? instance;

    public static IZorvoSDK Instance => instance ??= new ZorvoSDK_Android();
    public static bool IsEnable() => true;
}
