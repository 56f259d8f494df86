/*
 * Tests the parts of a level one at a time: camera, drawing order, gates, moving pieces, the
 * object pool, sounds and time stamps. Most tests build a component with Copy, or open a bare
 * game, let counted steps of 0.02 s pass and compare the state before and after a moment that
 * matters. The pool is reached through GrassObjectPool.Me and the game through
 * KestrinEnter.Instance, which outlive a single object, so tests that open the game close it
 * again.
 */
using Kestrin;

namespace MiniGames.Tests.ArmyDrawing;

public sealed class LevelTests : IDisposable
{
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Makes a template from the markup and returns the wanted component of a copy of it, so that
    /// paths such as "#wheel" have to lead to the copy's own objects. Inactive objects are searched
    /// too.
    /// </summary>
    static T Copy<T>(string markup) where T : Component => EngineObject.Copy(Host.Make(markup)).GetInChildren<T>(includeInactive: true)!;

    [Fact]
    public void The_camera_glides_after_the_leader_and_stays_within_the_level()
    {
        // The camera sees 5 units up and down, so within a level from 0 to 100 its centre may go
        // from 5 to 95. Leaders at 60, 4000 and -4000 therefore bring it to 60, 95 and 5.
        ZelmCameraFollow camera = Copy<ZelmCameraFollow>("""
            <object position="3 50 0"><Camera orthographic="true" orthographicSize="5"/><ZelmCameraFollow minPos="0 0" maxPos="0 100"/></object>
            """);
        SceneObject leader = new("leader");
        camera.SetTraget(leader);
        List<float> seen = [];
        foreach (float y in (float[])[60, 4000, -4000])
        {
            leader.Transform.Position = new(20, y, 0);
            float before = camera.Transform.Position.Y;
            host.Step();
            Assert.InRange(MathF.Abs(camera.Transform.Position.Y - before), 0, 10); // no jump, however far it is
            // Eight seconds, enough for the glide to come to rest before the place is noted.
            host.Step(400);
            seen.Add(MathF.Round(camera.Transform.Position.Y));
            // The leader stands at x = 20, but the camera follows only up and down and keeps its
            // own 3.
            Assert.Equal(3, camera.Transform.Position.X);
        }
        Assert.Equal([60, 95, 5], seen);
    }

    [Fact]
    public void Layers_are_drawn_in_their_order_and_stragglers_vanish()
    {
        // The limit of 100 itself counts as too far: the soldier at -99 stays, the one at -100
        // goes.
        WembricMain level = Copy<WembricMain>("""
            <object>
              <WembricMain camera="#camera" basicRoot="#ground" blockRoot="#blocks" sodiersRoot="#soldiers" ClearSodierDistance="100"/><GrassGameController/>
              <object name="camera"><Camera orthographic="true"/></object>
              <object name="ground"><SpriteRenderer sortingOrder="77"/><object name="a"><SpriteRenderer/><object name="b"><SpriteRenderer/></object></object><object name="c"><SpriteRenderer/></object></object>
              <object name="blocks"><object name="d"><SpriteRenderer/></object></object>
              <object name="soldiers">
                <object name="near" position="-99 0 0"><Body2D/><CircleCollider2D/><SpriteRenderer/><Animator/><GrassSodier animator="#soldiers/near" spriterenderer="#soldiers/near"/></object>
                <object name="far" position="-100 0 0"><Body2D/><CircleCollider2D/><SpriteRenderer/><Animator/><GrassSodier animator="#soldiers/far" spriterenderer="#soldiers/far"/></object>
              </object>
            </object>
            """);
        host.Step();
        int Order(string path) => level.Transform.Find(path)!.SceneObject.Get<SpriteRenderer>()!.SortingOrder;
        // Numbers run depth first, a parent before its children and a/b before c. The ground
        // starts at 2, the blocks at 501, and the 77 set in the markup is overwritten.
        Assert.Equal([2, 3, 4, 5, 501, 502], new[] { "ground", "ground/a", "ground/a/b", "ground/c", "blocks", "blocks/d" }.Select(Order));
        Assert.Equal("near", Assert.Single(level.GetAllInChildren<GrassSodier>()).Name);
    }

    [Fact]
    public void A_gate_flashes_when_it_is_hit()
    {
        WembricChangeNum gate = Copy<WembricChangeNum>("""
            <object><SpriteRenderer drawMode="Sliced"/><ZelmType entityType="ChangeNumMUL"/><WembricChangeNum bgSprite="#/ SpriteRenderer" num="3"/></object>
            """);
        Sprite calm = new(new Texture(8, 8)), hit = new(new Texture(8, 8));
        (gate.bgSprite!.Sprite, gate.colliderSprite) = (calm, hit);
        host.Step();
        gate.DoTrigger();
        host.Step(3); // 0.06 s
        // The second hit falls into the first flash. The picture must still show the hit 0.08 s
        // after it and be calm again 0.12 s after it, when 0.18 s have passed since the first.
        gate.DoTrigger();
        host.Step(4);
        Assert.Same(hit, gate.bgSprite.Sprite);
        host.Step(2);
        Assert.Same(calm, gate.bgSprite.Sprite);
        // The flash alone must leave the gate's number as it was.
        Assert.Equal(3, gate.num);
    }

    [Fact]
    public void Pieces_take_their_places_and_move()
    {
        ZelmGear gear = Copy<ZelmGear>("""
            <object position="5 5 0"><ZelmGear Pos="10 20" Size="0 40" Gear="#wheel" Bg="#slot"/>
              <object name="wheel"><PingPangMoveEffect speed="100"/><SelfRotationEffect/></object><object name="slot"><SpriteRenderer drawMode="Sliced" size="8 8"/></object></object>
            """);
        List<float> heights = [];
        for (int i = 0; i < 60; i++)
        {
            host.Step();
            heights.Add(gear.Gear!.Transform.LocalPosition.Y);
        }
        // Pos replaces the place given in the markup. A size of 0 leaves that side alone: the slot
        // keeps its width of 8 and only its height becomes 40.
        Assert.Equal((new Vector3(10, 20, 0), new Vector2(8, 40)), (gear.Transform.Position, gear.Bg!.Size));
        // A speed of 100 makes 2 units a step, and the wheel sets out towards smaller y.
        Assert.Equal(-2, heights[0], 1e-3);
        // The wheel swings half of the height 40 to either side. The 60 steps cover 120 units,
        // enough to touch both ends: 20 to the first, 40 more to the other.
        Assert.Equal((-20f, 20f), (MathF.Round(heights.Min()), MathF.Round(heights.Max())));
        // 60 steps are 1.2 s, so 144 degrees mean 120 a second.
        Assert.Equal(144, gear.Gear!.Transform.LocalAngles.Z, 0.1);

        WembricPlant plant =
            Copy<WembricPlant>(
                """<object><SpriteRenderer drawMode="Sliced"/><WembricPlant spriteRender="#/ SpriteRenderer" spritePath="art/Fern.png" size="6 2" pos="1 4"/></object>""");
        plant.spriteRender!.Sprite = new(new Texture(8, 8)) { Name = "Moss" };
        host.Step();
        // The sprite is called Moss while the path names Fern, so the plant is not placed yet.
        Assert.Equal(default, plant.Transform.LocalPosition);
        plant.spriteRender.Sprite.Name = "Fern";
        // With null, the sprite that the renderer already has is used. Its name now fits, and x
        // becomes 1 + 6 / 2 = 4, the middle of a plant that begins at 1, while y is taken as it
        // is.
        plant.RefershSprite(null);
        Assert.Equal(new Vector3(4, 4, 0), plant.Transform.LocalPosition);
    }

    [Fact]
    public void Recycled_things_return_once_and_only_when_their_time_is_up()
    {
        SceneObject spark = Host.Make("<object name='Spark'><GrassRecycleObj DelayRecycleTime='0.5'/></object>");
        GrassObjectPool pool = GrassObjectPool.Me;
        pool.InitPrefabPool(spark, 2);
        host.Step(10);
        SceneObject taken = pool.GetObj("Spark")!;
        // Without a parent, the object shows by its parent alone whether it has gone back to the
        // pool.
        taken.Transform.SetParent(null);
        host.Step(20); // the return that its start asked for would fall into this time
        Assert.Null(taken.Transform.Parent);
        // Taken at 0.2 s with a delay of 0.5 s, it is due at 0.7 s: still out at 0.6 s, back at
        // 0.8 s.
        host.Step(10);
        Assert.Same(pool.Transform, taken.Transform.Parent);
        // It is in the pool already. If a second return stored it twice, two of the three requests
        // below would get the same object.
        pool.SetObj("Spark", taken);
        Assert.Equal(3, new[] { pool.GetObj("Spark"), pool.GetObj("Spark"), pool.GetObj("Spark") }.Distinct().Count());
        Assert.Null(pool.GetObj("Nothing"));
    }

    [Fact]
    public void Copies_go_with_the_game_whose_pictures_they_show()
    {
        KestrinEnter game = KestrinEnter.Instance;
        foreach (string visit in (string[])["first", "second"])
        {
            host.Open(game, "<object><WembricMain/><GrassGameController/></object>");
            // Both visits use the name Tuft, but the child differs. Copies left over from the
            // first visit would lack the child "second", so closing the game has to empty the
            // pool.
            GrassObjectPool.Me.InitPrefabPool(Host.Make($"<object name='Tuft'><object name='{visit}'/></object>"), 2);
            Assert.NotNull(GrassObjectPool.Me.GetObj("Tuft")!.Transform.Find(visit));
            game.Close();
        }
    }

    [Fact]
    public void The_same_sound_is_not_played_twice_at_once()
    {
        KestrinEnter game = KestrinEnter.Instance;
        host.Open(game);
        SoundMgr sounds = new SceneObject("sounds").Add<SoundMgr>();
        host.Step();
        // The second drum comes at the same moment and is dropped; after 6 steps, 0.12 s, a drum
        // is allowed again.
        foreach (string name in (string[])["drum", "drum", "horn"]) sounds.PlaySound(name);
        host.Step(6);
        sounds.PlaySound("drum");
        // The first request was made before the sounds and is left out.
        Assert.Equal(["Prefab//Sound/drum", "Prefab//Sound/horn", "Prefab//Sound/drum"], host.Requests.Skip(1).Select(r => r.Path));
        game.Close();

        // 100 seconds after the epoch. The flag chooses seconds, otherwise milliseconds, and a
        // half second is cut off, not rounded up.
        DateTime time = new(1970, 1, 1, 0, 1, 40, DateTimeKind.Utc);
        Assert.Equal((100, 100_000, 100),
            (TimeMgr.StampOf(time, true), TimeMgr.StampOf(time, false), TimeMgr.StampOf(time.AddSeconds(0.5), true)));
    }
}
