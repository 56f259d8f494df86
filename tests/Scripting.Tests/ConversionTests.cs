/*
 * Checks how values change type on their way between Lua and C#: single values, raw bytes, tables
 * and long or numerous texts. BothWays sends a Lua expression through a C# function of the wanted
 * type and compares what each side saw. Its rows pin down the edges: integers wrap, so -1 becomes
 * 255 as a byte and 2^32 + 3 becomes 3 as an int, whereas math.huge stops at the largest int.
 */
using System.Reflection;
using System.Text;

namespace Scripting.Tests;

public class ConversionTests : LuaTest
{
    /// <summary>A Lua value goes through a function of the type and comes back: what C# saw, and what Lua got.</summary>
    [Theory]
    [InlineData(typeof(int), "5", "5", "5")]
    [InlineData(typeof(int), "5.9", "5", "5")] // numbers are cut, not refused
    [InlineData(typeof(int), "2^32 + 3", "3", "3")]
    [InlineData(typeof(int), "math.huge", "2147483647", "2147483647")]
    [InlineData(typeof(byte), "-1", "255", "255")]
    [InlineData(typeof(short), "65537", "1", "1")]
    [InlineData(typeof(uint), "-1", "4294967295", "4294967295")]
    [InlineData(typeof(long), "1 << 62", "4611686018427387904", "4611686018427387904")]
    [InlineData(typeof(float), "0.5", "0.5", "0.5")]
    [InlineData(typeof(double), "7", "7", "7.0")]
    [InlineData(typeof(bool), "0", "True", "true")] // only nil and false are false
    [InlineData(typeof(bool), "nil", "False", "false")]
    [InlineData(typeof(string), "'战斗 é'", "战斗 é", "战斗 é")]
    [InlineData(typeof(string), "12", "12", "12")]
    [InlineData(typeof(string), "nil", "", "nil")]
    [InlineData(typeof(char), "'x'", "x", "x")]
    [InlineData(typeof(Mood), "7", "Angry", "7")]
    [InlineData(typeof(int?), "nil", "", "nil")]
    [InlineData(typeof(int?), "3", "3", "3")]
    [InlineData(typeof(object), "3", "3", "3")]
    [InlineData(typeof(object), "2.5", "2.5", "2.5")]
    [InlineData(typeof(Type), "T.Hero", "Scripting.Tests.Hero", "Scripting.Tests.Hero")]
    public void BothWays(Type type, string lua, string seen, string returned)
    {
        object? got = null;
        Action<object?> see = value => got = value;
        // The type is known only at run time, so SetEcho<T> is closed over it by reflection; the
        // flags are needed because the method is private and not static.
        typeof(ConversionTests).GetMethod(nameof(SetEcho), BindingFlags.NonPublic | BindingFlags.Instance)!
            .MakeGenericMethod(type).Invoke(this, [see]);
        // This call makes echo fill got, so it must come before the check of seen. tostring shows
        // Lua's own view: the double 7 reads 7.0, and a Mood comes back as its number.
        Assert.Equal(returned, Run($"return tostring(echo({lua}))"));
        // Invariant formatting keeps 0.5 from becoming 0,5 under another culture; a null prints as
        // no text.
        Assert.Equal(seen, FormattableString.Invariant($"{got}"));
    }

    void SetEcho<T>(Action<object?> see) => Lua.Set("echo", (T value) => { see(value); return value; });

    [Fact]
    public void BytesPassUnchanged()
    {
        // Holds each byte value once, including zero and bytes that aren't valid UTF-8, so a
        // detour through text decoding would show.
        byte[] all = [.. Enumerable.Range(0, 256).Select(i => (byte)i)];
        Lua.Set("bytes", all);
        Assert.Equal(256, Run("return #bytes"));
        Assert.Equal(all, Lua.Get<byte[]>("bytes"));
        Run("function size(s) n = #s end");
        // Five of the 256 bytes are passed, so n tells the length of the span and not of its
        // array.
        Lua.Get<Action<ReadOnlySpan<byte>>>("size")!(all.AsSpan(0, 5));
        Assert.Equal(5, Run("return n"));
    }

    [Fact]
    public void TablesBecomeListsArraysAndMaps()
    {
        Run("t = {3, 1, 2} m = {a = {1}, b = {}} bad = {1, 'x'}");
        Assert.Equal([3, 1, 2], Lua.Get<int[]>("t")!);
        Assert.Equal([3f, 1f, 2f], Lua.Get<IReadOnlyList<float>>("t")!);
        Assert.Equal([1], Lua.Get<Dictionary<string, List<int>>>("m")!["a"]);
        Assert.Contains("must be Int32[], got table", Fails("T.Hero.Sum('', bad)").Message.Replace("argument 2 (numbers) ", ""));
    }

    [Fact]
    public void ManyDifferentTextsAndLongOnesSurvive()
    {
        Lua.Set("same", (string text) => text);
        // Four characters, 20,000 times, make 80,000 characters and 200,000 bytes of UTF-8.
        string longText = string.Concat(Enumerable.Repeat("早上好 ", 20_000));
        Assert.Equal(longText, Lua.Get<Func<string, string>>("same")!(longText));
        Assert.Equal(true, Run("for i = 1, 20000 do local s = 'key' .. i assert(same(s) == s) end return true"));
        // 0xFF is no valid UTF-8, so GetString has already put U+FFFD in its place; that character
        // must survive the trip.
        Assert.Equal("�", Lua.Get<Func<string, string>>("same")!(Encoding.UTF8.GetString([0xFF])));
    }
}
