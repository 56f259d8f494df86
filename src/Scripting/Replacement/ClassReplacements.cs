using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;

namespace Scripting.Replacement;

/// <summary>
/// What a slot holds while classes that inherit the method have replaced it for themselves: the replacements by class. The delegate in the
/// slot only carries this; it is never called.
/// </summary>
sealed class ClassReplacements(IReadOnlyDictionary<Type, Delegate> given)
{
    static readonly ConcurrentDictionary<Type, DynamicMethod> carriers = new();

    [ThreadStatic] static (ClassReplacements? In, Type? Class) inherited; // for the very next call

    readonly ConcurrentDictionary<Type, Delegate?> byReceiver = new();

    /// <summary>The replacement that counts for an object of this type; null for the method's own body.</summary>
    public Delegate? For(Type receiver)
    {
        if (inherited.In is null) return byReceiver.GetOrAdd(receiver, Nearest);
        (ClassReplacements? of, Type? type) = inherited;
        inherited = default;
        return of == this ? Nearest(type!.BaseType) : byReceiver.GetOrAdd(receiver, Nearest);
    }

    Delegate? Nearest(Type? type)
    {
        for (; type is not null; type = type.BaseType)
            if (given.TryGetValue(type, out Delegate? found)) return found;
        return null;
    }

    /// <summary>The next call of the slot's method runs what this class inherited.</summary>
    public static void PassBy(FieldInfo? slot, Type type) => inherited = (Of(slot), type);

    static ClassReplacements? Of(FieldInfo? slot) => (slot?.GetValue(null) as Delegate)?.Target as ClassReplacements;

    /// <summary>What replaces the slot's method for one class.</summary>
    public static Delegate? Get(FieldInfo slot, Type type) =>
        Of(slot) is { } held ? held.All.GetValueOrDefault(type) : slot.GetValue(null) as Delegate;

    /// <summary>Replaces the slot's method for one class, or gives it back to it.</summary>
    public static void Set(FieldInfo slot, Type type, Delegate? function)
    {
        Dictionary<Type, Delegate> all = [];
        if (Of(slot) is { } held) all = new(held.All);
        else if (slot.GetValue(null) is Delegate whole) all[slot.DeclaringType!] = whole;
        if (function is null) all.Remove(type);
        else all[type] = function;

        bool alone = all.Count == 0 || all.Count == 1 && all.ContainsKey(slot.DeclaringType!);
        slot.SetValue(null, alone ? all.Values.FirstOrDefault() : Carrier(slot.FieldType, new(all)));
    }

    IReadOnlyDictionary<Type, Delegate> All => given;

    static Delegate Carrier(Type type, ClassReplacements carried) => carriers.GetOrAdd(type, static type =>
    {
        MethodInfo signature = type.GetMethod("Invoke")!;
        Type[] parameters = [typeof(ClassReplacements), .. signature.GetParameters().Select(each => each.ParameterType)];
        DynamicMethod method = new("Carrier", signature.ReturnType, parameters, typeof(ClassReplacements).Module, skipVisibility: true);
        ILGenerator il = method.GetILGenerator();
        il.Emit(OpCodes.Ldnull);
        il.Emit(OpCodes.Throw);
        return method;
    }).CreateDelegate(type, carried);
}
