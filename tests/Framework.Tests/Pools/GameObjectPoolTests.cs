/*
 * Tests GameObjectPool, which lends instances of bundle assets through callbacks and takes them
 * back for reuse. PoolStage sets the pool up on real bundles; a request is answered only in a
 * later step, so each test asks, steps the frames and then looks at the answers. Besides the order
 * of answers and the reuse of instances, the tests watch the bundles' reference counts, which must
 * fall when the pool lets go of an asset. Errors are compared with the captured log, and an empty
 * list there means that the pool saw nothing wrong.
 */
using Engine;
using Ostra.Base;
using Ostra.Script;

namespace Framework.Tests;

/// <summary>Objects that are lent out, come back and go out again.</summary>
public sealed class GameObjectPoolTests : IDisposable
{
    readonly PoolStage stage = new();
    readonly List<string> story = [];
    readonly List<int> frames = []; // in which it happened

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Notes the name and the frame before it runs the follow-up, so a request made from inside a
    /// callback is listed after the one that made it.
    /// </summary>
    void Ask(string bundle, string who, Action<SceneObject>? then = null) => GameObjectPool.GetAsync(bundle, "", instance =>
    {
        story.Add(who);
        frames.Add(Clock.Frame);
        then?.Invoke((SceneObject)instance!);
    }, false);

    [Fact]
    public void Requests_are_answered_in_order_and_one_from_inside_a_callback_a_frame_later()
    {
        stage.Bundles.Hold("crate");
        Ask("crate", "first", _ => Ask("crate", "from inside"));
        Ask("barrel", "barrel");
        Ask("crate", "second");
        stage.Bundles.Step();
        // Only the crate's bundle is held back, and the barrel, though asked for between the two
        // crates, doesn't wait for it.
        Assert.Equal(["barrel"], story);
        stage.Bundles.Finish("crate");
        stage.Bundles.Step();
        Assert.Equal(["barrel", "first", "second", "from inside"], story);
        // The barrel's entry is left out and frames are counted from "first": "second" comes in
        // the same frame, the nested request one later.
        Assert.Equal([0, 0, 1], frames[1..].Select(frame => frame - frames[1]));
        Assert.Equal((1, 1), (BundleStage.CountOf("crate"), stage.Bundles.TimesOpened("crate"))); // one load for all
    }

    [Fact]
    public void A_new_instance_is_as_its_template_and_a_used_one_waits_to_be_shown()
    {
        SceneObject crate = stage.Get("crate");
        Assert.True(crate.Active);
        Assert.False(stage.Get("ghost").Active);
        Assert.Equal("crate", GameObjectPool.GetABNameViaObj(crate));

        SceneObject holder = new("holder");
        holder.Transform.Position = new(10, 0, 0);
        // Without keeping the world position, the crate moves along with its holder to 11, 2, 3.
        // The check after the next loan shows that neither the holder nor its offset stays with
        // the instance.
        crate.Transform.SetParent(holder.Transform, false);
        GameObjectPool.Release(crate);
        Assert.Equal((false, "/Pool/crate(Clone)"), (crate.Active, crate.Path));

        SceneObject again = stage.Get("crate", ""); // no asset name is the same as an empty one
        Assert.Same(crate, again);
        Assert.Equal((false, null, new(1, 2, 3)), (again.Active, again.Transform.Parent, again.Transform.Position));
        Assert.Same(stage.Bundles.House.World.Scenes.Current, again.Scene);
        Assert.NotSame(crate, stage.Get("crate", "lid")); // another name, another pool
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Texts_are_lent_out_as_objects_are()
    {
        TextAsset? note = null;
        // Hides the class's own Ask, which casts to SceneObject and so can't take a text.
        void Ask() => GameObjectPool.GetAsync("note", "", lent => note = lent as TextAsset, false);
        Ask();
        stage.Bundles.Step(10);
        Assert.Equal("sold out", note?.Text);
        TextAsset first = note!;
        GameObjectPool.Release(first);
        Ask();
        stage.Bundles.Step(10);
        Assert.Same(first, note);
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Templates_that_callers_loaded_are_released_as_often_as_they_were_loaded()
    {
        for (int i = 0; i < 2; i++) // neither knew of the other
            AssetLoader.LoadAssetAsync("crate", "", template => GameObjectPool.AddAssetPrefab("crate", (SceneObject)template!));
        stage.Bundles.Step(10);
        Assert.Equal(2, BundleStage.CountOf("crate"));
        // Each load holds its own reference, so the pool has to give back two, although both
        // registered a template for the same bundle.
        GameObjectPool.ClearAssetPrefab();
        Assert.Equal(0, BundleStage.CountOf("crate"));
    }

    [Fact]
    public void What_is_given_back_twice_or_comes_from_elsewhere_is_only_reported()
    {
        SceneObject crate = stage.Get("crate");
        GameObjectPool.Release(crate);
        GameObjectPool.Release(crate);
        GameObjectPool.Release(new SceneObject("stray"));
        GameObjectPool.Release(null);
        Assert.Equal(["object pool not found, object name: crate(Clone)! ||", "object pool not found, object name: stray! ||",
            "Release obj is null! ||"], stage.Errors);

        // The crate lies idle in the pool at this point; the next request must pass over it and
        // make a living one.
        EngineObject.DestroyNow(crate); // behind the pool's back
        SceneObject other = stage.Get("crate");
        Assert.True(other);
        Assert.NotSame(crate, other);

        EngineObject.DestroyNow(other);
        // This one is destroyed while it is lent out, which makes its pool count as corrupted.
        Assert.Equal(["crate"], GameObjectPool.CorruptedObjectPools());
    }

    [Fact]
    public void The_pool_itself_takes_its_top_instance_only_once()
    {
        // Works on one pool without GameObjectPool around it, so the test does the steps of a
        // request itself: Touch, a frame, then Process with the callback.
        ObjectPool<SceneObject> pool = new("crate", "", null, null, null, null, false);
        List<SceneObject?> taken = [];
        for (int i = 0; i < 3; i++)
        {
            pool.Touch();
            stage.Bundles.Step();
            pool.Process(taken.Add);
            // Only the first turn gives its instance back, and does so twice. The second turn gets
            // it again; the third must get a new one, or two borrowers would share it, and so two
            // count as active.
            if (i > 0) continue;
            pool.Release(taken[0]!);
            pool.Release(taken[0]!);
        }
        Assert.Same(taken[0], taken[1]);
        Assert.NotSame(taken[1], taken[2]);
        Assert.Equal(2, pool.countActive);
    }

    [Fact]
    public void Clearing_keeps_what_is_in_use_unless_told_otherwise()
    {
        SceneObject crate = stage.Get("crate"), barrel = stage.Get("barrel");
        GameObjectPool.Release(barrel);
        GameObjectPool.Clear(false);
        stage.Bundles.Step(1);
        Assert.False(barrel);
        // The idle barrel is destroyed and its bundle let go, while the crate in use keeps its
        // bundle loaded.
        Assert.Equal((1, 0), (BundleStage.CountOf("crate"), BundleStage.CountOf("barrel")));

        Ask("flag", "never"); // cleared before its asset came
        GameObjectPool.Clear(true);
        stage.Bundles.Step(10);
        // A request cleared before its asset arrives is dropped without an answer, not even a null
        // one.
        Assert.Empty(story);
        Assert.Equal((0, 0), (BundleStage.CountOf("crate"), BundleStage.CountOf("flag")));
        // Even a full clear releases only the asset; the instance stays with its borrower.
        Assert.True(crate.ActiveInHierarchy);

        GameObjectPool.Release(crate); // its pool is gone
        Assert.Equal("/Pool/crate(Clone)", crate.Path);
        // The crate was put under "Pool", but the pool made for this request doesn't know it and
        // creates its own instance.
        Assert.NotSame(crate, stage.Get("crate"));
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void A_pool_whose_asset_was_unloaded_by_others_heals()
    {
        SceneObject used = stage.Get("crate"), idle = stage.Get("crate");
        GameObjectPool.Release(idle);
        AssetBundleManager.GetLoadState("crate")!.Dispose(); // as low memory does
        List<SceneObject> crates = [];
        // All three are asked before any step, so each finds the same broken pool. Each logs the
        // error once and still gets an instance of its own.
        foreach (string who in (string[])["a", "b", "c"]) Ask("crate", who, crates.Add);
        stage.Bundles.Step(10);
        Assert.Equal(["a", "b", "c"], story);
        Assert.Equal(3, crates.Distinct().Count(crate => crate));
        Assert.Equal(Enumerable.Repeat("缓存池损坏 AssetBundleName: crate, AssetName: ", 3), stage.Errors);
        // The bundle was opened once before the unload and once for the repair, and three requests
        // share that second load.
        Assert.Equal((1, 2), (BundleStage.CountOf("crate"), stage.Bundles.TimesOpened("crate")));

        // The idle instance went with the damaged pool. The lent one lives on until its borrower
        // returns it, and is then destroyed instead of being pooled.
        Assert.Equal((true, false), (used.Alive, idle.Alive));
        GameObjectPool.Release(used); // nothing is left to see of it
        stage.Bundles.Step(1);
        Assert.False(used);
    }

    [Fact]
    public void A_request_outlives_an_unload_while_its_asset_is_on_the_way()
    {
        stage.Bundles.Hold("crate");
        Ask("crate", "first");
        stage.Bundles.Step();
        AssetLoader.UnloadAssetBundle("crate", false); // somebody gives back what isn't his
        // Together with the line above this tries to drop the bundle while the pool's request
        // still waits for it. The request must be answered all the same, and the count must end at
        // one.
        AssetBundleManager.UnloadOneBundle(AssetBundleManager.GetLoadState("crate"));
        stage.Bundles.Step();
        stage.Bundles.Finish("crate");
        stage.Bundles.Step();
        Ask("crate", "second");
        stage.Bundles.Step();
        Assert.Equal(["first", "second"], story);
        Assert.Equal(1, BundleStage.CountOf("crate"));
    }

    [Fact]
    public void Who_asks_for_a_bundle_that_is_nowhere_is_told_so()
    {
        List<bool> answers = [];
        // An instance converts to bool, so a missing one is noted as false. The caller does get an
        // answer and isn't left waiting.
        GameObjectPool.GetAsync("nowhere", "", instance => answers.Add(instance), false);
        stage.Bundles.Step(10);
        Assert.Equal([false], answers);
    }

    [Fact]
    public void A_callers_mistake_is_reported_and_he_is_told_that_there_is_nothing()
    {
        List<bool> answers = [];
        GameObjectPool.GetAsync("crate", "", instance =>
        {
            answers.Add(instance);
            // Throws only when it got an instance, because the pool then calls it a second time
            // with null; that gives the true and false below. The request after it must be
            // answered as usual.
            if (instance) throw new InvalidOperationException("on purpose");
        }, false);
        Ask("crate", "next");
        stage.Bundles.Step(10);
        Assert.Equal([true, false], answers);
        Assert.Equal(["next"], story);
        Assert.Contains("on purpose", Assert.Single(stage.Errors));
    }

    [Fact]
    public void The_next_frame_pump_finds_the_pools_of_the_last()
    {
        Assert.Throws<InvalidOperationException>(GameObjectPool.Initialize);
        Assert.Equal("GameObjectPool Init multiply times!||", Assert.Single(stage.Errors));
        GameObjectPool.Release(stage.Get("crate"));
        GameObjectPool.Destroy();
        Assert.Null(GameObjectPool.GetPrefabPool());

        // Each MainLoop must find or set up the pools without a second "Init multiply times!" in
        // the log, and two rounds must leave a single "Pool" root.
        for (int i = 0; i < 2; i++)
        {
            SceneObject main = new("Main");
            main.Add<MainLoop>();
            Assert.NotNull(GameObjectPool.GetPrefabPool());
            Assert.Equal("crate(Clone)", stage.Get("crate").Name);
            EngineObject.DestroyNow(main);
        }
        Assert.Single(stage.Errors);
        Assert.Single(stage.Bundles.House.World.Scenes.All.SelectMany(scene => scene.Roots), root => root.Name == "Pool");
    }
}
