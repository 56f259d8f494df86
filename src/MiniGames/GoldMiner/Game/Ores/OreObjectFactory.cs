/*
 * Builds ores by copying their kind's entry from the ore table and, unless only data is wanted,
 * hanging a copy of the matching template into a pool on the canvas. AddView ties the two together
 * in both directions, so the hook can get from a view to its ore. The table, the templates and the
 * canvas must be there first, and adding the ore to the level's list is left to the caller.
 */
namespace Olmeth;

/// <summary>Makes ores of every kind.</summary>
public static class OreObjectFactory
{
    /// <summary>An ore of a level's file. Its place is still to be set.</summary>
    public static OreCtrl Create(OreDataBase entry)
    {
        // Value, radius and mass come from the table; only the type and name come from the file.
        OreData data = NewData(entry.Type);
        data.OreName = entry.OreName;
        return AddView(new(data), Canvas.OrePool);
    }

    /// <summary>One that waits aside.</summary>
    public static OreCtrl Create(int type) => AddView(new(NewData(type)), Canvas.tempPoolRoot);

    /// <param name="isEditor">Makes data alone, and nothing to see.</param>
    public static OreCtrl Create(int type, bool isEditor)
    {
        OreCtrl ore = new(NewData(type));
        return isEditor ? ore : AddView(ore, Canvas.OrePool);
    }

    public static Squirrel CreateSquirrel(int lane, bool hasDiamond)
    {
        Squirrel squirrel = new(NewData(hasDiamond ? OreType.RichSquirrel : OreType.Squirrel), lane);
        AddView(squirrel, Canvas.OrePool, turned: false);
        // Init places the view and starts the run, so it needs the view made above.
        squirrel.Init();
        return squirrel;
    }

    static GameCanvas Canvas => GameManager.Instance!.gameCanvas!;

    static OreData NewData(int type)
    {
        // Types count from 1: type 11 is at index 10. The clone keeps changes to one ore out of
        // the table.
        OreData data = GI.Data.OreConfig!.OreDatas[type - 1].Clone();
        (data.X, data.Y) = (0, 0);
        return data;
    }

    internal static OreCtrl AddView(OreCtrl ore, Transform pool, bool turned = true)
    {
        if (PrefabConfig.OreObjects[ore.data.Type - 1] is not { Alive: true } template)
            throw new InvalidOperationException($"There is no template for ores of type {ore.data.Type}");
        SceneObject made = EngineObject.Copy(template, pool);
        ore.view = made.Add<OreView>();
        ore.view.oreCtrl = ore;
        if (turned) made.Transform.LocalAngles = new(0, 0, RandomSource.Shared.Range(0, 360));
        return ore;
    }
}
