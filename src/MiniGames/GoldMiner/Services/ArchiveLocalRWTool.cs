using System.Text.Json;
using Task = System.Threading.Tasks.Task;

namespace Olmeth;

/// <summary>What lasts of the player's data, as the save file has it.</summary>
public class ArchiveData
{
    public string version = "";
    public int money, prop1, prop2, prop3, prop4;
    public bool freeGiftA, freeGiftB, hasPassGuide;

    /// <summary>This, with all that changed from one state of the player's data to another.</summary>
    internal ArchiveData With(ArchiveData before, ArchiveData after) => new()
    {
        version = after.version, money = Sum(money, before.money, after.money),
        prop1 = Sum(prop1, before.prop1, after.prop1), prop2 = Sum(prop2, before.prop2, after.prop2),
        prop3 = Sum(prop3, before.prop3, after.prop3), prop4 = Sum(prop4, before.prop4, after.prop4),
        freeGiftA = after.freeGiftA == before.freeGiftA ? freeGiftA : after.freeGiftA,
        freeGiftB = after.freeGiftB == before.freeGiftB ? freeGiftB : after.freeGiftB,
    };

    static int Sum(int amount, int before, int after) => (int)Math.Clamp((long)amount + after - before, 0, int.MaxValue);
}

/// <summary>
/// The save file. Several programs can share it: each adds what its player has won and takes off what he has spent, and learns of the
/// others' at its next start.
/// </summary>
public static class ArchiveLocalRWTool
{
    const string fixVersion = "1.0.0";

    static Task<Exception?> saving = Task.FromResult<Exception?>(null);
    static volatile ArchiveData known = Present(); // of this program's data, what the file has

    static string archivePath => Path.Combine(ContentFolders.Current.Persistent, "save.dat");

    /// <summary>Returns at once.</summary>
    /// <returns>What to wait for if the file is needed.</returns>
    public static Task AsyncSaveArchive()
    {
        ArchiveData present = Present();
        string path = archivePath;
        Log.Info("[Local]存档: " + path);
        Task<Exception?> now = SavedFile.Save(path, there => Merge(there, present), error => known = error is null ? present : known);
        if (now != saving) (saving = now).ContinueWith(static saved => Tell(saved.Result)); // one that waits serves several calls
        return now;
    }

    static void Tell(Exception? error)
    {
        if (error is null)
        {
            Log.Info("[local]存档成功!");
            return;
        }
        Log.Error("存档失败!");
        Log.Warning(error.Message + error.StackTrace);
    }

    static ArchiveData Present()
    {
        DataManager data = GI.Data;
        return new()
        {
            version = data.Version, money = data.Money, prop1 = data.Prop1, prop2 = data.Prop2, prop3 = data.Prop3, prop4 = data.Prop4,
            freeGiftA = data.FreeGiftA, freeGiftB = data.FreeGiftB,
        };
    }

    static byte[] Merge(byte[]? there, ArchiveData present)
    {
        ArchiveData all = (there is null ? null : ReadSound(there))?.With(known, present) ?? present;
        return Morvane.Utility.File.BytesOf(Morvane.Utility.Serialization.Serialize_Json_ContentOnly(all));
    }

    /// <returns>Whether the player has got back what he had.</returns>
    public static bool TryReadArchive()
    {
        saving.Wait(); // what is on its way there belongs to it
        string path = archivePath;
        if (!File.Exists(path)) return false;
        Log.Info("读取存档: " + path);
        try
        {
            if (Read(Morvane.Utility.File.ReadFileAllBytes(path)) is not { } saved)
            {
                Log.Warning("存档的版本号不匹配，读取失败!");
                return false;
            }
            DataManager data = GI.Data;
            (data.Money, data.FreeGiftA, data.FreeGiftB) = (saved.money, saved.freeGiftA, saved.freeGiftB);
            (data.Prop1, data.Prop2, data.Prop3, data.Prop4) = (saved.prop1, saved.prop2, saved.prop3, saved.prop4);
            known = Present();
            return true;
        }
        catch (Exception e)
        {
            Log.Error("读档失败!");
            Log.Error(e.Message + e.StackTrace);
            return false;
        }
    }

    /// <summary>Whether there is a save file of this version; another one is deleted.</summary>
    public static bool IsArchiveExsit()
    {
        saving.Wait();
        if (!File.Exists(archivePath)) return false;
        try
        {
            if (Read(Morvane.Utility.File.ReadFileAllBytes(archivePath)) is not null) return true;
        }
        catch (Exception e) { Log.Warning(e.Message + e.StackTrace); }
        ClearArchive();
        return false;
    }

    public static void ClearArchive()
    {
        saving.Wait(); // or it would come back
        GameFiles.Delete(archivePath);
    }

    /// <summary>None if it is damaged, or of another version.</summary>
    static ArchiveData? ReadSound(byte[] content)
    {
        try { return Read(content); }
        catch (JsonException e)
        {
            Log.Warning($"The save file is damaged, and written anew: {e.Message}");
            return null;
        }
    }

    /// <summary>None if it is of another version.</summary>
    static ArchiveData? Read(byte[] content)
    {
        string text = Morvane.Utility.File.ReadTextRegular(content);
        ArchiveData? saved = Morvane.Utility.Serialization.Deserialize_Json_ContentOnly<ArchiveData>(text);
        return saved?.version == fixVersion ? saved : null;
    }
}
