/*
 * Provides a dictionary for enum keys whose comparer reads each key's bits as a number, without
 * boxing, for both equality and hash.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Scripting.Replacement;

namespace ryx.MiniGameBase;

/// <summary>A dictionary whose keys are told apart by their 32-bit values.</summary>
public class EnumDictionary<TKey, TValue>() : Dictionary<TKey, TValue>(new EnumComparer<TKey>()) where TKey : struct, Enum
{
    /// <summary>
    /// True for an empty dictionary too; only null gives false.
    /// </summary>
    public static implicit operator bool([NotNullWhen(true)] EnumDictionary<TKey, TValue>? map) => map is not null;
}

[Replaceable(false)]
public sealed class EnumComparer<T> : IEqualityComparer<T> where T : struct, Enum
{
    public bool Equals(T a, T b) => Number(a) == Number(b);
    public int GetHashCode(T key) => Number(key);

    /// <summary>
    /// Equals and GetHashCode both use this number, so equal keys hash alike. An sbyte-based -1
    /// reads as 255.
    /// </summary>
    static int Number(T key) => Unsafe.SizeOf<T>() switch
    {
        1 => Unsafe.As<T, byte>(ref key),
        2 => Unsafe.As<T, short>(ref key),
        _ => Unsafe.As<T, int>(ref key),
    };
}
