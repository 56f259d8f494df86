using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Scripting.Native;
using Scripting.Replacement;
using Scripting.Values;

namespace Scripting.Types;

/// <summary>
/// Emits the code that carries one call from Lua's stack to one member and its results back. The receiver lies at index 1,
/// the arguments from a given index on; out and ref parameters come back as further results.
/// </summary>
sealed class MemberThunk
{
    static readonly MethodInfo objectAt = typeof(Objects).GetMethod(nameof(Objects.At))!;
    static readonly MethodInfo typeAt = typeof(Api).GetMethod(nameof(Api.lua_type))!;

    readonly Site site;
    readonly DynamicMethod method;
    readonly ILGenerator il;

    MemberThunk(Site site)
    {
        this.site = site;
        // The module is the bridge's own: private members are open to emitted code, and who may see them is settled before.
        method = new(site.Name, typeof(int), [typeof(Site), typeof(nint)], typeof(MemberThunk).Module, skipVisibility: true);
        il = method.GetILGenerator();
    }

    /// <summary>
    /// A method or constructor whose first argument lies at the index <paramref name="first"/>. With <paramref name="above"/> it is that
    /// very method and no override, without the replacements of that class.
    /// </summary>
    public static Thunk Of(MethodBase member, int first, Type? above = null)
    {
        ParameterInfo[] parameters = member.GetParameters();
        MemberThunk thunk = new(new(member, parameters, first, above));
        if (!member.IsStatic && !member.IsConstructor) thunk.Receiver(member.DeclaringType!);
        List<(LocalBuilder Local, Type Type)> returned = [];
        for (int i = 0, index = first; i < parameters.Length; i++)
        {
            Type type = parameters[i].ParameterType;
            bool byRef = type.IsByRef;
            if (byRef) type = type.GetElementType()!;
            LocalBuilder local = thunk.il.DeclareLocal(type);
            if (!parameters[i].IsOut || !byRef) thunk.Argument(local, type, parameters[i], i, index++);
            thunk.il.Emit(byRef ? OpCodes.Ldloca : OpCodes.Ldloc, local);
            if (byRef && !parameters[i].IsIn) returned.Add((local, type));
        }
        return thunk.Finish(thunk.Call(member), returned);
    }

    public static Thunk Read(FieldInfo field)
    {
        MemberThunk thunk = new(new(field, [], 0));
        if (!field.IsStatic) thunk.Receiver(field.DeclaringType!);
        thunk.il.Emit(field.IsStatic ? OpCodes.Ldsfld : OpCodes.Ldfld, field);
        return thunk.Finish(field.FieldType, []);
    }

    public static Thunk Write(FieldInfo field, int index)
    {
        MemberThunk thunk = new(new(field, [], index));
        if (!field.IsStatic) thunk.Receiver(field.DeclaringType!);
        LocalBuilder value = thunk.il.DeclareLocal(field.FieldType);
        thunk.Argument(value, field.FieldType, null, 0, index);
        thunk.il.Emit(OpCodes.Ldloc, value);
        thunk.il.Emit(field.IsStatic ? OpCodes.Stsfld : OpCodes.Stfld, field);
        return thunk.Finish(typeof(void), []);
    }

    /// <summary>A class: the object. A struct: its address in Lua's memory, so that members can change it.</summary>
    void Receiver(Type type)
    {
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Ldc_I4_1);
        if (type.IsValueType)
        {
            il.Emit(OpCodes.Call, Codecs.Method(type, "At"));
            return;
        }
        Label fits = il.DefineLabel();
        il.Emit(OpCodes.Call, objectAt);
        il.Emit(OpCodes.Isinst, type);
        il.Emit(OpCodes.Dup);
        il.Emit(OpCodes.Brtrue, fits);
        Refuse(0, 1);
        il.MarkLabel(fits);
    }

    void Argument(LocalBuilder local, Type type, ParameterInfo? parameter, int position, int index)
    {
        Label done = il.DefineLabel();
        if (parameter?.IsOptional == true && parameter.HasDefaultValue)
        {
            Label given = il.DefineLabel();
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldc_I4, index);
            il.Emit(OpCodes.Call, typeAt);
            il.Emit(OpCodes.Ldc_I4_0); // nil, or nothing at all
            il.Emit(OpCodes.Bgt, given);
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldc_I4, position);
            il.Emit(OpCodes.Call, typeof(Site).GetMethod(nameof(Site.Default))!.MakeGenericMethod(type));
            il.Emit(OpCodes.Stloc, local);
            il.Emit(OpCodes.Br, done);
            il.MarkLabel(given);
        }
        if (parameter is not null && TakesRest(parameter))
        {
            Type element = type.GetElementType() ?? type.GetGenericArguments()[0];
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldc_I4, index);
            il.Emit(OpCodes.Call, typeof(Site).GetMethod(nameof(Site.Rest))!.MakeGenericMethod(element));
            if (!type.IsArray) il.Emit(OpCodes.Newobj, type.GetConstructor([element.MakeArrayType()])!);
            il.Emit(OpCodes.Stloc, local);
        }
        else
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldc_I4, index);
            il.Emit(OpCodes.Ldloca, local);
            il.Emit(OpCodes.Call, Codecs.Method(type, "TryTo"));
            il.Emit(OpCodes.Brtrue, done);
            Refuse(position + 1, index);
        }
        il.MarkLabel(done);
    }

    /// <summary>Whether the parameter takes any number of arguments, as an array or a span.</summary>
    public static bool TakesRest(ParameterInfo parameter) =>
        parameter.IsDefined(typeof(ParamArrayAttribute))
        || parameter.IsDefined(typeof(ParamCollectionAttribute)) && parameter.ParameterType.IsByRefLike;

    void Refuse(int argument, int index)
    {
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Ldc_I4, argument);
        il.Emit(OpCodes.Ldc_I4, index);
        il.Emit(OpCodes.Call, typeof(Site).GetMethod(nameof(Site.Refuse))!);
        il.Emit(OpCodes.Throw);
    }

    /// <summary>Calls the member and leaves its value, if any, on the evaluation stack.</summary>
    Type Call(MethodBase member)
    {
        if (member is ConstructorInfo constructor)
        {
            il.Emit(OpCodes.Newobj, constructor);
            return constructor.DeclaringType!;
        }
        MethodInfo target = (MethodInfo)member;
        if (site.PassesBy)
        {
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Call, typeof(Site).GetMethod(nameof(Site.PassBy))!);
        }
        if (target.IsStatic || !target.IsVirtual || site.PassesBy) il.Emit(OpCodes.Call, target);
        else
        {
            if (target.DeclaringType!.IsValueType) il.Emit(OpCodes.Constrained, target.DeclaringType);
            il.Emit(OpCodes.Callvirt, target);
        }
        if (!target.ReturnType.IsByRef) return target.ReturnType;
        Type type = target.ReturnType.GetElementType()!;
        il.Emit(OpCodes.Ldobj, type);
        return type;
    }

    Thunk Finish(Type result, List<(LocalBuilder Local, Type Type)> returned)
    {
        int count = returned.Count;
        if (result != typeof(void))
        {
            LocalBuilder local = il.DeclareLocal(result);
            il.Emit(OpCodes.Stloc, local);
            returned.Insert(0, (local, result));
            count++;
        }
        foreach ((LocalBuilder local, Type type) in returned)
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldloc, local);
            il.Emit(OpCodes.Call, Codecs.Method(type, "Push"));
        }
        il.Emit(OpCodes.Ldc_I4, count);
        il.Emit(OpCodes.Ret);
        return method.CreateDelegate<Thunk>(site);
    }
}

/// <summary>What the emitted code of one member needs besides the code: its name and defaults, for the rare paths.</summary>
sealed class Site(MemberInfo member, ParameterInfo[] parameters, int first, Type? above = null)
{
    readonly FieldInfo? slot = above is null ? null : Slot.Of((MethodInfo)member);

    public bool PassesBy => above is not null;
    public void PassBy() => ClassReplacements.PassBy(slot, above!);

    public string Name => $"{member.DeclaringType!.Name}.{member.Name}";

    public T? Default<T>(int position) => parameters[position].DefaultValue is { } value ? (T)value : default;

    /// <summary>
    /// The arguments from the index on as an array. One argument that is such an array already, or a table with elements, is all of them.
    /// </summary>
    public T[] Rest<T>(nint L, int index)
    {
        int count = Math.Max(0, Api.lua_gettop(L) - index + 1);
        bool isAll = count == 1 && (Objects.At(L, index) is T[] || IsList<T>(L, index));
        if (isAll && ArrayCodec<T>.TryTo(L, index, out T[]? given)) return given!;
        T[] rest = new T[count];
        for (int i = 0; i < count; i++)
            if (!Value<T>.TryTo(L, index + i, out rest[i])) throw Refuse(L, index + i - first + 1, index + i);
        return rest;
    }

    /// <summary>Where anything may stand in the list, a table with names in it is one of the things.</summary>
    static bool IsList<T>(nint L, int index) =>
        Api.lua_type(L, index) == Api.Table && (typeof(T) != typeof(object) || Api.lua_rawlen(L, index) > 0);

    /// <summary>The error that names what was expected. Argument 0 is the receiver.</summary>
    public Exception Refuse(nint L, int argument, int index)
    {
        string got = Text.KindAt(L, index);
        if (argument == 0) return Records.Refuse(L, index, member.DeclaringType!, Name);
        if (parameters.Length == 0) return new MisuseException($"{Name} takes a {Text.NameOf(((FieldInfo)member).FieldType)}, got {got}");
        ParameterInfo parameter = parameters[Math.Min(argument, parameters.Length) - 1];
        return new MisuseException(
            $"{Name}: argument {argument} ({parameter.Name}) must be {Text.NameOf(parameter.ParameterType)}, got {got}");
    }
}
