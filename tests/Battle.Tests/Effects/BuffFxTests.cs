/*
 * Plays a list of buff changes against one hero and checks after each which effect is visible and
 * whether the hero stands frozen. The world is made before the pool and the scene objects, and
 * disposed after the pool.
 */
using Ostra.Base;

namespace Battle.Tests;

public sealed class BuffFxTests : IDisposable
{
    readonly World world = new();
    readonly BattleFxManager manager;
    readonly BattleActorNode node;

    public BuffFxTests()
    {
        GameObjectPool.Initialize();
        manager = new SceneObject("field").Add<BattleFxManager>();
        node = new SceneObject("node").Add<BattleActorNode>();
        node.card = Effects.Hero(node);
    }

    public void Dispose()
    {
        GameObjectPool.Destroy();
        world.Dispose();
    }

    /// <summary>
    /// The object is always named fire; only its priority differs. That is why storm, with priority
    /// 2, is seen as "fire" in the table.
    /// </summary>
    static SceneObject Fire(int priority) => ContentBuilder.Markup.Make<SceneObject>(
        $"""<object name="fire"><Particles/><ParticleBuff priority="{priority}"/></object>""");

    [Fact]
    public void The_most_important_effect_is_seen_and_only_that_one_holds_the_hero()
    {
        // "+3.3 storm" adds buff 3 at level 3. Fire has the same priority as ice and stays hidden
        // behind it; storm, with 2, covers both. Ice added twice must be removed twice. Removing
        // what isn't there, such as buff 2 at level 2, changes nothing.
        SceneObject ice = Effects.Ice(1), fire = Fire(1), storm = Fire(2);
        (string Change, string Seen)[] table =
        [
            ("+1.1 ice", "ice, frozen"), ("+2.1 fire", "ice, frozen"), ("+3.3 storm", "fire"), ("-3.3", "ice, frozen"),
            ("+1.1 ice", "ice, frozen"), ("-1.1", "ice, frozen"), ("-1.1", "fire"), ("-1.1", "fire"), ("-2.2", "fire"), ("-2.1", ""),
            ("+0.1 nothing", ""), ("+1.1 ice", "ice, frozen"),
        ];
        foreach ((string change, string seen) in table)
        {
            int buff = change[1] - '0', level = change[3] - '0';
            // Buff 0 marks the row that adds a real effect at level 0, which must stay unseen.
            if (change[0] == '-') manager.RemoveBuffFx(node, buff, level);
            else if (buff > 0) manager.AddBuffFx(node, buff, level, change.EndsWith("ice") ? ice : change.EndsWith("fire") ? fire : storm);
            else manager.AddBuffFx(node, 4, 0, storm);
            world.Step(0.02);
            // The change is on both sides, so a failure names its row.
            Assert.Equal((change, seen), (change, Look()));
        }
        manager.Clear();
        world.Step(0.02);
        Assert.Equal("", Look());

        string Look()
        {
            // The hero's own model hangs under the same node and isn't an effect.
            IEnumerable<string> seen = node.Transform.Children.ToArray().Select(static t => t.Name.Replace("(Clone)", "")).Except(["hero"]);
            // An animator speed of 0 is what counts as frozen.
            return string.Join(", ", seen.Concat(node.card!.animator!.Speed == 0 ? ["frozen"] : []));
        }
    }
}
