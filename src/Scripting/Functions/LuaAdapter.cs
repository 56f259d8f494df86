using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Reflection.Emit;
using Scripting.Native;
using Scripting.Values;

namespace Scripting.Functions;

/// <summary>
/// Put on an interface, it lets Lua tables leave methods out: a missing one without a result then does nothing. Without it,
/// and for every method with a result, a missing function is an error that names it.
/// </summary>
[AttributeUsage(AttributeTargets.Interface)]
public sealed class OptionalMethodsAttribute : Attribute;

/// <summary>
/// A Lua table in the shape of a C# interface: the base of the classes emitted for it. Methods call the table's functions
/// with the table first, as a colon call does; properties are the table's fields. The table is asked at each call.
/// </summary>
public abstract class LuaAdapter
{
    const BindingFlags Hidden = BindingFlags.NonPublic | BindingFlags.Instance;

    static readonly ConcurrentDictionary<Type, Type> classes = new();
    static readonly ModuleBuilder module =
        AssemblyBuilder.DefineDynamicAssembly(new("Scripting.Adapters"), AssemblyBuilderAccess.Run).DefineDynamicModule("Adapters");
    static readonly Lock gate = new();

    Delegate?[] called = []; // by method: keeps the delegates alive from one call to the next

    internal Reference Origin { get; private set; } = null!;

    protected LuaTable Table { get; private set; } = null!;

    internal static LuaAdapter Make(Type contract, Reference table)
    {
        LuaAdapter adapter = (LuaAdapter)Activator.CreateInstance(classes.GetOrAdd(contract, Emit))!;
        adapter.Origin = table;
        adapter.Table = new(table);
        return adapter;
    }

    /// <summary>The table's function as a delegate that takes the table first; null when it may be missing and is.</summary>
    protected T? Function<T>(int method, string name, bool optional) where T : Delegate
    {
        T? function = Table.Get<T>(name);
        if (function is null && !optional)
            throw new MissingMethodException($"the Lua table has no function '{name}', which {GetType().Name} needs");
        if (method >= called.Length) Array.Resize(ref called, method + 1);
        called[method] = function;
        return function;
    }

    protected T? Read<T>(string name) => Table.Get<T>(name);

    protected void Write<T>(string name, T value) => Table.Set(name, value);

    static Type Emit(Type contract)
    {
        lock (gate)
        {
            int methods = 0;
            const TypeAttributes Plain = TypeAttributes.Public | TypeAttributes.Sealed;
            TypeBuilder type = module.DefineType(contract.ToString(), Plain, typeof(LuaAdapter), [contract]);
            foreach (Type part in contract.GetInterfaces().Prepend(contract))
            {
                bool optional = part.IsDefined(typeof(OptionalMethodsAttribute));
                HashSet<MethodInfo> accessors =
                    [.. part.GetProperties().Where(p => p.GetIndexParameters().Length == 0).SelectMany(p => p.GetAccessors())];
                foreach (MethodInfo method in part.GetMethods().Where(m => m.IsAbstract))
                {
                    if (method.IsStatic || method.IsGenericMethodDefinition)
                        throw new NotSupportedException($"a Lua table cannot stand for {contract}: {method.Name} is static or generic");
                    Implement(type, methods++, method, accessors.Contains(method), optional && method.ReturnType == typeof(void));
                }
            }
            return type.CreateType();
        }
    }

    static void Implement(TypeBuilder type, int number, MethodInfo method, bool isAccessor, bool optional)
    {
        Type[] parameters = [.. method.GetParameters().Select(p => p.ParameterType)];
        const MethodAttributes Explicit =
            MethodAttributes.Private | MethodAttributes.Virtual | MethodAttributes.Final | MethodAttributes.NewSlot;
        MethodBuilder body = type.DefineMethod($"{method.DeclaringType}.{method.Name}", Explicit, method.ReturnType, parameters);
        ILGenerator il = body.GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        if (isAccessor)
        {
            bool reads = parameters.Length == 0;
            il.Emit(OpCodes.Ldstr, method.Name[4..]);
            if (!reads) il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Call, Own(reads ? nameof(Read) : nameof(Write), reads ? method.ReturnType : parameters[0]));
        }
        else
        {
            Type function = Expression.GetDelegateType([typeof(LuaTable), .. parameters, method.ReturnType]);
            Label missing = il.DefineLabel();
            il.Emit(OpCodes.Ldc_I4, number);
            il.Emit(OpCodes.Ldstr, method.Name);
            il.Emit(optional ? OpCodes.Ldc_I4_1 : OpCodes.Ldc_I4_0);
            il.Emit(OpCodes.Call, Own(nameof(Function), function));
            if (optional)
            {
                il.Emit(OpCodes.Dup);
                il.Emit(OpCodes.Brfalse, missing);
            }
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Call, typeof(LuaAdapter).GetProperty(nameof(Table), Hidden)!.GetMethod!);
            for (int i = 0; i < parameters.Length; i++) il.Emit(OpCodes.Ldarg, i + 1);
            il.Emit(OpCodes.Callvirt, function.GetMethod("Invoke")!);
            if (optional)
            {
                il.Emit(OpCodes.Ret);
                il.MarkLabel(missing);
                il.Emit(OpCodes.Pop);
            }
        }
        il.Emit(OpCodes.Ret);
        type.DefineMethodOverride(body, method);
    }

    static MethodInfo Own(string name, Type type) =>
        typeof(LuaAdapter).GetMethod(name, Hidden)!.MakeGenericMethod(type);
}
