/*
 * Tests UtilityManager as a component in a small world: the frame rate in the background, the
 * measured frame rate, low memory calls, switching components by type, and its hold on the log.
 * Frames pass when a test calls world.Step, so time is exact. The manager under test is added in
 * the constructor and can also be found through the static GetInstance, which is why the world is
 * disposed after each test.
 */
using Engine;
using Framework.Tests;
using Ostra.Base;
using Ostra.Script;

namespace Framework.Tests;

public sealed class UtilityManagerTests : IDisposable
{
    /// <summary>
    /// Field initializers run in this order, before the constructor: the world has to be there
    /// before the object that lives in it.
    /// </summary>
    readonly World world = new();
    readonly SceneObject o = new("Main");
    readonly UtilityManager manager;

    public UtilityManagerTests() => manager = o.Add<UtilityManager>();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// A rate above 10 comes back as it was, so 11 stays 11. With 10, or with -1, the game goes on
    /// at 30.
    /// </summary>
    [Theory]
    [InlineData(60, 60)]
    [InlineData(11, 11)]
    [InlineData(10, 30)]
    [InlineData(-1, 30)]
    public void The_game_runs_slowly_in_the_background_and_as_before_afterwards(int before, int after)
    {
        Clock.TargetFrameRate = before;
        world.Pause(true);
        Assert.Equal(2, Clock.TargetFrameRate);
        world.Pause(false);
        Assert.Equal(after, Clock.TargetFrameRate);
    }

    [Fact]
    public void Each_half_second_listeners_hear_a_new_frame_rate_which_a_label_shows()
    {
        Text label = new SceneObject("Label", o.Transform, layout: true).Add<Text>();
        label.SceneObject.Add<FPSDisplay>();
        List<uint> heard = [];
        void Listen() => heard.Add(manager.CurrentFps);
        manager.RegisterFPSListener(Listen);
        // 40 frames of 1/60 second are 0.67 seconds, enough for one measurement and too short for
        // a second.
        for (int frame = 0; frame < 40; frame++) world.Step(1 / 60.0);
        Assert.InRange(Assert.Single(heard), 60u, 64u); // a measurement ends with the first frame after its half second
        Assert.Equal("60.00 FPS (16.7 ms)", label.text);

        Clock.Scale = 0; // a paused game has no frame rate
        for (int frame = 0; frame < 60; frame++) world.Step(1 / 60.0);
        Clock.Scale = 1;
        // Two seconds at the new pace, so that whole measurements without any paused frames
        // follow.
        for (int frame = 0; frame < 60; frame++) world.Step(1 / 30.0);
        Assert.Equal("30.00 FPS (33.3 ms)", label.text);

        manager.UnRegisterFPSListener(Listen);
        int count = heard.Count;
        for (int frame = 0; frame < 60; frame++) world.Step(1 / 60.0);
        Assert.Equal(count, heard.Count);
    }

    [Fact]
    public void Low_memory_is_told_once_to_each_listener()
    {
        int calls = 0;
        void Count() => calls++;
        UtilityManager.RegisterLowMemory(Count);
        // Registering the same listener again adds no second call, and one removal is enough to
        // end it.
        UtilityManager.RegisterLowMemory(Count);
        Ostra.Script.Utility.CallLowMemory();
        UtilityManager.UnregisterLowMemory(Count);
        Ostra.Script.Utility.CallLowMemory();
        Assert.Equal(1, calls);
    }

    class Glow : Component;
    sealed class StrongGlow : Glow;

    [Fact]
    public void Components_are_switched_together_by_their_exact_type()
    {
        // The late one is never added to the manager, the dead one is destroyed after being added,
        // and the strong one has a derived type.
        Glow glow = o.Add<Glow>(), late = o.Add<Glow>(), dead = o.Add<Glow>(), strong = o.Add<StrongGlow>();
        foreach (Glow one in new[] { glow, dead, strong }) manager.AddComponent(one);
        EngineObject.DestroyNow(dead);
        Assert.True(manager.OnEnabledComponent(glow, true));

        manager.EnableComponentType(typeof(Glow), false);
        Assert.Equal((false, true, true), (glow.Enabled, late.Enabled, strong.Enabled));
        // The answer tells whether the component's type is switched on. It holds for late too,
        // though the manager does not know it, and whatever state is asked about.
        Assert.Equal((false, false, true),
            (manager.OnEnabledComponent(late, true), manager.OnEnabledComponent(late, false), manager.OnEnabledComponent(strong, true)));

        manager.RemoveComponent(glow);
        manager.EnableComponentType(typeof(Glow), true);
        // Once removed, the component is no longer switched along with its type.
        Assert.False(glow.Enabled);
    }

    [Fact]
    public void A_second_manager_leaves_and_the_log_goes_on()
    {
        using TempFolder folder = new();
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        // The next use of Instance makes a new log, which takes up the folder set above.
        LogDebug.Instance.Destroy();
        LogDebug log = LogDebug.Instance;
        log.EnableLogFile = true;
        log.AttachToEngine();
        UtilityManager second = o.Add<UtilityManager>();
        world.Step(0.02);
        Assert.False(second.Alive);
        Assert.Same(manager, UtilityManager.GetInstance());

        Log.Info("still heard");
        // The first manager goes with its object and ends the log, so "too late" is missing from
        // the file. The second one's leaving had not ended it.
        EngineObject.DestroyNow(o);
        Log.Info("too late");
        Assert.Null(UtilityManager.GetInstance());
        string text = File.ReadAllText(Assert.Single(Directory.GetFiles(log.GetLogFileRootPath())));
        Assert.Contains("Error已经存在UtilityManager组件，节点名:Main\n", text);
        Assert.EndsWith("Logstill heard\n\n", text);
    }
}
