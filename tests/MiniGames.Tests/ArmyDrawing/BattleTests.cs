/*
 * Builds small levels from markup, lets them run for a counted number of steps and checks who is
 * left, where they are and what end the level reports. Open places the enemies and an optional
 * piece made by Piece or Gate, then copies the soldiers in and takes one step. The tests must call
 * it first, since controller is null until then. A step lasts 0.02 s, so Step(50) is one second.
 */
using Kestrin;
using ryx;

namespace MiniGames.Tests.ArmyDrawing;

/// <summary>Soldiers, enemies and what lies between them. y runs down the screen.</summary>
public sealed class BattleTests : IDisposable
{
    const string Soldier = """
        <ZelmType entityType="PlayerDogface"/><Body2D mass="20" gravityScale="100" freezeRotation="true"/><CircleCollider2D radius="10"/>
        <SpriteRenderer/><Animator/><GrassSodier animator="#/" spriterenderer="#/"/>
        """;
    /// <summary>
    /// The "#/" paths point at the root of the markup. That suits a soldier, who is made on his
    /// own, but an enemy is written inside the level, so Open replaces them with the path from the
    /// level's root, such as "#enemies/e0".
    /// </summary>
    const string Enemy = """
        <ZelmType entityType="EnemyDogface"/><Body2D gravityScale="0" freezeRotation="true"/><CircleCollider2D radius="10"/>
        <SpriteRenderer/><Animator/><GrassEnemy animator="#/" spriterenderer="#/"/>
        """;
    /// <summary>
    /// For tests that need a living enemy in the level without the soldiers meeting him.
    /// </summary>
    static readonly Vector2 faraway = new(9000, 5000);

    readonly Host host = new();
    readonly KestrinEnter game = new();
    GrassGameController controller = null!;

    public void Dispose() => host.Dispose();

    /// <summary>The soldiers' layer stands somewhere else than at the origin.</summary>
    void Open(Vector2[] soldiers, Vector2[] enemies, string pieces = "", bool main = true)
    {
        // Invariant formatting keeps the decimal point, whatever the culture of the machine; a
        // comma would spoil the position.
        string all = string.Concat(enemies.Select((place, i) =>
            FormattableString.Invariant(
                $"<object name='e{i}' position='{place.X} {place.Y} 0'>{Enemy.Replace("#/", $"#enemies/e{i}")}</object>")));
        host.Open(game, $"""
            <object name="Level">
              <WembricMain sodiersRoot="#soldiers"/><GrassGameController/>
              <object name="soldiers" position="300 40 0"/>
              <object name="enemies"><GrassEnemyGroup EnemyGroupMain="{(main ? "true" : "false")}"/>{all}</object>
              {pieces}
            </object>
            """);
        controller = game.gameObj!.Get<GrassGameController>()!;
        controller.SodierPrefab = Host.Make($"<object name='Soldier'>{Soldier}</object>");
        // The places are world positions, although the parent stands at (300, 40). A soldier
        // opened at (0, 0) is therefore expected near x = 0, not near 300.
        foreach (Vector2 place in soldiers)
            EngineObject.Copy(controller.SodierPrefab, new Vector3(place, 0), Quaternion.Identity,
                game.gameObj!.Transform.Find("soldiers"));
        host.Step();
    }

    GrassEnemyGroup Group => game.gameObj!.GetInChildren<GrassEnemyGroup>()!;

    static string Piece(ZelmEntityType type, string more = "") => $"""
        <object name="piece" position="0 100 0"><ZelmType entityType="{type}"/><BoxCollider2D trigger="true" size="400 20"/>{more}</object>
        """;

    /// <summary>
    /// Unlike Piece, the object gets no position or box here: place and size are given to
    /// WembricChangeNum. Its paths start at the level's root, so they work only if the gate is a
    /// direct child of it, as in Open.
    /// </summary>
    static string Gate(ZelmEntityType type, int number) => $"""
        <object name="piece"><ZelmType entityType="{type}"/><SpriteRenderer drawMode="Sliced"/><ChainCollider2D trigger="true"/>
          <WembricChangeNum bgSprite="#piece" textMesh="#piece/text" pos="0 100" size="400 40" num="{number}"/>
          <object name="text"><TextMesh/></object>
        </object>
        """;

    /// <summary>
    /// Multiplying leaves the gate as it was: 3 soldiers through *2 make 6. Subtracting takes one
    /// soldier for each point: 5 against 3 leaves none and "-2" on the gate. A null text stands for
    /// a gate that has been switched off.
    /// </summary>
    [Theory]
    [InlineData(ZelmEntityType.ChangeNumMUL, 5, 1, 5, "*5")]
    [InlineData(ZelmEntityType.ChangeNumMUL, 2, 3, 6, "*2")]
    [InlineData(ZelmEntityType.ChangeNumSUB, 2, 3, 1, null)] // broken: the third one passes where it stood
    [InlineData(ZelmEntityType.ChangeNumSUB, 5, 3, 0, "-2")]
    [InlineData(ZelmEntityType.BlockNumSUB, 0, 3, 0, "")]
    public void Soldiers_come_through_a_gate(ZelmEntityType type, int number, int soldiers, int left, string? text)
    {
        // Three soldiers start at (-60, 0), (0, -60) and (60, -120), so they reach the gate one
        // after another and the number changes between them.
        Vector2[] places = [.. Enumerable.Range(0, soldiers).Select(i => new Vector2(i * 60 - 60, -i * 60))];
        Open(places, [faraway], Gate(type, number));
        host.Step(60);
        Assert.Equal(left, controller.GetAllSodier().Count);
        // Copies made by a gate must appear near the one who passed, not at the offset of the
        // soldiers' layer.
        Assert.All(controller.GetAllSodier(), s => Assert.InRange(s.Transform.Position.X, -130, 130));
        // A used-up gate is only inactive, not destroyed, so Find still has to return it here.
        SceneObject gate = game.gameObj!.Transform.Find("piece")!.SceneObject;
        Assert.Equal(text, gate.Active ? gate.GetInChildren<TextMesh>()!.Text : null);
    }

    [Fact]
    public void A_lost_soldier_joins_whoever_touches_him()
    {
        // The two stand side by side and touch the piece at the same height, yet it may add only
        // one man: 2 + 1 = 3.
        Open([new(0, 0), new(50, 0)], [faraway], Piece(ZelmEntityType.NeutralSodier));
        host.Step(60);
        Assert.Equal(3, controller.GetAllSodier().Count);
        Assert.Null(game.gameObj!.Transform.Find("piece"));
    }

    /// <summary>
    /// The stick covers x from -200 to 200 and y from 90 to 110. At x = -150 a soldier above it (y
    /// = 85) is thrown to the left and one below it (y = 115) to the right, as a turning bar would
    /// do.
    /// </summary>
    [Theory]
    [InlineData(99.9f, 85, 1, 400)]
    [InlineData(-150, 85, -1, 40)]
    [InlineData(-150, 115, 1, 40)]
    public void A_turning_stick_throws_soldiers_aside(float x, float y, int side, float least)
    {
        Open([new(x, y)], [faraway], Piece(ZelmEntityType.RotateStick));
        // Keeps the sideways speed of greatest size with its sign, because the throw may fall into
        // any of the 30 steps and fade afterwards.
        float speed = 0;
        for (int i = 0; i < 30; i++)
        {
            host.Step();
            Vector2 v = controller.GetAllSodier()[0].rigid.Velocity;
            if (MathF.Abs(v.X) > MathF.Abs(speed)) speed = v.X;
        }
        // Multiplying by the side tests direction and strength at once: -50 with side -1 gives 50,
        // which is enough for 40, while +50 would give -50 and fail.
        Assert.True(speed * side >= least, $"{speed}");
    }

    [Fact]
    public void Who_moves_by_code_only_is_hit_all_the_same()
    {
        // Nobody leads the enemies, so the soldier's body is no dynamic one; neither is that of the enemy who comes.
        Open([new(0, 0)], [new(0, 150), faraway], main: false);
        Assert.Equal(BodyKind.Kinematic, controller.GetAllSodier()[0].rigid.Kind);
        Body2D comes = Group.GetInChildren<GrassEnemy>()!.rigid;
        comes.Kind = BodyKind.Kinematic;
        // The enemy moves up 4 units a step, from y = 150 to 150 - 39 * 4 = -6, and so passes
        // right over the soldier at 0.
        for (int i = 0; i < 40; i++)
        {
            comes.MoveTo(new(0, 150 - i * 4));
            host.Step();
        }
        Assert.Empty(controller.GetAllSodier());
        // The one still alive is the faraway enemy. He is why the end below is a defeat, whereas
        // two last fighters who kill each other give a victory.
        Assert.Single(Group.GetAllInChildren<GrassEnemy>(), e => !e.IsDie);
        host.Step(50);
        Assert.Equal(["Finish False False 0"], host.Messages);
    }

    [Fact]
    public void When_the_last_two_kill_each_other_the_level_is_won_a_second_later()
    {
        Open([new(0, 0)], [new(0, 60)]);
        // After 0.6 s the fight is decided but nothing has been reported yet; the message comes
        // only during the next 50 steps.
        host.Step(30);
        Assert.Empty(controller.GetAllSodier());
        Assert.True(controller.IsGameOver);
        Assert.Empty(host.Messages);
        host.Step(50);
        Assert.Equal(["Finish True True 0"], host.Messages);
        Assert.Empty(game.gameObj!.GetAllInChildren<GrassCharacter>()); // both have faded away
    }

    [Fact]
    public void Soldiers_run_at_an_enemy_who_fights_in_clear_view()
    {
        foreach (bool hidden in (bool[])[false, true])
        {
            // Index 4 of the names is the layer that the wall below is given. The wall covers y
            // from -350 to 550 at x = 450, where the straight line to the enemy passes at y = 150.
            host.World.Drawing.Layers.names = ["Default", "", "", "", "Water"];
            Open([new(0, 0)], [new(900, 300)],
                hidden ? "<object layer='4' position='450 100 0'><BoxCollider2D size='20 900'/></object>" : "");
            GrassEnemy enemy = Group.GetInChildren<GrassEnemy>()!;
            // The enemy has to stay behind the wall; if he came nearer, the view would change.
            enemy.chaseSpeed = 0;
            host.Step(10);
            Assert.Equal(0, controller.GetAllSodier()[0].Transform.Position.X, 1e-3);
            Group.StartFight();
            host.Step(10);
            Assert.Equal(hidden, MathF.Abs(controller.GetAllSodier()[0].Transform.Position.X) < 1);
            // The same game is opened again for the second case, so it has to be closed first.
            game.Close();
        }
    }

    [Fact]
    public void The_foremost_lead()
    {
        // Foremost means the greatest y. The soldiers at x = 100 and 200 are level at y = 20, and
        // the first of them leads; of the enemies, all at y = 4000, -500 is expected first and
        // then 0.
        Open([new(0, 0), new(100, 20), new(200, 20)], [new(500, 4000), new(-500, 4000), new(0, 4000)]);
        Assert.Same(controller.GetAllSodier()[1], controller.FristSodier);
        Assert.Equal(-500, controller.FristEnemy!.Transform.Position.X);
        controller.FristEnemy.Die();
        controller.FristSodier!.Die(emDieType.eBlock);
        // No step lies between the deaths and this check, so the leaders must change at once.
        Assert.Equal((0, 200), (controller.FristEnemy!.Transform.Position.X, controller.FristSodier!.Transform.Position.X));
        // A group that is not the main one offers no first enemy until its fight has started.
        Group.EnemyGroupMain = false;
        Assert.Null(controller.GetFirstEnemy());
        Group.StartFight();
        Assert.NotNull(controller.GetFirstEnemy());
    }
}
