namespace VelkorEnter;

/// <summary>
/// Reads the two texts of a level: the names of its pieces, without the first, and a line for each thing on it, with its distance.
/// </summary>
public class RoadLoadMgr : Singleton<RoadLoadMgr>
{
    public List<string> LoadLevel(string path, string name, char split = ' ') => [.. Lines("Level", path, name).SelectMany(Words)];

    public List<ItemData> LoadItem(string path, string name, char split = ' ')
    {
        List<ItemData> items = [];
        foreach (string line in Lines("Item", path, name))
            if (Words(line) is [string item, string distance, ..])
                items.Add(new(item, float.TryParse(distance, out float at) && float.IsFinite(at) ? at : 0));
        return items;
    }

    static string[] Lines(string folder, string path, string name)
    {
        string place = path == "" ? $"{folder}/{name}" : $"{folder}/{path}/{name}";
        if (VelkorEnter.Instance.poolGO is { Alive: true } pool && pool.Transform.Find(place) is { Alive: true } holder &&
            holder.SceneObject.Get<DataProxy>() is { textAsset: { Alive: true } text })
            return text.Text.Split('\n');
        Log.Error($"Failed LoadLevel from {place}");
        return [];
    }

    static string[] Words(string line) => line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}
