namespace Olmeth.Art;

/// <summary>
/// The levels that the game draws by its tables, and the tables themselves. Each level is drawn until one comes that is won by aiming and
/// rarely by chance, and that asks for enough.
/// </summary>
sealed class MinerLevels : Generator
{
    const int First = 2, Last = 600, Draws = 400;
    const string Folder = "casualgame/olmeth/config/";

    public override string SourceFolder => "casualgame/olmeth/tables";

    public override void Run(GeneratorOutput output)
    {
        OreConfig ores = Read("oreconfig.json", OreConfig.Parse);
        SummaryLevelConfig summary = Read("summaryconfig.json", SummaryLevelConfig.Parse);
        output.Text(Folder + "oreconfig.json", TableText.Write(ores));
        output.Text(Folder + "summaryconfig.json", TableText.Write(summary));
        for (int level = First; level <= Last; level++)
            output.Text($"{Folder}levelconfig/{level}.json", TableText.Write(Best(level, summary, ores)));

        T Read<T>(string name, Func<string, T> parse) => parse(File.ReadAllText(output.Sources.First(s => s.FilePath.EndsWith(name)).File));
    }

    static LevelConfig Best(int level, SummaryLevelConfig summary, OreConfig ores)
    {
        // The fewest catches that win it, and how often blind shots may: newcomers can hardly fail.
        (int catches, float least, float most) = level switch
        {
            <= 5 => (2, 0.97f, 1),
            < 10 => (2, 0.2f, 0.5f),
            <= 20 => (3, 0, 0.25f),
            <= 100 => (3, 0, 0.12f),
            _ => (4, 0, 0.1f),
        };
        LevelConfig? best = null;
        float off = 1;
        for (int draw = 0; draw < Draws && off > 0; draw++)
        {
            LevelConfig made = LevelCreater.Create(level, summary, ores, isEditor: true, draw);
            LevelTrial trial = new(ores, made);
            if (trial.FewestCatches() < catches) continue;
            RandomSource random = new((uint)level);
            if (Off(10) > 0.15f || Off(60) is var now && now >= off) continue;
            if (trial.WonByAiming(random, 10)) (best, off) = (made, now);

            float Off(int plays) => trial.WonBlindly(random, plays) is var won && won < least ? least - won : Math.Max(0, won - most);
        }
        return best ?? throw new InvalidDataException($"the tables give no level {level} that can be won by aiming");
    }
}
