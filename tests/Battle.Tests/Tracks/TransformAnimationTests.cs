/*
 * Plays a movement clip on a battle node and checks that the hero's cell and bars, which hang
 * under other parents, follow it in world space and return. The scene is built from markup and the
 * track is bound to the node on the director. The same timeline is played twice, once to its end
 * and once cut short by Stop.
 */
using ContentBuilder;

namespace Battle.Tests;

public sealed class TransformAnimationTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    [Fact]
    public void Cell_and_bars_go_where_their_hero_goes_and_come_back()
    {
        // All three start at the world place (1, 2, 0) by different ways: the cell's -1 is turned
        // round by its parent, and the hud's (100, 200) is scaled by 0.01. Copying local offsets
        // would therefore not keep them together.
        SceneObject field = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object>
              <object name="Mask" rotation="0 180 0"><object name="cell" position="-1 2" rotation="0 180 0"/></object>
              <object name="node" position="1 2"><BattleActorNode Mask="#Mask/cell" Hud="#bars/hud"/><Director/><object name="hero"/></object>
              <object name="bars" layout="true" scale="0.01 0.01 0.01"><object name="hud" layout="true" position="100 200"><BattleHud/></object></object>
            </object>
            """));
        BattleActorNode node = field.GetInChildren<BattleActorNode>()!;
        node.Hud!.Enabled = false; // there are no bars
        node.card = node.Transform.Find("hero")!.SceneObject.Add<Card>();
        AnimationClip way = Markup.Make<AnimationClip>("""
            <AnimationClip><curve field="position.x" keys="0 0; 1 3"/><curve field="position.y" keys="0 0; 1 -2"/></AnimationClip>
            """);
        global::TransformAnimationTrack track = new();
        track.clips.Add(new global::TransformAnimationClip { duration = 1, template = new() { clip = way } });
        Director director = node.Get<Director>()!;
        director.Bind(track, node);
        Transform[] all = [node.Transform, node.Mask!.Transform, node.Hud.Transform];

        foreach (bool cutShort in (bool[])[false, true])
        {
            director.Play(new Timeline { duration = 1, tracks = [track] });
            // Half a second is half the way. The curves add to the start, so x comes to about 1 +
            // 1.5 and y to about 2 - 1.
            for (int i = 0; i < 10; i++) world.Step(0.05);
            Vector3 there = node.Transform.Position;
            Assert.True(there.X > 2 && there.Y < 1.2f);
            Assert.All(all, each => Assert.True(Vector3.Distance(there, each.Position) < 1e-3f));
            if (cutShort) director.Stop();
            else for (int i = 0; i < 15; i++) world.Step(0.05);
            Assert.All(all, each => Assert.True(Vector3.Distance(new(1, 2, 0), each.Position) < 1e-3f));
        }
    }
}
