using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The value types that consist of floats and nothing else: content writes them as numbers in a row.</summary>
static class FloatStructs
{
    /// <summary>How many floats make one; 0 for all other types.</summary>
    public static int Count(Type type) =>
        type == typeof(float) ? 1
        : type == typeof(Vector2) || type == typeof(FloatRange) ? 2
        : type == typeof(Vector3) ? 3
        : type == typeof(Vector4) || type == typeof(Quaternion) || type == typeof(Color) || type == typeof(Rect) || type == typeof(Plane)
        ? 4
        : type == typeof(Bounds) ? 6
        : type == typeof(Matrix4x4) ? 16 : 0;

    /// <summary>The number of floats, then the floats; without a type they are passed over.</summary>
    public static object Read(ref PackedReader r, Type? type)
    {
        int count = r.Byte();
        ReadOnlySpan<byte> bytes = r.Bytes(count * 4);
        if (type is null) return count;
        if (count != Count(type)) throw new InvalidDataException($"{count} numbers make no {type.Name}");
        return type == typeof(Vector2) ? MemoryMarshal.Read<Vector2>(bytes)
            : type == typeof(FloatRange) ? MemoryMarshal.Read<FloatRange>(bytes)
            : type == typeof(Vector3) ? MemoryMarshal.Read<Vector3>(bytes)
            : type == typeof(Vector4) ? MemoryMarshal.Read<Vector4>(bytes)
            : type == typeof(Quaternion) ? MemoryMarshal.Read<Quaternion>(bytes)
            : type == typeof(Color) ? MemoryMarshal.Read<Color>(bytes)
            : type == typeof(Rect) ? MemoryMarshal.Read<Rect>(bytes)
            : type == typeof(Plane) ? MemoryMarshal.Read<Plane>(bytes)
            : type == typeof(Bounds) ? MemoryMarshal.Read<Bounds>(bytes)
            : type == typeof(Matrix4x4) ? MemoryMarshal.Read<Matrix4x4>(bytes) : MemoryMarshal.Read<float>(bytes);
    }
}
