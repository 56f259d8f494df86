/*
 * Fills a hashCheck with made-up entries, turns it into JSON once, and times parsing that text and
 * writing it again, the best of 30 runs each.
 */
using Ostra.Base;

namespace Framework.Bench;

/// <summary>Reading a list of 8,000 bundles at the start, and writing it back.</summary>
static class HashListBench
{
    public static void Run()
    {
        hashCheck list = new() { list = [], key2mark = new() { ["allmarks"] = ["common"] }, mark2list = [] };
        // The x32 format pads to 32 hex digits, so each entry has a hash-like field of constant
        // length that differs from its neighbours.
        for (int i = 0; i < 8000; i++) list.list[$"ui/windows/some_window_{i}"] = ["1.0.3", $"{i:x32}", $"{i * 1000}", $"{i * 12345}", "0"];
        string text = list.ToJson();
        Measure.Print("read a list of 8,000 bundles", $"{Measure.Best(30, () => hashCheck.Parse(text, "", "")) * 1000:F1} ms");
        Measure.Print("write it", $"{Measure.Best(30, () => list.ToJson()) * 1000:F1} ms");
    }
}
