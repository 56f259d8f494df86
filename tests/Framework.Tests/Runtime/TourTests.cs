/*
 * Runs the embedded tour.lua in place of the init script, steps the world six frames and compares
 * what the script printed. Its print is exchanged for one that fills a list.
 */
using Engine;
using Framework.Tests;
using Ostra.Base;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>docs/tour.lua shows people what scripts can do: it must go on working.</summary>
public sealed class TourTests
{
    [Fact]
    public void The_tour_through_the_bridge_prints_what_it_says()
    {
        using World world = new();
        using LogCapture log = new();
        SceneObject o = new("Main");
        o.Add<LuaEnvironment>();
        LuaManager manager = o.Add<LuaManager>();
        o.Add<MainLoop>();
        // The test starts the scripts itself, after init has been replaced.
        manager.Enabled = false;
        List<string> lines = [];
        Lua lua = LuaEnvironment.LuaEnv!;
        // The real print is kept under another name, to be given back at the end.
        lua.Run("plain = print", "test");
        lua.Set("print", (object a, object? b) => lines.Add($"{a} {b}".Trim()));

        using MemoryStream tour = new();
        typeof(TourTests).Assembly.GetManifestResourceStream("tour.lua")!.CopyTo(tour);
        manager.m_ScriptTextBytes!["init"] = tour.ToArray();
        manager.RunScripts();
        for (int frame = 0; frame < 6; frame++) world.Step(0.02);
        lua.Run("package.loaded.init, Update, print = nil, nil, plain", "test"); // other tests use the same environment

        Assert.Equal(["Bell <2, 4, 6>", "heard ding", "chime 1", "a queue, once Ostra.Common.PriorityQueue`1[System.Int32]", "5 count = 1",
            "chime 2", "chime 3"], lines);
        // The tour also runs into a script error, which goes to the log and does not stop the
        // chimes.
        Assert.Contains(log.Lines, line => line.Text.Contains("attempt to add a 'string' with a 'number'"));
    }
}
