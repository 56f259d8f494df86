/*
 * Converts numbers, enums, booleans, texts, characters, bytes and nullables between Lua's stack
 * and C#. TryTo is often more generous than overload choice should be, so FitOf grades the same
 * value separately, and lower is better. The ranks of the number codecs interlock: a whole number
 * prefers int, then long, uint and the other integers, and only then double. Codecs for richer
 * types build on simpler ones, as enums and characters do on IntegerCodec and text spans on
 * StringCodec.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Scripting.Native;

namespace Scripting.Values;

/// <summary>
/// Whole numbers of every width. A number that does not fit is cut to the width, as a cast would, never refused;
/// one beyond all widths, such as <c>math.huge</c>, becomes the last of its side.
/// </summary>
readonly unsafe struct IntegerCodec<T> : ICodec<T>, INeverThrows where T : struct, IBinaryInteger<T>
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool TryTo(nint L, int index, out T value)
    {
        int ok;
        // Lua converts integers, whole floats and strings that spell such numbers. The result is
        // then cut to the low bits of T: 300 becomes 44 in a byte. Only when Lua refuses does
        // Fraction try again and overwrite the value.
        value = T.CreateTruncating(Api.lua_tointegerx(L, index, &ok));
        return ok != 0 || Fraction(L, index, out value);
    }

    /// <summary>
    /// Kept out of line so that the inlined TryTo stays small for the common case.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static bool Fraction(nint L, int index, out T value)
    {
        int ok;
        double number = Api.lua_tonumberx(L, index, &ok);
        // Within the range of long the fraction is dropped towards zero, so 2.7 gives 2 and -2.7
        // gives -2, and the rest is cut to the width. Beyond it the value saturates: 1e300 gives
        // int.MaxValue for an int. What is no number reads as 0 with ok at 0.
        value = Math.Abs(number) < long.MaxValue ? T.CreateTruncating((long)number) : T.CreateSaturating(number);
        return ok != 0;
    }

    /// <summary>
    /// A ulong above long.MaxValue turns negative in Lua, ulong.MaxValue into -1, and TryTo
    /// restores it from the same bits.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, T value) => Api.lua_pushinteger(L, long.CreateTruncating(value));

    /// <summary>
    /// Breaks ties between integer overloads that all hold the number.
    /// </summary>
    static readonly int rank =
        Type.GetTypeCode(typeof(T)) switch { TypeCode.Int32 => 0, TypeCode.Int64 => 1, TypeCode.UInt32 => 2, _ => 3 };

    public static int FitOf(nint L, int index)
    {
        // For 300 an int scores 0 and a long 1, but a byte 3 + 50 = 53, because it would lose
        // bits.
        if (Api.lua_isinteger(L, index) != 0) return rank + (Holds(Api.lua_tointegerx(L, index, null)) ? Fit.Exact : Fit.Loose);
        if (!IntegerCodec<long>.TryTo(L, index, out long cut)) return Fit.No;
        // A float is possible but distant: 2.5 scores 10 for an int, against 0 for a double.
        // Strings that spell a number are Loose even when the value fits.
        return rank + (Api.lua_type(L, index) == Api.Number && Holds(cut) ? Fit.Wide : Fit.Loose);
    }

    /// <summary>
    /// A number fits when cutting it to T and widening it again changes nothing: 300 returns from a
    /// byte as 44 and does not.
    /// </summary>
    static bool Holds(long number) => long.CreateTruncating(T.CreateTruncating(number)) == number;
}

readonly unsafe struct FloatCodec<T> : ICodec<T>, INeverThrows where T : struct, IFloatingPoint<T>
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool TryTo(nint L, int index, out T value)
    {
        int ok;
        // Saturating keeps a narrower type from throwing: 1e300 becomes decimal.MaxValue, where a
        // plain cast would overflow.
        value = T.CreateSaturating(Api.lua_tonumberx(L, index, &ok));
        return ok != 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, T value) => Api.lua_pushnumber(L, double.CreateSaturating(value));

    static readonly int rank = Type.GetTypeCode(typeof(T)) switch { TypeCode.Double => 0, TypeCode.Single => 1, _ => 2 }; // Lua's own first

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.Number => rank + (Api.lua_isinteger(L, index) != 0 ? Fit.Near * 4 : Fit.Exact),
        Api.String => TryTo(L, index, out _) ? Fit.Loose : Fit.No,
        _ => Fit.No,
    };
}

/// <summary>Enums are whole numbers in Lua: their named values compare with what a field or method gives.</summary>
readonly struct EnumCodec<T> : ICodec<T>, INeverThrows where T : struct, Enum
{
    public static bool TryTo(nint L, int index, out T value)
    {
        bool fits = IntegerCodec<long>.TryTo(L, index, out long number);
        // Relies on T being no wider than a long. The number is not checked against the named
        // values, and higher bits are dropped.
        value = Unsafe.As<long, T>(ref number); // little endian: the low bytes are the value
        return fits;
    }

    public static void Push(nint L, T value) => Api.lua_pushinteger(L, ToInt64(value));

    /// <summary>
    /// For an enum, GetTypeCode gives the code of its underlying type.
    /// </summary>
    static readonly TypeCode width = Type.GetTypeCode(typeof(T));

    /// <summary>
    /// Reads exactly as many bytes as the enum has, then widens by its sign: an sbyte of -1 stays
    /// -1 and a byte of 200 stays 200. The default case takes both 64-bit types, so a large ulong
    /// turns negative.
    /// </summary>
    public static long ToInt64(T value) => width switch
    {
        TypeCode.SByte => Unsafe.As<T, sbyte>(ref value),
        TypeCode.Byte => Unsafe.As<T, byte>(ref value),
        TypeCode.Int16 => Unsafe.As<T, short>(ref value),
        TypeCode.UInt16 => Unsafe.As<T, ushort>(ref value),
        TypeCode.Int32 => Unsafe.As<T, int>(ref value),
        TypeCode.UInt32 => Unsafe.As<T, uint>(ref value),
        _ => Unsafe.As<T, long>(ref value),
    };

    public static unsafe int FitOf(nint L, int index)
    {
        if (Api.lua_isinteger(L, index) != 0) return Fit.Near * 2;
        int isWhole = 0;
        // The type is checked first because lua_tointegerx would also accept a string such as "3".
        // A float of 3.0 scores 11, just behind the 10 of an int.
        if (Api.lua_type(L, index) == Api.Number) Api.lua_tointegerx(L, index, &isWhole);
        return isWhole != 0 ? Fit.Wide + Fit.Near : Fit.No;
    }
}

/// <summary>Lua's own rule of truth: nil and false are false, everything else is true.</summary>
readonly struct BooleanCodec : ICodec<bool>, INeverThrows
{
    public static bool TryTo(nint L, int index, out bool value)
    {
        value = Api.lua_toboolean(L, index) != 0;
        return true;
    }

    public static void Push(nint L, bool value) => Api.lua_pushboolean(L, value ? 1 : 0);

    /// <summary>
    /// Every value converts to a bool, so other types are Loose rather than No, and an overload
    /// that matches better is preferred.
    /// </summary>
    public static int FitOf(nint L, int index) => Api.lua_type(L, index) == Api.Boolean ? Fit.Exact : Fit.Loose;
}

/// <summary>Texts are UTF-8 in Lua; a number passed for a text becomes one.</summary>
readonly struct StringCodec : ICodec<string?>, INeverThrows
{
    public static bool TryTo(nint L, int index, out string? value)
    {
        int type = Api.lua_type(L, index);
        // A boolean, table or other value gives null and is refused; only nil or a missing
        // argument may pass as null.
        value = type == Api.String ? Text.At(L, index) : type == Api.Number ? Text.Describe(L, index) : null;
        return value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, string? value)
    {
        if (value is null) Api.lua_pushnil(L);
        else Text.Push(L, value);
    }

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.String => Fit.Exact,
        Api.Nil => Fit.Near,
        Api.Number => Fit.Loose,
        _ => Fit.No,
    };
}

/// <summary>One character is a text of one character in Lua; its code is accepted too.</summary>
readonly struct CharCodec : ICodec<char>, INeverThrows
{
    public static bool TryTo(nint L, int index, out char value)
    {
        // Strings must be kept from the integer path, which would read "5" as code 5 instead of
        // the character 5. The number 65 gives A.
        if (Api.lua_type(L, index) != Api.String) return IntegerCodec<char>.TryTo(L, index, out value);
        string text = Text.At(L, index);
        value = text.Length == 1 ? text[0] : default;
        // Counts UTF-16 units, so an empty text is refused, and so is one character that needs a
        // surrogate pair.
        return text.Length == 1;
    }

    public static void Push(nint L, char value) => Text.Push(L, value.ToString());

    public static int FitOf(nint L, int index) => TryTo(L, index, out _) ? Fit.Converted : Fit.No;
}

/// <summary>Bytes are Lua strings, unchanged in both directions.</summary>
readonly struct BytesCodec : ICodec<byte[]?>
{
    public static bool TryTo(nint L, int index, out byte[]? value)
    {
        if (Api.lua_type(L, index) == Api.String)
        {
            // Copied because the memory belongs to Lua, while the array may outlive the string.
            value = Text.BytesAt(L, index).ToArray();
            return true;
        }
        return ArrayCodec<byte>.TryTo(L, index, out value);
    }

    public static void Push(nint L, byte[]? value)
    {
        if (value is null) Api.lua_pushnil(L);
        else Text.Push(L, value);
    }

    /// <summary>
    /// One behind StringCodec, so that a string overload wins for a Lua string.
    /// </summary>
    public static int FitOf(nint L, int index) => Api.lua_type(L, index) == Api.String ? Fit.Near : ArrayCodec<byte>.FitOf(L, index);
}

/// <summary>Bytes without a copy: a parameter of this type sees Lua's own string while the call lasts.</summary>
readonly struct ByteSpanCodec : ICodec<ReadOnlySpan<byte>>, INeverThrows
{
    public static bool TryTo(nint L, int index, out ReadOnlySpan<byte> value)
    {
        bool fits = Api.lua_type(L, index) == Api.String;
        // Points into Lua's memory, so the string has to stay reachable in Lua while the span is
        // used. Nil and numbers are refused.
        value = fits ? Text.BytesAt(L, index) : default;
        return fits;
    }

    public static void Push(nint L, ReadOnlySpan<byte> value) => Text.Push(L, value);

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) == Api.String ? Fit.Near : Fit.No;
}

readonly struct TextSpanCodec : ICodec<ReadOnlySpan<char>>
{
    public static bool TryTo(nint L, int index, out ReadOnlySpan<char> value)
    {
        bool fits = StringCodec.TryTo(L, index, out string? text);
        // The span lies over the newly decoded string. A null text converts to an empty span, so
        // nil is accepted as empty.
        value = text;
        return fits;
    }

    public static void Push(nint L, ReadOnlySpan<char> value) => Text.Push(L, value);

    /// <summary>
    /// One more than a string parameter, so an overload that takes a string is preferred.
    /// </summary>
    public static int FitOf(nint L, int index) => StringCodec.FitOf(L, index) + Fit.Near;
}

readonly struct NullableCodec<T> : ICodec<T?> where T : struct
{
    public static bool TryTo(nint L, int index, out T? value)
    {
        value = null;
        // Nil is handled before the inner codec, which may accept it with another meaning:
        // BooleanCodec would turn it into false.
        if (Api.lua_type(L, index) <= Api.Nil) return true;
        bool fits = Value<T>.TryTo(L, index, out T inner);
        if (fits) value = inner;
        return fits;
    }

    public static void Push(nint L, T? value)
    {
        if (value is { } inner) Value<T>.Push(L, inner);
        else Api.lua_pushnil(L);
    }

    /// <summary>
    /// The extra step puts int? behind int: the number 5 scores 1 against 0.
    /// </summary>
    public static int FitOf(nint L, int index) => Api.lua_type(L, index) <= Api.Nil ? Fit.Near : Value<T>.FitOf(L, index) + Fit.Near;
}
