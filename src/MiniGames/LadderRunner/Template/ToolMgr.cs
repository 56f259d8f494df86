namespace VelkorEnter;

public class ToolMgr : ToolMgr<ToolMgr, VelkorEnter>
{
    public void Init() { }
    public void Clear() { }

    public Color HtmlToColor(string text) => Color.TryParse("#" + text, out Color color) ? color : default;

    /// <summary>Turns a point about a centre: about the y axis, or in the plane of x and y.</summary>
    public Vector3 GetRotPos(Vector3 point, Vector3 center, float angle, bool yAxis)
    {
        (float sin, float cos) = MathF.SinCos(angle * Angles.ToRadians);
        Vector3 way = point - center;
        return yAxis
            ? new(center.X + way.X * cos - way.Z * sin, center.Y, center.Z + way.X * sin + way.Z * cos)
            : new(center.X + way.X * cos - way.Y * sin, center.Y + way.X * sin + way.Y * cos, center.Z);
    }

    /// <summary>From a to b as seen against n, above 0 and up to 360 degrees.</summary>
    public float SignedAngleBetween(Vector3 a, Vector3 b, Vector3 n)
    {
        Vector3 turn = Vector3.Cross(a, b);
        float angle = MathF.Atan2(turn.Length(), Vector3.Dot(a, b)) * Angles.ToDegrees;
        if (Vector3.Dot(n, turn) < 0) angle = -angle;
        return angle <= 0 ? angle + 360 : angle;
    }
}

public class Util : Util<Util>
{
    /// <summary>Writes a text of the game's table; it is written again when the language changes.</summary>
    public static void SetText(Text? text, string key, params object[] args)
    {
        if (text is not { Alive: true } target) return;
        if (target.Get<LangProxy>() is { Alive: true } proxy) proxy.Keep(key, args);
        target.text = args.Length > 0 ? RefLanguage.GetValueParam(key, args) : RefLanguage.GetValue(key);
    }
}
