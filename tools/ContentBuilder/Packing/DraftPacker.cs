/*
 * Packs a draft or a lone record into tables of texts, assets and shapes, followed by a body that
 * refers to them by number. The body is written first, because writing it is what fills the
 * tables; Finish then puts them in front of it. Objects and parts must have their places before
 * any value is written, since a reference can point to one that comes later. Tables and places
 * belong to one output, so each call of Pack makes a packer of its own.
 */
using System.Runtime.InteropServices;

namespace ContentBuilder;

/// <summary>Packs a draft as <see cref="PackedTree"/> reads it; the layout is told there.</summary>
sealed class DraftPacker
{
    /// <summary>
    /// A type with the names of those of its fields that were written. They are numbered by first
    /// use, not by their order in the type.
    /// </summary>
    sealed class Shape
    {
        public required Type Type;
        public readonly Table<string> Fields = new();
    }

    readonly Table<string> texts = new();
    readonly Table<(string Path, string Part)> assets = new();
    readonly Dictionary<Type, int> shapePlaces = [];
    readonly List<Shape> shapes = [];
    readonly Dictionary<object, int> places = []; // objects, and parts, by their order in the file
    readonly PackedWriter body = new();

    DraftPacker() { }

    /// <param name="needs">Gets the paths of the assets that this one refers to.</param>
    public static byte[] Pack(Draft draft, out string[] needs)
    {
        DraftPacker packer = new();
        packer.Write(draft);
        // Two parts of one file are two entries in the table of assets but a single need.
        needs = [.. packer.assets.Items.Select(a => a.Path).Distinct()];
        return packer.Finish();
    }

    /// <summary>A lone record, for <see cref="PackedTree.MakeRecord"/>.</summary>
    public static byte[] Pack(Record record)
    {
        // No places are given out here, so a record that refers to an object or a part of a draft
        // would throw.
        DraftPacker packer = new();
        packer.Value(record, null);
        return packer.Finish();
    }

    byte[] Finish()
    {
        // The tables still add texts of their own, such as paths and names of types and fields. So
        // the texts are written after them, though they stand first in the result.
        PackedWriter tables = new(), head = new();
        tables.Int(assets.Items.Count);
        foreach ((string path, string part) in assets.Items)
        {
            tables.Int(texts[path]);
            tables.Int(texts[part]);
        }
        tables.Int(shapes.Count);
        foreach (Shape shape in shapes)
        {
            tables.Int(texts[NameOf(shape.Type)]);
            tables.Int(texts[shape.Type.Assembly.GetName().Name!]);
            tables.Int(shape.Fields.Items.Count);
            foreach (string field in shape.Fields.Items) tables.Int(texts[field]);
        }
        head.Int(texts.Items.Count);
        foreach (string text in texts.Items) head.Text(text);
        return [.. head.Written, .. tables.Written, .. body.Written];
    }

    /// <summary>Without assembly versions: <c>Engine.SceneEvent`1[[System.Boolean, System.Private.CoreLib]]</c>.</summary>
    static string NameOf(Type type)
    {
        if (!type.IsGenericType) return type.FullName!;
        // FullName of a closed generic type would contain the version of each argument's assembly,
        // so the name is put together here, going down into arguments that are generic themselves.
        IEnumerable<string> arguments = type.GetGenericArguments().Select(a => $"[{NameOf(a)}, {a.Assembly.GetName().Name}]");
        return $"{type.GetGenericTypeDefinition().FullName}[{string.Join(',', arguments)}]";
    }

    void Write(Draft draft)
    {
        List<DraftObject> objects = [];
        // Each object comes right before all that lies below it: A with the children B and C, and
        // D below B, gives A, B, D, C. With the number of children written for each, that is
        // enough to rebuild the tree.
        foreach (DraftObject root in draft.Roots) Collect(root);
        foreach (DraftObject o in objects) places[o] = places.Count;

        // The owner is the object's place plus one, which leaves 0 for the assets that belong to
        // no object.
        List<(int Owner, Part Part)> parts = [.. objects.SelectMany((o, i) => o.Components.Select(c => (i + 1, c)))];
        parts.AddRange(draft.Assets.Select(a => (0, a)));
        // Parts count from 0 again in the same dictionary as the objects. The numbers may
        // coincide, because the kind written before each reference tells which of the two is
        // meant.
        for (int i = 0; i < parts.Count; i++) places[parts[i].Part] = i;

        body.Int(objects.Count);
        foreach (DraftObject o in objects) WriteObject(o);

        body.Int(parts.Count);
        foreach ((int owner, Part part) in parts)
        {
            body.Int(PlaceOf(part.Type));
            body.Int(owner);
            if (owner > 0) body.Byte(part.Enabled ? (byte)1 : (byte)0);
            else body.Int(texts[part.Name]);
        }

        // What the file gives: its objects, or its main asset with those inside it that have a name.
        IEnumerable<object> given = draft.Roots.Count > 0 ? draft.Roots : draft.Assets.Where((a, i) => i == 0 || a.Name.Length > 0);
        // A draft with a source gives that record itself, the others give references to what has
        // been listed above.
        List<object?> main = draft.Source is { } source ? [source] : [.. given.Select(t => new Reference { Target = t })];
        Value(new ListValue(typeof(EngineObject), main), null);

        // The fields come after everything is listed, so no reference is met before the thing it
        // means. They follow the order of the parts and need no number for their owner.
        foreach ((_, Part part) in parts) Fields(part.Type, part.Fields);

        void Collect(DraftObject o)
        {
            objects.Add(o);
            foreach (DraftObject child in o.Children) Collect(child);
        }
    }

    void WriteObject(DraftObject o)
    {
        // Each flag must have the same condition as the write below that it stands for; a reader
        // can only tell from the flags which values follow.
        PackedObject flags = (o.Active ? PackedObject.Active : 0) | (o.HasLayout ? PackedObject.Layout : 0)
            | (o.Tag.Length > 0 ? PackedObject.Tagged : 0)
            | (o.Layer != 0 ? PackedObject.Layered : 0) | (o.Position != default ? PackedObject.Moved : 0)
            | (o.Rotation != Quaternion.Identity ? PackedObject.Turned : 0) | (o.Scale != Vector3.One ? PackedObject.Scaled : 0);
        body.Byte((byte)flags);
        body.Int(texts[o.Name]);
        body.Int(o.Components.Count);
        body.Int(o.Children.Count);
        if (o.Tag.Length > 0) body.Int(texts[o.Tag]);
        if (o.Layer != 0) body.Byte((byte)o.Layer);
        if (o.Position != default) body.Vector3(o.Position);
        if (o.Rotation != Quaternion.Identity) body.Floats([o.Rotation.X, o.Rotation.Y, o.Rotation.Z, o.Rotation.W]);
        if (o.Scale != Vector3.One) body.Vector3(o.Scale);
        if (!o.HasLayout) return;
        body.Vector2(o.AnchorMin);
        body.Vector2(o.AnchorMax);
        body.Vector2(o.Pivot);
        // Written with each layout, whether or not the position has been written above.
        body.Vector2(new(o.Position.X, o.Position.Y));
        body.Vector2(o.SizeDelta);
    }

    int PlaceOf(Type type)
    {
        // The reference points into the dictionary itself, so nothing may be added to shapePlaces
        // while it is in use. A new type gets the number that its shape is about to have in the
        // list.
        ref int place = ref CollectionsMarshal.GetValueRefOrAddDefault(shapePlaces, type, out bool known);
        if (!known)
        {
            place = shapes.Count;
            shapes.Add(new() { Type = type });
        }
        return place;
    }

    void Fields(Type type, Dictionary<AuthoredField, object?> fields)
    {
        Shape shape = shapes[PlaceOf(type)];
        // Only fields that were set are written, so the count can differ between two records of
        // the same type.
        body.Int(fields.Count);
        foreach ((AuthoredField field, object? value) in fields)
        {
            body.Int(shape.Fields[field.Name]);
            Value(value, field.Type);
        }
    }

    void Value(object? value, Type? type)
    {
        switch (value)
        {
            // Has to stand before the other references: the last of them takes all without a
            // target and would enter an empty path as an asset.
            case null or Reference { Target: null, AssetPath: "" }: Kind(PackedValue.None); break;
            case bool b: Kind(b ? PackedValue.True : PackedValue.False); break;
            // Whole numbers of all sizes, letters and enums have to arrive as long; a boxed int
            // would end in the exception below.
            case long n: Kind(PackedValue.Whole); body.Signed(n); break;
            case float f: Kind(PackedValue.Float); body.Float(f); break;
            case double d: Kind(PackedValue.Double); body.Double(d); break;
            case string s: Kind(PackedValue.Text); body.Int(texts[s]); break;
            case float[] floats: Kind(PackedValue.Floats); body.Byte((byte)floats.Length); body.Floats(floats); break;
            case Reference { Target: DraftObject o }: Kind(PackedValue.Object); body.Int(places[o]); break;
            // A transform is written by the place of its object, as it has none of its own.
            case Reference { Target: TransformOf t }: Kind(PackedValue.Transform); body.Int(places[t.Object]); break;
            case Reference { Target: { } part }: Kind(PackedValue.Part); body.Int(places[part]); break;
            case Reference asset: Kind(PackedValue.Asset); body.Int(assets[(asset.AssetPath, asset.AssetPart)]); break;
            case ListValue list when FloatStructs.Count(list.ItemType) > 0:
                Kind(PackedValue.FloatList);
                // Items are joined without kinds or counts between them: two items of three floats
                // are written as 6 and then the six numbers. Each item must be a float or a
                // float[].
                float[] all = [.. list.Items.SelectMany(static i => i as float[] ?? [(float)i!])];
                body.Int(all.Length);
                body.Floats(all);
                break;
            case ListValue list:
                Kind(PackedValue.List);
                body.Int(list.Items.Count);
                foreach (object? item in list.Items) Value(item, list.ItemType);
                break;
            case Record record:
                Kind(PackedValue.Record);
                body.Int(PlaceOf(record.Type));
                Fields(record.Type, record.Fields);
                break;
            // The type passed along serves only this message, which is why callers may give null
            // for it.
            default: throw new NotSupportedException($"{value.GetType()} can't be packed as {type}");
        }
    }

    void Kind(PackedValue kind) => body.Byte((byte)kind);
}
