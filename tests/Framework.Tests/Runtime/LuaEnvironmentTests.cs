/*
 * Tests the Lua environment that the game gives its scripts: which types and members they can
 * reach, how they see destroyed objects, and how values pass to and from JSON. Each test gets a
 * World and a Lua built by LuaEnvironment.Make over LuaEnvironment.Assemblies, and Dispose ends
 * the Lua before the World. Most checks run a short chunk and compare its results, or the message
 * of the LuaException that it raises.
 */
using System.ComponentModel;
using Engine;
using Ostra.Base;
using Ostra.Common;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>Scripts come over the network. What the game's environment lets them reach, and what becomes of what they hold.</summary>
public sealed class LuaEnvironmentTests : IDisposable
{
    readonly World world = new();
    readonly Lua lua = LuaEnvironment.Make(LuaEnvironment.Assemblies);

    public void Dispose()
    {
        lua.Dispose();
        world.Dispose();
    }

    /// <summary>
    /// Each row tries another way to reflection or to a hidden type: by naming it, by holding a
    /// returned value, or through a member. The message must name the reason, so that a mere typing
    /// error in the snippet can't pass for a refusal.
    /// </summary>
    [Theory]
    [InlineData("native.Engine.PhoneObject(1)", "scripts see no type")]
    [InlineData("native.Ostra.Script.LuaEnvironment.Assemblies[0]", "may not hold")]
    [InlineData("native.Engine.SceneObject('a'):GetType():GetMethods()", "has no member")]
    [InlineData("native.Ostra.Script.LuaEnvironment.LuaEnv.Types", "has no member")]
    [InlineData("native.Ostra.Script.LuaEnvironment.LuaEnv:GetType()", "may not reach")]
    [InlineData("native.Engine.BoundCall.Find(native.Engine.SceneObject, 'ToString', 0)", "may not hold")]
    public void No_way_leads_to_other_types(string code, string reason) =>
        Assert.Contains(reason, Assert.Throws<LuaException>(() => lua.Run($"return {code}", "test")).Message);

    [Fact]
    public void What_remains_of_a_destroyed_object_answers_as_before()
    {
        SceneObject row = new("row");
        Canvas canvas = row.Add<Canvas>();
        // Both objects become globals before they are destroyed, so the script asks through
        // references it already held.
        lua.Set("row", row);
        lua.Set("canvas", canvas);
        EngineObject.DestroyNow(row);
        lua.Tick();
        Assert.Equal([true, true, false, false, "row", "row", true, "row (Canvas)"],
            lua.Run("""
                return IsNull(row), IsNull(canvas), row.Alive, canvas.Alive, row.Name, canvas.Name, canvas.SceneObject == nil, tostring(canvas)
                """, "test"));
        // A destroyed object handed back from Lua must arrive as the same object. If it came as
        // null, Remove would find nothing and both entries would stay.
        List<EngineObject> rows = [row, canvas];
        lua.Set("rows", rows);
        lua.Run("rows:Remove(row) rows:Remove(canvas)", "test");
        Assert.Empty(rows);
    }

    /// <summary>
    /// The workers need the Lua state that the running script holds, so with two threads and two
    /// jobs an empty queue means that both jobs wait for this script. Abort must let them in before
    /// it returns; otherwise done would be below 2, or the two sides would wait for each other.
    /// </summary>
    [Fact]
    public void A_pool_that_a_script_stops_finishes_the_jobs_of_scripts() =>
        Assert.Equal(2, lua.Run("""
            local pool, done = native.Ostra.Common.SmartThreadPool(2), 0
            for i = 1, 2 do pool:QueueUserWorkItem(function() done = done + 1 end, nil) end
            while pool.m_JobQueue.Count > 0 do end -- both have begun, and wait for this script
            pool:Abort()
            return done
            """, "test")[0]);

    /// <summary>
    /// Covers how values cross over: a Lua table serves as the argument list of Format, a format
    /// without arguments comes back unchanged, and nil is accepted by IsTrue. The two
    /// REQUESTTIMEOUT rows show that each class answers with its own value.
    /// </summary>
    [Theory]
    [InlineData("native.Ostra.Base.StringEx.Format('{0}{1}', {1, 'b'})", "1b")]
    [InlineData("native.Ostra.Base.StringEx.Format('a{0}')", "a{0}")]
    [InlineData("native.Ostra.Base.Config.IsTrue(nil, true)", true)]
    [InlineData("native.Ostra.Base.CEngineWebRequest.REQUESTTIMEOUT", 30000)]
    [InlineData("native.Ostra.Base.CEngineWebRequestReadTimout.REQUESTTIMEOUT", 5000)]
    [InlineData("native.com.notch.NotchHelper.VIVO_FILLET .. native.com.notch.NotchHelper.WINDOW_SERVICE", "8window")]
    [InlineData("native.Ostra.Base.LogDebug.Instance.isPlaying", true)]
    [InlineData("native.Ostra.Script.UtilityManager().fpsUtility ~= nil", true)]
    [InlineData("native.Ostra.Base.WWW():GetStatusCodeName(404)", "Not Found")] // static, and yet called on the object
    public void Scripts_find_what_they_name(string expression, object expected) =>
        Assert.Equal(expected, lua.Run($"return {expression}", "test")[0]);

    [Fact]
    public void Tables_are_written_as_json()
    {
        lua.Run("""
            B = native.Ostra.Base
            function json(value) return B.Json.Write(value, B.JsonModule.Compact) end
            function event(ev) return json({ev = ev, list = {1, 2.5, {"a"}}, [7] = true, f = print}) end
            """, "test");
        Assert.Equal("""{"k":1}""", lua.Run("return json({k = 1})", "test")[0]);
        Assert.Equal("""[1,2.5,["a"]]""", lua.Run("return json({1, 2.5, {'a'}})", "test")[0]);
        // Lua gives the keys of a table in no fixed order, so the parts are looked for one by one.
        // The key 7 beside named keys makes the table an object with "7" as text, and a function
        // is written as null.
        string text = (string)lua.Run("return event('x')", "test")[0]!;
        Assert.All((string[])["\"ev\":\"x\"", "\"list\":[1,2.5,[\"a\"]]", "\"7\":true", "\"f\":null"], part => Assert.Contains(part, text));
        Assert.Contains("loop", Assert.Throws<LuaException>(() => lua.Run("t = {} t.t = t json(t)", "test")).Message);
        // 100000 levels, as tables or as lists, must end in an error that can be caught; a stack
        // overflow in .NET would end the whole process.
        foreach (string wrap in (string[])["{t}", "list(native.System.Object, {t})"])
            Assert.Contains("lie in one another",
                Assert.Throws<LuaException>(() => lua.Run($"t = nil for i = 1, 100000 do t = {wrap} end json(t)", "test")).Message);
    }

    [Fact]
    public void Only_data_is_made_of_json()
    {
        lua.Run("J, L, D = native.Ostra.Base.Json, native.System.Collections.Generic.List, native.System.DateTime", "test");
        Assert.Equal([2, 3.5, 2026, "v"], lua.Run("""
            return J.Read(L(native.System.Int32), '[1, 2]').Count, J.Read(native.System.Numerics.Vector3, '{"X": 3.5}').X,
                J.Read(D, '"2026-01-02"').Year, J.Read(native.Ostra.Script.OrganComponentData, '{"data": "v"}').data
            """, "test"));
        // Delegates, engine objects and bound calls are refused as target types, by ResTag.ToObj
        // just as by Json.Read. They would do something when made or used, not merely hold values.
        string[] wild =
        [
            """J.Read(native.System.Action, '{"object": "x", "method": {"value": 1094795585}}')""",
            """native.Ostra.Base.ResTag.ToObj(native.System.Action, '{"object": "x", "method": {"value": 1094795585}}')""",
            """J.Read(native.Engine.Texture, '{"Width": 4000}')""",
            """J.Read(native.Engine.BoundCall, '{"Target": {}}')""",
        ];
        foreach (string way in wild)
            Assert.Contains("a text can't become", Assert.Throws<LuaException>(() => lua.Run($"return {way}", "test")).Message);
    }

    /// <summary>
    /// One member of each kind: open, with a hidden setter, hidden altogether, without a setter,
    /// and of a type that isn't data.
    /// </summary>
    class Record
    {
        public int Open = 1;
        public int Number { get; [Browsable(false)] set; } = 1;
        [Browsable(false)] public int Hidden = 1;
        public List<int> Own { get; } = [1];
        public Stream? File = new MemoryStream();
    }

    [Fact]
    public void Json_has_the_members_that_scripts_have()
    {
        // Fields come before properties. Hidden is left out, and File is written as null although
        // it holds a stream.
        Assert.Equal("""{"Open":1,"File":null,"Number":1,"Own":[1]}""", Json.Write(new Record(), JsonModule.Compact));
        Record read = Json.Read<Record>("""{"Open": 2, "Number": 2, "Hidden": 2, "Own": [2], "File": null}""")!;
        // Only Open takes the value 2. Number has its setter hidden, Hidden can't be seen, and Own
        // has no setter and keeps its single 1; File accepts null.
        Assert.Equal((2, 1, 1, 1, null), (read.Open, read.Number, read.Hidden, read.Own.Single(), read.File));
    }

    [Fact]
    public void A_generic_service_can_be_replaced()
    {
        lua.Run("hotfix(native.Ostra.Script.Utility, 'CallSDKFunc', function(name, arguments) return #name end)", "test");
        // The replacement has no type parameter; its result, the length 4 of "four", is turned
        // into the int that the caller asked for.
        Assert.Equal(4, Ostra.Script.Utility.CallSDKFunc<int>("four", null));
        // Without a function, hotfix takes the replacement off again, so the static method is left
        // as it was found.
        lua.Run("hotfix(native.Ostra.Script.Utility, 'CallSDKFunc')", "test");
    }
}
