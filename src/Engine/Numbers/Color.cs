/*
 * Holds a colour as four floats and converts it to and from vectors, packed bytes and text.
 * Arithmetic works on each channel, alpha included, and does not clamp, so values may leave 0 to 1
 * until ToBytes limits them. TryParse works out hex digits itself and looks up any other text in
 * the table of names. Hex takes red from the highest of its three bytes, while the packed form has
 * red in the lowest.
 */
using System.Globalization;

namespace Engine;

/// <summary>Red, green, blue and alpha from 0 to 1, not multiplied by alpha.</summary>
public struct Color(float r, float g, float b, float a = 1) : IEquatable<Color>
{
    public float R = r, G = g, B = b, A = a;

    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;
    public static Color Red => new(1, 0, 0);
    public static Color Green => new(0, 1, 0);
    public static Color Blue => new(0, 0, 1);
    public static Color Yellow => new(1, 0.92156863f, 0.015686275f);
    public static Color Gray => new(0.5f, 0.5f, 0.5f);

    public readonly Color WithAlpha(float alpha) => new(R, G, B, alpha);
    /// <summary>
    /// Blends alpha like the rest, so halfway from Red to Clear is (0.5, 0, 0, 0.5), a darker red.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) => FromVector(Vector4.Lerp(a.ToVector(), b.ToVector(), Math.Clamp(t, 0, 1)));

    public readonly Vector4 ToVector() => new(R, G, B, A);
    public static Color FromVector(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>One byte each, red in the lowest.</summary>
    public readonly uint ToBytes()
    {
        // The half makes the cast round: 0.5 becomes 128, while 1 becomes 255.5 and is cut to 255,
        // so no channel spills into the next. (1, 0.5, 0, 1) gives 0xff0080ff.
        Vector4 v = Vector4.Clamp(ToVector(), Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)v.X | (uint)v.Y << 8 | (uint)v.Z << 16 | (uint)v.W << 24;
    }

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>The other way round than <see cref="ToBytes"/>.</summary>
    public static Color FromBytes(uint bytes) => FromBytes((byte)bytes, (byte)(bytes >> 8), (byte)(bytes >> 16), (byte)(bytes >> 24));

    /// <summary>
    /// As text, "green" and "yellow" are other colours than the properties Green and Yellow.
    /// </summary>
    static readonly Dictionary<string, Color> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = White, ["black"] = Black, ["red"] = Red, ["green"] = Hex(0x008000), ["blue"] = Blue, ["yellow"] = Hex(0xffff00),
        ["grey"] = Hex(0x808080), ["gray"] = Hex(0x808080), ["cyan"] = Hex(0x00ffff), ["aqua"] = Hex(0x00ffff),
        ["magenta"] = Hex(0xff00ff), ["fuchsia"] = Hex(0xff00ff), ["orange"] = Hex(0xffa500), ["purple"] = Hex(0x800080),
        ["brown"] = Hex(0xa52a2a), ["silver"] = Hex(0xc0c0c0), ["lime"] = Hex(0x00ff00), ["maroon"] = Hex(0x800000),
        ["navy"] = Hex(0x000080), ["olive"] = Hex(0x808000), ["teal"] = Hex(0x008080), ["darkblue"] = Hex(0x0000a0),
        ["lightblue"] = Hex(0xadd8e6),
    };

    static Color Hex(uint rgb) => FromBytes((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>"#rgb", "#rgba", "#rrggbb", "#rrggbbaa", or a name as web pages have it.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        if (!text.StartsWith("#")) return names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);
        color = default;
        text = text[1..];
        // Digits for each channel; 0 refuses any other length. Eight digits just fill the uint.
        int digits = text.Length is 3 or 4 ? 1 : text.Length is 6 or 8 ? 2 : 0;
        if (digits == 0 || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits)) return false;
        // Alpha stays 1 when the text gives none.
        Span<float> parts = [0, 0, 0, 1];
        int count = text.Length / digits, mask = digits == 1 ? 15 : 255;
        // The first channel stands in the highest bits: "#f80" is shifted by 8, 4 and 0, giving
        // 15/15, 8/15 and 0, the same as "#ff8800".
        for (int i = 0; i < count; i++) parts[i] = (bits >> ((count - 1 - i) * digits * 4) & mask) / (float)mask;
        color = new(parts[0], parts[1], parts[2], parts[3]);
        return true;
    }

    /// <summary>
    /// Compares exactly, so a colour that went through bytes may differ: 0.5 comes back as 128/255.
    /// </summary>
    public readonly bool Equals(Color o) => R == o.R && G == o.G && B == o.B && A == o.A;
    public override readonly bool Equals(object? o) => o is Color c && Equals(c);
    public override readonly int GetHashCode() => HashCode.Combine(R, G, B, A);
    public static bool operator ==(Color a, Color b) => a.Equals(b);
    public static bool operator !=(Color a, Color b) => !a.Equals(b);
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color a, float f) => new(a.R * f, a.G * f, a.B * f, a.A * f);
    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);
    public static Color operator -(Color a, Color b) => new(a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A);
    public override readonly string ToString() => $"({R}, {G}, {B}, {A})";
}
