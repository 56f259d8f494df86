namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Brings everything that the game needs, by short names, from the host.</summary>
public class ResMgr : BaseManager<ResMgr>
{
    Action<string, Action<EngineObject?>>? mLoader;

    /// <summary>Each opening of the game has its own; none while it is closed.</summary>
    public Action<string, Action<EngineObject?>>? Loader => mLoader;

    public void SetLoadFun(Action<string, Action<EngineObject?>>? loader)
    {
        DebugLog.Write("111111111111");
        mLoader = loader;
    }

    /// <summary>Pictures and sounds are found in their folders, whether or not the name tells these.</summary>
    static string PathOf(Type type, string name)
    {
        string Below(string folder) => name.Contains('/') ? name : folder + name;
        string path = type == typeof(Texture) ? $"res/{Below("texture/")}.png"
            : type == typeof(SoundClip) ? $"res/{Below("audio/")}.mp3"
            : type == typeof(TextAsset) ? $"runresource/release/db/{name}.csv"
            : $"res/{name}.prefab";
        return ("casualgame/tessolin/" + path).ToLowerInvariant();
    }

    /// <param name="callBack">Gets none if there is no such asset, or it is of another kind.</param>
    /// <param name="process">Is never called: the host doesn't tell how far it is.</param>
    public void LoadAsync<T>(string name, Action<T?>? callBack = null, Action<float>? process = null) where T : EngineObject
    {
        if (mLoader is null) throw new InvalidOperationException($"nobody can load '{name}': the game isn't open");
        string path = PathOf(typeof(T), name);
        DebugLog.Write(name);
        DebugLog.Write(path);
        mLoader(path, asset => callBack?.Invoke((asset is Sprite picture ? picture.Texture : asset) as T));
    }
}
