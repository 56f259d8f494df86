/*
 * Turns the elements of one file into a Draft. Read chooses by the root's name: objects go through
 * ReadObject and Fill, which place templates and go down into children, while components, records
 * and data assets all end in ReadFields. From there ReadValue and ReadItem lead back to ReadRecord
 * and ReadAsset for nested values. A Scope travels along and tells in which file the text stands,
 * so a placed template gets its own. A value that failed is passed on as ValueReader.Wrong until
 * Fits or a list drops it.
 */
namespace ContentBuilder;

/// <summary>Where references that begin with "#" are looked up: the file they are written in.</summary>
sealed class Scope(string file)
{
    public readonly string File = file;
    public DraftObject? Root; // of a template placed in another: the object placed
    /// <summary>
    /// Filled by ReadAsset, an outer asset before those written inside its fields.
    /// </summary>
    public readonly List<Part> Assets = [];

    public Place At(Element e, string node) => new(File, e.Line, e.Column, node);
}

/// <summary>
/// Reads markup into a <see cref="Draft"/>, by one set of rules for templates, scenes and data assets. It reads on after an error,
/// so that one run finds as many as possible.
/// </summary>
/// <param name="names">Looks for more, where all of the content is at hand.</param>
sealed class MarkupReader(Inputs inputs, TypeCatalog types, Problems problems, NameChecker? names = null)
{
    readonly List<string> placing = []; // the templates being placed now, to notice one that holds itself
    readonly List<Part> assets = []; // inside of fields, those of placed templates too
    readonly ValueReader values = new(inputs, types, problems);

    /// <summary>
    /// Takes one file per reader: the list of assets is not emptied between calls, so a second call
    /// would hand over the first one's assets too.
    /// </summary>
    public Draft Read(string file, Element root)
    {
        Draft draft = new(file);
        Scope scope = new(file);
        if (root.Name == "object") draft.Roots.Add(ReadObject(root, scope, null));
        else if (root.Name == "scene") ReadScene(root, draft);
        else if (types.Find(root.Name, file, IsAsset, "asset type", out string error) is not { } type)
            problems.Add(scope.At(root, ""), error + "; a template begins with <object>, a scene with <scene>");
        else if (type.IsSubclassOf(typeof(DataAsset))) ReadAsset(root, type, scope, "");
        else draft.Source = ReadRecord(root, type, scope, root.Name);
        // ReadAsset enters an asset before it reads the fields, so an asset at the root comes
        // first here, as the main one has to.
        draft.Assets.AddRange(assets);
        // Comes last, because a reference may lead to something that is written further down.
        values.ResolveReferences();
        return draft;
    }

    void ReadScene(Element root, Draft draft)
    {
        draft.IsScene = true;
        Scope scope = new(draft.File);
        // Each root object gets a scope of its own: Fill keeps only the first object it meets as a
        // scope's Root, so in a shared scope the later ones would not count as roots, nor take
        // their default name from the file.
        foreach (Element child in root)
            if (child.Name == "object") draft.Roots.Add(ReadObject(child, new(draft.File), null));
            else problems.Add(scope.At(child, "scene"), $"a scene holds only <object>, not <{child.Name}>");
        if (draft.Roots.Count == 0) problems.Add(scope.At(root, "scene"), "a scene needs at least one <object>");
    }

    /// <summary>
    /// Decides which types an element may name as an asset, at the root or inside a field.
    /// IsSubclassOf is false for the type itself, so DataAsset and AssetSource can't be named.
    /// </summary>
    public static bool IsAsset(Type t) =>
        t.IsSubclassOf(typeof(DataAsset)) || t.IsSubclassOf(typeof(AssetSource)) || t == typeof(TextureSource);

    // ---- objects ----

    DraftObject ReadObject(Element e, Scope scope, DraftObject? parent)
    {
        DraftObject o = new(parent);
        parent?.Children.Add(o);
        Fill(o, e, scope, changing: false);
        return o;
    }

    /// <summary>Adds to an object what its element says.</summary>
    /// <param name="changing">The object came with a template, and this changes it.</param>
    void Fill(DraftObject o, Element e, Scope scope, bool changing)
    {
        // When a template is placed, the same object becomes Root of the template's scope as well,
        // while the outer scope keeps the Root it has.
        scope.Root ??= o;
        if (e["template"] is { } template)
        {
            // The template goes first, so that what this element says afterwards overrides it.
            // From here on children and components are matched with those that the template
            // brought.
            PlaceTemplate(template, o, e, scope);
            changing = true;
        }
        // The element's own name wins over the template's. A root with neither is called after its
        // file, so "art/enemy.xml" gives "enemy"; a placed template's root is named like this too,
        // as it is filled with the template's scope.
        if (e["name"] is { } name) o.Name = name;
        else if (o.Name.Length == 0) o.Name = o == scope.Root ? Path.GetFileNameWithoutExtension(scope.File) : "object";
        // Needs the name to be settled, since o.Path ends in it.
        Place place = scope.At(e, o.Path);
        new PlacementReader(inputs, problems, place).Read(e, o);
        RefuseText(e, place);

        HashSet<object> met = []; // the second <Image> among the changes means the template's second one
        foreach (Element child in e)
        {
            if (child.Name == "object")
            {
                // A child that names a template itself is always a new object, even among changes.
                bool adds = !changing || child["template"] is not null;
                // Takes the first child of that name not yet met. If the template holds two called
                // "arm", the first two changes to "arm" go to these in order and a third adds an
                // object. A child without a name matches none and is added.
                DraftObject? old = adds ? null : o.Children.Find(c => c.Name == child["name"] && met.Add(c));
                if (old is not null) Fill(old, child, scope, changing: true);
                else met.Add(ReadObject(child, scope, o));
            }
            else if (types.Find(child.Name, scope.File, TypeCatalog.IsComponent, "component type", out string error) is { } type)
            {
                // Only the exact type matches, not one derived from it. Outside of changes each
                // element makes a component of its own.
                Part? part = changing ? o.Components.Find(c => c.Type == type && met.Add(c)) : null;
                if (part is null)
                {
                    o.Components.Add(part = new(type));
                    met.Add(part);
                }
                // Writes into the fields that the template may have filled already, so those not
                // mentioned here keep their values.
                ReadFields(child, part.Model, part.Fields, scope, $"{o.Path} {child.Name}", part);
            }
            else problems.Add(scope.At(child, o.Path), error);
        }
    }

    void PlaceTemplate(string path, DraftObject o, Element e, Scope scope)
    {
        // The parent's path, because the object has no name before its template is read.
        Place place = scope.At(e, o.Parent?.Path ?? "");
        path = Inputs.Whole(path, scope.File);
        // Placing doesn't hold the file that Read was given, so the test against scope.File
        // catches a file that places itself directly. A longer ring ends once one of its templates
        // comes up while it is still being placed.
        if (placing.Contains(path) || path == scope.File) problems.Add(place, $"{path} can't be placed here: it would hold itself");
        else if (inputs.Markup(path, place) is { } root)
        {
            if (root.Name != "object")
            {
                problems.Add(place, $"{path} is no template: it begins with <{root.Name}>");
                return;
            }
            // Listed only while it is being filled: the same template may stand twice side by
            // side, but not inside itself.
            placing.Add(path);
            Fill(o, root, new Scope(path), changing: false);
            placing.RemoveAt(placing.Count - 1);
        }
    }

    void RefuseText(Element e, Place place)
    {
        // Spaces and line breaks between elements are let through.
        if (!string.IsNullOrWhiteSpace(e.Text)) problems.Add(place, $"'{e.Text.Trim()}' stands where only elements can");
    }

    // ---- fields ----

    /// <param name="part">The component or data asset that the fields belong to, if they don't belong to a record.</param>
    void ReadFields(Element e, TypeModel model, FieldValues fields, Scope scope, string node, Part? part = null)
    {
        // If a template's component is changed, this moves to the changing element, while fields
        // not written again keep the places noted in the template's file.
        fields.Place = scope.At(e, node);
        // For a component "enabled", and for a data asset "name", are taken before the fields are
        // searched, so as attributes they never reach a field of that name.
        foreach (Attribute a in e.Attributes)
        {
            Place place = new(scope.File, a.Line, a.Column, $"{node}.{a.Name}");
            if (a.Name == "enabled" && part is not null && part.Type.IsSubclassOf(typeof(Component)))
                part.Enabled = values.Parse(typeof(bool), a.Value, place, scope) is true;
            else if (a.Name == "name" && part is not null && part.Type.IsSubclassOf(typeof(DataAsset))) part.Name = a.Value;
            else if (FindField(model, a.Name) is { } field) Keep(field, values.Parse(field.Type, a.Value, place, scope), place);
            else Unknown(a.Name, place with { Node = node });
        }

        HashSet<AuthoredField> begun = []; // lists that are written item by item
        foreach (Element child in e)
        {
            string childNode = $"{node}.{child.Name}";
            // The name of a field comes first, then the singular of a list, then a type that just
            // one list takes. So <keys> gives the whole list, and <key> adds one item to it.
            if (FindField(model, child.Name) is { } field)
                Keep(field, ReadValue(child, field.Type, scope, childNode), scope.At(child, childNode));
            else if ((FindList(model, child.Name) ?? FindListOf(model, child.Name, scope)) is { } list)
            {
                Type itemType = ItemOf(list.Type)!;
                // The first single item starts the list afresh, so a list from a template or an
                // attribute is replaced, not continued.
                if (begun.Add(list))
                {
                    fields.Note(list, scope.At(child, childNode));
                    fields[list] = new ListValue(itemType, []);
                }
                object? item = ReadItem(child, itemType, scope, childNode);
                // Each item is checked alone, so that the problem points at its own element and
                // the other items stay.
                if (Fits(list, item, scope.At(child, childNode))) ((ListValue)fields[list]!).Items.Add(item);
            }
            else Unknown(child.Name, scope.At(child, node));
        }
        RefuseText(e, fields.Place);

        void Keep(AuthoredField field, object? value, Place place)
        {
            // Noted even if the value is then refused: a place without a value is how
            // FieldValues.IsWrong tells a bad value from one that isn't written.
            fields.Note(field, place);
            if (Fits(field, value, place)) fields[field] = value;
        }

        void Unknown(string name, Place place) =>
            problems.Add(place, $"there is no field '{name}'{Nearest.Hint(name, model.Fields.Select(f => f.Name))}");
    }

    /// <summary>Whether a value could be read and lies between the ends that the field states.</summary>
    bool Fits(AuthoredField field, object? value, Place place)
    {
        // Whoever returned this has reported the problem already.
        if (value == ValueReader.Wrong) return false;
        if (value is Record { Type: var type, Fields: var curve } && type == typeof(Curve) && !Rises(curve))
        {
            problems.Add(place, "a point's time is before that of the point in front of it");
            return false;
        }
        if (field.Limits is not { } limits) return true;
        // Put as "not inside" rather than "below or above", so that NaN is refused too.
        foreach (double n in NumbersOf(value))
            if (!(n >= limits.Lowest && n <= limits.Highest))
            {
                problems.Add(place, $"takes {limits.Lowest} to {limits.Highest}, not {n}");
                return false;
            }
        return true;
    }

    static bool Rises(FieldValues curve)
    {
        // A key without a time counts as 0: the times 0, none, 1 pass, but 0.5, none do not. Equal
        // times are allowed, since sorting leaves them as they are.
        float[] times = [.. curve.Records(nameof(Curve.Keys)).Select(static key => key[nameof(CurveKey.Time)] as float? ?? 0)];
        return times.SequenceEqual(times.Order());
    }

    /// <summary>
    /// Widening the float 0.1 gives about 0.1000000015, which would break a limit of 0.1; going
    /// through its text gives 0.1 itself. Values that hold no numbers, records among them, yield
    /// nothing and so pass any limits.
    /// </summary>
    static IEnumerable<double> NumbersOf(object? value) => value switch
    {
        long n => [n], float f => [double.Parse($"{f}")], double d => [d], // 0.1 as it was written
        float[] several => several.SelectMany(f => NumbersOf(f)),
        ListValue list => list.Items.SelectMany(NumbersOf),
        _ => [],
    };

    /// <summary>By its name in the class, or that with a small first letter.</summary>
    static AuthoredField? FindField(TypeModel model, string name) =>
        model.Fields.FirstOrDefault(f => f.Name == name) ?? model.Fields.FirstOrDefault(f => Written(f) == name);

    /// <summary>
    /// So a field Keys is written "keys"; NameChecker and messages aside, FindField takes both
    /// forms.
    /// </summary>
    public static string Written(AuthoredField field) => char.ToLowerInvariant(field.Name[0]) + field.Name[1..];

    /// <summary>The list that an element adds one item to: a key to keys, an entry to entries.</summary>
    static AuthoredField? FindList(TypeModel model, string item)
    {
        // "key" gives "keys" and "keyes", "entry" gives "entries" as its third form. The empty
        // text stands in where there is no such form and matches no field.
        string[] plurals = [item + "s", item + "es", item.EndsWith('y') ? item[..^1] + "ies" : ""];
        return model.Fields.FirstOrDefault(f => ItemOf(f.Type) is not null && plurals.Contains(f.Name, StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>The one list that takes things of the type that an element names.</summary>
    AuthoredField? FindListOf(TypeModel model, string type, Scope scope)
    {
        // Only a capital letter marks the name of a type.
        if (!char.IsUpper(type[0])) return null;
        AuthoredField[] lists =
            [.. model.Fields.Where(f => ItemOf(f.Type) is { } item && types.TryFind(type, scope.File, item.IsAssignableFrom) is not null)];
        // If two lists could take the type, none is chosen and the element is reported as unknown;
        // the author then has to name the list.
        return lists.Length == 1 ? lists[0] : null;
    }

    /// <summary>
    /// Null means that the type is no list. Only arrays and List&lt;&gt; itself count, not types
    /// derived from it.
    /// </summary>
    public static Type? ItemOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    /// <summary>A value that is written as an element.</summary>
    object? ReadValue(Element e, Type type, Scope scope, string node)
    {
        Place place = scope.At(e, node);
        Element? only = e.Children.Count == 1 ? e.Children[0] : null;
        // An element with neither children nor attributes is read like an attribute's value, even
        // if its text is empty.
        if (e.Children.Count == 0 && e.Attributes.Count == 0) return values.Parse(type, e.Text, place, scope);
        // Items that failed are left out here, having been reported, and the rest of the list is
        // kept.
        if (ItemOf(type) is { } item)
            return e.Attributes.Count > 0 ? Wrong(place, "is a list: it takes an element for each item, and no attributes")
                : new ListValue(item, [.. e.Select(c => ReadItem(c, item, scope, $"{node}.{c.Name}")).Where(v => v != ValueReader.Wrong)]);
        if (ValueReader.IsEvent(type)) return values.Calls(type, e.Select(c => (c.Text, scope.At(c, node))), scope);
        if (type.IsAssignableTo(typeof(EngineObject)))
            return only is not null ? ReadItem(only, type, scope, node) : Wrong(place, "takes one element that says which asset");
        // Lets a single child choose a derived type, as when a field of type Shape holds <Circle>.
        // It must precede the test for abstract types, which can be filled in no other way.
        if (only is not null && FindRecord(only.Name, type, scope) is { } chosen) return ReadRecord(only, chosen, scope, node);
        if (type.IsAbstract) return Wrong(place, $"takes one element that says which {type.Name}");
        // These are written as text alone, so children or attributes on them are an error.
        bool plain = type == typeof(string) || type.IsPrimitive || type.IsEnum || FloatStructs.Count(type) > 0;
        return plain ? Wrong(place, "takes a single value") : ReadRecord(e, type, scope, node);
    }

    /// <summary>
    /// Reports and returns the mark in one go, so that callers can use it as the value of an
    /// expression.
    /// </summary>
    object Wrong(Place place, string error)
    {
        problems.Add(place, error);
        return ValueReader.Wrong;
    }

    /// <summary>An element of a list, or what stands alone in a field. One with a capital letter names its type.</summary>
    object? ReadItem(Element e, Type type, Scope scope, string node)
    {
        // With a small first letter the name is a mere label, and the declared type decides how
        // the element is read.
        if (!char.IsUpper(e.Name[0])) return ReadValue(e, type, scope, node);
        Place place = scope.At(e, node);
        string error;
        if (!type.IsAssignableTo(typeof(EngineObject)))
        {
            Type? record = types.Find(e.Name, scope.File, type.IsAssignableFrom, $"{type.Name} called", out error);
            return record is null ? Wrong(place, error) : ReadRecord(e, record, scope, node);
        }
        if (types.Find(e.Name, scope.File, IsAsset, "asset type", out error) is not { } asset) return Wrong(place, error);
        // Compares what the written form becomes, because the field declares the asset's type and
        // not that of its source.
        if (!Inputs.AssetOf(asset).IsAssignableTo(type)) return Wrong(place, $"{e.Name} is no {type.Name}");
        // A data asset becomes a Part of its own that the field refers to; other written forms
        // stay in the field as a record.
        if (!asset.IsSubclassOf(typeof(DataAsset))) return ReadRecord(e, asset, scope, node);
        return new Reference { Target = ReadAsset(e, asset, scope, node) };
    }

    /// <summary>A record type by name that can stand where the base type is declared.</summary>
    Type? FindRecord(string name, Type declared, Scope scope) =>
        char.IsUpper(name[0]) ? types.TryFind(name, scope.File, declared.IsAssignableFrom) : null;

    Record ReadRecord(Element e, Type type, Scope scope, string node)
    {
        Record record = new(type);
        ReadFields(e, record.Model, record.Fields, scope, node);
        // Waits for all fields, because the checks compare them with each other. There is no
        // checker when markup is made without a build.
        names?.Check(type, record.Fields);
        if (type == typeof(Curve)) ValueReader.StraightenTangents(record);
        return record;
    }

    Part ReadAsset(Element e, Type type, Scope scope, string node)
    {
        Part asset = new(type);
        // The scope's list holds only what its own file wrote, the reader's list also what placed
        // templates wrote.
        scope.Assets.Add(asset);
        assets.Add(asset);
        // An asset at the root has no node before it, so its path begins with its own name.
        ReadFields(e, asset.Model, asset.Fields, scope, node.Length == 0 ? e.Name : $"{node} {e.Name}", asset);
        names?.Check(type, asset.Fields);
        return asset;
    }
}
