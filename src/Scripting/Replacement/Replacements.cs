using System.Reflection;
using Scripting.Native;
using Scripting.Types;
using Scripting.Values;

namespace Scripting.Replacement;

/// <summary>
/// What scripts use to replace methods of woven classes.
/// <c>hotfix(class, name, function)</c> fills the slots of all overloads of that name, ".ctor" being the constructors;
/// <c>hotfix(class, {name = function, ...})</c> does it for several names; nil or false in place of a function gives the
/// method back. <c>base(self):Name(...)</c> calls, from inside a replacement, the body that the class inherited. Neither reaches
/// classes that aren't woven, or are closed by <see cref="ReplaceableAttribute"/>.
/// </summary>
sealed class Replacements
{
    const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance;

    readonly Dictionary<Type, Dictionary<string, nint>> replaced = []; // by class and name: the address of the Lua function
    readonly HashSet<(Type Type, WeakReference<Reference> Function)> former = []; // count no more, but may still be running

    public static Replacements Add(Lua lua)
    {
        Replacements replacements = new();
        using LuaFunction hotfix = lua.NewFunction(replacements.Hotfix);
        using LuaFunction owner = lua.NewFunction(replacements.OwnerOf), inherited = lua.NewFunction(Inherited);
        using LuaFunction setUp = lua.Load(Base, "base"), callers = lua.Helper(lua.Helpers.GetInfo);
        lua.Set("hotfix", hotfix);
        setUp.Invoke(owner, inherited, callers);
        return replacements;
    }

    /// <summary>The environment closes: every method that it still replaces runs its own body again.</summary>
    public void GiveBack(Lua lua)
    {
        foreach ((Type type, Dictionary<string, nint> names) in replaced)
            foreach ((FieldInfo slot, Type receiver) in names.Keys.SelectMany(name => SlotsOf(type, name)))
                if (ClassReplacements.Get(slot, receiver)?.Target is Reference function && function.Lua == lua)
                    ClassReplacements.Set(slot, receiver, null);
    }

    int Hotfix(nint L)
    {
        Type type = TypeCodec.Expect(L, 1, "hotfix");
        if (type.ContainsGenericParameters)
            throw new MisuseException($"{type.Name} needs its types first: each closed type has methods of its own");
        if (ReplaceableAttribute.Closes(type)) throw new MisuseException($"{type} is closed to replacements");
        List<(string Name, Reference? Function)> changes = [];
        if (Api.lua_type(L, 2) == Api.Table)
        {
            MapCodec<Dictionary<string, object>, string, object>.TryTo(L, 2, out Dictionary<string, object>? table);
            foreach ((string name, object value) in table!) changes.Add((name, FunctionOf(name, value)));
        }
        else
        {
            if (!StringCodec.TryTo(L, 2, out string? name) || name is null)
                throw new MisuseException($"hotfix needs a name or a table second, got {Text.KindAt(L, 2)}");
            changes.Add((name, FunctionOf(name, AnyCodec.At(L, 3))));
        }

        if (Lua.Of(L).IsClosed) return 0; // the last calls leave nothing behind
        using EnvironmentLock.Solitude alone = Lua.Of(L).Gate.StayAlone();
        foreach ((string name, _) in changes)
            if (!SlotsOf(type, name).Any()) throw new MisuseException($"{type} has no method '{name}' that can be replaced");
        foreach ((string name, Reference? function) in changes) Fill(type, name, function);
        if (changes.Exists(static change => change.Function is not null)) Lua.Of(L).Types.Open(type);
        return 0;
    }

    static Reference? FunctionOf(string name, object? value) => value switch
    {
        LuaFunction function => function.Reference,
        null or false => null,
        _ => throw new MisuseException($"the replacement of '{name}' must be a function, nil or false"),
    };

    void Fill(Type type, string name, Reference? function)
    {
        former.RemoveWhere(static each => !each.Function.TryGetTarget(out _));
        foreach ((FieldInfo slot, Type receiver) in SlotsOf(type, name))
        {
            if (ClassReplacements.Get(slot, receiver)?.Target is Reference old) former.Add((type, old.Weak));
            ClassReplacements.Set(slot, receiver, function?.AsDelegate(slot.FieldType));
        }
        if (!replaced.TryGetValue(type, out Dictionary<string, nint>? names)) replaced[type] = names = [];
        if (function is null) names.Remove(name);
        else names[name] = function.Pointer;
    }

    /// <summary>
    /// The slots behind all methods that the name means on this class, each with the class whose objects are meant: its own methods, and
    /// what it inherits and doesn't override. Private methods of its bases count if it has none of this name.
    /// </summary>
    static List<(FieldInfo Slot, Type Receiver)> SlotsOf(Type type, string name)
    {
        List<(FieldInfo, Type)> slots = [];
        if (name == ".ctor")
        {
            while (type.GetField(Slot.NameOf(name, slots.Count), Own) is { } constructor) slots.Add((constructor, type));
            return slots;
        }
        HashSet<string> seen = [];
        Type? shared = null;
        for (Type? level = type; level is not null; level = level.BaseType)
            foreach (MethodInfo method in level.GetMember(name, MemberTypes.Method, Own))
            {
                bool known = !seen.Add(string.Join(',', method.GetParameters().Select(each => each.ParameterType)));
                if (known || method.IsPrivate && level != type && slots.Count > 0 || Slot.Of(method) is not { } slot) continue;
                if (method.IsStatic && level != type && !level.GetGenericArguments().Contains(type)) shared ??= level;
                else slots.Add((slot, method.IsStatic ? level : type));
            }
        if (slots.Count == 0 && shared is not null)
            throw new MisuseException($"{type} shares the static method '{name}' with others: replace it on {shared}");
        return slots;
    }

    // ---- the inherited bodies ----

    /// <summary>The proxies are looked up once for each class and name. A proxy takes the object, not what base() gave.</summary>
    const string Base = """
        local ownerOf, inherited, getinfo = ...
        local setmetatable = setmetatable
        local classes = {}

        function base(object)
            local level, class = 1
            repeat
                level = level + 1
                local caller = getinfo(level, "f")
                class = ownerOf(object, caller and caller.func)
            until class
            classes[class] = classes[class] or {__index = setmetatable({}, {__index = function(methods, name)
                local body = inherited(class, name)
                methods[name] = function(self, ...) return body(self[1], ...) end
                return methods[name]
            end})}
            return setmetatable({object}, classes[class])
        end
        """;

    /// <summary>
    /// The class whose replacement this function is, if any: the object may be of a subclass that overrides the method again. A helper
    /// of the replacement may have called base(object), so all functions on the stack are asked about, the nearest first. Without a
    /// function, behind the last one, it is the nearest class of the object that has a replacement at all.
    /// </summary>
    int OwnerOf(nint L)
    {
        object target = Objects.AnyAt(L, 1) ?? throw new MisuseException($"base needs an object, got {Text.KindAt(L, 1)}");
        nint caller = Api.lua_topointer(L, 2);
        Type? nearest = null;
        for (Type? type = target.GetType(); type is not null; type = type.BaseType)
        {
            if (!replaced.TryGetValue(type, out Dictionary<string, nint>? names) || names.Count == 0) continue;
            nearest ??= type;
            if (!names.ContainsValue(caller)) continue;
            TypeCodec.Push(L, type);
            return 1;
        }
        TypeCodec.Push(L, caller != 0 ? FormerOwnerOf(target, caller) : nearest ?? target.GetType());
        return 1;
    }

    Type? FormerOwnerOf(object target, nint caller) => former.FirstOrDefault(each =>
        each.Type.IsInstanceOfType(target) && each.Function.TryGetTarget(out Reference? function) && function.Pointer == caller).Type;

    static int Inherited(nint L)
    {
        TypeCodec.TryTo(L, 1, out Type? type);
        string name = Text.Describe(L, 2);
        if (!Slot.IsWoven(type!)) throw new MisuseException($"{type} has no methods that can be replaced, and so no base");
        MethodBase[] proxies = [.. type!.GetMember(Slot.BasePrefix + name, Own).OfType<MethodInfo>()];
        Type? above = null;
        for (Type? level = type.BaseType; proxies.Length == 0 && level is not null; level = level.BaseType)
            if (type.GetMember(name, MemberTypes.Method, Own).Length == 0)
                (proxies, above) = ([.. level.GetMember(name, MemberTypes.Method, Own).OfType<MethodInfo>().Where(IsOffered)], type);
        if (proxies.Length == 0) throw new MisuseException($"{type} inherits no body of '{name}'");
        Thunk body = Overloads.Of($"{type.Name}.{name}", 2, proxies, above);
        Callbacks.PushFunction(L, state =>
        {
            // Scripts can give the proxy another object, whose own class may have its reasons not to run the inherited body.
            if (!type.IsInstanceOfType(Objects.AnyAt(state, 1)) || ReplaceableAttribute.Closes(Objects.AnyAt(state, 1)!.GetType()))
                throw new MisuseException($"{Text.KindAt(state, 1)} doesn't offer what {type} inherits");
            return body(state);
        });
        return 1;
    }

    /// <summary>What a class written in C# could call by <c>base</c>, and whatever can be replaced; never a finalizer.</summary>
    static bool IsOffered(MethodInfo method)
    {
        if (method is not { IsAbstract: false, IsStatic: false, Name: not "Finalize" } || Members.IsHidden(method)) return false;
        return method.IsVirtual && (method.IsPublic || method.IsFamily || method.IsFamilyOrAssembly) || Slot.Of(method) is not null;
    }
}
