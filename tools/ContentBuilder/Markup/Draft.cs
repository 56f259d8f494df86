namespace ContentBuilder;

/// <summary>
/// What a file of markup says, read and checked but not yet packed: objects, their components, data assets.
/// Values of fields are null, bool, long, float, double, string, float[], lists (<see cref="ListValue"/>), <see cref="Record"/>
/// and <see cref="Reference"/>.
/// </summary>
sealed class Draft(string file)
{
    public readonly string File = file;
    public readonly List<DraftObject> Roots = [];
    /// <summary>The data assets of the file; the first is the main one if the file holds no objects.</summary>
    public readonly List<Part> Assets = [];
    /// <summary>The file's only content: the written form of an asset, such as a material.</summary>
    public Record? Source;
    public bool IsScene;
}

sealed class DraftObject(DraftObject? parent)
{
    public readonly DraftObject? Parent = parent;
    public readonly List<DraftObject> Children = [];
    public readonly List<Part> Components = [];
    public string Name = "", Tag = "";
    public bool Active = true;
    public int Layer;

    public Vector3 Position, Scale = Vector3.One;
    public Quaternion Rotation = Quaternion.Identity;
    public bool? Layout;
    public Vector2 AnchorMin = new(0.5f), AnchorMax = new(0.5f), Pivot = new(0.5f), SizeDelta = new(100);

    /// <summary>Stands in the user interface: asked for, needed by a component, or because its parent does.</summary>
    public bool HasLayout => Layout ?? (Components.Any(c => c.Type.IsAssignableTo(typeof(INeedsLayout))) || Parent is { HasLayout: true });

    public string Path => Parent is null ? "/" + Name : Parent.Path + "/" + Name;

    /// <summary>A descendant by slash path; names may contain slashes themselves.</summary>
    public DraftObject? Find(string path)
    {
        if (path.Length == 0) return this;
        foreach (DraftObject child in Children)
        {
            if (child.Name.Length == 0 || !path.StartsWith(child.Name, StringComparison.Ordinal)) continue;
            if (path.Length == child.Name.Length) return child;
            if (path[child.Name.Length] == '/' && child.Find(path[(child.Name.Length + 1)..]) is { } found) return found;
        }
        return null;
    }

    public IEnumerable<string> Paths(string before = "") =>
        Children.SelectMany(c => c.Paths(before + c.Name + "/").Prepend(before + c.Name));
}

/// <summary>Values by field, and where each of them is written.</summary>
sealed class FieldValues : Dictionary<AuthoredField, object?>
{
    readonly Dictionary<string, Place> places = [];

    /// <summary>The element that the values stand in.</summary>
    public Place Place;

    public void Note(AuthoredField field, Place place) => places[field.Name] = place;
    public Place PlaceOf(string field) => places.GetValueOrDefault(field, Place);

    /// <summary>Something is written for the field that can't be its value.</summary>
    public bool IsWrong(string field) => places.ContainsKey(field) && Keys.All(f => f.Name != field);

    public object? this[string field] => this.FirstOrDefault(f => f.Key.Name == field).Value;
    public string Text(string field) => this[field] as string ?? "";
    public IEnumerable<string> Texts(string field) => ItemsOf<string>(field);
    public IEnumerable<FieldValues> Records(string field) => ItemsOf<Record>(field).Select(static r => r.Fields);

    IEnumerable<T> ItemsOf<T>(string field) => this[field] is ListValue list ? list.Items.OfType<T>() : [];
}

/// <summary>A component or a data asset with its fields.</summary>
sealed class Part(Type type)
{
    public readonly Type Type = type;
    public readonly TypeModel Model = TypeModel.Of(type);
    public readonly FieldValues Fields = [];
    public string Name = "";
    public bool Enabled = true;
}

/// <summary>A plain class or struct inside a field, or the written form of an asset.</summary>
sealed class Record(Type type)
{
    public readonly Type Type = type;
    public readonly TypeModel Model = TypeModel.Of(type);
    public readonly FieldValues Fields = [];
}

sealed record ListValue(Type ItemType, List<object?> Items);

/// <summary>An object's transform, where the field would take the object as well.</summary>
sealed record TransformOf(DraftObject Object);

/// <summary>Leads to an object, a component or a data asset of the same file, or to an asset of another.</summary>
sealed class Reference
{
    public object? Target; // DraftObject, TransformOf or Part
    public string AssetPath = "", AssetPart = "";
}
