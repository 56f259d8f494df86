namespace ContentBuilder;

/// <summary>Where references that begin with "#" are looked up: the file they are written in.</summary>
sealed class Scope(string file)
{
    public readonly string File = file;
    public DraftObject? Root; // of a template placed in another: the object placed
    public readonly List<Part> Assets = [];
}

/// <summary>
/// Reads markup into a <see cref="Draft"/>, by one set of rules for templates, scenes and data assets. It reads on after an error,
/// so that one run finds as many as possible.
/// </summary>
sealed class MarkupReader(Inputs inputs, TypeCatalog types, Problems problems)
{
    readonly List<string> placing = []; // the templates being placed now, to notice one that holds itself
    readonly ValueReader values = new(inputs, types, problems);

    public Draft Read(string file, Element root)
    {
        Draft draft = new(file);
        Scope scope = new(file);
        if (root.Name == "object") draft.Roots.Add(ReadObject(root, scope, null));
        else if (root.Name == "scene")
        {
            draft.IsScene = true;
            foreach (Element child in root)
                if (child.Name == "object") draft.Roots.Add(ReadObject(child, new Scope(file), null));
                else problems.Add(At(scope, child, "scene"), $"a scene holds only <object>, not <{child.Name}>");
            if (draft.Roots.Count == 0) problems.Add(At(scope, root, "scene"), "a scene needs at least one <object>");
        }
        else if (types.Find(root.Name, IsAsset, "asset type", out string error) is not { } type) problems.Add(At(scope, root, ""), error + "; a template begins with <object>, a scene with <scene>");
        else if (type.IsSubclassOf(typeof(DataAsset))) ReadAsset(root, type, scope, "");
        else
        {
            draft.Source = new(type);
            ReadFields(root, draft.Source.Model, draft.Source.Fields, scope, root.Name);
        }
        draft.Assets.AddRange(scope.Assets);
        values.ResolveReferences();
        return draft;
    }

    public static bool IsAsset(Type t) => t.IsSubclassOf(typeof(DataAsset)) || t.IsSubclassOf(typeof(AssetSource)) || t == typeof(TextureSource);

    static Place At(Scope scope, Element e, string node) => new(scope.File, e.Line, e.Column, node);

    // ---- objects ----

    DraftObject ReadObject(Element e, Scope scope, DraftObject? parent)
    {
        DraftObject o = new(parent);
        parent?.Children.Add(o);
        Fill(o, e, scope, changing: false);
        return o;
    }

    /// <summary>Adds to an object what its element says; <paramref name="changing"/>: the object came with a template, and this changes it.</summary>
    void Fill(DraftObject o, Element e, Scope scope, bool changing)
    {
        scope.Root ??= o;
        if (e["template"] is { } template)
        {
            PlaceTemplate(template, o, e, scope);
            changing = true;
        }
        if (e["name"] is { } name) o.Name = name;
        else if (o.Name.Length == 0) o.Name = o == scope.Root ? Path.GetFileNameWithoutExtension(scope.File) : e.FirstOrDefault(c => c.Name != "object")?.Name ?? "object";
        Place place = At(scope, e, o.Path);
        new PlacementReader(inputs, problems, place).Read(e, o);
        if (!string.IsNullOrWhiteSpace(e.Text)) problems.Add(place, $"'{e.Text.Trim()}' stands where only elements can");

        HashSet<object> met = []; // the second <Image> among the changes means the template's second one
        foreach (Element child in e)
        {
            if (child.Name == "object")
            {
                if (changing && child["template"] is null && o.Children.Find(c => c.Name == child["name"] && met.Add(c)) is { } old) Fill(old, child, scope, true);
                else met.Add(ReadObject(child, scope, o));
            }
            else if (types.Find(child.Name, static t => t.IsSubclassOf(typeof(Component)), "component type", out string error) is { } type)
            {
                Part? part = changing ? o.Components.Find(c => c.Type == type && met.Add(c)) : null;
                if (part is null)
                {
                    o.Components.Add(part = new(type));
                    met.Add(part);
                }
                ReadFields(child, part.Model, part.Fields, scope, $"{o.Path} {child.Name}", part);
            }
            else problems.Add(At(scope, child, o.Path), error);
        }
    }

    void PlaceTemplate(string path, DraftObject o, Element e, Scope scope)
    {
        Place place = At(scope, e, o.Parent?.Path ?? "");
        path = Inputs.Whole(path, scope.File);
        if (placing.Contains(path) || path == scope.File) problems.Add(place, $"{path} can't be placed here: it would hold itself");
        else if (inputs.Markup(path, place) is { } root)
        {
            if (root.Name != "object")
            {
                problems.Add(place, $"{path} is no template: it begins with <{root.Name}>");
                return;
            }
            placing.Add(path);
            Fill(o, root, new Scope(path), changing: false);
            placing.RemoveAt(placing.Count - 1);
        }
    }

    // ---- fields ----

    void ReadFields(Element e, TypeModel model, Dictionary<AuthoredField, object?> fields, Scope scope, string node, Part? part = null)
    {
        foreach (Attribute a in e.Attributes)
        {
            Place place = new(scope.File, a.Line, a.Column, node);
            if (part is not null && a.Name == "enabled" && model.Type.IsSubclassOf(typeof(Component))) part.Enabled = values.Parse(typeof(bool), a.Value, place, scope) is true;
            else if (part is not null && a.Name == "name" && model.Type.IsSubclassOf(typeof(DataAsset))) part.Name = a.Value;
            else if (FindField(model, a.Name) is not { } field) Unknown(a.Name, place);
            else if (values.Parse(field.Type, a.Value, place with { Node = $"{node}.{a.Name}" }, scope) is var value && value != ValueReader.Wrong) fields[field] = value;
        }
        HashSet<AuthoredField> lists = [];
        foreach (Element child in e)
        {
            Place place = At(scope, child, node);
            object? value;
            if (FindField(model, child.Name) is { } field) value = ReadValue(child, field.Type, scope, $"{node}.{child.Name}");
            else if (FindList(model, child.Name) is { } list)
            {
                field = list;
                if (lists.Add(list)) fields[list] = new ListValue(ItemOf(list.Type)!, []);
                value = ReadItem(child, ItemOf(list.Type)!, scope, $"{node}.{child.Name}");
                if (value != ValueReader.Wrong) ((ListValue)fields[list]!).Items.Add(value);
                continue;
            }
            else
            {
                Unknown(child.Name, place);
                continue;
            }
            if (value != ValueReader.Wrong) fields[field] = value;
        }
        if (e.Text.Length > 0 && !string.IsNullOrWhiteSpace(e.Text)) problems.Add(At(scope, e, node), $"'{e.Text.Trim()}' stands where only elements can");

        void Unknown(string name, Place place) =>
            problems.Add(place, $"there is no field '{name}'{Nearest.Hint(name, model.Fields.Select(f => f.Name))}");
    }

    /// <summary>By its name in the class, or that with a small first letter.</summary>
    static AuthoredField? FindField(TypeModel model, string name) =>
        model.Fields.FirstOrDefault(f => f.Name == name) ?? model.Fields.FirstOrDefault(f => f.Name.Length == name.Length && char.ToLowerInvariant(f.Name[0]) == name[0] && f.Name.AsSpan(1).SequenceEqual(name.AsSpan(1)));

    /// <summary>The list that one more item of is written as an element of its own: a key of keys, an entry of entries.</summary>
    static AuthoredField? FindList(TypeModel model, string item) =>
        model.Fields.FirstOrDefault(f => ItemOf(f.Type) is not null
            && (f.Name.Equals(item + "s", StringComparison.OrdinalIgnoreCase) || f.Name.Equals(item + "es", StringComparison.OrdinalIgnoreCase)
                || item.EndsWith('y') && f.Name.Equals(item[..^1] + "ies", StringComparison.OrdinalIgnoreCase)));

    public static Type? ItemOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    object? ReadValue(Element e, Type type, Scope scope, string node)
    {
        Place place = At(scope, e, node);
        if (e.Children.Count == 0 && e.Attributes.Count == 0) return values.Parse(type, e.Text, place, scope);
        if (ItemOf(type) is { } item)
        {
            List<object?> items = [.. e.Select(c => ReadItem(c, item, scope, $"{node}.{c.Name}")).Where(v => v != ValueReader.Wrong)];
            return new ListValue(item, items);
        }
        if (ValueReader.IsEvent(type)) return values.Calls(type, e.Select(c => (c.Text, At(scope, c, node))), scope);
        if (type.IsAssignableTo(typeof(EngineObject))) return e.Children.Count == 1 ? ReadItem(e.Children[0], type, scope, node) : Wrong("one element that says which asset");
        if (e.Children.Count == 1 && e.Attributes.Count == 0 && FindRecord(e.Children[0].Name, type) is { } chosen) return ReadRecord(e.Children[0], chosen, scope, node);
        if (type.IsAbstract) return Wrong($"one element that says which {type.Name}");
        if (type.IsClass && type != typeof(string) || type.IsValueType && !type.IsPrimitive && !type.IsEnum && FloatStructs.Count(type) == 0) return ReadRecord(e, type, scope, node);
        return Wrong("a single value");

        object Wrong(string wanted)
        {
            problems.Add(place, $"takes {wanted}");
            return ValueReader.Wrong;
        }
    }

    /// <summary>An element of a list, or what stands alone in a field: named by its type where several fit, freely otherwise.</summary>
    object? ReadItem(Element e, Type type, Scope scope, string node)
    {
        if (type.IsAssignableTo(typeof(EngineObject)) && (e.Children.Count > 0 || e.Attributes.Count > 0 || string.IsNullOrWhiteSpace(e.Text)))
        {
            if (types.Find(e.Name, IsAsset, "asset type", out string error) is not { } made) return Wrong(error);
            if (!Inputs.AssetOf(made).IsAssignableTo(type)) return Wrong($"{e.Name} is no {type.Name}");
            if (made.IsSubclassOf(typeof(DataAsset))) return new Reference { Target = ReadAsset(e, made, scope, node) };
            return ReadRecord(e, made, scope, node);
        }
        if (FindRecord(e.Name, type) is { } chosen) return ReadRecord(e, chosen, scope, node);
        if (char.IsUpper(e.Name[0]))
        {
            types.Find(e.Name, type.IsAssignableFrom, $"{type.Name} called", out string error);
            return Wrong(error);
        }
        return ReadValue(e, type, scope, node);

        object Wrong(string error)
        {
            problems.Add(At(scope, e, node), error);
            return ValueReader.Wrong;
        }
    }

    /// <summary>A record type by name that can stand where the base type is declared.</summary>
    Type? FindRecord(string name, Type declared) =>
        declared.IsClass && declared != typeof(string) ? types.TryFind(name, declared.IsAssignableFrom) : null;

    Record ReadRecord(Element e, Type type, Scope scope, string node)
    {
        Record record = new(type);
        ReadFields(e, record.Model, record.Fields, scope, node);
        if (type == typeof(Curve)) ValueReader.StraightenTangents(record);
        return record;
    }

    Part ReadAsset(Element e, Type type, Scope scope, string node)
    {
        Part asset = new(type);
        scope.Assets.Add(asset);
        ReadFields(e, asset.Model, asset.Fields, scope, node.Length == 0 ? e.Name : $"{node} {e.Name}", asset);
        return asset;
    }
}
