using System.Text;
using System.Xml;

namespace ContentBuilder;

/// <summary>Writes an XML schema of everything that markup can say, by which editors complete names and mark mistakes.</summary>
sealed class Schema(TypeCatalog types)
{
    const string Xs = "http://www.w3.org/2001/XMLSchema";

    readonly Dictionary<Type, string> names = []; // of the schema's types for enums and records
    readonly Queue<Type> unwritten = new();
    XmlWriter xml = null!;

    public byte[] Write()
    {
        MemoryStream memory = new();
        using (xml = XmlWriter.Create(memory, new() { Indent = true, Encoding = new UTF8Encoding(false) }))
        {
            Open("schema");
            Element("bundles", "anyType"); // the settings of the content itself
            Element("object", "object");
            Open("element", ("name", "scene"));
            Open("complexType");
            Open("sequence");
            Open("element", ("ref", "object"), ("maxOccurs", "unbounded"));
            Close(4);

            Type[] components = [.. types.All.Where(t => t.IsSubclassOf(typeof(Component)))];
            Open("complexType", ("name", "object"));
            Open("choice", ("minOccurs", "0"), ("maxOccurs", "unbounded"));
            Reference("object");
            foreach (Type t in components) Reference(ElementOf(t));
            Close();
            foreach (string name in PlacementReader.Known) Attribute(name, "string");
            Close();

            foreach (Type t in components.Concat(types.All.Where(MarkupReader.IsAsset))) Element(ElementOf(t), NameOf(t));
            while (unwritten.TryDequeue(out Type? type))
                if (type.IsEnum) WriteEnum(type);
                else WriteRecord(type);
        }
        return memory.ToArray();
    }

    /// <summary>The simple name, or the full one where that means several types or another one.</summary>
    string ElementOf(Type t)
    {
        string name = TypeCatalog.NameOf(t);
        return types.TryFind(name, static o => o.IsSubclassOf(typeof(Component)) || MarkupReader.IsAsset(o)) == t
            ? name
            : TypeCatalog.FullNameOf(t);
    }

    string NameOf(Type type)
    {
        if (names.TryGetValue(type, out string? name)) return name;
        unwritten.Enqueue(type);
        return names[type] = type.FullName!.Replace('+', '.').Replace('`', '_');
    }

    void WriteEnum(Type type)
    {
        Open("simpleType", ("name", NameOf(type)));
        Open("restriction", ("base", "xs:string"));
        foreach (string value in Enum.GetNames(type))
        {
            if (type.IsDefined(typeof(FlagsAttribute), false)) break; // several may be joined
            Open("enumeration", ("value", value));
            Close();
        }
        Close(2);
    }

    void WriteRecord(Type type)
    {
        IReadOnlyList<AuthoredField> fields = TypeModel.Of(type).Fields;
        Open("complexType", ("name", NameOf(type)), ("mixed", "true"));
        HashSet<string> elements = [];
        Open("choice", ("minOccurs", "0"), ("maxOccurs", "unbounded"));
        foreach (AuthoredField f in fields)
        {
            string name = MarkupReader.Written(f);
            if (elements.Add(name)) Element(name, RecordOf(f.Type));
            if (MarkupReader.ItemOf(f.Type) is not { } item) continue;
            foreach (Type t in types.All)
                if (item.IsAssignableFrom(t) && elements.Add(ElementOf(t))) Element(ElementOf(t), NameOf(t));
            if (!name.EndsWith('s')) continue;
            string one = name.EndsWith("ies", StringComparison.Ordinal) ? name[..^3] + "y" : name[..^1];
            if (!fields.Any(o => MarkupReader.Written(o) == one) && elements.Add(one)) Element(one, RecordOf(item));
        }
        if (fields.Count == 0) // a choice of nothing would allow nothing to stand here, not even nothing
        {
            Open("element", ("name", "nothing"), ("minOccurs", "0"));
            Close();
        }
        Close();
        HashSet<string> attributes = [];
        foreach (AuthoredField f in fields)
            if (attributes.Add(MarkupReader.Written(f)))
                Attribute(MarkupReader.Written(f), f.Type.IsEnum ? NameOf(f.Type) : f.Type == typeof(bool) ? "boolean" : "string");
        if (type.IsSubclassOf(typeof(Component)) && attributes.Add("enabled")) Attribute("enabled", "boolean");
        if (type.IsSubclassOf(typeof(DataAsset)) && attributes.Add("name")) Attribute("name", "string");
        Close();
    }

    /// <summary>Plain records have a type of their own; what may hold things of several types is left open.</summary>
    string RecordOf(Type type)
    {
        bool open = type.IsAbstract || type.IsGenericType || ValueReader.IsEvent(type) || type == typeof(Curve);
        return !open && type.IsDefined(typeof(AuthoredAttribute), false) ? NameOf(type) : "anyType";
    }

    void Open(string element, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        xml.WriteStartElement("xs", element, Xs);
        foreach ((string name, string value) in attributes) xml.WriteAttributeString(name, value);
    }

    void Close(int count = 1)
    {
        for (; count > 0; count--) xml.WriteEndElement();
    }

    static string Typed(string type) => type is "string" or "boolean" or "anyType" ? "xs:" + type : type;

    void Element(string name, string type)
    {
        Open("element", ("name", name), ("type", Typed(type)));
        Close();
    }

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
