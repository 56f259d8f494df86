namespace Olmeth.Art;

/// <summary>The levels that the game draws by its tables, and the tables themselves.</summary>
sealed class MinerLevels : Generator
{
    const int First = 2, Last = 600;
    const string Folder = "casualgame/olmeth/config/";

    public override string SourceFolder => "casualgame/olmeth/tables";

    public override void Run(GeneratorOutput output)
    {
        OreConfig ores = Read("oreconfig.json", OreConfig.Parse);
        SummaryLevelConfig summary = Read("summaryconfig.json", SummaryLevelConfig.Parse);
        output.Text(Folder + "oreconfig.json", TableText.Write(ores));
        output.Text(Folder + "summaryconfig.json", TableText.Write(summary));
        for (int level = First; level <= Last; level++)
            output.Text($"{Folder}levelconfig/{level}.json", TableText.Write(LevelCreater.Create(level, summary, ores, isEditor: true)));

        T Read<T>(string name, Func<string, T> parse) => parse(File.ReadAllText(output.Sources.First(s => s.FilePath.EndsWith(name)).File));
    }
}
