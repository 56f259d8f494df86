using System.Numerics;
using System.Text;

namespace Ostra.Base;

/// <summary>Text helpers that scripts and framework share, and the tab-joined debug print.</summary>
public static class StringEx
{
    /// <summary>Written once a frame by the task executor, for scripts.</summary>
    public static int frameCount;
    public static float realtimeSinceStartup;

    static DateTime? tN; // first print outside of the main thread's clock

    public static string? Format(this string? format, params object?[]? args) =>
        format == null || args is null or [] ? format : string.Format(format, args);

    public static bool IsNullOrWhiteSpace(this string? str) => string.IsNullOrWhiteSpace(str);

    /// <summary>0 for everything that is no whole number.</summary>
    public static int ToInt(this string? str) => int.TryParse(str, out int value) ? value : 0;

    public static string Append(this string str, string? v1) => string.IsNullOrEmpty(v1) ? str : str + v1;

    public static string Append(this string str, string v1, string v2) => str + v1 + v2;

    /// <summary>Compares code units; an empty ending matches nothing.</summary>
    public static bool CEndsWith(this string? str, string? value) =>
        !string.IsNullOrEmpty(str) && !string.IsNullOrEmpty(value) && str.EndsWith(value, StringComparison.Ordinal);

    public static bool IsUTFBOM(byte[] ss) => ss is [0xEF, 0xBB, 0xBF, ..];

    public static Encoding? GetEncode(byte[] ss)
    {
        if (IsUTF8Bytes(ss)) return Encoding.UTF8;
        return ss switch
        {
            [0xEF, 0xBB, 0xBF, ..] => Encoding.UTF8,
            [0xFE, 0xFF, 0x00, ..] => Encoding.BigEndianUnicode,
            [0xFF, 0xFE, 0x41, ..] => Encoding.Unicode,
            _ => null,
        };
    }

    /// <summary>
    /// Looks only at the shape of the sequences, five and six byte ones included. Data that ends inside a sequence is an error.
    /// </summary>
    public static bool IsUTF8Bytes(byte[] data)
    {
        int following = 0;
        foreach (byte value in data)
        {
            int leadingOnes = BitOperations.LeadingZeroCount((uint)(byte)~value) - 24;
            if (following > 0)
            {
                if (leadingOnes != 1) return false;
                following--;
            }
            else if (leadingOnes > 0)
            {
                if (leadingOnes is 1 or > 6) return false;
                following = leadingOnes - 1;
            }
        }
        return following == 0 ? true : throw new FormatException("非预期的byte格式");
    }

    /// <summary>Main thread only; stamped with the game time.</summary>
    public static void print(this object? ob, params object?[] args) => Log.Info(Line(Clock.Now, args));

    /// <summary>As <see cref="print"/>, from any thread.</summary>
    public static void printA(this object? ob, params object?[] args) => Dispatcher.Post(() => print(ob, args));

    /// <summary>Any thread; stamped with the seconds since the first print of this kind.</summary>
    public static void PrintThread(this object? ob, params object?[] args) => Log.Info(Line(SecondsSinceFirst(), args));

    public static void PrintError(this object? ob, params object?[] args) => Log.Error(Line(SecondsSinceFirst(), args));

    /// <summary>Meant for an authoring editor around the game: silent in the game itself.</summary>
    public static void PrintEditor(this object? ob, params object?[] args) { }

    static double SecondsSinceFirst()
    {
        DateTime now = DateTime.UtcNow;
        tN ??= now;
        return (now - tN.Value).TotalSeconds;
    }

    static string Line(object stamp, object?[] args) => stamp + ":" + string.Join('\t', args.Select(arg => arg ?? "null"));
}
