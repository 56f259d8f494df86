/*
 * Chooses a way of copying for a static type once, keeps it as a delegate in Of, and lets Clone
 * run it. Arrays and lists pass their elements through the same choice, while records and structs
 * hand their fields to a TypeModel. References to engine objects follow the copy field that Copier
 * sets while a tree is being copied, and stay as they are when it is null.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Copies the values of authored fields: records and lists anew, references into the copied tree led to the copies, assets shared.
/// </summary>
static class Cloner
{
    /// <summary>A copy of the bits is a copy of the value.</summary>
    public static bool IsPlain(Type t) => (bool)typeof(Of<>).MakeGenericType(t).GetField(nameof(Of<int>.Plain))!.GetValue(null)!;

    internal static T Clone<T>(T value) => Of<T>.Clone(value);

    static class Of<T>
    {
        /// <summary>
        /// Must stand above Clone: static initializers run in textual order, and Choose reads this
        /// one. Strings count because they can't change.
        /// </summary>
        public static readonly bool Plain = typeof(T) == typeof(string) || !RuntimeHelpers.IsReferenceOrContainsReferences<T>();
        public static readonly Func<T, T> Clone = Choose();

        static Func<T, T> Choose()
        {
            Type t = typeof(T);
            if (Plain) return static value => value;
            if (typeof(EngineObject).IsAssignableFrom(t))
                return static value => value is EngineObject { copy: { } copy } ? Unsafe.As<EngineObject, T>(ref copy) : value;
            string method = t.IsArray ? nameof(Array) : t.IsGenericType && t.GetGenericTypeDefinition() == typeof(List<>) ? nameof(List)
                : t.IsValueType ? nameof(Struct) : nameof(Record);
            // A list of int gives List with the argument int; a dictionary has no case of its own
            // and goes to Record.
            Type argument = method == nameof(Array) ? t.GetElementType()! : method == nameof(List) ? t.GetGenericArguments()[0] : t;
            return typeof(Cloner).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(argument)
                .CreateDelegate<Func<T, T>>();
        }
    }

    static T[]? Array<T>(T[]? source)
    {
        if (source is null) return null;
        T[] copy = (T[])source.Clone();
        if (!Of<T>.Plain)
            foreach (ref T item in copy.AsSpan()) item = Of<T>.Clone(item);
        return copy;
    }

    static List<T>? List<T>(List<T>? source)
    {
        if (source is null) return null;
        List<T> copy = new(source);
        if (!Of<T>.Plain)
            foreach (ref T item in CollectionsMarshal.AsSpan(copy)) item = Of<T>.Clone(item);
        return copy;
    }

    static T? Record<T>(T? source) where T : class
    {
        if (source is null) return null;
        RuntimeHelpers.EnsureSufficientExecutionStack(); // records may hold one another
        // Goes by the run-time type, so a derived record in a field of a base type stays derived.
        // Records already copied aren't remembered: one held twice becomes two.
        TypeModel model = TypeModel.Of(source.GetType());
        T copy = (T)model.Create();
        model.CopyFields(source, copy);
        return copy;
    }

    static T Struct<T>(T source) where T : struct
    {
        // Two separate boxes: CopyFields fills the second, which already holds the source's bits.
        object from = source, copy = source;
        TypeModel.Of(typeof(T)).CopyFields(from, copy);
        return (T)copy;
    }
}
