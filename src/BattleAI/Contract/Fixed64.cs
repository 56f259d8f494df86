using Scripting.Replacement;

namespace BattleCommon;

/// <summary>A number with 32 bits before the point and 32 behind it: sums are exact, and the same on every machine.</summary>
[Replaceable(false)]
public readonly record struct Fixed64(long Raw) : IComparable<Fixed64>
{
    const double One = 1L << 32;

    /// <summary>Without what stands behind the point: the next whole number below.</summary>
    public int Whole => (int)(Raw >> 32);

    public static implicit operator Fixed64(int whole) => new((long)whole << 32);
    /// <summary>Cuts off what is finer than the 32nd bit; numbers that are too large become the largest.</summary>
    public static explicit operator Fixed64(double number) => new((long)(number * One));
    public static explicit operator double(Fixed64 number) => number.Raw / One;

    public static Fixed64 operator +(Fixed64 a, Fixed64 b) => new(a.Raw + b.Raw);
    public static Fixed64 operator -(Fixed64 a, Fixed64 b) => new(a.Raw - b.Raw);
    public static bool operator <(Fixed64 a, Fixed64 b) => a.Raw < b.Raw;
    public static bool operator >(Fixed64 a, Fixed64 b) => a.Raw > b.Raw;
    public static bool operator <=(Fixed64 a, Fixed64 b) => a.Raw <= b.Raw;
    public static bool operator >=(Fixed64 a, Fixed64 b) => a.Raw >= b.Raw;

    public int CompareTo(Fixed64 other) => Raw.CompareTo(other.Raw);
    public override string ToString() => ((double)this).ToString();
}
