using Scripting;
using Scripting.Bench;

// Compares the bridge with a public one in the same run, on the calls that a game makes thousands of times a frame.
// Each wish is the least ratio that a change to the bridge must keep.

(string Name, Func<Contestant, Action<int>> Run, double Wish)[] calls =
[
    ("Lua calls a method: thing:Add(i)", c => c.Loop("local y = thing:Add(i)"), 4),
    ("Lua reads a property: thing.Level", c => c.Loop("local y = thing.Level"), 6),
    ("Lua writes a property: thing.Level = i", c => c.Loop("thing.Level = i"), 4.5),
    ("Lua calls a static method with a struct: Twice(v)", c => c.Loop("local w = Twice(v)"), 12),
    ("C# calls Lua with a float", c => c.CallNumber, 2.2),
    ("C# calls Lua with an object, takes a number", c => c.CallObject, 3.5),
];

Contestant[] contestants = [Contestant.Bridge(), Contestant.NLua()];
Action<int>[][] runs = [.. calls.Select(c => contestants.Select(c.Run).ToArray()), [.. contestants.Select(c => c.Loop(""))]];
double[][] times = Timing.Best(runs);

Console.WriteLine($"{"ns for each call",-52}{"bridge",8}{"NLua",8}{"ratio",8}{"wish",7}");
bool kept = true;
for (int i = 0; i < calls.Length; i++)
{
    bool inLua = calls[i].Name.StartsWith("Lua"); // the empty loop is no part of the call
    double bridge = times[i][0] - (inLua ? times[^1][0] : 0), peer = times[i][1] - (inLua ? times[^1][1] : 0), ratio = peer / bridge;
    kept &= ratio >= calls[i].Wish;
    string verdict = ratio < calls[i].Wish ? "  MISSED" : "";
    Console.WriteLine($"{calls[i].Name,-52}{bridge,8:F1}{peer,8:F1}{ratio,7:F1}x{calls[i].Wish,6:F1}x{verdict}");
}
return kept ? 0 : 1;
