using System.Collections.Concurrent;

namespace Engine;

/// <summary>A matrix among other values; changed in place, so that setting one every frame costs no memory.</summary>
sealed class Matrix(Matrix4x4 value)
{
    public Matrix4x4 Value = value;
}

/// <summary>Values for shaders by name: a handful, so they are found by looking through them.</summary>
public class PropertySet : EngineObject
{
    static readonly ConcurrentDictionary<string, int> ids = new();
    static readonly List<string> names = [];

    struct Entry
    {
        public int Id;
        public Vector4 Vector; // numbers in X
        public object? Object; // a texture or a matrix
    }

    Entry[] entries = [];
    int count;

    /// <summary>Rises with every change.</summary>
    internal int Version { get; private protected set; } = 1;

    /// <summary>A number for a property's name, for code that sets it often.</summary>
    public static int IdOf(string name) => ids.GetOrAdd(name, static name =>
    {
        lock (names)
        {
            names.Add(name);
            return names.Count - 1;
        }
    });

    internal static string NameOf(int id)
    {
        lock (names) return names[id];
    }

    public void SetFloat(int id, float value) => Set(id, new(value, 0, 0, 0));
    public void SetVector(int id, Vector4 value) => Set(id, value);
    public void SetColor(int id, Color value) => Set(id, value.ToVector());
    public void SetTexture(int id, Texture? value) => Set(id, default, value);

    public void SetMatrix(int id, in Matrix4x4 value)
    {
        if (Find(id) is >= 0 and var i && entries[i].Object is Matrix m)
        {
            m.Value = value;
            Version++;
        }
        else Set(id, default, new Matrix(value));
    }

    public void SetFloat(string name, float value) => SetFloat(IdOf(name), value);
    public void SetInt(string name, int value) => SetFloat(IdOf(name), value);
    public void SetVector(string name, Vector4 value) => SetVector(IdOf(name), value);
    public void SetColor(string name, Color value) => SetColor(IdOf(name), value);
    public void SetTexture(string name, Texture? value) => SetTexture(IdOf(name), value);
    public void SetMatrix(string name, in Matrix4x4 value) => SetMatrix(IdOf(name), value);

    /// <summary>
    /// How a texture repeats (1, 1 is once) and where it starts; shaders know it as the texture's name with "_ST" behind.
    /// </summary>
    public void SetTiling(string texture, Vector2 scale, Vector2 offset) => SetVector(texture + "_ST", new(scale, offset.X, offset.Y));

    public float GetFloat(string name) => GetVector(name).X;
    public int GetInt(string name) => (int)MathF.Round(GetVector(name).X);
    public Vector4 GetVector(string name) => TryGet(IdOf(name), out Vector4 v, out _) ? v : default;
    public Color GetColor(string name) => Color.FromVector(GetVector(name));
    public Texture? GetTexture(string name) => TryGet(IdOf(name), out _, out object? o) ? o as Texture : null;

    void Set(int id, Vector4 vector, object? o = null)
    {
        int i = Find(id);
        if (i < 0)
        {
            if (count == entries.Length) Array.Resize(ref entries, Math.Max(4, count * 2));
            i = count++;
        }
        else if (entries[i].Vector == vector && ReferenceEquals(entries[i].Object, o)) return;
        entries[i] = new Entry { Id = id, Vector = vector, Object = o };
        Version++;
    }

    int Find(int id)
    {
        for (int i = 0; i < count; i++)
            if (entries[i].Id == id) return i;
        return -1;
    }

    internal bool SameAs(PropertySet other)
    {
        if (count != other.count) return false;
        for (int i = 0; i < count; i++) // sets of equal content were mostly filled in the same order
        {
            ref Entry a = ref entries[i], b = ref other.entries[i];
            if (a.Id != b.Id || a.Vector != b.Vector || !ReferenceEquals(a.Object, b.Object)) return false;
        }
        return true;
    }

    /// <summary>What this set itself says of a property.</summary>
    internal bool TryGetOwn(int id, out Vector4 vector, out object? o)
    {
        int i = Find(id);
        (vector, o) = i < 0 ? default : (entries[i].Vector, entries[i].Object);
        return i >= 0;
    }

    internal virtual bool TryGet(int id, out Vector4 vector, out object? o) => TryGetOwn(id, out vector, out o);

    public void Clear()
    {
        Array.Clear(entries, 0, count);
        count = 0;
        Version++;
    }

    internal void CopyFrom(PropertySet other)
    {
        entries = [.. other.entries];
        foreach (ref Entry e in entries.AsSpan())
            if (e.Object is Matrix m) e.Object = new Matrix(m.Value);
        count = other.count;
        Version++;
    }
}

/// <summary>Values that override a renderer's material for this renderer alone, without a copy of the material.</summary>
public sealed class PropertyBlock : PropertySet;
