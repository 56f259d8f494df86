/*
 * Tests the cache in front of the object pool, which answers a request at once when it holds a
 * matching instance, and the component that returns an instance after a delay. Get steps frames
 * until the answer comes, while GetAtOnce takes none, so a null from it means that the cache had
 * nothing. Where an instance ended up is read from its parent, "CachedGameObjectPool" or "Pool".
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Finished instances that the next caller gets at once, and those that give themselves back.</summary>
public sealed class CacheTests : IDisposable
{
    readonly PoolStage stage = new();

    public void Dispose() => stage.Dispose();

    SceneObject Get(string type, string bundle = "crate")
    {
        SceneObject? answer = null;
        GameObjectPool.GetAsyncWithCache(type, bundle, "", instance => answer = (SceneObject?)instance, false);
        // Ten steps are the most it waits; without an answer by then the caller gets null in spite
        // of the declared type.
        for (int i = 0; i < 10 && answer is null; i++) stage.Bundles.Step(1);
        return answer!;
    }

    static SceneObject? GetAtOnce(string type, string bundle = "crate")
    {
        SceneObject? answer = null;
        GameObjectPool.GetAsyncWithCache(type, bundle, "", instance => answer = (SceneObject?)instance, false);
        return answer;
    }

    [Fact]
    public void What_was_given_back_is_there_inside_the_next_request()
    {
        SceneObject a = Get("hero"), b = Get("hero"), barrel = Get("hero", "barrel");
        // The barrel goes back between the two crates under the same type, so the requests below
        // show that the bundle tells instances apart as well as the type.
        foreach (SceneObject instance in (SceneObject[])[a, barrel, b]) GameObjectPool.ReleaseWithCache("hero", instance);
        Assert.Equal(("/CachedGameObjectPool/crate(Clone)", true, false), (a.Path, a.Active, a.ActiveInHierarchy));
        Assert.Null(GetAtOnce("enemy")); // every kind has its own
        Assert.Same(a, GetAtOnce("hero"));
        EngineObject.DestroyNow(b);
        // The destroyed crate was the last one cached for this kind; it must count as nothing
        // rather than be handed out.
        Assert.Null(GetAtOnce("hero"));
        Assert.Same(barrel, GetAtOnce("hero", "barrel"));
        Assert.Empty(stage.Errors);

        // Elsewhere it isn't known, and goes straight to the pool.
        GameObjectPool.ReleaseWithCache("enemy", a);
        Assert.Equal("/Pool/crate(Clone)", a.Path);
        GameObjectPool.ReleaseWithCache("unheard of", barrel);
        Assert.True(barrel);
        Assert.StartsWith("CachedGameObjectPool释放异常,crate(Clone)未能找到", Assert.Single(stage.Errors));
    }

    [Fact]
    public void Each_kind_keeps_as_many_as_its_limit_allows()
    {
        int before = CachedGameObjectPool.AllMaxCachedCount;
        try
        {
            CachedGameObjectPool.AllMaxCachedCount = 2;
            SceneObject[] crates = Enumerable.Range(0, 3).Select(_ => Get("hero")).ToArray();
            foreach (SceneObject crate in crates) GameObjectPool.ReleaseWithCache("hero", crate);
            // With a limit of two, the third release pushes the first crate on to the ordinary
            // pool, and the two newer ones stay cached.
            Assert.Equal(["Pool", "CachedGameObjectPool", "CachedGameObjectPool"], crates.Select(crate => crate.Transform.Parent!.Name));
            GameObjectPool.ClearAllCachePool();
            Assert.All(crates, crate => Assert.Equal("Pool", crate.Transform.Parent!.Name));
        }
        finally
        {
            // The limit is static and would otherwise carry over into other tests.
            CachedGameObjectPool.AllMaxCachedCount = before;
        }
    }

    [Fact]
    public void A_timed_release_dies_with_the_loan_that_it_belongs_to()
    {
        SceneObject crate = stage.Get("crate");
        crate.Add<AutoReleaseToPool>().m_Delay = 1; // from its next showing on
        GameObjectPool.Release(crate);
        // A used instance comes back inactive, so the test shows it itself; that showing starts
        // the delay.
        stage.Get("crate").Active = true;
        stage.Bundles.Step(1, 0.3);
        GameObjectPool.Release(crate);
        stage.Get("crate").Active = true;
        // Three steps make 0.9 seconds since the second showing but at least 1.2 since the first,
        // so a timer left over from the first loan would have fired by now. The fourth step brings
        // this loan to 1.2.
        for (int i = 0; i < 3; i++) stage.Bundles.Step(1, 0.3);
        Assert.True(crate.ActiveInHierarchy); // the first loan's second is over, this one's isn't
        stage.Bundles.Step(1, 0.3);
        Assert.Equal("/Pool/crate(Clone)", crate.Path);
        Assert.Empty(stage.Errors);
    }
}
