using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting.Replacement;

/// <summary>
/// The contract between woven assemblies and the bridge: how the slot of a replaceable method is named, typed and called.
/// The weaver emits fields, head tests and proxies by these rules; the bridge finds them by reflection and fills the
/// fields with Lua functions made into delegates. Nothing else runs in between: the delegate itself takes the lock of the
/// environment, converts arguments and result, and throws <c>LuaException</c> when the function fails.
/// <para>
/// <b>Field.</b> <c>private static D __Slot{overload}_{name}</c> in the declaring class itself, so that each closed type of
/// a generic class has its own; null while the method runs its own body. The name is the method's name in metadata
/// (<c>get_Level</c>, <c>set_Item</c>, <c>op_Addition</c>), and <c>ctor</c> for a constructor. Overloads count from 0 in
/// declaration order among the methods of that name that have a slot.
/// </para>
/// <para>
/// <b>Delegate type D.</b> The receiver first (instance methods; typed as the declaring class, a struct by value), then the
/// parameters as declared. <c>System.Func</c> or <c>System.Action</c> where they fit; otherwise (ref, in or out parameters,
/// more than sixteen) a delegate type of the weaver's own, nested in the declaring class. A constructor's D returns void.
/// </para>
/// <para>
/// <b>Head.</b> Read the field once, because another thread may clear it:
/// <c>ldsfld; dup; brfalse own; (callee stored to a local or kept below) arguments; callvirt D::Invoke; ret; own: ...</c>
/// An instance method that other classes may inherit asks <see cref="For{T}"/> in between, with what the field holds and the receiver, and
/// runs its own body if that gives null: a class may have replaced the method for itself alone.
/// A constructor tests at its end instead, at every return, after field values, base construction and body have run. Those that begin with
/// another one of their class (<c>: this(...)</c>) call a form of it that doesn't test.
/// </para>
/// <para>
/// <b>Base-call proxy.</b> <c>private R __Base_{name}(parameters)</c>, not virtual, for each override whose base class has a
/// body: it calls that body without virtual dispatch. Overloads share the name. Lua reaches it through <c>base(object)</c>.
/// </para>
/// <para>
/// <b>Without a slot:</b> static initialisers, finalizers, abstract and native methods, compiler-made closures and state machines,
/// methods whose signature names a type private to the class, a pointer, a ref return or a ref struct (except a parameter of
/// type <c>ReadOnlySpan&lt;byte&gt;</c>), interfaces and delegate types, what carries <c>[Replaceable(false)]</c>, and generic
/// methods. A generic method can ask for one by <c>[Replaceable]</c>: D then has <c>object</c> in place of the type parameters, and the
/// head passes the result through
/// <see cref="Result{T}"/>.
/// </para>
/// </summary>
public static class Slot
{
    public const string Prefix = "__Slot", BasePrefix = "__Base_";

    /// <summary>The slot of a woven method, which its first instruction reads; null if it has none.</summary>
    internal static FieldInfo? Of(MethodInfo method)
    {
        const byte ldsfld = 0x7E;
        if (method.GetMethodBody()?.GetILAsByteArray() is not [ldsfld, _, _, _, _, ..] code) return null;
        FieldInfo? field = method.Module.ResolveField(BitConverter.ToInt32(code, 1), method.DeclaringType!.GetGenericArguments(),
            method.GetGenericArguments());
        return field?.Name.StartsWith(Prefix) == true ? field : null;
    }

    /// <summary>Whether the type has slots itself; every woven class has one for its constructor at least.</summary>
    internal static bool IsWoven(Type type) =>
        type.GetFields(BindingFlags.DeclaredOnly | BindingFlags.Static | BindingFlags.NonPublic).Any(f => f.Name.StartsWith(Prefix));

    public static string NameOf(string method, int overload) => $"{Prefix}{overload}_{(method == ".ctor" ? "ctor" : method)}";

    /// <summary>The replacement for this receiver, of what a slot holds.</summary>
    public static T? For<T>(T slot, object receiver) where T : Delegate =>
        slot.Target is ClassReplacements classes ? Unsafe.As<T>(classes.For(receiver.GetType())) : slot;

    /// <summary>What a replaced generic method returns: Lua does not know T, so its numbers arrive as int, long or double.</summary>
    public static T? Result<T>(object? value) => value switch
    {
        T result => result,
        null => default,
        IConvertible when Nullable.GetUnderlyingType(typeof(T)) is null && typeof(T).IsPrimitive =>
            (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture),
        _ => throw new InvalidCastException($"the replacement returned {value.GetType()}, but the caller expects {typeof(T)}"),
    };
}
