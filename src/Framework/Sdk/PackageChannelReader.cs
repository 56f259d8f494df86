using Zorvo.Desktop;

/// <summary>The channel that is written into the installed package.</summary>
public static class PackageChannelReader
{
    /// <returns>None for a package without one; empty when it can't be read.</returns>
    public static string? getChannel()
    {
        try
        {
            object? context = new PhoneObject(ZorvoActivity.Current).Call<object>("getApplicationContext");
            return SdkClasses.Find("com.zorvo.ext.PackageChannel").Call<string>("getChannel", context);
        }
        catch (Exception e)
        {
            Log.Warning("PackageChannelReader: " + e.Message);
            return "";
        }
    }
}
