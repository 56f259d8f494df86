/*
 * Turns text into references to assets or to things in the same file, and event text into bound
 * calls. Work goes in two steps: ParseReference and Calls make their records while markup is read,
 * but put lookups within the file into a list. ResolveReferences runs that list once the object
 * tree is complete and fills in the records already handed out. Mistakes are added to problems
 * with their place, and the lookup then gives null.
 */
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>What leads to other things: references, and the calls that events make.</summary>
sealed partial class ValueReader
{
    readonly List<Action> references = []; // within the file: they need the whole tree

    public void ResolveReferences()
    {
        // An action must not add another reference, as changing the list during this loop throws.
        foreach (Action a in references) a();
        references.Clear();
    }

    object? ParseReference(Type wanted, string text, Place place, Scope scope)
    {
        // Empty text means no reference and is no mistake.
        if (text.Length == 0) return null;
        Reference reference = new();
        // The caller gets the reference now and its target later. If the lookup fails, the target
        // stays null.
        if (text[0] == '#') references.Add(() => reference.Target = Target(wanted, text, place, scope));
        else
        {
            // "sound/Mixer.xml#Music" gives the path "sound/Mixer.xml" and the part "Music";
            // without a # the part is empty.
            string[] pathAndPart = text.Split('#', 2);
            reference.AssetPath = Inputs.Whole(pathAndPart[0], scope.File);
            reference.AssetPart = pathAndPart.ElementAtOrDefault(1) ?? "";
            if (inputs.Mismatch(reference.AssetPath, reference.AssetPart, wanted, types) is { } error) return Problem(place, error);
        }
        return reference;
    }

    /// <summary>
    /// What "#path" or "#path Type" leads to, as the field wants it: an object, a component on it, or a data asset of the file.
    /// </summary>
    object? Target(Type wanted, string text, Place place, Scope scope)
    {
        string path = text[1..].Trim('/');
        // Comes before the check for a root, since a file may hold assets and no objects.
        if (wanted.IsSubclassOf(typeof(DataAsset))) return AssetNamed(path);
        if (scope.Root is null) return Missing($"there are no objects in this file for {text} to lead to");
        if (scope.Root.Find(path) is { } o) return On(o, wanted);

        // Names may hold blanks, so a type is only looked for when there is no object of the whole name.
        if (path.LastIndexOf(' ') is > -1 and var i && scope.Root.Find(path[..i].Trim('/')) is { } typed)
        {
            // For "#Door/Front Lock", with no object of that whole name, the last blank splits it
            // into the object "Door/Front" and the type "Lock".
            string name = path[(i + 1)..], error = "";
            // The catalog leaves Transform out, so it has to be matched by name here.
            Type? type = name == nameof(Transform) && wanted.IsAssignableFrom(typeof(Transform)) ? typeof(Transform)
                : types.Find(name, scope.File, wanted.IsAssignableFrom, wanted.Name + " called", out error);
            return type is null ? Missing(error) : On(typed, type);
        }
        return Missing($"there is no object '{path}' below {scope.Root.Path}{Nearest.Hint(path, scope.Root.Paths())}");

        object? AssetNamed(string name)
        {
            if (scope.Assets.Find(a => a.Name == name) is not { } asset)
                return Missing($"there is no asset named '{name}' in this file{Nearest.Hint(name, scope.Assets.Select(a => a.Name))}");
            // The name is matched first and the type after, so a wrong type gets a message of its
            // own.
            return asset.Type.IsAssignableTo(wanted) ? asset : Missing($"'{name}' is a {asset.Type.Name}, not a {wanted.Name}");
        }

        object? On(DraftObject o, Type type)
        {
            if (type == typeof(SceneObject) || type == typeof(EngineObject)) return o;
            if (type == typeof(LayoutRect) && !o.HasLayout) return Missing($"{o.Path} is no element of the user interface");
            // An object normally stands for its own transform. Where the field takes any
            // EngineObject, a bare object would mean the object itself, so the transform is
            // wrapped to tell them apart.
            if (type.IsAssignableTo(typeof(Transform))) return wanted == typeof(EngineObject) ? new TransformOf(o) : o;
            // With several that fit, the first in the object's list is taken.
            if (o.Components.Find(c => c.Type.IsAssignableTo(type)) is { } component) return component;
            string others = string.Join(", ", o.Components.Select(c => c.Type.Name));
            return Missing($"{o.Path} has no {type.Name}{(others.Length > 0 ? "; it has " + others : "")}");
        }

        object? Missing(string error)
        {
            problems.Add(place, error);
            return null;
        }
    }

    // ---- calls: "#path Type.Method argument"; in place of an object of the file also a data asset, "sound/Mixer.xml#Music" ----

    [GeneratedRegex(@"^(?<target>.+?)\s+(?<type>[\w.]+)\.(?<method>\w+)(?:\s+(?<argument>.*))?$", RegexOptions.Singleline)]
    private static partial Regex CallForm { get; }

    public static bool IsEvent(Type type) => IsEvent(type, out _);

    /// <param name="value">The type of what the event carries.</param>
    static bool IsEvent(Type type, out Type? value)
    {
        value = null;
        // Climbs the bases, so a class derived from an event counts too. For SceneEvent<float> the
        // value is float; for plain SceneEvent it stays null.
        for (Type? t = type; t is not null; t = t.BaseType)
        {
            if (t == typeof(SceneEvent)) return true;
            if (!t.IsGenericType || t.GetGenericTypeDefinition() != typeof(SceneEvent<>)) continue;
            value = t.GetGenericArguments()[0];
            return true;
        }
        return false;
    }

    public object Calls(Type type, IEnumerable<(string Text, Place Place)> written, Scope scope)
    {
        Record made = new(type);
        ListValue calls = new(typeof(BoundCall), []);
        // Relies on the list of calls being the first field in the event's model.
        made.Fields[made.Model.Fields[0]] = calls;
        IsEvent(type, out Type? offer);
        // A call that fails is reported and skipped; the others are kept in the order written.
        foreach ((string text, Place place) in written)
        {
            // "#Menu/Play Panel.Show 3" splits into target "#Menu/Play", type "Panel", method
            // "Show" and argument "3". The target may hold blanks, as it grows until a Type.Method
            // follows.
            if (CallForm.Match(text.Trim()) is not { Success: true } call)
            {
                problems.Add(place, $"takes calls as \"#path Type.Method argument\", not '{text.Trim()}'");
                continue;
            }
            string path = call.Groups["target"].Value;
            bool inFile = path[0] == '#';
            if (FindOwner(call.Groups["type"].Value, scope.File, inFile, place) is not { } owner) continue;
            string? argument = call.Groups["argument"] is { Success: true, Value: var value } ? value.Trim() : null;
            if (Bind(owner, call.Groups["method"].Value, argument, offer, place, scope) is not { } bound) continue;
            calls.Items.Add(bound);
            if (!inFile)
            {
                if (ParseReference(owner, path, place, scope) is Reference asset) Set(bound, nameof(BoundCall.Target), asset);
                continue;
            }

            Reference target = new();
            Set(bound, nameof(BoundCall.Target), target);
            references.Add(() =>
            {
                // Asking for a SceneObject makes Target return the object itself, so that a
                // missing component can be handled below instead of being reported.
                if (Target(typeof(SceneObject), path, place, scope) is not DraftObject o) return;
                target.Target = o.Components.Find(c => c.Type.IsAssignableTo(owner));
                if (target.Target is not null) return;
                // Reached for SceneObject itself and for an owner that is not among the object's
                // components; the latter is then named in the Component field.
                target.Target = o;
                if (owner != typeof(SceneObject)) Set(bound, nameof(BoundCall.Component), owner.FullName); // the running program adds it
            });
        }
        return made;
    }

    /// <summary>
    /// Throws if the model has no field of that name.
    /// </summary>
    static void Set(Record record, string field, object? value) => record.Fields[record.Model.Fields.First(f => f.Name == field)] = value;

    Type? FindOwner(string name, string file, bool inFile, Place place)
    {
        if (!inFile)
        {
            Type? asset = types.Find(name, file, static t => t.IsSubclassOf(typeof(DataAsset)), "asset type", out string wrong);
            if (asset is null) problems.Add(place, wrong);
            return asset;
        }
        // These three go before the catalog, so a game's own type with such a simple name can be
        // called only by its full name.
        if (name == nameof(SceneObject)) return typeof(SceneObject);
        if (name == nameof(Transform)) return typeof(Transform);
        if (name == nameof(LayoutRect)) return typeof(LayoutRect);
        Type? found = types.Find(name, file, TypeCatalog.IsComponent, "component type", out string error);
        if (found is null) problems.Add(place, error);
        return found;
    }

    /// <summary>
    /// Finds the method that takes the argument as it is written; without an argument, one that takes the event's own value, or nothing.
    /// </summary>
    Record? Bind(Type owner, string method, string? argument, Type? offer, Place place, Scope scope)
    {
        // One record is filled in while the kinds of argument are tried in turn, so the order of
        // the tests below decides which method is meant.
        Record call = new(typeof(BoundCall));
        Set(call, nameof(BoundCall.Method), method);
        if (argument is null)
            return BoundCall.Find(owner, method, ArgumentKind.None, offer) is not null ? call
                : Missing(offer is null ? "without arguments" : $"that takes nothing or a {offer.Name}");

        // Quotes force a text, so '5' is never a number, and two quotes alone give an empty text.
        if (argument is ['\'', .. var quoted, '\''])
            return Takes(ArgumentKind.Text) is not null ? With(nameof(BoundCall.Text), quoted) : Missing("that takes a text");
        // Without a method that takes a flag, the word goes on and may still be bound as text.
        if (argument is "true" or "false" && Takes(ArgumentKind.Flag) is not null)
            return With(nameof(BoundCall.Number), argument == "true" ? 1.0 : 0.0);
        // "3" tries a whole number before any number, "3.5" only the latter. The invariant culture
        // keeps the point as decimal sign on every machine.
        if (double.TryParse(argument, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
            && (number == Math.Truncate(number) && Takes(ArgumentKind.Whole) is not null || Takes(ArgumentKind.Number) is not null))
            return With(nameof(BoundCall.Number), number);
        // A word that is no name of the enum ends the search here and is not tried as text.
        if (Takes(ArgumentKind.Whole) is { IsEnum: true } names)
            return ParseEnum(names, argument, place) is long value ? With(nameof(BoundCall.Number), (double)value) : null;
        if (Takes(ArgumentKind.Text) is not null) return With(nameof(BoundCall.Text), argument);
        if (Takes(ArgumentKind.Object) is { } type)
            return ParseReference(type, argument, place, scope) is Reference r ? With(nameof(BoundCall.Object), r) : null;
        return Missing($"that takes {argument}");

        Type? Takes(ArgumentKind kind)
        {
            // The kind is stored before the method is looked for, and a failed try leaves it
            // behind. Callers must therefore finish the record right after the try that succeeds.
            Set(call, nameof(BoundCall.Kind), (long)kind);
            return BoundCall.Find(owner, method, kind, null)?.GetParameters()[0].ParameterType;
        }

        Record With(string field, object value)
        {
            Set(call, field, value);
            return call;
        }

        Record? Missing(string wanted)
        {
            string[] names = [.. MethodsOf(owner)];
            // If the name exists, the argument is what does not fit, so no similar name is
            // offered.
            string hint = names.Contains(method) ? "" : Nearest.Hint(method, names);
            problems.Add(place, $"{owner.Name} has no method '{method}' {wanted}{hint}");
            return null;
        }
    }

    public static IEnumerable<string> MethodsOf(Type type)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Goes class by class because reflection on a derived type leaves out the private methods
        // of its bases. A name can come more than once, through overloads or overrides.
        for (Type? t = type; t is not null && t != typeof(EngineObject); t = t.BaseType)
            foreach (MethodInfo m in t.GetMethods(all))
                if (!m.IsSpecialName && m.GetParameters().Length < 2) yield return m.Name;
    }
}
