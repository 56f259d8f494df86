using System.Text;
using Newtonsoft.Json.Linq;

namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>Texts to values and back, plane geometry, grids, and the cipher that the game's servers speak.</summary>
public static class ParseUtil
{
    static readonly byte[] m_aesKeyBytes = Encoding.UTF8.GetBytes(Settings.Key), m_aesIVBytes = Encoding.UTF8.GetBytes(Settings.Vector);

    // ---- texts ----

    static float[] Numbers(string text, char separator, int count) => [.. text.Split(separator).Take(count).Select(float.Parse)];

    /// <summary>Red, green, blue, alpha.</summary>
    public static Color StringToColor(string text, char separator) =>
        Numbers(text, separator, 4) is var n ? new(n[0], n[1], n[2], n[3]) : default;

    public static Vector3 StringToVector3(string text, char separator) => new(Numbers(text, separator, 3));
    public static Vector2 StringToVector2(string text, char separator) => new(Numbers(text, separator, 2));
    public static T StringToEnum<T>(string text) where T : struct, Enum => Enum.Parse<T>(text);

    /// <summary>Whether the selection has the bit whose number the value is.</summary>
    public static bool IsSelectEnum<T>(T cur, T select) where T : struct, Enum =>
        (Convert.ToInt32(select) & 1 << Convert.ToInt32(cur)) != 0;

    /// <summary>A bool, whole number, float, text or object; the type's empty value if there is none.</summary>
    public static T? GetJsonValue<T>(JObject data, string key)
    {
        if (data[key] is not { } member) return default;
        string text = member.ToString();
        object? value = default(T) switch
        {
            bool => bool.Parse(text),
            int => int.Parse(text),
            long => long.Parse(text),
            float => float.Parse(text),
            _ => typeof(T) == typeof(string) ? text : typeof(T) == typeof(JObject) ? member as JObject : null,
        };
        return value is null ? default : (T)value;
    }

    public static string FormatHMSTime(string format, int sec) => string.Format(format, sec / 3600, sec % 3600 / 60, sec % 60);
    public static string FormatHMTime(string format, int sec) => string.Format(format, sec / 3600, sec % 3600 / 60);
    public static string FormatMSTime(string format, int sec) => string.Format(format, sec / 60, sec % 60);
    public static int GetTimestap() => (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static string AddSep(string source, string separator) => string.Join(separator, source.AsEnumerable());
    public static int GetUnicodeCount(string source) => source.Length;

    // ---- space ----

    public static Vector3 FormatFloat(Vector3 vector, int decimals) =>
        new(MathF.Round(vector.X, decimals), MathF.Round(vector.Y, decimals), MathF.Round(vector.Z, decimals));

    /// <summary>In pixels.</summary>
    public static Vector2 World2ViewPoint(Camera camera, Vector3 point) => camera.WorldToScreen(point).AsVector2();

    public static Vector3 GetPosByMatrix(Matrix4x4 m) => m.Translation;
    public static Quaternion GetQuaByMatrix(Matrix4x4 m) => Angles.Looking(Axis(m, 2), Axis(m, 1));
    public static Vector3 GetScaleByMatrix(Matrix4x4 m) => new(m.X.Length(), m.Y.Length(), m.Z.Length());
    static Vector3 Axis(Matrix4x4 m, int axis) => m[axis].AsVector3();

    // ---- the plane ----

    static float Cross(Vector2 u, Vector2 v) => u.X * v.Y - u.Y * v.X;

    /// <summary>Whether the point is beside the line, between its ends, and not further away than that.</summary>
    public static bool CheckPointIsInLine(Vector2 point, Vector2 p1, Vector2 p2, float range)
    {
        Vector2 way = p2 - p1;
        float along = Vector2.Dot(point - p1, way), length = way.LengthSquared();
        return along > 0 && along < length && Vector2.DistanceSquared(point, p1 + way * (along / length)) <= range * range;
    }

    /// <summary>Where two lines cross; ends that touch don't.</summary>
    public static bool IntersectionPoint(Vector2 a, Vector2 b, Vector2 c, Vector2 d, ref Vector2 point)
    {
        float abc = Cross(a - c, b - c), abd = Cross(a - d, b - d);
        if (abc * abd >= 0) return false;
        float cda = Cross(c - a, d - a), cdb = cda + abc - abd;
        if (cda * cdb >= 0) return false;
        point = a + cda / (abd - abc) * (b - a);
        return true;
    }

    public static bool IsInPolygon(Vector2 point, List<Vector2> points)
    {
        bool inside = false;
        for (int i = 0, j = points.Count - 1; i < points.Count; j = i++)
        {
            Vector2 a = points[i], b = points[j];
            float side = (point.X - a.X) * (b.Y - a.Y) - (point.Y - a.Y) * (b.X - a.X);
            if (b.Y > point.Y ? a.Y <= point.Y && side < 0 : point.Y < a.Y && side > 0) inside = !inside;
        }
        return inside;
    }

    /// <summary>Its edges are in it.</summary>
    public static bool IsInRect(Vector2 point, Rect rect) =>
        point.X >= rect.MinX && point.X <= rect.MaxX && point.Y >= rect.MinY && point.Y <= rect.MaxY;

    // ---- grids, by row and column ----

    static int[,] Fill(int rows, int columns, Func<int, int, int> cell)
    {
        int[,] grid = new int[rows, columns];
        for (int i = 0; i < rows; i++)
            for (int j = 0; j < columns; j++) grid[i, j] = cell(i, j);
        return grid;
    }

    public static int[,] RotateArray(int[,] grid, bool isClockwise)
    {
        int rows = grid.GetLength(0), columns = grid.GetLength(1);
        return Fill(columns, rows, (i, j) => isClockwise ? grid[rows - 1 - j, i] : grid[j, columns - 1 - i]);
    }

    /// <summary>Left to right, or top to bottom.</summary>
    public static int[,] FlipArray(int[,] grid, bool isHorizontal)
    {
        int rows = grid.GetLength(0), columns = grid.GetLength(1);
        return Fill(rows, columns, (i, j) => isHorizontal ? grid[i, columns - 1 - j] : grid[rows - 1 - i, j]);
    }

    // ---- what servers read ----

    /// <summary>The cipher's text is Base64.</summary>
    public static byte[] AESEncrypt(byte[] bytes) =>
        bytes.Length == 0 ? bytes : Encoding.UTF8.GetBytes(Convert.ToBase64String(Cipher.Encrypt(bytes, m_aesKeyBytes, m_aesIVBytes)));

    public static byte[] AESDecipher(byte[] bytes) =>
        bytes.Length == 0 ? bytes : Cipher.Decrypt(Convert.FromBase64String(Encoding.UTF8.GetString(bytes)), m_aesKeyBytes, m_aesIVBytes);
}
