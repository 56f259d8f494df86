namespace Engine;

/// <summary>How the phone is held. Scripts know the numbers.</summary>
public enum ScreenOrientation { Portrait = 1, PortraitUpsideDown, LandscapeLeft, LandscapeRight }

/// <summary>The picture that the player sees, in pixels. Without a window it has the size that a test or tool gives it.</summary>
public static class Screen
{
    static ScreenOrientation asked = ScreenOrientation.Portrait;

    public static int Width { get; private set; } = 1080;
    public static int Height { get; private set; } = 1920;
    public static Vector2 Size => new(Width, Height);

    /// <summary>Grows each time the size changes, so that layouts notice.</summary>
    public static int Version { get; private set; }

    /// <summary>Follows the picture's shape. A game that sets another one gets a window of that shape.</summary>
    public static ScreenOrientation Orientation
    {
        get => IsWide(asked) == Width > Height ? asked : Width > Height ? ScreenOrientation.LandscapeLeft : ScreenOrientation.Portrait;
        set
        {
            asked = value;
            if (IsWide(value) != Width > Height) TurnRequested = true;
        }
    }

    /// <summary>Pixels per inch, as on a phone whose screen is as large as the profile says.</summary>
    public static float Dpi => Size.Length() / Device.Profile.Inches;

    /// <summary>The part that no cut-out touches, from the bottom left.</summary>
    public static Rect SafeArea
    {
        get
        {
            float cut = MathF.Round(Math.Max(Width, Height) * Device.Profile.CutOut);
            return Orientation switch
            {
                ScreenOrientation.LandscapeLeft => new(cut, 0, Width - cut, Height),
                ScreenOrientation.LandscapeRight => new(0, 0, Width - cut, Height),
                ScreenOrientation.PortraitUpsideDown => new(0, cut, Width, Height - cut),
                _ => new(0, 0, Width, Height - cut),
            };
        }
    }

    /// <summary>The window has yet to swap its sides.</summary>
    internal static bool TurnRequested { get; set; }

    public static void SetSize(int width, int height)
    {
        if (width == Width && height == Height) return;
        (Width, Height) = (width, height);
        Version++;
    }

    static bool IsWide(ScreenOrientation orientation) => orientation >= ScreenOrientation.LandscapeLeft;
}
