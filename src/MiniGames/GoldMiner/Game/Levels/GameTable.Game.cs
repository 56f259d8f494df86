namespace Olmeth;

public partial class OreConfig
{
    public const string OreConfig_path = "casualgame/olmeth/config/oreconfig.json";

    /// <summary>Whether there is a table to play by.</summary>
    public static bool HasLoaded;

    public static void LoadOreConfig() => GameTable.Load(OreConfig_path, Parse, GenerateOreConfig, static table =>
    {
        GI.Data.OreConfig = table;
        HasLoaded = true;
    });
}

public partial class SummaryLevelConfig
{
    public const string SummaryConfig_path = "casualgame/olmeth/config/summaryconfig.json";

    /// <summary>Whether there is a table to play by.</summary>
    public static bool HasLoaded;

    public static void LoadSummaryConfig() => GameTable.Load(SummaryConfig_path, Parse, GenerateSummaryConfig, static table =>
    {
        GI.Data.SummaryLevelConfig = table;
        HasLoaded = true;
    });
}

static class GameTable
{
    /// <exception cref="InvalidDataException">The host has none.</exception>
    public static string TextOf(EngineObject? asset) =>
        asset is TextAsset { Alive: true } file ? file.Text : throw new InvalidDataException("there is no such file");

    /// <summary>Without a sound table the game is played by the one that it knows by heart.</summary>
    public static void Load<T>(string path, Func<string, T> parse, Func<string> otherwise, Action<T> done) => HostAssets.Load(path, asset =>
    {
        T table;
        try { table = parse(TextOf(asset)); }
        catch (Exception e)
        {
            Log.Error($"{path} can't be used: {e.Message}");
            table = parse(otherwise());
        }
        done(table);
    });
}
