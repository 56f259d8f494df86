using System.Text.Json;
using Ostra.Base;
using Scripting.Replacement;

namespace Ostra.Script;

// What the game's package says of itself, calls by name into the phone's system, and labels for a profiler.
public partial class Utility
{
    const string SdkClass = "com.zorvo.sdk.ZorvoPlatformSDK";
    const string PropertiesField = "metaData"; // of the package's information, when it was asked for with this flag:
    const int WithProperties = 128;

    public static Action<string>? OnBeginSample;
    public static Action? OnEndSample;

    static readonly List<string> listProfilerString = [];

    /// <summary>A value of the kind that the default has: a whole number, a text or a truth.</summary>
    public static object? GetAppProperty(string key, object? defaultValue, string filedName, int propertyType)
    {
        if (defaultValue is int or bool or string or long) return ReadProperty(key, defaultValue);
        Log.Error("不支持获取此数据类型");
        return defaultValue;
    }

    public static object? GetAppIntProperty(string key, int defaultValue, string filedName, int propertyType) =>
        GetAppProperty(key, defaultValue, filedName, propertyType);

    /// <returns>0: read, or the default because there is none; 2: the package has no information of that name, or wasn't asked for
    /// it.</returns>
    public static int GetApplicationProperty(string key, object? defaultValue, string bundleName, int propertyType, out object? value)
    {
        value = defaultValue;
        if (bundleName != PropertiesField || (propertyType & WithProperties) == 0) return 2;
        if (defaultValue is int or bool or string or long or double) value = ReadProperty(key, defaultValue);
        else Log.Error("不支持获取此数据类型");
        return 0;
    }

    public static object GetApplicationIntProperty(string key, int defaultValue, string bundleName, int propertyType, out object? value) =>
        GetApplicationProperty(key, defaultValue, bundleName, propertyType, out value);

    /// <summary>As on phones, a value of another kind counts as none.</summary>
    static object ReadProperty(string key, object defaultValue)
    {
        if (!Device.Profile.AppProperties.TryGetValue(key, out JsonElement value)) return defaultValue;
        try
        {
            return value.Deserialize(defaultValue.GetType()) ?? defaultValue;
        }
        catch (JsonException)
        {
            return defaultValue;
        }
    }

    /// <summary>Calls the publisher's SDK; a method that it lacks is an error.</summary>
    [Replaceable]
    public static T? CallSDKFunc<T>(string method, object?[]? args) => PhoneObject.Class(SdkClass).Call<T>(method, args ?? []);

    public static void CallSDKFunc_void(string method, object?[]? args) => PhoneObject.Class(SdkClass).Call(method, args ?? []);

    /// <summary>Calls the game's own part of the phone's system (<see cref="GameActivity"/>); errors are only logged.</summary>
    public static void CallDrumalFunc(string method, object?[]? args)
    {
        try
        {
            new PhoneObject(GameActivity.Current).Call(method, args ?? []);
        }
        catch (Exception e)
        {
            GameObjectPool.PrintError(e.ToString());
        }
    }

    /// <returns>The label's number for <see cref="BeginSample"/>.</returns>
    public static int AppendProfilerString(string str)
    {
        listProfilerString.Add(str);
        return listProfilerString.Count - 1;
    }

    public static void BeginSample(int idx) => OnBeginSample?.Invoke(idx < listProfilerString.Count ? listProfilerString[idx] : "Unknown");

    public static void EndSample() => OnEndSample?.Invoke();
}
