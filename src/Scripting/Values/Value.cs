/*
 * Decides which codec carries each .NET type between Lua and C#, and remembers the answer, null
 * included. A lookup goes through For to the dictionary, and a miss runs Find, which sends
 * by-ref-like types to ChooseSpan and the rest to Choose, where the first rule that fits wins.
 * Method then picks a codec's method by reflection. Value<T> binds three of these to delegates, so
 * that generic code pays for the reflection once per T.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting.Values;

/// <summary>The codec of T for code that is generic itself; emitted code calls the codec directly.</summary>
static class Value<T>
{
    public delegate bool Reader(nint L, int index, out T value);

    /// <summary>
    /// A T without a codec makes Of throw here, inside the static initialisation, so the first use
    /// of Value&lt;T&gt; fails with a TypeInitializationException around the NotSupportedException.
    /// </summary>
    public static readonly Reader TryTo = Codecs.Method(typeof(T), "TryTo").CreateDelegate<Reader>();
    public static readonly Action<nint, T> Push = Codecs.Method(typeof(T), "Push").CreateDelegate<Action<nint, T>>();
    public static readonly Func<nint, int, int> FitOf = Codecs.Method(typeof(T), "FitOf").CreateDelegate<Func<nint, int, int>>();
}

/// <summary>Which codec serves which type.</summary>
static class Codecs
{
    static readonly ConcurrentDictionary<Type, Type?> codecs = new()
    {
        [typeof(bool)] = typeof(BooleanCodec),
        [typeof(char)] = typeof(CharCodec),
        [typeof(sbyte)] = typeof(IntegerCodec<sbyte>),
        [typeof(byte)] = typeof(IntegerCodec<byte>),
        [typeof(short)] = typeof(IntegerCodec<short>),
        [typeof(ushort)] = typeof(IntegerCodec<ushort>),
        [typeof(int)] = typeof(IntegerCodec<int>),
        [typeof(uint)] = typeof(IntegerCodec<uint>),
        [typeof(long)] = typeof(IntegerCodec<long>),
        [typeof(ulong)] = typeof(IntegerCodec<ulong>),
        [typeof(nint)] = typeof(IntegerCodec<nint>),
        [typeof(float)] = typeof(FloatCodec<float>),
        [typeof(double)] = typeof(FloatCodec<double>),
        [typeof(decimal)] = typeof(FloatCodec<decimal>),
        [typeof(string)] = typeof(StringCodec),
        [typeof(byte[])] = typeof(BytesCodec),
        [typeof(ReadOnlySpan<byte>)] = typeof(ByteSpanCodec),
        [typeof(ReadOnlySpan<char>)] = typeof(TextSpanCodec),
        [typeof(object)] = typeof(AnyCodec),
        [typeof(Type)] = typeof(TypeCodec),
        [typeof(LuaHandle)] = typeof(HandleCodec),
        [typeof(LuaFunction)] = typeof(FunctionCodec),
        [typeof(LuaTable)] = typeof(TableCodec),
    };

    static readonly Type[] listLike =
    [
        typeof(List<>), typeof(IList<>), typeof(ICollection<>), typeof(IEnumerable<>),
        typeof(IReadOnlyList<>), typeof(IReadOnlyCollection<>),
    ];
    static readonly Type[] mapLike = [typeof(Dictionary<,>), typeof(IDictionary<,>), typeof(IReadOnlyDictionary<,>)];

    /// <summary>Null for what cannot cross at all: pointers, and ref structs other than spans.</summary>
    public static Type? For(Type type) => codecs.GetOrAdd(type, Find);

    public static Type Of(Type type) => For(type) ?? throw new NotSupportedException($"{type} cannot cross between Lua and C#");

    /// <summary>
    /// GetMethod sees only public methods and throws when a name is overloaded, so a codec needs
    /// exactly one public method of each name asked for here.
    /// </summary>
    public static MethodInfo Method(Type type, string name) => Of(type).GetMethod(name)!;

    /// <summary>
    /// Two threads that miss together may both run this for one type. That does no harm: both close
    /// the same generic definition over the same arguments and get the same Type.
    /// </summary>
    static Type? Find(Type type)
    {
        if (type.IsPointer || type.IsFunctionPointer || type.IsByRef || type.ContainsGenericParameters || type == typeof(void)) return null;
        Type? codec = type.IsByRefLike ? ChooseSpan(type) : Choose(type);
        if (codec is null) return null;
        // For a RecordCodec this is also the moment at which the struct gets its tag from
        // Records.Register.
        RuntimeHelpers.RunClassConstructor(codec.TypeHandle); // emitted code is compiled once and would keep the check
        return codec;
    }

    static Type? ChooseSpan(Type type)
    {
        Type? definition = type.IsGenericType ? type.GetGenericTypeDefinition() : null;
        // The read-only spans of bytes and chars have entries in the table and don't get here.
        // Span<byte> does, and becomes SpanCodec<byte>.
        Type? codec = definition == typeof(Span<>) ? typeof(SpanCodec<>)
            : definition == typeof(ReadOnlySpan<>) ? typeof(ReadOnlySpanCodec<>)
            : null;
        return codec?.MakeGenericType(type.GetGenericArguments());
    }

    static Type Choose(Type type)
    {
        // Enums are value types too, so they must be caught before the rules for structs.
        if (type.IsEnum) return typeof(EnumCodec<>).MakeGenericType(type);
        if (type.IsValueType)
        {
            // Must precede the struct codecs: Nullable<T> doesn't satisfy a struct constraint, so
            // closing one of them over int? would throw. It becomes NullableCodec<int>.
            if (Nullable.GetUnderlyingType(type) is { } inner) return typeof(NullableCodec<>).MakeGenericType(inner);
            // A struct of two floats gets RecordCodec, one with a string field gets BoxCodec.
            return (Records.IsPlain(type) ? typeof(RecordCodec<>) : typeof(BoxCodec<>)).MakeGenericType(type);
        }
        if (type.IsSZArray) return typeof(ArrayCodec<>).MakeGenericType(type.GetElementType()!);
        if (type.IsSubclassOf(typeof(Delegate)) && type != typeof(MulticastDelegate)) return typeof(DelegateCodec<>).MakeGenericType(type);
        if (type.IsGenericType)
        {
            Type definition = type.GetGenericTypeDefinition();
            // The collection type itself comes first, then its arguments: IList<int> gives
            // ListCodec<IList<int>, int>. The definition must match exactly, so a class derived
            // from List<int> goes on to the rules below.
            if (listLike.Contains(definition)) return typeof(ListCodec<,>).MakeGenericType([type, .. type.GetGenericArguments()]);
            if (mapLike.Contains(definition)) return typeof(MapCodec<,,>).MakeGenericType([type, .. type.GetGenericArguments()]);
        }
        // These are interfaces as well, so they must be tested before the interface rule. Having
        // no element type, they use object.
        if (type == typeof(IEnumerable) || type == typeof(IList) || type == typeof(ICollection))
            return typeof(ListCodec<,>).MakeGenericType(type, typeof(object));
        if (type.IsInterface || ScriptTypes.IsReflection(type)) return typeof(InterfaceCodec<>).MakeGenericType(type);
        return typeof(ObjectCodec<>).MakeGenericType(type);
    }
}
