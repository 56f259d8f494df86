/*
 * Gathers helpers for pictures, colours and transforms. Util's SetSprite methods get their picture
 * through ToolMgr.Picture, which passes on the text for a missing sprite.
 */
namespace TraxenEnter;

public class ToolMgr : ToolMgr<ToolMgr, TraxenEnter>
{
    internal static Sprite? Picture(string name, string atlas) => Picture(name, atlas, "Sprite is null ");

    /// <summary>"FF8000"; alpha is left out.</summary>
    public string ColorToHex(Color color)
    {
        uint bytes = color.ToBytes(); // red lowest
        // Takes the three lowest bytes in turn: red 255, green 128 and blue 0 give FF, 80 and 00.
        // The shift binds tighter than the &.
        return $"{bytes & 0xFF:X2}{bytes >> 8 & 0xFF:X2}{bytes >> 16 & 0xFF:X2}";
    }

    public Color HexToColor(string hex)
    {
        if (Color.TryParse(hex, out Color color)) return color;
        Log.Error($"Hex {hex} To Color Failed!");
        // Text that can't be read gives the default colour after the log entry, not an exception.
        return default;
    }
}

public class Util : Util<Util>
{
    /// <summary>
    /// The whole position is read, changed in Z only and assigned back, so X and Y stay.
    /// </summary>
    public static void SetPosZ(Transform target, float z) => target.LocalPosition = target.LocalPosition with { Z = z };
    public static void SetRotX(SceneObject target, float angle) =>
        target.Transform.LocalAngles = target.Transform.LocalAngles with { X = angle };
    public static void SetRotY(SceneObject target, float angle) =>
        target.Transform.LocalAngles = target.Transform.LocalAngles with { Y = angle };

    public static void SetSprite(Image? image, string spriteName, string atlasName, bool setNative = false)
    {
        if (image is not { Alive: true } target) return;
        target.Sprite = ToolMgr.Picture(spriteName, atlasName);
        // Comes after the sprite is set, so that the size is taken from the new picture.
        if (setNative) target.SetNativeSize();
    }

    public static void SetSprite(SpriteRenderer? renderer, string spriteName, string atlasName)
    {
        if (renderer is { Alive: true } target) target.Sprite = ToolMgr.Picture(spriteName, atlasName);
    }
}
