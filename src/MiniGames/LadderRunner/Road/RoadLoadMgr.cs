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

    // ---- for making levels ----

    static string Texts => ContentFolders.Current.Persistent + "/Resources/";

    /// <summary>Writes the names of a level's pieces into the player's own folder.</summary>
    public void SaveLevel(string path, string name, List<string> list) =>
        Createfile(string.Join(' ', list), Texts + (path == "" ? "Level" : "Level/" + path), name);

    public void SaveItem(string path, string name, List<ItemData> list) =>
        Createfile(string.Join('\n', list.Select(i => FormattableString.Invariant($"{i.name} {i.distance:G7}"))),
            Texts + (path == "" ? "Item" : "Item/" + path), name);

    public void Createfile(string info, string path, string name) => WholeFile.Write($"{path}/{name}.txt", info);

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
