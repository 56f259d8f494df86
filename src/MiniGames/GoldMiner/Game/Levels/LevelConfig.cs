namespace Olmeth;

/// <summary>The ores of a level, in the order in which they are made.</summary>
public partial class LevelConfig
{
    public OreDataBase[] OreDataBases = [];

    public LevelConfig() { }
    public LevelConfig(OreDataBase[] ores) => OreDataBases = ores;
}
