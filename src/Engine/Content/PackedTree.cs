using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How a value of an authored field is stored.</summary>
enum PackedValue : byte { None, False, True, Whole, Float, Double, Text, Floats, List, FloatList, Record, Object, Part, Asset, Transform }

[Flags]
enum PackedObject : byte { Active = 1, Layout = 2, Tagged = 4, Layered = 8, Moved = 16, Turned = 32, Scaled = 64 }

/// <summary>
/// Objects, components and data assets as the content builder packs them from markup. The layout, in order:
/// texts; assets that are referred to (path, part); shapes (type, assembly, names of the fields used);
/// objects in tree order; parts, which are the components of these objects and the data assets; the list of what the file gives;
/// the field values of each part. Making one goes the same way: all objects and parts first, then their fields,
/// so that references may lead anywhere, also to another file that refers back to this one.
/// </summary>
sealed class PackedTree
{
    sealed record Shape(TypeModel Model, AuthoredField?[] Fields);

    static readonly ConcurrentDictionary<(string Type, string Assembly), TypeModel> models = new();

    readonly ReadOnlyMemory<byte> data;
    readonly string path;
    readonly string[] texts;
    readonly Shape[] shapes;
    readonly int start;

    /// <summary>The assets referred to: content path, and the name of a part or "".</summary>
    public readonly (string Path, string Part)[] Assets;

    /// <summary>Reads the tables; on any thread.</summary>
    public PackedTree(ReadOnlyMemory<byte> data, string path)
    {
        (this.data, this.path) = (data, path);
        PackedReader r = new(data.Span);
        texts = Texts(ref r);
        Assets = new (string, string)[r.Count(2)];
        for (int i = 0; i < Assets.Length; i++) Assets[i] = (Text(ref r), Text(ref r));
        shapes = new Shape[r.Count(3)];
        for (int i = 0; i < shapes.Length; i++) shapes[i] = ReadShape(ref r);
        start = r.Position;
    }

    static string[] Texts(ref PackedReader r)
    {
        string[] texts = new string[r.Count()];
        for (int i = 0; i < texts.Length; i++) texts[i] = r.Text();
        return texts;
    }

    /// <summary>What the data are made of, as <see cref="Type.GetType(string)"/> takes it. This program needn't have these types.</summary>
    public static string[] TypesOf(ReadOnlySpan<byte> data)
    {
        PackedReader r = new(data);
        string[] texts = Texts(ref r);
        for (int i = 2 * r.Count(2); i > 0; i--) r.Int(); // assets
        string[] types = new string[r.Count(3)];
        for (int i = 0; i < types.Length; i++)
        {
            types[i] = $"{texts[r.Int()]}, {texts[r.Int()]}";
            for (int fields = r.Count(); fields > 0; fields--) r.Int();
        }
        return types;
    }

    string Text(ref PackedReader r) => texts[r.Index(texts.Length)];

    Shape ReadShape(ref PackedReader r)
    {
        TypeModel model = models.GetOrAdd((Text(ref r), Text(ref r)), Find);
        AuthoredField?[] fields = new AuthoredField?[r.Count()];
        for (int i = 0; i < fields.Length; i++)
        {
            string name = Text(ref r);
            foreach (AuthoredField f in model.Fields)
                if (f.Name == name) fields[i] = f;
            if (fields[i] is null)
                Log.Warning($"{path}: {model.Type.Name} has no field '{name}' in this program; its values are passed over");
        }
        return new(model, fields);
    }

    static TypeModel Find((string Type, string Assembly) name)
    {
        Type type = Type.GetType($"{name.Type}, {name.Assembly}")
            ?? throw new InvalidDataException($"this program has no type {name.Type}");
        // Packed content may come from outside: nothing else may be made through it.
        if (!TypeModel.CanAuthor(type)) throw new InvalidDataException($"{name.Type} is no component, data asset or authored record");
        return TypeModel.Of(type);
    }

    /// <summary>
    /// Makes everything and gives the main asset with the named ones inside it, or the root objects of a scene. Main thread.
    /// </summary>
    /// <param name="find">Gives an asset by its place in <see cref="Assets"/> and the type wanted.</param>
    /// <param name="made">Gets the result when everything exists, before any field is filled.</param>
    public EngineObject[] Make(Func<int, Type?, EngineObject?> find, Action<EngineObject[]> made)
    {
        PackedReader r = new(data.Span);
        r.Bytes(start);
        return new Making(this, find).Run(ref r, made);
    }

    /// <summary>Reads data that hold a lone record and refer to no assets, such as the settings of a picture. Any thread.</summary>
    public T MakeRecord<T>() where T : class
    {
        PackedReader r = new(data.Span);
        r.Bytes(start);
        return new Making(this, static (_, _) => null).Value(ref r, typeof(T)) as T
            ?? throw PackedReader.Damaged($"no {typeof(T).Name} in them");
    }

    sealed class Making(PackedTree tree, Func<int, Type?, EngineObject?> find)
    {
        const int DeepestNesting = 500; // of objects and of values

        SceneObject[] objects = [];
        EngineObject[] parts = [];
        int made, depth;

        public EngineObject[] Run(ref PackedReader r, Action<EngineObject[]> publish)
        {
            objects = new SceneObject[r.Count(4)];
            while (made < objects.Length) ReadObject(ref r, null);

            parts = new EngineObject[r.Count(3)];
            Shape[] shapes = new Shape[parts.Length];
            for (int i = 0; i < parts.Length; i++) parts[i] = ReadPart(ref r, shapes[i] = tree.shapes[r.Index(tree.shapes.Length)]);

            if (Value(ref r, typeof(EngineObject[])) is not EngineObject[] { Length: > 0 } main)
                throw PackedReader.Damaged("they hold nothing");
            publish(main);
            for (int i = 0; i < parts.Length; i++) Fill(ref r, parts[i], shapes[i]);
            foreach (EngineObject part in parts)
                if (part is DataAsset asset) Nesting.Guard(asset, asset, static a => a.OnEnabled());
            return main;
        }

        void ReadObject(ref PackedReader r, Transform? parent)
        {
            if (made == objects.Length || ++depth > DeepestNesting) throw PackedReader.Damaged("the tree of objects has no end");
            PackedObject flags = (PackedObject)r.Byte();
            string name = tree.Text(ref r);
            int components = r.Count(3), children = r.Count(4);
            SceneObject o = SceneObject.CreateTemplate(name, parent, (flags & PackedObject.Layout) != 0, components);
            objects[made++] = o;
            o.Active = (flags & PackedObject.Active) != 0;
            if ((flags & PackedObject.Tagged) != 0) o.Tag = tree.Text(ref r);
            if ((flags & PackedObject.Layered) != 0) o.Layer = r.Byte() & 31;
            Transform t = o.Transform;
            if ((flags & PackedObject.Moved) != 0) t.LocalPosition = r.Vector3();
            if ((flags & PackedObject.Turned) != 0) t.LocalRotation = new(r.Vector3(), r.Float());
            if ((flags & PackedObject.Scaled) != 0) t.LocalScale = r.Vector3();
            if (t is LayoutRect rect)
            {
                (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (r.Vector2(), r.Vector2(), r.Vector2());
                (rect.AnchoredPosition, rect.SizeDelta) = (r.Vector2(), r.Vector2());
            }
            t.ReserveChildren(children);
            for (int i = 0; i < children; i++) ReadObject(ref r, t);
            depth--;
        }

        EngineObject ReadPart(ref PackedReader r, Shape shape)
        {
            int owner = r.Index(objects.Length + 1);
            if (owner == 0)
            {
                if (shape.Model.Create() is not DataAsset asset) throw PackedReader.Damaged($"{shape.Model.Type.Name} is no data asset");
                asset.Name = tree.Text(ref r);
                return asset;
            }
            if (!typeof(Component).IsAssignableFrom(shape.Model.Type))
                throw PackedReader.Damaged($"{shape.Model.Type.Name} is no component");
            Component c = shape.Model.CreateComponent();
            if (r.Byte() == 0) c.SetEnabledFromCopy(false);
            objects[owner - 1].Attach(c);
            return c;
        }

        void Fill(ref PackedReader r, object target, Shape shape)
        {
            int count = r.Count(2);
            for (int i = 0; i < count; i++)
            {
                AuthoredField? field = shape.Fields[r.Index(shape.Fields.Length)];
                object? value = Value(ref r, field?.Type);
                try { field?.Field.SetValue(target, value); }
                catch (ArgumentException)
                {
                    string name = $"{shape.Model.Type.Name}.{field!.Name}";
                    throw new InvalidDataException($"{name} is a {field.Type.Name} in this program and takes no {value?.GetType().Name}");
                }
            }
        }

        /// <summary>Reads a value as the type wants it; without a type it is only passed over.</summary>
        public object? Value(ref PackedReader r, Type? type)
        {
            PackedValue kind = (PackedValue)r.Byte();
            switch (kind)
            {
                case PackedValue.None: return null;
                case PackedValue.False: return false;
                case PackedValue.True: return true;
                case PackedValue.Whole: return Whole(r.Signed(), type);
                case PackedValue.Float: return r.Float();
                case PackedValue.Double: return r.Double();
                case PackedValue.Text: return tree.Text(ref r);
                case PackedValue.Floats: return FloatStructs.Read(ref r, type);
                case PackedValue.Object:
                    SceneObject o = objects[r.Index(objects.Length)];
                    return type is null || type.IsInstanceOfType(o) ? o : o.Transform;
                case PackedValue.Transform: return objects[r.Index(objects.Length)].Transform;
                case PackedValue.Part: return parts[r.Index(parts.Length)];
                case PackedValue.Asset: return find(r.Index(tree.Assets.Length), type);
            }
            if (++depth > DeepestNesting) throw PackedReader.Damaged("a value has no end");
            object? value = kind switch
            {
                PackedValue.List => ReadList(ref r, type),
                PackedValue.FloatList => ReadFloats(ref r, type),
                PackedValue.Record => ReadRecord(ref r),
                _ => throw PackedReader.Damaged($"no value is of kind {kind}"),
            };
            depth--;
            return value;
        }

        object ReadRecord(ref PackedReader r)
        {
            Shape shape = tree.shapes[r.Index(tree.shapes.Length)];
            if (typeof(EngineObject).IsAssignableFrom(shape.Model.Type))
                throw PackedReader.Damaged($"{shape.Model.Type.Name} stands among records");
            object record = shape.Model.Create();
            Fill(ref r, record, shape);
            return record is AssetSource source ? source.MakeAsset() : record;
        }

        object ReadList(ref PackedReader r, Type? type)
        {
            Type? item = ItemOf(type);
            if (item == typeof(int))
            {
                int[] numbers = new int[r.Count(2)]; // a mesh has many
                foreach (ref int n in numbers.AsSpan())
                    n = r.Byte() == (byte)PackedValue.Whole
                        ? (int)r.Signed()
                        : throw PackedReader.Damaged("no whole number in a list of them");
                return Listed(numbers, type);
            }
            Array items = Array.CreateInstance(item ?? typeof(object), r.Count());
            for (int i = 0; i < items.Length; i++)
            {
                object? value = Value(ref r, item);
                try { items.SetValue(value, i); }
                catch (Exception e) when (e is InvalidCastException or ArgumentException)
                {
                    throw new InvalidDataException($"a list of {item!.Name} takes no {value?.GetType().Name}");
                }
            }
            return Listed(items, type);
        }

        static object ReadFloats(ref PackedReader r, Type? type)
        {
            int count = r.Count(4);
            Type item = ItemOf(type) ?? typeof(float);
            int each = FloatStructs.Count(item);
            if (each == 0 || count % each != 0) throw new InvalidDataException($"{count} numbers make no list of {item.Name}");
            Array items = Array.CreateInstance(item, count / each);
            r.Bytes(count * 4).CopyTo(MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(items), count * 4));
            return Listed(items, type);
        }

        static Type? ItemOf(Type? list) => list is null ? null : list.IsArray ? list.GetElementType()
            : list.IsGenericType ? list.GetGenericArguments()[0] : throw new InvalidDataException($"{list.Name} takes no list");

        static object Listed(Array items, Type? type) => type is null || type.IsArray ? items : Activator.CreateInstance(type, items)!;

        static object Whole(long value, Type? type)
        {
            if (type is null) return value;
            if (type.IsEnum) return Enum.ToObject(type, value);
            return Type.GetTypeCode(type) switch
            {
                TypeCode.Int32 => (object)(int)value, // as an object: a common type of all these would be double
                TypeCode.Single => (float)value,
                TypeCode.Double => (double)value,
                TypeCode.Byte => (byte)value,
                TypeCode.SByte => (sbyte)value,
                TypeCode.Int16 => (short)value,
                TypeCode.UInt16 => (ushort)value,
                TypeCode.Char => (char)value,
                TypeCode.UInt32 => (uint)value,
                TypeCode.UInt64 => (ulong)value,
                _ => value,
            };
        }
    }
}
