namespace Battle.Tests;

/// <summary>Which field suits those who take part.</summary>
public class LayoutTests
{
    static bool[] Occupied(params int[] positions) => [.. Enumerable.Range(0, 12).Select(positions.Contains)];

    [Theory]
    [InlineData("a_F3B3_F3B3_b", 6)]
    [InlineData("a_F2B1_F3_b", 0)]
    [InlineData("a_f2b1_F3_b", 0)]
    [InlineData("a_S4_F3_b", 10000)] // somebody stands in both rows
    [InlineData("a_S4_F2_b", 20000)]
    [InlineData("a_F2_F3_b", 0)] // nobody asks for the back row
    [InlineData("a_F2X9_F3_b", 0)]
    [InlineData("a_F2B1_S4_b", 1)]
    [InlineData("a_F2Bx_F3_b", 10000)]
    [InlineData("a_F2B1_F3B_b", int.MaxValue)]
    [InlineData("a_F2B1_F3", int.MaxValue)]
    public void Names_tell_how_well_a_layout_fits(string name, int score) =>
        Assert.Equal(score, new BattleLayoutDirectory().Evaluate(name, 2, 1, 3, 0, [], []));

    [Fact]
    public void Among_the_best_the_battles_own_chance_decides()
    {
        BattleLayoutDirectory directory = new()
        {
            directory = "field", names = ["a_F3B3_F3B3_b", "a_F2B1_F3_b", "c_F2B1_F3_b", "odd"], bossNames = ["a_F2B1_4_b", "a_F3B3_4_b", "a_F2B1_5_b"],
            defaultName = "whole/path",
        };
        bool[] layout = Occupied(0, 1, 3, 6, 7, 8);
        Assert.Equal(["a_F2B1_F3_b", "c_F2B1_F3_b"], directory.GetValidBattleLayout(layout));
        string[] drawn = [.. Enumerable.Range(0, 20).Select(seed => directory.SelectBattleLayout(layout, new(seed)))];
        Assert.Equal(["field/a_F2B1_F3_b.prefab", "field/c_F2B1_F3_b.prefab"], drawn.Distinct().Order());
        Assert.Equal("field/a_F2B1_4_b.prefab", directory.SelectBattleBossLayout(layout, 4, new(1)));
        Assert.Equal(3, Enumerable.Range(0, 20).Select(seed => directory.SelectBattleBossLayout(layout, 9, new(seed))).Distinct().Count());
        Assert.Equal("whole/path", new BattleLayoutDirectory { defaultName = "whole/path" }.SelectBattleLayout(layout, null));
    }

    [Theory]
    [InlineData("F3B3S2", 8)]
    [InlineData("F3X4", 3)]
    [InlineData("F3B", 1)]
    public void A_layout_knows_its_places(string descriptor, int places)
    {
        using World world = new();
        BattleLayoutDescriptor d = new SceneObject("layout").Add<BattleLayoutDescriptor>();
        d.descriptor = descriptor;
        Assert.Equal(places, d.GetMaxSlot());
    }
}
