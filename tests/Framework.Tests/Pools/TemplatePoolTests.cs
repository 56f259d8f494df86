/*
 * Tests the pools whose callers hold the template themselves: the one sorted by PoolType, the
 * static PrefabObjectPool, and the PrefabPool for a single template beneath such pools. The first
 * pools a type only after SetActive has switched it on; until then a returned copy is destroyed.
 * Take and Give wrap its calls, and Give also runs a short step, so that the tests can look at the
 * outcome directly afterwards. Most checks ask whether a copy is alive, which one comes back next,
 * and where it hangs in the scene.
 */
using Engine;
using GenericObjectPool;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Copies of templates that the caller holds.</summary>
public sealed class TemplatePoolTests : IDisposable
{
    readonly World world = new();
    readonly LogCapture log = new();
    readonly SceneObject spark = SceneObject.CreateTemplate("spark");
    readonly PrefabObjPool<SceneObject, PoolType> pool;

    public TemplatePoolTests()
    {
        GameObjectPool.Initialize();
        pool = GameObjectPool.GetPrefabPool()!;
        // The child gives each copy a running effect, so a test can see whether reuse starts it
        // afresh.
        SceneObject.CreateTemplate("glow", spark.Transform).Add<Particles>();
    }

    public void Dispose()
    {
        world.Dispose();
        log.Dispose();
    }

    static SceneObject Take(SceneObject template, PoolType type = PoolType.BuffFx, Transform? parent = null) =>
        GameObjectPool.GetPrefabPoolGameObject(template, type, parent)!;

    void Give(SceneObject instance, PoolType type = PoolType.BuffFx)
    {
        GameObjectPool.ReleasePrefabPoolGameObject(type, instance);
        // A copy that isn't kept is only gone after a step, so the tests would still find it alive
        // without this one.
        world.Step(0.01);
    }

    [Fact]
    public void A_type_is_pooled_once_it_is_switched_on()
    {
        // Taken while the type is still off, so the pool never recorded it; giving it back after
        // the switch must not turn it into a pooled copy.
        SceneObject early = Take(spark);
        SceneObject plain = Take(spark);
        Give(plain);
        Assert.False(plain);

        pool.SetActive(PoolType.BuffFx, true);
        Give(early);
        Assert.True(early.ActiveInHierarchy); // not from the pool: left as it is

        SceneObject hero = new("hero");
        SceneObject pooled = Take(spark, parent: hero.Transform);
        Particles particles = pooled.GetInChildren<Particles>()!;
        world.Step(1);
        Assert.True(particles.Count > 0);
        Give(pooled);
        Assert.Equal("/BattleObjectPool/spark(Clone)", pooled.Path);

        Assert.Same(pooled, Take(spark, parent: hero.Transform));
        Assert.Equal("/hero/spark(Clone)", pooled.Path);
        Assert.Equal((true, 0), (particles.Playing, particles.Count)); // it begins anew
        // The pooled copy is out again, so a further request has to create another.
        Assert.NotSame(pooled, Take(spark));

        GameObjectPool.Destroy();
        // With the pools gone a request yields null, and a copy still out is destroyed when it
        // comes back.
        Assert.Null(GameObjectPool.GetPrefabPoolGameObject(spark, PoolType.BuffFx, null));
        Give(pooled);
        Assert.False(pooled);
    }

    [Fact]
    public void Beyond_its_limit_a_type_loses_the_oldest()
    {
        pool.SetActive(PoolType.BuffFx, true);
        pool.SetMaxCachedCount(PoolType.BuffFx, 2);
        SceneObject[] taken = Enumerable.Range(0, 4).Select(_ => Take(spark)).ToArray();
        foreach (SceneObject instance in taken[..3]) Give(instance);
        // Three copies go back under a limit of two, so the first is destroyed; the fourth is
        // still in use.
        Assert.Equal([false, true, true, true], taken.Select(instance => instance.Alive));

        pool.SetMaxCachedCount(PoolType.BuffFx, 1);
        Assert.True(taken[1]); // the limit counts from the next release on
        Give(taken[3]);
        // With the limit at one, this release removes both older copies and keeps only the one
        // just returned.
        Assert.Equal([false, false, false, true], taken.Select(instance => instance.Alive));
    }

    [Fact]
    public void Nobody_gets_what_is_destroyed_or_in_use()
    {
        pool.SetActive(PoolType.BuffFx, true);
        SceneObject a = Take(spark), b = Take(spark);
        Give(a);
        Give(a); // a mistake
        Assert.Same(a, Take(spark));
        // The second release must not list the copy twice, or this request would get the one that
        // the line above has just handed out.
        Assert.NotSame(a, Take(spark));
        Assert.Equal("spark(Clone) was released already", Assert.Single(log.Own).Text);

        Give(b);
        EngineObject.DestroyNow(b);
        // The idle copy was destroyed from outside; the pool has to notice and hand out a living
        // one.
        Assert.True(Take(spark));
    }

    [Fact]
    public void Clearing_a_type_forgets_templates_without_idle_copies()
    {
        pool.SetActive(PoolType.BuffFx, true);
        pool.SetActive(PoolType.BuffIcon, true);
        SceneObject fx = Take(spark), icon = Take(spark, PoolType.BuffIcon), used = Take(spark);
        Give(fx);
        Give(icon, PoolType.BuffIcon);
        pool.ClearPool(PoolType.BuffFx, true);
        world.Step(0.01);
        Assert.Equal((false, true), (fx.Alive, icon.Alive));
        Assert.Same(icon, Take(spark, PoolType.BuffIcon)); // it had an idle copy of another type, and stayed

        // The icon copy was taken out just above, so no idle copy of any type holds the template
        // now, and this time clearing forgets it.
        pool.ClearPool(PoolType.BuffFx, true);
        Give(used); // its template is forgotten
        Assert.False(used);
    }

    [Fact]
    public void Default_bodies_are_pooled_by_template()
    {
        SceneObject first = (SceneObject)PrefabObjectPool.Get(spark), second = (SceneObject)PrefabObjectPool.Get(spark);
        PrefabObjectPool.Release(first, false);
        PrefabObjectPool.Release(first, false);
        // The copy keeps its own active flag and is hidden only through its inactive parent.
        Assert.Equal((true, false, "/PrefabPool/spark(Clone)"), (first.Active, first.ActiveInHierarchy, first.Path));
        PrefabObjectPool.Release(second, false);
        EngineObject.DestroyNow(second);
        // Of the two idle copies one is destroyed, so the living one must come back, whatever
        // their order.
        Assert.Same(first, PrefabObjectPool.Get(spark));

        PrefabObjectPool.Clear(); // one is out
        // The true asks for destruction instead of pooling, and must work although the pools were
        // cleared while the copy was out.
        PrefabObjectPool.Release(first, true);
        world.Step(0.01);
        Assert.False(first);
        PrefabObjectPool.Clear();
        Assert.Empty(log.Own);
    }

    [Fact]
    public void The_pool_of_one_template_counts()
    {
        PrefabPool<SceneObject> pool = new(spark, null, null, null, null);
        SceneObject a = pool.Get(), b = pool.Get();
        pool.Release(a, false);
        pool.Release(a, false);
        // Two were made, one is out and one idle; the repeated release changes none of the counts.
        Assert.Equal((2, 1, 1), (pool.countAll, pool.countActive, pool.countInactive));
        EngineObject.DestroyNow(a);
        Assert.NotSame(a, pool.Get());
        // The destroyed copy drops out of the total and the new one takes its place, so the total
        // stays at two with both out.
        Assert.Equal((2, 2, 0), (pool.countAll, pool.countActive, pool.countInactive));
        // Clear answers false here, while copies are still in use.
        Assert.False(pool.Clear());
        pool.Release(b, true);
        Assert.Equal(1, pool.countAll);
        Assert.Equal("Internal error. Trying to destroy object that is already released to pool.", Assert.Single(log.Own).Text);
    }
}
