/*
 * Holds markup as a tree that can be built in code, read from XML and written back. Values given
 * to the constructor or to Set become text at once through Written, while Read keeps the file's
 * own text and adds line and column. Read descends with one shared XmlReader and Write with one
 * shared XmlWriter, so both depend on visiting nodes in document order. Comments, processing
 * instructions and schema attributes do not survive reading.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using System.Xml;

namespace ContentBuilder;

/// <summary>
/// Line and Column stay 0 for an attribute made in code; only Read fills them in.
/// </summary>
public readonly record struct Attribute(string Name, string Value, int Line = 0, int Column = 0);

/// <summary>
/// A node of markup. Files are read into these, and generators build them:
/// <code>new Element("object", ("name", "wall"), ("position", new Vector3(0, 1, 0))) { new Element("BoxCollider") }</code>
/// </summary>
public sealed class Element : IEnumerable<Element>
{
    readonly List<Element> children = [];

    public Element(string name, params ReadOnlySpan<(string Name, object Value)> attributes)
    {
        Name = name;
        // Text is fixed here, so changing the object later has no effect: new Vector3(0, 1, 0) is
        // stored as "0 1 0". Lists are joined with "; ", and Written tests for a string first
        // because a string is a sequence too.
        foreach ((string attribute, object value) in attributes) Attributes.Add(new(attribute, Written(value)));
    }

    public string Name { get; }
    public List<Attribute> Attributes { get; } = [];
    public IReadOnlyList<Element> Children => children;

    /// <summary>What stands between the tags, if that is no element.</summary>
    public string Text { get; init; } = "";
    public int Line { get; private init; }
    public int Column { get; private init; }

    /// <summary>Writes an attribute, in place of one of that name.</summary>
    public Element Set(string attribute, object value)
    {
        // Replacing moves the attribute to the end and drops its line and column.
        Attributes.RemoveAll(a => a.Name == attribute);
        Attributes.Add(new(attribute, Written(value)));
        return this;
    }

    /// <summary>
    /// An Element is also a sequence of its children. Typed as Element it is added as one node;
    /// typed as a sequence, only its children are added.
    /// </summary>
    public void Add(Element child) => children.Add(child);
    public void Add(IEnumerable<Element> more) => children.AddRange(more);

    /// <summary>
    /// Compares names exactly, case included, and gives null when the attribute is absent.
    /// </summary>
    public string? this[string attribute]
    {
        get
        {
            foreach (Attribute a in Attributes)
                if (a.Name == attribute) return a.Value;
            return null;
        }
    }

    public IEnumerator<Element> GetEnumerator() => children.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <exception cref="XmlException">With line and column, when this is no well-formed XML.</exception>
    public static Element Read(Stream file)
    {
        XmlReaderSettings settings = new()
            { DtdProcessing = DtdProcessing.Prohibit, IgnoreComments = true, IgnoreProcessingInstructions = true };
        using XmlReader xml = XmlReader.Create(file, settings);
        IXmlLineInfo place = (IXmlLineInfo)xml;
        xml.MoveToContent();
        return Next();

        // Expects the reader on a start tag. Name, place and emptiness are taken first, because
        // they describe the attribute once the reader moves onto one.
        Element Next()
        {
            (string name, int line, int column, bool empty) = (xml.Name, place.LineNumber, place.LinePosition, xml.IsEmptyElement);
            List<Attribute> attributes = [];
            while (xml.MoveToNextAttribute())
                if (xml.Prefix != "xmlns" && xml.Name != "xmlns" && xml.Prefix != "xsi") // how an editor finds the schema
                    attributes.Add(new(xml.Name, xml.Value, place.LineNumber, place.LinePosition));
            StringBuilder text = new();
            List<Element> children = [];
            // A tag like <a/> has no end tag to stop at, so without the test of empty this loop
            // would swallow its siblings. Each nested Next stops at its own child's end, and the
            // next Read goes on from there.
            while (!empty && xml.Read() && xml.NodeType != XmlNodeType.EndElement)
                if (xml.NodeType == XmlNodeType.Element) children.Add(Next());
                else text.Append(xml.Value);
            // With real text between children the pieces are joined and their positions lost:
            // "a<b/>c" gives the text "ac" and one child, which Write puts out as "ac<b/>".
            if (children.Count > 0 && string.IsNullOrWhiteSpace(text.ToString())) text.Clear(); // the white space between them
            Element e = new(name) { Text = text.ToString(), Line = line, Column = column };
            e.Attributes.AddRange(attributes);
            e.children.AddRange(children);
            return e;
        }
    }

    /// <summary>
    /// Disposing the writer flushes it but leaves the stream open for the caller. The encoding
    /// emits no byte order mark.
    /// </summary>
    public void Write(Stream file)
    {
        using XmlWriter xml =
            XmlWriter.Create(file, new() { Indent = true, OmitXmlDeclaration = true, Encoding = new UTF8Encoding(false) });
        Write(this);

        void Write(Element e)
        {
            xml.WriteStartElement(e.Name);
            foreach (Attribute a in e.Attributes) xml.WriteAttributeString(a.Name, a.Value);
            if (e.Text.Length > 0) xml.WriteString(e.Text);
            foreach (Element child in e.children) Write(child);
            xml.WriteEndElement();
        }
    }

    /// <summary>A value as content writes it.</summary>
    static string Written(object value) => value switch
    {
        bool b => b ? "true" : "false",
        Vector2 v => $"{Number(v.X)} {Number(v.Y)}",
        Vector3 v => $"{Number(v.X)} {Number(v.Y)} {Number(v.Z)}",
        Vector4 v => $"{Number(v.X)} {Number(v.Y)} {Number(v.Z)} {Number(v.W)}",
        Quaternion q => $"{Number(q.X)} {Number(q.Y)} {Number(q.Z)} {Number(q.W)}",
        Color c => $"{Number(c.R)} {Number(c.G)} {Number(c.B)} {Number(c.A)}",
        Rect r => $"{Number(r.MinX)} {Number(r.MinY)} {Number(r.Width)} {Number(r.Height)}",
        Bounds b => $"{Written(b.Center)} {Written(b.Size)}",
        string s => s,
        IEnumerable list => string.Join("; ", list.Cast<object>().Select(Written)),
        IFormattable f => f.ToString(null, CultureInfo.InvariantCulture),
        _ => value.ToString() ?? "",
    };

    /// <summary>
    /// The invariant culture keeps the decimal point a point; a decimal comma would make the
    /// numbers unreadable to parsers that expect points.
    /// </summary>
    static string Number(float f) => f.ToString(CultureInfo.InvariantCulture);
}
