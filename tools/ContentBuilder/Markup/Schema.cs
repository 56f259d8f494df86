/*
 * Builds the schema in memory from the type catalog. Write declares the fixed elements, then one
 * element for each component or asset name, and asking for an element's type puts that type in a
 * queue. The queue is emptied last, and records written from it may add further types. Since
 * written is not cleared, an instance serves for one Write.
 */
using System.Text;
using System.Xml;

namespace ContentBuilder;

/// <summary>Writes an XML schema of everything that markup can say, by which editors complete names and mark mistakes.</summary>
sealed class Schema(TypeCatalog types)
{
    const string Xs = "http://www.w3.org/2001/XMLSchema";

    /// <summary>What a name means, in some file or other: several types where games have their own.</summary>
    readonly ILookup<string, Type> meanings = types.All.SelectMany(t => NamesOf(t, types), static (t, name) => (t, name))
        .ToLookup(static m => m.name, static m => m.t);
    /// <summary>
    /// Keyed by schema type name. One entry in the array is a plain type; several belong to an
    /// "any." name. Its keys also keep a type that contains itself from being queued again.
    /// </summary>
    readonly Dictionary<string, Type[]> written = []; // the schema's types for enums and records
    /// <summary>
    /// Types stand at the top level of the schema, so one met in the middle of another has to wait
    /// here.
    /// </summary>
    readonly Queue<string> unwritten = new();
    XmlWriter xml = null!;

    public byte[] Write()
    {
        MemoryStream memory = new();
        using (xml = XmlWriter.Create(memory, new() { Indent = true, Encoding = new UTF8Encoding(false) }))
        {
            // Left open on purpose: disposing the writer ends it and flushes, which is why memory
            // is read only after the using block. The xs prefix declared here also serves the type
            // names in attribute values.
            Open("schema");
            Element("bundles", "anyType"); // the settings of the content itself
            Element("object", "object");
            Open("element", ("name", "scene"));
            Open("complexType");
            Open("sequence");
            Open("element", ("ref", "object"), ("maxOccurs", "unbounded"));
            // Ends the reference, the sequence, the complex type and the scene element.
            Close(4);

            string[] components = [.. types.All.Where(TypeCatalog.IsComponent).SelectMany(t => NamesOf(t, types)).Distinct()];
            // A name that is both component and asset is kept only among the components, as a
            // schema may declare a top-level element just once.
            string[] assets = [.. types.All.Where(MarkupReader.IsAsset).SelectMany(t => NamesOf(t, types)).Except(components)];
            Open("complexType", ("name", "object"));
            Open("choice", ("minOccurs", "0"), ("maxOccurs", "unbounded"));
            Reference("object");
            foreach (string name in components) Reference(name);
            // The choice must end before the attributes, which a schema wants after the content.
            Close();
            foreach (string name in PlacementReader.Known) Attribute(name, "string");
            Close();

            foreach (string name in components.Concat(assets)) Element(name, TypeFor(name));
            while (unwritten.TryDequeue(out string? name))
                if (written[name] is [{ IsEnum: true } names]) WriteEnum(name, names);
                else WriteRecord(name, written[name]);
        }
        return memory.ToArray();
    }

    /// <summary>The simple name where it means the type, and the full one where the simple one means none or another.</summary>
    static IEnumerable<string> NamesOf(Type type, TypeCatalog types)
    {
        string name = TypeCatalog.NameOf(type);
        string? game = types.GameOf(type);
        // Looks the name up as a file in the type's own game would. Components compete only with
        // components, so an asset of the same name does not take the simple name away.
        bool isSimple = types.TryFind(name, game ?? "", t => TypeCatalog.IsComponent(t) == TypeCatalog.IsComponent(type)) == type;
        if (isSimple) yield return name;
        // A game's type gets its full name as well, since files of other games can reach it only
        // by that.
        if ((!isSimple || game is not null) && TypeCatalog.FullNameOf(type) is var full && full != name) yield return full;
    }

    /// <summary>
    /// Plus signs of nested types and backticks of generic ones may not stand in XML names:
    /// Outer+Inner becomes Outer.Inner.
    /// </summary>
    string NameOf(Type type) => Named(type.FullName!.Replace('+', '.').Replace('`', '_'), type);

    /// <summary>The schema's type for an element of this name.</summary>
    string TypeFor(string element) =>
        meanings[element].ToArray() is var meant && meant is [var only] ? NameOf(only) : Named("any." + element, meant);

    /// <summary>
    /// The name can be used at once, before its type is written, because a schema may refer
    /// forward.
    /// </summary>
    string Named(string name, params Type[] types)
    {
        if (written.TryAdd(name, types)) unwritten.Enqueue(name);
        return name;
    }

    void WriteEnum(string name, Type type)
    {
        Open("simpleType", ("name", name));
        Open("restriction", ("base", "xs:string"));
        foreach (string value in Enum.GetNames(type))
        {
            // Leaving at the first value writes a restriction without any values, which accepts
            // every string.
            if (type.IsDefined(typeof(FlagsAttribute), false)) break; // several may be joined
            Open("enumeration", ("value", value));
            Close();
        }
        Close(2);
    }

    /// <param name="meant">Several types take what any of them does.</param>
    void WriteRecord(string type, Type[] meant)
    {
        AuthoredField[] fields = [.. meant.SelectMany(t => TypeModel.Of(t).Fields)];
        Open("complexType", ("name", type), ("mixed", "true"));
        // Several types may share a field name, and one choice may not declare the same element
        // with two types.
        HashSet<string> elements = [];
        Open("choice", ("minOccurs", "0"), ("maxOccurs", "unbounded"));
        foreach (AuthoredField f in fields)
        {
            string name = MarkupReader.Written(f);
            if (elements.Add(name)) Element(name, Common(name, RecordOf, "anyType"));
            if (MarkupReader.ItemOf(f.Type) is not { } item) continue;
            // Items of a list can also be written under the name of any type that fits them.
            foreach (string t in types.All.Where(item.IsAssignableFrom).SelectMany(t => NamesOf(t, types)))
                if (elements.Add(t)) Element(t, TypeFor(t));
            if (!name.EndsWith('s')) continue;
            // Gives the singular for one item: "entries" becomes "entry" and "points" becomes
            // "point". A real field of that name goes first.
            string one = name.EndsWith("ies", StringComparison.Ordinal) ? name[..^3] + "y" : name[..^1];
            if (!fields.Any(o => MarkupReader.Written(o) == one) && elements.Add(one))
                Element(one, meant.Length > 1 ? "anyType" : RecordOf(item));
        }
        if (fields.Length == 0) // a choice of nothing would allow nothing to stand here, not even nothing
        {
            Open("element", ("name", "nothing"), ("minOccurs", "0"));
            Close();
        }
        Close();
        HashSet<string> attributes = [];
        foreach (string name in fields.Select(MarkupReader.Written))
            if (attributes.Add(name))
                Attribute(name, Common(name, t => t.IsEnum ? NameOf(t) : t == typeof(bool) ? "boolean" : "string", "string"));
        if (meant.Any(TypeCatalog.IsComponent) && attributes.Add("enabled")) Attribute("enabled", "boolean");
        if (meant.Any(static t => t.IsSubclassOf(typeof(DataAsset))) && attributes.Add("name")) Attribute("name", "string");
        Close();

        // Gives a type only if all fields of this name agree on it. A name that is a bool in one
        // type and a number in another gives "boolean" and "string", so the attribute falls back
        // to "string".
        string Common(string field, Func<Type, string> typeOf, string otherwise) =>
            fields.Where(f => MarkupReader.Written(f) == field).Select(f => typeOf(f.Type)).Distinct().ToArray() is [var only]
                ? only : otherwise;
    }

    /// <summary>Plain records have a type of their own; what may hold things of several types is left open.</summary>
    string RecordOf(Type type)
    {
        bool open = type.IsAbstract || type.IsGenericType || ValueReader.IsEvent(type) || type == typeof(Curve);
        return !open && type.IsDefined(typeof(AuthoredAttribute), false) ? NameOf(type) : "anyType";
    }

    /// <summary>
    /// The element stays open for content, so each call needs its share of a Close.
    /// </summary>
    void Open(string element, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        xml.WriteStartElement("xs", element, Xs);
        foreach ((string name, string value) in attributes) xml.WriteAttributeString(name, value);
    }

    void Close(int count = 1)
    {
        for (; count > 0; count--) xml.WriteEndElement();
    }

    /// <summary>
    /// Just these three are built into XML Schema and need the prefix; other names are types
    /// declared in this schema.
    /// </summary>
    static string Typed(string type) => type is "string" or "boolean" or "anyType" ? "xs:" + type : type;

    void Element(string name, string type)
    {
        Open("element", ("name", name), ("type", Typed(type)));
        Close();
    }

    /// <summary>
    /// The element must also be declared at the top level, which Write does for object and all
    /// components.
    /// </summary>
    void Reference(string name)
    {
        Open("element", ("ref", name));
        Close();
    }

    void Attribute(string name, string type)
    {
        Open("attribute", ("name", name), ("type", Typed(type)));
        Close();
    }
}
