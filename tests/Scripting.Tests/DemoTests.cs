using Xunit.Abstractions;

namespace Scripting.Tests;

/// <summary>Runs Demo.lua, the tour through the bridge.</summary>
[Collection("slots")]
public class DemoTests(ITestOutputHelper output) : LuaTest
{
    [Fact]
    public void TheTour()
    {
        List<string> lines = [];
        // Replaced before the script runs, so that each print call becomes one entry, its
        // arguments joined by two spaces.
        Lua.SetFunction("print", stack =>
        {
            lines.Add(string.Join("  ", Enumerable.Range(1, stack.Top).Select(stack.To<object>)));
            return 0;
        });
        using StreamReader demo = new(typeof(DemoTests).Assembly.GetManifestResourceStream("Demo.lua")!);
        Lua.Run(demo.ReadToEnd(), "Demo.lua");
        string error = Assert.Throws<LuaException>(Lua.Get<Action>("fail")!).ToString();
        // Written before the checks, so the output is there even when one of them fails.
        output.WriteLine($"{string.Join('\n', lines)}\n\n{error}");

        Assert.Equal(["Rex  7  <2, 5, 6>", "Rex barked", "Ann calls Rex", "step 1  step 2", "I, Rex, say ...", "woof"], lines);
        foreach (string place in (string[])["Demo.lua:32:", "in function 'fail'", "Kennel.Each"]) Assert.Contains(place, error);
    }
}
