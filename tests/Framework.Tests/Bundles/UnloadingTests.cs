using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Bundles that nobody holds any more, on a device with little memory.</summary>
public sealed class UnloadingTests : IDisposable
{
    const float QueueCheck = 2.1f; // seconds until the queue is looked at again

    public UnloadingTests()
    {
        (AssetBundleManager.TRIM_UNLOAD_COUNT, AssetBundleManager.MAJOR_UNLOAD_TYPE) = (200, true);
    }

    public void Dispose() => (AssetBundleManager.TRIM_UNLOAD_COUNT, AssetBundleManager.MAJOR_UNLOAD_TYPE) = (200, true);

    /// <summary>Asks for bundles and releases them, the first one first.</summary>
    static BundleStage Released(int memory, string[] parts, params string[] released)
    {
        BundleStage stage = new BundleStage(BundleStage.Parts(parts)).Start();
        Device.Profile = new() { MemoryMegabytes = memory };
        AssetBundleManager.MEM_UNLOAD_SIZE = int.MaxValue; // whatever this machine has free is little
        foreach (string bundle in released) AssetLoader.LoadAssetAsync(bundle, "", null);
        stage.Step(10);
        foreach (string bundle in released) AssetLoader.UnloadAssetBundle(bundle, false);
        return stage;
    }

    static string[] Names(int count) => [.. Enumerable.Range(0, count).Select(i => $"b{i}")];

    [Theory]
    [InlineData(9, 2000, 9)] // not worth a pass
    [InlineData(10, 2000, 4)] // a little more than half of them closes, the last released first
    [InlineData(20, 2000, 9)]
    [InlineData(20, 4500, 20)] // ample memory
    public void Low_memory_closes_a_share_of_the_released_bundles(int released, int memory, int left)
        {
            using BundleStage stage = Released(memory, Names(released), Names(released));
            stage.Step(1, QueueCheck);
            Assert.Equal(Names(left), Names(released).Where(BundleStage.IsOpen));
        }

    [Fact]
    public void What_others_may_refer_to_closes_only_together_with_them()
    {
        // The atlas was asked for by itself as well. Both heroes refer to it, and so does the one that is still in use to the font.
        string[] parts = ["atlas", "font", "hero needs atlas and font", "rival needs atlas", "menu needs font", .. Names(12)];
        using BundleStage stage = Released(8000, parts, [.. Names(12), "rival", "hero", "atlas"]);
        AssetLoader.LoadAssetAsync("menu", "", null);
        stage.Step(10);

        AssetBundleManager.UnloadAllUnusedBundle(0); // until one is gone
        Assert.Equal([false, false, false], new[] { "atlas", "hero", "rival" }.Select(BundleStage.IsOpen));
        Assert.Equal([true, true, true], new[] { "font", "menu", "b11" }.Select(BundleStage.IsOpen));

        // All of it can be had again.
        Part? hero = null;
        AssetLoader.LoadAssetAsync("hero", "", answer => hero = (Part)answer!);
        stage.Step(10);
        Assert.Equal(["atlas", "font"], hero!.needs.Select(part => part != null ? part.text : "destroyed"));
    }

    [Fact]
    public void A_release_too_many_is_reported_and_repetitions_leave_the_queue()
    {
        using BundleStage stage = Released(8000, Names(150), [.. Names(150), .. Names(150)]);
        AssetLoader.UnloadAssetBundle("b0", false);
        Assert.Contains(stage.Log.Lines, line => line.Text.StartsWith("Error-m_ReferencedCount:b0"));
        for (int i = 0; i < 50; i++) AssetLoader.UnloadAssetBundle("b1", false);
        stage.Step(1, QueueCheck);
        Assert.Contains(stage.Log.Lines, line => line.Text == "TrimBundleToUnLoad-total:201 deal:51 now:150 TRIM_UNLOAD_COUNT:225");
        Assert.All(Names(150), bundle => Assert.True(BundleStage.IsOpen(bundle)));

        AssetBundleManager.MAJOR_UNLOAD_TYPE = false; // the other way: everything that was released, at once
        AssetBundleManager.UnloadAllUnusedBundle(50);
        Assert.All(Names(150), bundle => Assert.False(BundleStage.IsOpen(bundle)));
    }

    [Fact]
    public void The_kernels_table_of_memory()
    {
        string[] table = ["memavailable:  2048000 kb", "active:  1 kb", "inactive(file):  7 kb", "active(file):  5 kb", "swapcached:  3 kb",
            "cached:  4 kb"];
        Array.ForEach(table, meminfo.Take);
        Assert.Equal(2000, meminfo.getAvailableMem());
        Assert.Equal((5, 7, 3, 4), (meminfo.minf.active, meminfo.minf.inactive, meminfo.minf.swapcached, meminfo.minf.cached));
    }
}
