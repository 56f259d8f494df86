/*
 * Checks the order, timing and error handling of the main loop through scripts that write to a
 * global "log". The constructor puts LuaEnvironment, LuaManager and MainLoop on one object and
 * disables the manager. Run then hands a script to the manager as "init", world.Step plays frames
 * that call the script's global functions and its BaseObject timers, and Taken reads the log and
 * empties it.
 */
using Engine;
using Ostra.Script;

namespace Framework.Tests;

/// <summary>Scripts drive the game: each test is a script and what it leaves in its global "log".</summary>
public sealed class MainLoopTests : IDisposable
{
    readonly World world = new();
    readonly LuaManager manager;

    public MainLoopTests()
    {
        SceneObject o = new("Main");
        o.Add<LuaEnvironment>();
        manager = o.Add<LuaManager>();
        o.Add<MainLoop>();
        manager.Enabled = false; // no bundle is loaded: the tests run their own first script
    }

    public void Dispose() => world.Dispose();

    void Run(string script)
    {
        // The entry is written for every Run, since a script is dropped from this table once it
        // has been served. The first line gives log a new table and sets the callbacks to nil, as
        // Lua does with names that have no value.
        manager.m_ScriptTextBytes!["init"] =
            System.Text.Encoding.UTF8.GetBytes("log, Update, FixedUpdate, LateUpdate, ClickBackBtn = {} \n" + script);
        manager.RunScripts();
        // require remembers what it has loaded; without this a second Run would not execute its
        // script.
        manager.luaEnv!.Run("package.loaded.init = nil", "chunk");
    }

    string Taken() => (string)manager.luaEnv!.Run("local text = table.concat(log, ' ') log = {} return text", "chunk")[0]!;

    [Fact]
    public void Phases_get_real_time_scaled_and_the_scale_is_read_twice()
    {
        // Update changes the scale in the middle of a frame, which shows whether the timers that
        // follow use the old value or the new one.
        Run("""
            function Update(delta) log[#log + 1] = string.format('update:%.3f', delta) if slow then native.Engine.Clock.Scale = 0.5 end end
            function FixedUpdate(step) log[#log + 1] = string.format('fixed:%.2f', step) end
            function LateUpdate() log[#log + 1] = 'late' end
            object = native.Ostra.Script.BaseObject()
            object:SetUpdateTimer(function(delta) log[#log + 1] = string.format('object:%.3f', delta) end)
            """);
        world.Step(0.02);
        Assert.Equal("fixed:0.02 update:0.020 object:0.020 late", Taken());
        manager.luaEnv!.Set("slow", true);
        world.Step(0.01);
        // Update got 0.01 at scale 1 and then set 0.5, so the object that runs after it gets 0.01
        // * 0.5 = 0.005. Too little time has gathered for another fixed step of 0.02.
        Assert.Equal("update:0.010 object:0.005 late", Taken());
        Clock.Scale = 0;
        manager.luaEnv!.Set("slow", false);
        world.Step(5);
        // At scale 0 the phases are still called, with a delta of zero, and no fixed step falls
        // due.
        Assert.Equal("update:0.000 object:0.000 late", Taken());
        Clock.Scale = 1;
        world.Step(0.01);
        Assert.Contains("update:0.010", Taken()); // the time at rest is not made up
    }

    [Fact]
    public void An_error_is_logged_and_stops_nothing_beside_it()
    {
        // note returns 0, which keeps its timer going with no delay. A function that fails returns
        // nothing, and its timer ends.
        Run("""
            local function note(text) return function() log[#log + 1] = text return 0 end end
            local function fail(text) return function() error(text .. ' on purpose') end end
            function Update(delta) log[#log + 1] = string.format('%.2f', delta) error('Update on purpose') end
            ClickBackBtn = note 'back'
            local other, object = native.Ostra.Script.BaseObject(), native.Ostra.Script.BaseObject()
            other:AddTimer(0, note 'other')
            object:SetUpdateTimer(fail 'object')
            object:AddTimer(0, fail 'timer')
            object:AddTimer(0, note 'object')
            """);
        using LogCapture log = new();
        for (int frame = 0; frame < 2; frame++)
        {
            // A press and a release in each frame, so that "back" shows that the key is still
            // handled after the errors before it.
            Input.Post(InputEvent.KeyDown(KeyCode.Escape));
            Input.Post(InputEvent.KeyUp(KeyCode.Escape));
            world.Step(0.01);
        }
        // The object made last runs first, hence "object" before "other". Its failing update and
        // failing timer keep neither its own next timer nor the other object from running.
        Assert.Equal("0.01 object other back 0.01 object other back", Taken());
        string[] told = ["Update", "object", "timer", "Update", "object"]; // the timer has ended
        Assert.Equal(told, log.Own.Select(line => told.First(name => line.Text.Contains($"{name} on purpose"))));
    }

    [Fact]
    public void Every_pause_listener_is_told()
    {
        List<bool> heard = [];
        // The failing handler is registered first, so the second hears the pause only if the loop
        // catches errors handler by handler.
        MainLoop.ApplicationPauseHandler fail = _ => throw new InvalidOperationException("on purpose"), note = heard.Add;
        MainLoop.RegisterApplicationPauseHandler(fail);
        MainLoop.RegisterApplicationPauseHandler(note);
        world.Pause(true);
        // Registration is static and not bound to this World, so both handlers are taken off
        // again.
        MainLoop.UnRegisterApplicationPauseHandler(fail);
        MainLoop.UnRegisterApplicationPauseHandler(note);
        Assert.Equal([true], heard);
    }

    /// <summary>Each of two listeners that raise their own event would begin anew after the other's error, without an end.</summary>
    [Theory]
    [InlineData("local M = native.Ostra.Script.MainLoop for _ = 1, 2 do M.RegisterApplicationPauseHandler(raise) end",
        "native.Ostra.Script.MainLoop.Instance:OnApplicationPause(true)")]
    [InlineData("button = native.Engine.SceneObject('button'):Add(native.Engine.Button) for _ = 1, 2 do button.OnClick:Add(raise) end",
        "button.OnClick:Invoke()")]
    [InlineData("toggle = native.Engine.SceneObject('toggle'):Add(native.Engine.Toggle) for _ = 1, 2 do toggle.OnChange:Add(raise) end",
        "toggle.IsOn = not toggle.IsOn")]
    public void Listeners_that_raise_their_own_event_come_to_an_end(string listen, string again)
    {
        Run($"function raise() {again} end {listen}");
        using LogCapture log = new();
        // The listeners keep the function they were added with; giving raise a new value only
        // shows that the environment still runs scripts afterwards.
        manager.luaEnv!.Run("raise() raise = function() log[#log + 1] = 'goes on' end raise()", "chunk");
        // If every level of the nested calls caught its own error and went on to the second
        // listener, the calls would double with each level. One or two lines mean that the error
        // ended the whole chain.
        Assert.InRange(log.Own.Length, 1, 2);
        Assert.Equal("goes on", Taken());
    }

    [Fact]
    public void An_object_that_calls_itself_without_end_takes_no_frame_from_the_others()
    {
        Run("""
            local button = native.Engine.SceneObject('button'):Add(native.Engine.Button)
            button.OnClick:Add(function() button.OnClick:Invoke() end)
            local first, endless, last = native.Ostra.Script.BaseObject(), native.Ostra.Script.BaseObject(), native.Ostra.Script.BaseObject()
            first:SetUpdateTimer(function() log[#log + 1] = 'first' end)
            endless:SetUpdateTimer(function() button.OnClick:Invoke() end)
            last:SetUpdateTimer(function() log[#log + 1] = 'last' end)
            """);
        world.Step(0.01);
        // The last made runs first, so "first" has its turn after the endless one; its word proves
        // that the frame went on.
        Assert.Equal("last first", Taken());
    }

    [Fact]
    public void The_log_has_the_scripts_stack_of_an_error_in_a_routine()
    {
        string? stack = null;
        // Keeps the stack of the first message only, so later ones can't hide it.
        void Hear(LogMessage message) => stack ??= message.Stack;
        Log.Message += Hear;
        // A table with MoveNext serves as the routine. Its first step runs within StartRoutine, so
        // the message is heard before Hear is taken off, without a frame.
        Run("native.Ostra.Script.LuaManager.Instance:StartRoutine({MoveNext = function() error('on purpose') end})");
        Log.Message -= Hear;
        Assert.Contains("stack traceback", stack);
    }

    [Fact]
    public void The_back_key_tells_a_double_press()
    {
        Run("function ClickBackBtn(double) log[#log + 1] = tostring(double) end");
        foreach (double pause in new[] { 0.0, 0.3, 0.3, 0.5 })
        {
            // The frame with the press takes 0.01 itself, so the wait is shorter by that much and
            // the presses lie exactly pause apart.
            if (pause > 0) world.Step(pause - 0.01);
            Input.Post(InputEvent.KeyDown(KeyCode.Escape));
            Input.Post(InputEvent.KeyUp(KeyCode.Escape));
            world.Step(0.01);
        }
        // Each press is measured from the one before, even if that was already a double: 0.3 and
        // 0.3 both count, 0.5 is too long.
        Assert.Equal("false true true false", Taken());
    }

    [Fact]
    public void A_script_is_served_once_and_a_framework_method_can_be_replaced_while_it_runs()
    {
        manager.m_ScriptTextBytes!["util"] = "return {answer = 42}"u8.ToArray();
        Run("""
            log[1] = tostring(require('util').answer)
            hotfix(native.Ostra.Script.ObjectManager, 'RunCount', function() return 7 end)
            log[2] = tostring(native.Ostra.Script.ObjectManager.RunCount())
            hotfix(native.Ostra.Script.ObjectManager, 'RunCount', nil)
            log[3] = tostring(native.Ostra.Script.ObjectManager.RunCount())
            """);
        // The replacement answers 7 while it is set, and nil brings back the framework's own
        // method, which gives 0.
        Assert.Equal("42 7 0", Taken());
        Assert.DoesNotContain("util", manager.m_ScriptTextBytes!.Keys);
    }
}
