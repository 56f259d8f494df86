namespace Scripting.Values;

/// <summary>
/// How one C# type crosses between Lua's stack and managed code. Emitted code calls these methods by name; nothing here may
/// raise a Lua error. Temporary values are popped again.
/// </summary>
interface ICodec<T> where T : allows ref struct
{
    /// <summary>False, with the default value, when what lies there is no T. An index above the top counts as nil.</summary>
    static abstract bool TryTo(nint L, int index, out T value);

    static abstract void Push(nint L, T value);

    /// <summary>How well the value at the index fits a parameter of this type: one of the distances of <see cref="Fit"/>.</summary>
    static abstract int FitOf(nint L, int index);
}

/// <summary>Marks codecs that cannot fail in either direction.</summary>
interface INeverThrows;

/// <summary>Distances by which overloads are told apart.</summary>
static class Fit
{
    public const int Exact = 0, Near = 1, Wide = 10, Converted = 20, Loose = 50, No = 1000;
}
