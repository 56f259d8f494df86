/*
 * Checks how levels are made, stored and shown, and how the tables behind them are read. Two tests
 * call LevelCreater directly and inspect the ores it returns, while others open the game through
 * Mine and look at what it loads, draws or saves. The parsed ore and summary tables are static and
 * shared between tests, so the test that needs other limits builds a summary table of its own. The
 * grid test stands apart and needs only a Host.
 */
using Olmeth;
using Direction = Olmeth.Direction;

namespace MiniGames.Tests.GoldMiner;

public class LevelTests
{
    static readonly OreConfig ores = OreConfig.Parse(OreConfig.GenerateOreConfig());
    static readonly SummaryLevelConfig summary = SummaryLevelConfig.Parse(SummaryLevelConfig.GenerateSummaryConfig());

    /// <summary>The hook swings by 60 degrees and reaches 1450 units; its pivot is 840 above the middle of the field.</summary>
    [Fact]
    public void Every_level_has_its_target_within_reach_of_its_hooks()
    {
        using Mine mine = new();
        List<OreData> kinds = OreConfig.Parse(((TextAsset)Mine.Load(OreConfig.OreConfig_path)!).Text).OreDatas;
        // A level without a file makes Load return null, and reading its Text then throws, so the
        // loop also proves that the files from 2 to 600 have no gap.
        for (int level = 2; level <= 600; level++)
        {
            OreDataBase[] lying = TableText.Read<LevelConfig>(((TextAsset)Mine.Load(Mine.LevelPath(level))!).Text).OreDataBases;
            // Ores find their kind by Type - 1, so the table must list the types in order from 1.
            // The half is an integer division: a total of 501 asks for 250.
            int target = lying.Sum(o => kinds[o.Type - 1].Value) / 2, inReach = lying.Where(Reached).Sum(o => kinds[o.Type - 1].Value);
            Assert.True(inReach >= target && target > 0, $"level {level} asks for {target}, and {inReach} can be had");
        }

        static bool Reached(OreDataBase ore)
        {
            // The vector runs from the pivot to the ore with Y counted downwards, so the angle is
            // measured from straight down. An ore at (540, -540) gives (540, 1380): about 21
            // degrees, but 1482 units away and so out of reach.
            Vector2 way = new(ore.X, 840 - ore.Y);
            return MathF.Atan2(MathF.Abs(way.X), way.Y) * Angles.ToDegrees < 60 && way.Length() < 1450;
        }
    }

    [Fact]
    public void Drawn_levels_keep_to_the_tables_and_leave_room_between_ores()
    {
        for (int level = 1; level <= 300; level++)
        {
            OreDataBase[] made = LevelCreater.Create(level, summary, ores, isEditor: true).OreDataBases;
            // Creating the same level twice must give the same text, so a draw may depend on
            // nothing but its arguments.
            Assert.Equal(TableText.Write(made), TableText.Write(LevelCreater.Create(level, summary, ores, isEditor: true).OreDataBases));
            Assert.InRange(made.Length, 8, 15);
            // OrderBy is stable, so this holds exactly when the ores already come sorted by type.
            Assert.Equal(made.OrderBy(static o => o.Type), made);
            int[] limited = level < 10 ? [4, 8, 9, 10] : [4, 7, 8, 9, 10, 11]; // one of each at the most
            Assert.All(limited, type => Assert.True(made.Count(o => o.Type == type) <= 1));
            if (level < 10) Assert.DoesNotContain(made, static o => o.Type == 11);
            foreach ((int i, OreDataBase ore) in made.Index())
            {
                // The field reaches 540 units from its middle to each side, and an ore must lie in
                // it entirely. A Diamond has a table radius of 0.5, hence 50 units, and stays
                // within 490.
                float radius = Radius(ore);
                Assert.True(MathF.Abs(ore.X) <= 540 - radius && MathF.Abs(ore.Y) <= 540 - radius);
                foreach (OreDataBase other in made.Skip(i + 1))
                    Assert.True(Vector2.Distance(new(ore.X, ore.Y), new(other.X, other.Y)) >= radius + Radius(other));
            }
        }

        static float Radius(OreDataBase ore) => 100 * ores.OreDatas[ore.Type - 1].Radius;
    }

    [Fact]
    public void Large_ores_share_no_cell_and_a_table_that_allows_too_few_is_refused()
    {
        // Fifteen ores are asked for, but only BigGold has a weight. With a MaxLimit of -1 nine of
        // them are still placed; with a limit of 5 the result is too small and Create throws
        // instead of returning a short level.
        SummaryLevelConfig table = new()
        {
            OreCountConfigs = new() { OreCount = [15], OreCountWeight = [1] },
            OreWeightConfigs = [[new("Diamond", 0, -1), new("SmallGold", 0, -1), new("MidGold", 0, -1), new("BigGold", 1, -1)]],
        };
        Assert.Equal(9, LevelCreater.Create(1, table, ores, isEditor: true).OreDataBases.Length);
        table.OreWeightConfigs[0][3].MaxLimit = 5;
        Assert.Throws<InvalidDataException>(() => LevelCreater.Create(1, table, ores, isEditor: true));
    }

    [Fact]
    public void A_running_game_shows_what_it_draws_and_saves_it()
    {
        using Mine mine = new();
        mine.Open(2);
        mine.Run(0.3f);
        Transform pool = GameManager.Instance!.gameCanvas!.OrePool;
        // Opening the level may already have put children into the pool, so later counts are
        // compared with this one.
        int before = pool.ChildCount;
        LevelCreater.CreateConfigByLevel(33, isEditor: false);
        mine.Step();
        string file = ContentFolders.Current.Persistent + "/CasualGame/Olmeth/Config/LevelConfig/33.json";
        OreDataBase last = TableText.Read<LevelConfig>(File.ReadAllText(file)).OreDataBases[^1];
        Assert.Equal(new Vector2(last.X, last.Y), ((LayoutRect)pool.Child(pool.ChildCount - 1)).AnchoredPosition);
        Assert.Equal(before + LevelCreater.oreList!.Count, pool.ChildCount);
        // ClearPool has to take away just the ores drawn by LevelCreater; the count is read after
        // a further frame.
        LevelCreater.ClearPool();
        mine.Step();
        Assert.Equal(before, pool.ChildCount);
    }

    [Fact]
    public void Tables_are_written_as_ever_and_broken_ones_are_replaced()
    {
        Assert.StartsWith("""{"OreDatas":[{"OreName":"Diamond","Type":1,"Value":450,"Radius":0.5,"Mass":1.0,"X":0.0,"Y":0.0},""",
            OreConfig.GenerateOreConfig());
        using Mine mine = new();
        mine.Files[OreConfig.OreConfig_path] = """{"OreDatas":[{"Type":2}]}""";
        mine.Files[SummaryLevelConfig.SummaryConfig_path] = "none";
        mine.Files[Mine.LevelPath(2)] = "\uFEFF" + """{"OreDataBases":[{"OreName":"x","Type":1,"X":1.5,"Y":2,"Other":[1]},{"Type":1},{"Type":5}]}""";
        mine.Open(2);
        mine.Run(0.3f);
        // Two ores of Type 1 at the built-in 450 each, together with the Type 5 ore, have 455 as
        // half their value. The target thus shows that the built-in table replaced the broken one,
        // and that a byte order mark, an unknown member and missing coordinates don't stop a level
        // from being read.
        Assert.Equal((455, 7), (GI.Data.TargetMoney, GI.Data.HookCount));
    }

    /// <summary>
    /// Numbers count from 1 and a line holds three. Going horizontally, number 4 starts the second
    /// row; going vertically, it starts the second column.
    /// </summary>
    [Theory]
    [InlineData(Direction.Horizontal, 3, 2, 0)]
    [InlineData(Direction.Horizontal, 4, 0, 1)]
    [InlineData(Direction.Vertical, 4, 1, 0)]
    public void A_grid_is_filled_line_by_line(Direction direction, int number, int column, int row)
    {
        using Host host = new();
        TransformGrid grid = new SceneObject().Add<TransformGrid>();
        (grid.direction, grid.lineNum, grid.spacing, grid.startPos) = (direction, 3, new(10, -20), new(1, 2, 0));
        grid.Transform.Position = new(100, 0, 5);
        Assert.Equal(new(101 + column * 10, 2 - row * 20, -0.1f), grid.GetPos(number));
        SceneObject[] items = [.. Enumerable.Range(0, 4).Select(static _ => new SceneObject())];
        foreach (SceneObject item in items) grid.AddItem(item);
        // Index 4 lies past the end of four items and removes nothing. Once items[1] is gone the
        // later ones move up, so items[3] stands at the third position.
        grid.RemoveItemByIndex(4);
        grid.RemoveItemByRef(items[1]);
        Assert.Equal([items[0], items[2], items[3]], grid.itemList);
        Assert.Equal(grid.GetPos(3), items[3].Transform.Position);
    }
}
