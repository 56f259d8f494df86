using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Ostra.Base;

namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>
/// Keeps its public fields in a file of its own. Whoever changes them says so by <see cref="IsDataDirty"/>. A file of another version is
/// left out.
/// </summary>
public abstract class ISerializableData : IData
{
    const float Patience = 5; // seconds until a save that failed is tried again

    public int _dataVersion;

    string? _filePath;
    float waitUntil;

    [JsonIgnore] public bool IsDataDirty { get; set; }
    internal bool Waiting => Clock.RealTime < waitUntil;

    [JsonIgnore] public string filePath =>
        _filePath ??= $"{ResourceLoad.GetLocalDataPath()}/{GetType().Namespace}/{GetType().Name}_{GetFileMark()}.local";

    public virtual int GetDataVersion() => 20210715;
    public abstract void Init();

    /// <summary>Tells several files of one class apart.</summary>
    public virtual string GetFileMark() => "";

    public virtual void Serialize()
    {
        try
        {
            _dataVersion = GetDataVersion();
            ResourceLoad.SaveFile(System.Text.Encoding.UTF8.GetBytes(Json.Write(this, JsonModule.Compact)), filePath);
            (IsDataDirty, waitUntil) = (false, 0);
        }
        catch (Exception e)
        {
            Log.Warning($"Serialize fail:{filePath} exception:{e.Message}");
            waitUntil = Clock.RealTime + Patience;
        }
        OnSerializeResult(!IsDataDirty);
    }

    public virtual void OnSerializeResult(bool isSuccess) { }

    public virtual void Deserialize()
    {
        bool loaded = false;
        try
        {
            if (File.Exists(filePath) && JObject.Parse(GameFiles.ReadText(filePath)) is { } saved
                && (int?)saved[nameof(_dataVersion)] == GetDataVersion())
            {
                JsonData.Fill(this, saved.ToString());
                loaded = true;
            }
        }
        catch (Exception e)
        {
            Log.Warning($"Serialize fail:{filePath} exception: {e.Message}");
            Init(); // part of it may have been read
        }
        OnDeserializeResult(loaded);
    }

    public virtual void OnDeserializeResult(bool isSuccess) { }
}
