using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Scripting.Native;
using Scripting.Values;

namespace Scripting.Functions;

/// <summary>
/// Makes typed delegates that call a Lua function. One piece of code is emitted for each delegate type; a delegate binds it
/// to a function. Out and ref parameters take the results after the first; what Lua returns too little or of another kind
/// arrives as the default. A delegate that returns <c>object[]</c> gets all results.
/// </summary>
static class FunctionDelegates
{
    static readonly ConcurrentDictionary<Type, DynamicMethod> bodies = new();

    public static Delegate Bind(Type type, Reference function) => bodies.GetOrAdd(type, Emit).CreateDelegate(type, function);

    static DynamicMethod Emit(Type type)
    {
        MethodInfo signature = type.GetMethod("Invoke")!;
        ParameterInfo[] parameters = signature.GetParameters();
        Type[] types = [typeof(Reference), .. parameters.Select(p => p.ParameterType)];
        DynamicMethod method = new($"Lua.{type.Name}", signature.ReturnType, types, typeof(FunctionDelegates).Module, skipVisibility: true);
        ILGenerator il = method.GetILGenerator();
        LocalBuilder L = il.DeclareLocal(typeof(nint));
        LocalBuilder? result = signature.ReturnType == typeof(void) ? null : il.DeclareLocal(signature.ReturnType);

        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldc_I4, parameters.Length);
        il.Emit(OpCodes.Call, typeof(FunctionCall).GetMethod(nameof(FunctionCall.Begin))!);
        il.Emit(OpCodes.Stloc, L);

        int arguments = 0;
        for (int i = 0; i < parameters.Length; i++)
        {
            Type parameter = parameters[i].ParameterType;
            if (parameter.IsByRef && parameters[i].IsOut) continue;
            il.Emit(OpCodes.Ldloc, L);
            il.Emit(OpCodes.Ldarg, i + 1);
            if (parameter.IsByRef) il.Emit(OpCodes.Ldobj, parameter = parameter.GetElementType()!);
            Cross(parameter, "Push", FunctionCall.Below + arguments++);
        }

        if (signature.ReturnType == typeof(object[]))
        {
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldloc, L);
            il.Emit(OpCodes.Ldc_I4, arguments);
            il.Emit(OpCodes.Call, typeof(FunctionCall).GetMethod(nameof(FunctionCall.RunForAll))!);
            il.Emit(OpCodes.Ret);
            return method;
        }

        int[] returned = [.. Enumerable.Range(0, parameters.Length).Where(i => parameters[i].ParameterType.IsByRef && !parameters[i].IsIn)];
        int results = returned.Length + (result is null ? 0 : 1), position = -results;
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldloc, L);
        il.Emit(OpCodes.Ldc_I4, arguments);
        il.Emit(OpCodes.Ldc_I4, results);
        il.Emit(OpCodes.Call, typeof(FunctionCall).GetMethod(nameof(FunctionCall.Run))!);

        if (result is not null) Take(signature.ReturnType, () => il.Emit(OpCodes.Ldloca, result));
        foreach (int i in returned) Take(parameters[i].ParameterType.GetElementType()!, () => il.Emit(OpCodes.Ldarg, i + 1));
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldloc, L);
        il.Emit(OpCodes.Ldc_I4, results);
        il.Emit(OpCodes.Call, typeof(FunctionCall).GetMethod(nameof(FunctionCall.End))!);
        if (result is not null) il.Emit(OpCodes.Ldloc, result);
        il.Emit(OpCodes.Ret);
        return method;

        void Take(Type value, Action target)
        {
            il.Emit(OpCodes.Ldloc, L);
            il.Emit(OpCodes.Ldc_I4, position++);
            target();
            Cross(value, "TryTo", FunctionCall.Below - 1 + results);
            il.Emit(OpCodes.Pop);
        }

        void Cross(Type value, string way, int below)
        {
            Type codec = Codecs.Of(value);
            if (!typeof(INeverThrows).IsAssignableFrom(codec))
            {
                il.Emit(OpCodes.Ldc_I4, below);
                codec = typeof(Guarded<,>).MakeGenericType(codec, value);
            }
            il.Emit(OpCodes.Call, codec.GetMethod(way)!);
        }
    }
}

/// <summary>
/// The steps of a call from managed code into Lua: enter and push the function, let the codecs push the arguments, run,
/// let them take the results, leave. There is no try block around them, because the runtime makes native calls inside of
/// one slow; instead every step that can fail leaves Lua itself.
/// </summary>
[StackTraceHidden]
static class FunctionCall
{
    /// <summary>Below the arguments lie the message handler and the function.</summary>
    public const int Below = 2;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static nint Begin(Reference function, int parameters)
    {
        Lua lua = function.Lua;
        CallDepth.Check();
        nint L = lua.EnterState();
        if (parameters > 8) Api.lua_checkstack(L, parameters + 10);
        Callbacks.PushTracer(L);
        Api.lua_rawgeti(L, Api.Registry, function.Key);
        return L;
    }

    public static void Run(Reference function, nint L, int arguments, int results)
    {
        int status = Api.lua_pcallk(L, arguments, results, -arguments - 2, 0, 0);
        if (status != 0) Fail(function.Lua, L);
    }

    public static object?[] RunForAll(Reference function, nint L, int arguments)
    {
        int top = Api.lua_gettop(L) - arguments - 2;
        try { return function.Lua.CallForAll(L, arguments); }
        finally { function.Lua.Leave(L, top); }
    }

    static void Fail(Lua lua, nint L)
    {
        LuaException exception = Errors.Take(L);
        lua.Leave(L, Api.lua_gettop(L) - 1);
        throw exception;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void End(Reference function, nint L, int results)
    {
        Api.lua_settop(L, -results - 2);
        function.Lua.Leave();
    }
}

/// <summary>A codec that can fail, inside of a call: it leaves Lua before the error goes on.</summary>
static class Guarded<TCodec, T> where TCodec : ICodec<T>
{
    public static void Push(nint L, T value, int below)
    {
        int top = Api.lua_gettop(L);
        try { TCodec.Push(L, value); }
        catch
        {
            Lua.Of(L).Leave(L, top - below);
            throw;
        }
    }

    public static bool TryTo(nint L, int index, out T value, int below)
    {
        int top = Api.lua_gettop(L);
        try { return TCodec.TryTo(L, index, out value); }
        catch
        {
            Lua.Of(L).Leave(L, top - below);
            throw;
        }
    }
}
