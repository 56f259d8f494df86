using System.Globalization;
using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>Turns written texts into values, by the type of the field that they are for.</summary>
sealed partial class ValueReader(Inputs inputs, TypeCatalog types, Problems problems)
{
    /// <summary>Stands for a value that could not be read; the problem has been noted.</summary>
    public static readonly object Wrong = new();

    readonly List<Action> references = []; // within the file: they need the whole tree

    public void ResolveReferences()
    {
        foreach (Action a in references) a();
        references.Clear();
    }

    public object? Parse(Type type, string text, Place place, Scope scope)
    {
        string field = place.Node[(place.Node.LastIndexOf('.') + 1)..];
        if (type == typeof(string))
            return field.Equals("sortingLayer", StringComparison.OrdinalIgnoreCase) && !inputs.SortingLayers.Contains(text)
                ? Problem(place, $"there is no sorting layer '{text}' in {Inputs.LayersFile}{Nearest.Hint(text, inputs.SortingLayers)}") : text;
        if (type.IsAssignableTo(typeof(EngineObject))) return ParseReference(type, text.Trim(), place, scope);
        if (IsEvent(type)) return Calls(type, Split(text, quotes: true).Select(t => (t, place)), scope);
        text = text.Trim();
        if (type == typeof(bool)) return text == "true" ? true : text == "false" ? false : NotA("true or false");
        if (type.IsEnum) return ParseEnum(type, text, place);
        if (type == typeof(Color) && text.StartsWith('#')) return Color.TryParse(text, out Color c) ? (float[])[c.R, c.G, c.B, c.A] : NotA("a colour as #rgb, #rgba, #rrggbb or #rrggbbaa");
        if (FloatStructs.Count(type) is > 0 and var count) return ParseFloats(type, count, text) ?? NotA(count == 1 ? "a number" : $"{(type == typeof(Color) ? "3 or 4" : type == typeof(Quaternion) ? "3 angles or 4" : count)} numbers");
        if (type == typeof(double)) return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double d) ? d : NotA("a number");
        if (type == typeof(char)) return text.Length == 1 ? (long)text[0] : NotA("a single letter");
        if (type == typeof(int) && field.EndsWith("LayerMask", StringComparison.OrdinalIgnoreCase) && text.Length > 0 && char.IsLetter(text[0])) return LayerMask(text, place);
        if (type.IsPrimitive) return ParseWhole(type, text) ?? NotA($"a whole number that fits into {type.Name}");
        if (type == typeof(Curve)) return ParseCurve(text) ?? NotA("""points as "time value; time value" """.TrimEnd());
        if (MarkupReader.ItemOf(type) is { } item)
        {
            List<object?> items = [.. Split(text).Select(t => Parse(item, t, place, scope))];
            return items.Contains(Wrong) ? Wrong : new ListValue(item, items);
        }
        return ParseRecord(type, text, place, scope);

        object NotA(string wanted) => Problem(place, $"takes {wanted}, not '{text}'");
    }

    object Problem(Place place, string text)
    {
        problems.Add(place, text);
        return Wrong;
    }

    // ---- plain values ----

    /// <summary>Numbers with blanks between them; null if something else is among them.</summary>
    public static float[]? Numbers(string text)
    {
        string[] words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers;
    }

    static object? ParseFloats(Type type, int count, string text)
    {
        if (Numbers(text) is not { } n) return null;
        if (type == typeof(Color) && n.Length == 3) n = [.. n, 1];
        if (type == typeof(Quaternion) && n.Length == 3 && Angles.ToRotation(new(n[0], n[1], n[2])) is var q) n = [q.X, q.Y, q.Z, q.W];
        if (type == typeof(Bounds) && n.Length == 6) n = [n[0], n[1], n[2], n[3] / 2, n[4] / 2, n[5] / 2]; // centre and size are written, half the size is kept
        return n.Length != count ? null : type == typeof(float) ? n[0] : n;
    }

    static object? ParseWhole(Type type, string text)
    {
        bool hex = text.StartsWith("0x", StringComparison.OrdinalIgnoreCase);
        if (!Int128.TryParse(hex ? text[2..] : text, hex ? NumberStyles.AllowHexSpecifier : NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out Int128 n)) return null;
        int bits = Type.GetTypeCode(type) switch
        {
            TypeCode.SByte or TypeCode.Byte => 8,
            TypeCode.Int16 or TypeCode.UInt16 => 16,
            TypeCode.Int32 or TypeCode.UInt32 => 32,
            _ => 64,
        };
        bool signed = Type.GetTypeCode(type) is TypeCode.SByte or TypeCode.Int16 or TypeCode.Int32 or TypeCode.Int64;
        Int128 room = Int128.One << bits, low = signed ? -room / 2 : 0;
        if (hex && signed && n >= room / 2) n -= room; // 0xFFFFFFFF is a mask of all bits
        return n < low || n >= low + room ? null : (long)n;
    }

    /// <summary>Names of layers, joined: "Default | Water".</summary>
    object LayerMask(string text, Place place)
    {
        long mask = 0;
        foreach (string name in text.Split('|', StringSplitOptions.TrimEntries))
        {
            if (inputs.LayerNumber(name, place) is var number && number < 0) return Wrong;
            mask |= 1L << number;
        }
        return (long)(int)mask;
    }

    object ParseEnum(Type type, string text, Place place)
    {
        long value = 0;
        foreach (string name in text.Split('|', ','))
        {
            if (!Enum.TryParse(type, name.Trim(), out object? one) || char.IsDigit(name.Trim()[0]) && !Enum.IsDefined(type, one))
                return Problem(place, $"{type.Name} has no '{name.Trim()}'{(Nearest.Hint(name, Enum.GetNames(type)) is { Length: > 0 } hint ? hint : $"; it has {string.Join(", ", Enum.GetNames(type))}")}");
            value |= Convert.ToInt64(one);
        }
        return text.IndexOfAny(['|', ',']) < 0 || type.IsDefined(typeof(FlagsAttribute), false) ? value : Problem(place, $"{type.Name} takes one name, not '{text}'");
    }

    /// <summary>The numbers of a small record in the order of its fields: "3 0.5" for a count and a time.</summary>
    object? ParseRecord(Type type, string text, Place place, Scope scope)
    {
        Record record = new(type);
        string[] words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length > record.Model.Fields.Count || record.Model.Fields.Take(words.Length).Any(f => !f.Type.IsPrimitive && !f.Type.IsEnum && f.Type != typeof(string)))
            return Problem(place, $"takes an element with the fields of {type.Name}, not '{text}'");
        for (int i = 0; i < words.Length; i++)
        {
            object? value = Parse(record.Model.Fields[i].Type, words[i], place with { Node = $"{place.Node}.{record.Model.Fields[i].Name}" }, scope);
            if (value == Wrong) return Wrong;
            record.Fields[record.Model.Fields[i]] = value;
        }
        return record;
    }

    /// <summary>Parts between semicolons; with <paramref name="quotes"/>, those inside single quotes don't count.</summary>
    static IEnumerable<string> Split(string text, bool quotes = false)
    {
        bool quoted = false;
        int start = 0;
        for (int i = 0; i <= text.Length; i++)
        {
            if (i < text.Length && text[i] == '\'') quoted = quotes && !quoted;
            if (i < text.Length && (text[i] != ';' || quoted)) continue;
            string part = text[start..i].Trim();
            if (part.Length > 0 || i < text.Length) yield return part;
            start = i + 1;
        }
    }

    // ---- curves ----

    static object? ParseCurve(string text)
    {
        TypeModel key = TypeModel.Of(typeof(CurveKey));
        List<object?> keys = [];
        foreach (string point in Split(text))
        {
            if (Numbers(point) is not { Length: 2 } n) return null;
            Record record = new(typeof(CurveKey));
            (record.Fields[key.Fields[0]], record.Fields[key.Fields[1]]) = (n[0], n[1]);
            keys.Add(record);
        }
        Record curve = new(typeof(Curve));
        curve.Fields[curve.Model.Fields[0]] = new ListValue(typeof(CurveKey), keys);
        StraightenTangents(curve);
        return curve;
    }

    /// <summary>Tangents that are not written lead straight to the neighbouring keys.</summary>
    public static void StraightenTangents(Record curve)
    {
        if (curve.Fields.Values.FirstOrDefault() is not ListValue { Items: var keys }) return;
        IReadOnlyList<AuthoredField> f = TypeModel.Of(typeof(CurveKey)).Fields; // time, value, tangent in, tangent out
        for (int i = 0; i < keys.Count; i++)
        {
            Dictionary<AuthoredField, object?> key = ((Record)keys[i]!).Fields;
            if (i > 0) key.TryAdd(f[2], Slope(i - 1, i));
            if (i < keys.Count - 1) key.TryAdd(f[3], Slope(i, i + 1));
        }

        float Slope(int a, int b)
        {
            float time = Number(b, 0) - Number(a, 0);
            return time == 0 ? 0 : (Number(b, 1) - Number(a, 1)) / time;
        }
        float Number(int key, int field) => ((Record)keys[key]!).Fields.GetValueOrDefault(f[field]) is float n ? n : 0;
    }

    // ---- references ----

    object? ParseReference(Type wanted, string text, Place place, Scope scope)
    {
        if (text.Length == 0) return null;
        Reference reference = new();
        if (text[0] == '#')
            references.Add(() => reference.Target = Target(wanted, text, place, scope));
        else
        {
            (string path, reference.AssetPart) = text.IndexOf('#') is > 0 and var i ? (text[..i], text[(i + 1)..]) : (text, "");
            reference.AssetPath = Inputs.Whole(path, scope.File);
            if (inputs.Mismatch(reference.AssetPath, reference.AssetPart, wanted, types) is { } error) return Problem(place, error);
        }
        return reference;
    }

    /// <summary>What "#path" or "#path Type" leads to, as the field wants it: an object, a component on it, or a data asset of the file.</summary>
    object? Target(Type wanted, string text, Place place, Scope scope)
    {
        string path = text[1..].Trim('/');
        if (wanted.IsSubclassOf(typeof(DataAsset)))
        {
            if (scope.Assets.Find(a => a.Name == path) is not { } asset) return Missing($"there is no asset named '{path}' in this file{Nearest.Hint(path, scope.Assets.Select(a => a.Name))}");
            return asset.Type.IsAssignableTo(wanted) ? asset : Missing($"'{path}' is a {asset.Type.Name}, not a {wanted.Name}");
        }
        if (scope.Root is null) return Missing($"there are no objects in this file for {text} to lead to");
        if (scope.Root.Find(path) is { } o) return On(o, wanted);
        if (path.LastIndexOf(' ') is > -1 and var i && scope.Root.Find(path[..i].Trim('/')) is { } named)
        {
            if (types.Find(path[(i + 1)..], wanted.IsAssignableFrom, wanted.Name + " called", out string error) is { } type) return On(named, type);
            return Missing(error);
        }
        return Missing($"there is no object '{path}' below {scope.Root.Path}{Nearest.Hint(path, scope.Root.Paths())}");

        object? On(DraftObject o, Type type)
        {
            if (type.IsAssignableFrom(typeof(SceneObject)) || type.IsAssignableFrom(typeof(Transform)) && type != typeof(Component)) return o;
            if (type == typeof(LayoutRect)) return o.HasLayout ? o : Missing($"{o.Path} is no element of the user interface");
            return o.Components.Find(c => c.Type.IsAssignableTo(type))
                ?? Missing($"{o.Path} has no {type.Name}{(o.Components.Count > 0 ? $"; it has {string.Join(", ", o.Components.Select(c => c.Type.Name))}" : "")}");
        }

        object? Missing(string error)
        {
            problems.Add(place, error);
            return null;
        }
    }

    // ---- bound calls ----

    [GeneratedRegex(@"^(#.*?)\s+([\w.]+)\.(\w+)(?:\s+(.*))?$", RegexOptions.Singleline)]
    private static partial Regex CallForm { get; }

    public static bool IsEvent(Type type) => type == typeof(SceneEvent) || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(SceneEvent<>);

    /// <summary>Calls as "#path Type.Method argument".</summary>
    public object Calls(Type type, IEnumerable<(string Text, Place Place)> written, Scope scope)
    {
        Record made = new(type);
        ListValue calls = new(typeof(BoundCall), []);
        made.Fields[made.Model.Fields[0]] = calls;
        Type? offer = type.IsGenericType ? type.GetGenericArguments()[0] : null;
        foreach ((string text, Place place) in written)
        {
            if (CallForm.Match(text.Trim()) is not { Success: true } m)
            {
                problems.Add(place, $"takes calls as \"#path Type.Method argument\", not '{text.Trim()}'");
                continue;
            }
            (string target, string typeName, string method, string? argument) = (m.Groups[1].Value, m.Groups[2].Value, m.Groups[3].Value, m.Groups[4].Success ? m.Groups[4].Value.Trim() : null);
            Type? owner = typeName switch
            {
                nameof(SceneObject) => typeof(SceneObject),
                nameof(Transform) => typeof(Transform),
                nameof(LayoutRect) => typeof(LayoutRect),
                _ => types.Find(typeName, static t => t.IsSubclassOf(typeof(Component)), "component type", out string error) ?? (Type?)Unknown(error),
            };
            if (owner is not null && Call(owner, method, argument, offer, place, scope) is { } call)
            {
                Reference reference = new();
                call.Fields[FieldOf(call, nameof(BoundCall.Target))] = reference;
                references.Add(() =>
                {
                    if (Target(typeof(SceneObject), target, place, scope) is not DraftObject o) return;
                    reference.Target = owner.IsSubclassOf(typeof(Component)) ? o.Components.Find(c => c.Type.IsAssignableTo(owner)) : null;
                    if (reference.Target is not null) return;
                    reference.Target = o; // or a component that the running program adds
                    if (owner != typeof(SceneObject)) call.Fields[FieldOf(call, nameof(BoundCall.Component))] = owner.FullName;
                });
                calls.Items.Add(call);
            }

            object? Unknown(string error)
            {
                problems.Add(place, error);
                return null;
            }
        }
        return made;
    }

    static AuthoredField FieldOf(Record record, string name) => record.Model.Fields.First(f => f.Name == name);

    /// <summary>Finds the method that takes the argument; without one that takes the event's own value, or nothing.</summary>
    Record? Call(Type owner, string method, string? argument, Type? offer, Place place, Scope scope)
    {
        Record call = new(typeof(BoundCall));
        call.Fields[FieldOf(call, nameof(BoundCall.Method))] = method;
        if (argument is null)
        {
            if (BoundCall.Find(owner, method, ArgumentKind.None, offer) is not null) return call;
            return Missing(offer is null ? "without arguments" : $"that takes nothing or a {offer.Name}");
        }

        bool quoted = argument.Length > 1 && argument[0] == '\'' && argument[^1] == '\'';
        if (!quoted && argument is "true" or "false" && Fits(ArgumentKind.Flag)) return With(nameof(BoundCall.Number), argument == "true" ? 1.0 : 0.0);
        if (!quoted && double.TryParse(argument, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
            && (number == Math.Truncate(number) && Fits(ArgumentKind.Whole) || Fits(ArgumentKind.Number)))
            return With(nameof(BoundCall.Number), number);
        if (!quoted && BoundCall.Find(owner, method, ArgumentKind.Whole, null)?.GetParameters()[0].ParameterType is { IsEnum: true } names)
        {
            Fits(ArgumentKind.Whole);
            return ParseEnum(names, argument, place) is long value ? With(nameof(BoundCall.Number), (double)value) : null;
        }
        if (Fits(ArgumentKind.Text)) return With(nameof(BoundCall.Text), quoted ? argument[1..^1] : argument);
        if (!quoted && BoundCall.Find(owner, method, ArgumentKind.Object, null) is { } takesObject)
        {
            Fits(ArgumentKind.Object);
            return ParseReference(takesObject.GetParameters()[0].ParameterType, argument, place, scope) is Reference r ? With(nameof(BoundCall.Object), r) : null;
        }
        return Missing($"that takes {argument}");

        bool Fits(ArgumentKind kind)
        {
            if (BoundCall.Find(owner, method, kind, null) is null) return false;
            call.Fields[FieldOf(call, nameof(BoundCall.Kind))] = (long)kind;
            return true;
        }

        Record With(string field, object value)
        {
            call.Fields[FieldOf(call, field)] = value;
            return call;
        }

        Record? Missing(string wanted)
        {
            string[] names = [.. MethodsOf(owner)];
            problems.Add(place, $"{owner.Name} has no method '{method}' {wanted}{(names.Contains(method) ? "" : Nearest.Hint(method, names))}");
            return null;
        }
    }

    static IEnumerable<string> MethodsOf(Type type)
    {
        for (Type? t = type; t is not null && t != typeof(EngineObject); t = t.BaseType)
            foreach (var m in t.GetMethods(System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.DeclaredOnly))
                if (!m.IsSpecialName && m.GetParameters().Length < 2) yield return m.Name;
    }
}
