using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// <summary>
/// Reads and writes a field of any object or component by name, as up to four numbers: what clips and tweens move. It goes through
/// the property where there is one, so that the owner notices. Compiled once for each type and name.
/// </summary>
sealed class AnimatedField
{
    static readonly ConcurrentDictionary<(Type Owner, string Name), AnimatedField?> known = new();

    public required Func<EngineObject, Vector4> Read { get; init; }
    public required Action<EngineObject, Vector4> Write { get; init; }

    /// <summary>How many numbers it has.</summary>
    public required int Parts { get; init; }

    /// <summary>The numbers are a quaternion, and its parts are given as angles in degrees.</summary>
    public bool IsTurn { get; init; }

    /// <summary>Switches and whole numbers keep each key's value until the next one.</summary>
    public bool IsHeld { get; init; }

    /// <summary>None when the type has no such field, or one that isn't made of numbers.</summary>
    public static AnimatedField? Find(Type owner, string name) => known.GetOrAdd((owner, name), static key => Compile(key.Owner, key.Name));

    /// <summary>A public property that can be set, else a field; a first letter may be small or large.</summary>
    static MemberInfo? FindMember(Type owner, string name) => MembersOf(owner, m => m.Name.Length == name.Length
        && char.ToLowerInvariant(m.Name[0]) == char.ToLowerInvariant(name[0])
        && m.Name.AsSpan(1).SequenceEqual(name.AsSpan(1))).FirstOrDefault();

    static IEnumerable<MemberInfo> MembersOf(Type owner, Predicate<MemberInfo> wanted)
    {
        for (Type? t = owner; t is not null; t = t.BaseType)
            foreach (PropertyInfo p in t.GetProperties(ByName.AllOwn))
                if (wanted(p) && ByName.Reaches(p)) yield return p;
        for (Type? t = owner; t is not null; t = t.BaseType)
            foreach (FieldInfo f in t.GetFields(ByName.AllOwn))
                if (wanted(f) && ByName.Reaches(f)) yield return f;
    }

    static Type TypeOf(MemberInfo member) => member is PropertyInfo p ? p.PropertyType : ((FieldInfo)member).FieldType;

    /// <summary>What a type has under a name that clips could use. Whether they can move it is another question.</summary>
    public static Type? FindType(Type owner, string name) => FindMember(owner, name) is { } member ? TypeOf(member) : null;

    public static IEnumerable<string> NamesOf(Type owner, Predicate<Type> fitting) =>
        MembersOf(owner, m => m.Name[0] != '<' && fitting(TypeOf(m))).Select(static m => char.ToLowerInvariant(m.Name[0]) + m.Name[1..]);

    /// <summary>How many numbers a field of this type has for clips; 0 if they can't move it.</summary>
    public static int CountParts(Type type) =>
        type == typeof(float) || type == typeof(double) || type == typeof(int) || type == typeof(bool) ? 1
        : type == typeof(Vector2) ? 2 : type == typeof(Vector3) || type == typeof(Quaternion) ? 3
        : type == typeof(Vector4) || type == typeof(Color) ? 4 : 0;

    /// <summary>Of "color.a" it leaves "color" and gives 3: which of its numbers is meant. -1 for all of them.</summary>
    public static int TakePart(ref string member)
    {
        if (member.Length < 3 || member[^2] != '.') return -1;
        int part = Math.Max("xyzw".IndexOf(member[^1]), "rgba".IndexOf(member[^1]));
        if (part >= 0) member = member[..^2];
        return part;
    }

    /// <summary>"color.a", if the field is "Image.color.a" and the component an Image.</summary>
    public static string? InComponent(string field, Type component)
    {
        for (Type? t = component; t is not null && t != typeof(EngineObject); t = t.BaseType)
            if (After(t.Name) is { } member || t.FullName is { } name && (member = After(name)) is not null) return member;
        return null;

        string? After(string type) =>
            field.Length > type.Length && field[type.Length] == '.' && field.StartsWith(type, StringComparison.Ordinal)
                ? field[(type.Length + 1)..]
                : null;
    }

    static AnimatedField? Compile(Type owner, string name)
    {
        if (FindMember(owner, name) is not { } member) return null;
        Type type = TypeOf(member);
        if (CountParts(type) is var parts && parts == 0) return null;
        MethodInfo from = typeof(Four).GetMethod(nameof(Four.From), [type])!, to = typeof(Four).GetMethod("To" + type.Name)!;
        return new()
        {
            Read = Getter<Vector4>(owner, member, value => Expression.Call(from, value)),
            Write = Setter<Vector4>(owner, member, value => Expression.Call(to, value)),
            Parts = parts,
            IsTurn = type == typeof(Quaternion),
            IsHeld = type == typeof(bool) || type == typeof(int),
        };
    }

    /// <summary>How to read and write a field that holds an asset; none when there is no such field.</summary>
    public static (Func<EngineObject, T?> Read, Action<EngineObject, T?> Write)? FindReference<T>(Type owner, string name)
        where T : EngineObject =>
        References<T>.Known.GetOrAdd((owner, name), static key => CompileReference<T>(key.Owner, key.Name));

    static class References<T>
    {
        public static readonly ConcurrentDictionary<(Type Owner, string Name), (Func<EngineObject, T?>, Action<EngineObject, T?>)?> Known =
            new();
    }

    static (Func<EngineObject, T?>, Action<EngineObject, T?>)? CompileReference<T>(Type owner, string name) where T : EngineObject
    {
        if (FindMember(owner, name) is not { } member) return null;
        Type type = TypeOf(member);
        if (!type.IsAssignableFrom(typeof(T))) return null;
        return (Getter<T?>(owner, member, value => Expression.TypeAs(value, typeof(T))),
            Setter<T?>(owner, member, value => Expression.Convert(value, type)));
    }

    static Func<EngineObject, T> Getter<T>(Type owner, MemberInfo member, Func<Expression, Expression> convert)
    {
        ParameterExpression o = Expression.Parameter(typeof(EngineObject));
        return Expression.Lambda<Func<EngineObject, T>>(convert(Expression.MakeMemberAccess(Expression.Convert(o, owner), member)), o)
            .Compile();
    }

    static Action<EngineObject, T> Setter<T>(Type owner, MemberInfo member, Func<Expression, Expression> convert)
    {
        ParameterExpression o = Expression.Parameter(typeof(EngineObject)), value = Expression.Parameter(typeof(T));
        Expression target = Expression.MakeMemberAccess(Expression.Convert(o, owner), member);
        return Expression.Lambda<Action<EngineObject, T>>(Expression.Assign(target, convert(value)), o, value).Compile();
    }

    /// <summary>The types that can be animated, to and from four numbers.</summary>
    static class Four
    {
        public static Vector4 From(float v) => new(v, 0, 0, 0);
        public static Vector4 From(double v) => new((float)v, 0, 0, 0);
        public static Vector4 From(int v) => new(v, 0, 0, 0);
        public static Vector4 From(bool v) => new(v ? 1 : 0, 0, 0, 0);
        public static Vector4 From(Vector2 v) => new(v, 0, 0);
        public static Vector4 From(Vector3 v) => new(v, 0);
        public static Vector4 From(Vector4 v) => v;
        public static Vector4 From(Quaternion v) => new(v.X, v.Y, v.Z, v.W);
        public static Vector4 From(Color v) => new(v.R, v.G, v.B, v.A);

        public static float ToSingle(Vector4 v) => v.X;
        public static double ToDouble(Vector4 v) => v.X;
        public static int ToInt32(Vector4 v) => (int)MathF.Round(v.X);
        public static bool ToBoolean(Vector4 v) => v.X >= 0.5f;
        public static Vector2 ToVector2(Vector4 v) => new(v.X, v.Y);
        public static Vector3 ToVector3(Vector4 v) => new(v.X, v.Y, v.Z);
        public static Vector4 ToVector4(Vector4 v) => v;
        public static Quaternion ToQuaternion(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
        public static Color ToColor(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
    }
}
