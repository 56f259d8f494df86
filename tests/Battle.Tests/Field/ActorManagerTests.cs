namespace Battle.Tests;

public sealed class ActorManagerTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    /// <param name="map">The index of each position's node, or "-" for none; the rest of the positions has none.</param>
    static BattleActorManager Field(string map)
    {
        SceneObject template = SceneObject.CreateTemplate("field");
        template.Add<BattleLayoutDescriptor>().nodeMap = [.. map.Split(' ').Select(n => n == "-" ? 99 : int.Parse(n))];
        BattleActorManager manager = template.Add<BattleActorManager>();
        for (int i = 0; i < 12; i++) manager.nodeList.Add(SceneObject.CreateTemplate($"{i}", template.Transform).Add<BattleActorNode>());
        return EngineObject.Copy(template).Get<BattleActorManager>()!;
    }

    [Fact]
    public void Each_position_gets_its_node_or_a_free_one_of_its_row()
    {
        (string Map, string Taken, string Expected)[] table =
        [
            ("0 1 2 3 4 5 6 7 8 9 10 11", "0 4 11", "0:0 1:1 2:2 3:3 4:4 5:5 6:6 7:7 8:8 9:9 10:10 11:11"),
            ("- 1 2", "0 1", "0:2 1:1"), // the free node of the row
            ("- - 2", "0 1", "1:2"), // one only, for the later place
            ("- - 2 3", "0 1 2", "2:2 3:3"), // none is free, and none comes from another row
            ("0 1 2 0 1 2", "3 4", "0:0 1:1 2:2 3:0 4:1 5:2"), // one row for front and back
            ("12 -1 1", "0", "0:1"), // there are no such nodes
        ];
        foreach ((string map, string taken, string expected) in table)
        {
            BattleActorManager manager = Field(map);
            bool[] layout = new bool[12];
            foreach (string position in taken.Split(' ')) layout[int.Parse(position)] = true;
            manager.RemapNodePosition([.. layout.Select(static here => !here)]); // an earlier battle
            manager.RemapNodePosition(layout);
            Assert.Equal(expected, string.Join(' ', manager.nodes.OrderBy(pair => pair.Key).Select(pair => $"{pair.Key}:{pair.Value.Name}")));
            foreach ((int position, BattleActorNode node) in manager.nodes)
                if (layout[position]) Assert.Equal(position, node.Position);
        }
    }

    [Fact]
    public void Sides_know_their_friends()
    {
        BattleActorManager manager = Field("0 1 2 3 4 5 6 7 8 9 10 11");
        manager.RemapNodePosition(new bool[12]);
        BattleActorNode below = manager.nodeList[5], above = manager.nodeList[6];
        Assert.Contains(below, manager.GetFriendNodes(below)!);
        Assert.Contains(above, manager.GetEnemyNodes(below)!);
        Assert.Contains(above, manager.GetFriendNodes(above)!);
        above.Position = -1;
        Assert.Null(manager.GetFriendNodes(above));
    }
}
