/*
 * Loads the built-in update configuration and hands out its values by key. LoadConfig creates the
 * one component on first use; LoadChannelCfg queues the callback and starts Load unless a load is
 * already running. Load fetches the file, decrypts it if needed, has Read turn the JSON into plain
 * values and then calls all who waited. loadState decides whether a call is answered at once,
 * waits or starts a new attempt. Until a load succeeds, TryGetResKeyInt relies on ResKey alone.
 */
using System.Collections;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Ostra.Base;
using Ostra.Common;

namespace AssetLoadCfg;

/// <summary>The built-in update configuration as plain values by key: settings of the channel that the build is for.</summary>
public class ChannelCfg : Component
{
    /// <summary>
    /// Null until a load has succeeded; the lookups take that as not loaded.
    /// </summary>
    [Runtime] public Dictionary<string, object?>? assetsUpdateInfo;
    [Runtime] public bool isGarbleUpdateJson;
    [Runtime] public Action<ChannelCfg>? loadedCallback;
    [Runtime] public LoadState loadState;

    /// <summary>Calls back when the configuration is there. After a failure the next call tries again, for all who wait.</summary>
    public void LoadChannelCfg(Action<ChannelCfg>? action)
    {
        if (loadState == LoadState.LOADED)
        {
            if (action != null) Call(action);
            return;
        }
        // Queued before the state is checked, so that a caller who arrives during a load is served
        // by it. A failed load leaves the queue as it is.
        loadedCallback += action;
        if (loadState == LoadState.LOADING) return;
        loadState = LoadState.LOADING;
        if (ABPathKey.Instance == null) Log.Info("ChannelCfg  not use GarbleAb");
        else isGarbleUpdateJson = !string.IsNullOrEmpty(ABPathKey.Instance.Get("update.json"));
        // Either sign is enough: a stored name for update.json, or a configuration file other than
        // the plain one.
        isGarbleUpdateJson |= AssetBundleManager.UPDATE_CONFIG != AssetBundleManager.PlainConfig;
        Dispatcher.Run(Load());
    }

    IEnumerator Load()
    {
        using Engine.WebRequest request = Engine.WebRequest.Get(BaseLoader.GetStreamingAssetsPath() + AssetBundleManager.UPDATE_CONFIG);
        yield return request.Send();
        Log.Info("AssetLoadCfg Load finished");
        // Set ahead of the checks, so that each early exit below leaves a state from which the
        // next call starts again.
        loadState = LoadState.LOADFAILED;
        if (request.Error != null)
        {
            Log.Error($"Load:{request.Url},error:{request.Error}");
            yield break;
        }
        try
        {
            assetsUpdateInfo = Read(isGarbleUpdateJson
                ? AssetBundleManager.DecryptConfig(request.Data, AssetBundleManager.UPDATE_CONFIG) : request.Text);
            // Reached only once decrypting and parsing have both succeeded.
            loadState = LoadState.LOADED;
        }
        catch (Exception e)
        {
            Log.Error($"{request.Url} is no channel configuration: {e.Message}");
            yield break;
        }
        // The queue is copied and emptied before anyone is called. The state is LOADED by now, so
        // a callback that asks again is answered directly and not queued.
        Delegate[] waiting = loadedCallback?.GetInvocationList() ?? [];
        loadedCallback = null;
        foreach (Delegate callback in waiting) Call((Action<ChannelCfg>)callback);
    }

    void Call(Action<ChannelCfg> action)
    {
        // Each callback is caught by itself, so one that throws does not keep the others from
        // being called.
        try
        {
            action(this);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
        }
    }

    /// <summary>Whole numbers become long, others double; objects and arrays maps and lists.</summary>
    internal static Dictionary<string, object?> Read(string json)
    {
        // Empty text gives no object; the exception makes Load log it and count the attempt as
        // failed.
        return Members(JsonConvert.DeserializeObject<JObject>(json, Converter.Settings) ?? throw new FormatException("it is empty"));

        static Dictionary<string, object?> Members(JObject json) =>
            json.Properties().ToDictionary(member => member.Name, member => Plain(member.Value));

        // Works down through all levels: {"a":[1,2.5]} becomes a map whose "a" is a list of the
        // long 1 and the double 2.5.
        static object? Plain(JToken json) => json switch
        {
            JObject map => Members(map),
            JArray list => list.Select(Plain).ToList(),
            JValue value => value.Value,
            _ => null,
        };
    }

    // ---- values ----

    /// <summary>A map among the values.</summary>
    public bool TryGetValue(string key, out Dictionary<string, object?>? value)
    {
        value = null;
        if (assetsUpdateInfo == null)
        {
            Log.Error("ChannelCfg, update.json 未加载");
            return false;
        }
        if (!assetsUpdateInfo.TryGetValue(key, out object? found)) return false;
        value = found as Dictionary<string, object?>;
        // A key that holds null counts as found, with a null map; a value of another type counts
        // as not found, without a log entry.
        return value != null || found == null;
    }

    public bool TryGetValue<T>(string key, out T? value) => TryGetValue(assetsUpdateInfo, key, out value);

    public bool TryGetValue<T>(Dictionary<string, object?>? map, string key, out T? value)
    {
        value = default;
        if (map == null)
        {
            Log.Error("ChannelCfg, map 为空");
            return false;
        }
        if (!map.TryGetValue(key, out object? found)) return false;
        try
        {
            // Unboxing needs the exact type: a stored 5 is a long, so asking for int fails and
            // returns false. Null fits reference types but throws for a plain value type.
            value = (T?)found;
            return true;
        }
        catch (Exception e) when (e is InvalidCastException or NullReferenceException)
        {
            Log.Error($"将 {key} 属性转换为 {typeof(T).Name} 类型失败\n{e}");
            return false;
        }
    }
}

/// <summary>The one <see cref="ChannelCfg"/>.</summary>
public static class LoadChannelCfg
{
    public static ChannelCfg? channelCfg;

    public static void LoadConfig(Action<ChannelCfg>? action)
    {
        if (channelCfg == null)
        {
            channelCfg = new SceneObject("LoadChannelGo").Add<ChannelCfg>();
            channelCfg.SceneObject.KeepAcrossScenes();
        }
        channelCfg.LoadChannelCfg(action);
    }

    /// <summary>A number of the channel, or else of the build's own settings.</summary>
    public static int TryGetResKeyInt(string key)
    {
        // Checking assetsUpdateInfo first avoids the error that TryGetValue logs when nothing is
        // loaded. Asking for long matches how Read stores whole numbers; a value such as 2.5 is
        // logged as a failed conversion and ResKey is asked instead.
        if (channelCfg != null && channelCfg.assetsUpdateInfo != null && channelCfg.TryGetValue<long>(key, out long value))
        {
            Log.Warning($"TryGetResKeyInt channelCfg key:{key}, valud:{value}");
            return (int)value;
        }
        Log.Warning("TryGetResKeyInt ResKey key:" + key);
        return ResKey.Instance == null ? 0 : ResKey.Instance.GetInt(key);
    }
}
