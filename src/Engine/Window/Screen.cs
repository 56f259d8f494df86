namespace Engine;

/// <summary>The picture that the player sees, in pixels. Without a window it has the size that a test or tool gives it.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1080;
    public static int Height { get; private set; } = 1920;
    public static Vector2 Size => new(Width, Height);

    /// <summary>Grows each time the size changes, so that layouts notice.</summary>
    public static int Version { get; private set; }

    public static void SetSize(int width, int height)
    {
        if (width == Width && height == Height) return;
        (Width, Height) = (width, height);
        Version++;
    }
}
