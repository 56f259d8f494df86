using System.Globalization;
using Ostra.Base;
using Zorvo.Desktop;

namespace Zorvo;

/// <summary>
/// Turns what the game asks into calls of the publisher's SDK, class by class and method by method as phones have it, and the SDK's
/// answers into calls of the game's functions on the main thread. On a desktop the classes in the folder Desktop stand behind those
/// names.
/// <para>The other files of this class: accounts, payment, analytics, help and links, what this market lacks.</para>
/// </summary>
public partial class ZorvoSDK_Android : IZorvoSDK
{
    /// <summary>The preference that holds the answer to the question for consent: 0 while it is open, then 1.</summary>
    public const string ConsentKey = "privacy_consent";

    /// <summary>Update servers that a developer chose for this run, in place of those that the content names.</summary>
    public static string[] UpdateAddresses = [];

    readonly Dictionary<string, PhoneObject> pluginClassSet = [];
    PhoneObject? pluginClass, pluginClass2, pluginOpenApiClass, activity;

    /// <summary>What the SDK says when the player has cancelled a login, and when a payment went well.</summary>
    readonly int ZORVO_LOGIN_CANCEL;
    public readonly int ZORVO_PAY_SUCCESS;

    public ZorvoSDK_Android()
    {
        using PhoneObject codes = SdkClasses.Find("com.zorvo.sdk.callback.ZorvoCallBackCode");
        ZORVO_LOGIN_CANCEL = codes.Read<int>(nameof(ZORVO_LOGIN_CANCEL));
        ZORVO_PAY_SUCCESS = codes.Read<int>(nameof(ZORVO_PAY_SUCCESS));
    }

    PhoneObject Wrapper => pluginClass ??= Open("com.zorvo.support.ZorvoSDKWrapper");
    PhoneObject EventsLogger => pluginClass2 ??= Open("com.zorvo.sdk.AppEventsLogger");
    PhoneObject OpenApi => pluginOpenApiClass ??= Open("com.zorvo.sdk.ZorvoSdkOpenApi");

    /// <summary>The part of the phone's system that belongs to the game.</summary>
    public PhoneObject CurrrentActivity => activity ??= new(ZorvoActivity.Current);

    PhoneObject Open(string name)
    {
        PhoneObject found = SdkClasses.Find(name);
        activity = new(ZorvoActivity.Current);
        return found;
    }

    /// <summary>Calls a method of the SDK by its name; a failure is reported, not raised.</summary>
    public void PluginInstCallStatic(string methodName, object?[] args) =>
        TryCall(() => Wrapper, nameof(PluginInstCallStatic), methodName, args);

    public void PluginLogInstCallStatic(string methodName, params object?[] args) =>
        TryCall(() => EventsLogger, nameof(PluginLogInstCallStatic), methodName, args);

    /// <returns>What went wrong, which the event has reported; null if nothing did.</returns>
    string? TryCall(Func<PhoneObject> target, string reportedAs, string method, params object?[] args)
    {
        try
        {
            target().Call(method, args);
            return null;
        }
        catch (Exception e)
        {
            Report(reportedAs, e);
            return e.Message;
        }
    }

    /// <summary>Tells the analytics of an error; from any thread.</summary>
    internal void Report(string eventName, Exception error)
    {
        try
        {
            TrackEvent(eventName, Json.Write(new Dictionary<string, object?> { ["message"] = error.Message }, JsonModule.Compact));
        }
        catch (Exception e)
        {
            Log.Error($"{eventName}: {error.Message}; it can't be reported: {e.Message}");
        }
    }

    /// <summary>Makes the call; a failure is logged behind these words.</summary>
    static void Try(string words, Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            Log.Error(words + e.Message);
        }
    }

    static T Try<T>(string words, T otherwise, Func<T?> call)
    {
        T? answer = otherwise;
        Try(words, () => answer = call());
        return answer ?? otherwise;
    }

    /// <exception cref="FileNotFoundException">The program came without it.</exception>
    internal static string ReadResource(string name) => Resources.Load<TextAsset>(name) is { Alive: true } file
        ? file.Text
        : throw new FileNotFoundException($"the resource {name} is missing");

    // ---- any method of any class, for scripts ----

    /// <summary>Calls a static method of a class of the phone. Failures are logged.</summary>
    /// <param name="argTypes">For each argument the letter of its type (D F C B I J S Z), or nothing to leave it as it is.</param>
    /// <param name="arg">Gets the converted values.</param>
    public void CallStatic(string classPath, string methodName, List<string?> argTypes, List<object?> arg)
    {
        if (string.IsNullOrEmpty(classPath))
        {
            Log.Error("CallStatic classPath is null, name:" + classPath);
            return;
        }
        PhoneObject? javaClass = GetPluginClassInstance(classPath);
        if (javaClass == null)
        {
            Log.Error("CallStatic javaClass is null, name:" + classPath);
            return;
        }
        try
        {
            for (int i = 0; i < argTypes.Count; i++)
            {
                if (string.IsNullOrEmpty(argTypes[i])) continue;
                Type? type = argTypes[i] switch
                {
                    "D" => typeof(double),
                    "F" => typeof(float),
                    "C" => typeof(char),
                    "B" => typeof(byte),
                    "I" => typeof(int),
                    "J" => typeof(long),
                    "S" => typeof(short),
                    "Z" => typeof(bool),
                    _ => null,
                };
                if (type == null) Log.Error("不支持的格式");
                else arg[i] = Convert.ChangeType(arg[i], type, CultureInfo.InvariantCulture);
            }
            javaClass.Call(methodName, [.. arg]);
        }
        catch (Exception e)
        {
            Log.Error($"{methodName} exception:{e}");
        }
    }

    /// <summary>Classes that the phone doesn't have are logged, and are none.</summary>
    public PhoneObject? GetPluginClassInstance(string packagePath)
    {
        if (string.IsNullOrEmpty(packagePath))
        {
            Log.Error("pachagePath 不能为空");
            return null;
        }
        if (pluginClassSet.TryGetValue(packagePath, out PhoneObject? known)) return known;
        try
        {
            return pluginClassSet[packagePath] = SdkClasses.Find(packagePath);
        }
        catch (PhoneException e)
        {
            Log.Error(e.ToString());
            return null;
        }
    }
}
