/*
 * Gives two Lua bridges the same tasks, so that a caller can time them alike. Bridge and NLua each
 * set up a Lua state with the globals thing, v and Twice, fetch two Lua functions, and pack the
 * calls into a Contestant. Both use the same Lua source from LoopOf and the constants, so
 * differences come from the bridges and their Lua runtimes.
 */
namespace Scripting.Bench;

public class Thing
{
    public int Level { get; set; } = 3;
    public int Add(int x) => Level + x;
}

public struct Point
{
    public float X, Y, Z;
    /// <summary>
    /// Takes and returns a struct by value, so a call from Lua has to carry one across in both
    /// directions.
    /// </summary>
    public static Point Twice(Point p) => new() { X = p.X * 2, Y = p.Y * 2, Z = p.Z * 2 };
}

/// <summary>
/// One bridge under test. Loop turns the body of a Lua loop into an action that runs it n times; the others make n calls
/// from C#.
/// </summary>
public record Contestant(Func<string, Action<int>> Loop, Action<int> CallNumber, Action<int> CallObject)
{
    const string TakeNumber = "return function(x) end", TakeObject = "return function(o) return 1.5 end";

    /// <summary>
    /// Collects the numbers that Lua returns, so that the results are used and not just dropped.
    /// </summary>
    static double sum;

    /// <summary>
    /// Copies the globals into locals once, when the chunk runs, so the loop does not pay for
    /// looking them up. The globals must therefore be set before a loop is made. An empty body
    /// gives the bare loop.
    /// </summary>
    static string LoopOf(string body) => $"local thing, v, Twice = thing, v, Twice return function(n) for i = 1, n do {body} end end";

    public static Contestant Bridge()
    {
        Lua lua = new();
        lua.Types.Add(typeof(Thing).Assembly);
        lua.Set("thing", new Thing());
        lua.Run("v = native.Scripting.Bench.Point() Twice = native.Scripting.Bench.Point.Twice", "bench");
        // Each chunk returns one function; it is turned into a typed delegate here, before any
        // timing, so calls go through the delegate alone.
        T Get<T>(string code) => ((LuaFunction)lua.Run(code, "bench")[0]!).As<T>();
        Action<float> number = Get<Action<float>>(TakeNumber);
        Func<Thing, double> taker = Get<Func<Thing, double>>(TakeObject);
        Thing thing = new();
        return new(body => Get<Action<int>>(LoopOf(body)),
            n => { for (int i = 0; i < n; i++) number(1.5f); },
            n => { for (int i = 0; i < n; i++) sum += taker(thing); });
    }

    public static Contestant NLua()
    {
        global::NLua.Lua lua = new() { ["thing"] = new Thing(), ["v"] = new Point() };
        lua.RegisterFunction("Twice", typeof(Point).GetMethod("Twice"));
        global::NLua.LuaFunction Get(string code) => (global::NLua.LuaFunction)lua.DoString(code)[0];
        global::NLua.LuaFunction number = Get(TakeNumber), taker = Get(TakeObject);
        Thing thing = new();
        // The loop is compiled when Loop is called, outside the returned action, so timing that
        // action covers only the run.
        return new(body => { NLua.LuaFunction loop = Get(LoopOf(body)); return n => loop.Call(n); },
            n => { for (int i = 0; i < n; i++) number.Call(1.5f); },
            n => { for (int i = 0; i < n; i++) sum += (double)taker.Call(thing)[0]; });
    }
}
