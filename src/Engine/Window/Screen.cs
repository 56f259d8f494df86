namespace Engine;

/// <summary>How the phone is held. Scripts know the numbers.</summary>
public enum ScreenOrientation { Portrait = 1, PortraitUpsideDown, LandscapeLeft, LandscapeRight }

/// <summary>The picture that the player sees, as the game asks about it. Sizes are in pixels.</summary>
public static class Screen
{
    static ScreenOrientation asked = ScreenOrientation.Portrait;

    public static Vector2 Size => World.Current.Drawing.ScreenSize;
    public static int Width => (int)Size.X;
    public static int Height => (int)Size.Y;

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
            float cut = Device.Profile.CutOutHidden ? 0 : CutOut;
            return Orientation switch
            {
                ScreenOrientation.LandscapeLeft => new(cut, 0, Width - cut, Height),
                ScreenOrientation.LandscapeRight => new(0, 0, Width - cut, Height),
                ScreenOrientation.PortraitUpsideDown => new(0, cut, Width, Height - cut),
                _ => new(0, 0, Width, Height - cut),
            };
        }
    }

    /// <summary>How deep the cut-out reaches into the screen, or would if it weren't hidden.</summary>
    public static float CutOut => MathF.Round(Math.Max(Width, Height) * Device.Profile.CutOut);

    /// <summary>What the phone's keyboard covers from below while a text is being written.</summary>
    public static int KeyboardHeight => TextEntry.IsOpen ? (int)(Height * Device.Profile.KeyboardHeight) : 0;

    /// <summary>Whether the screen stays bright while nobody touches anything, as long as the window is there to be seen.</summary>
    public static bool NeverSleeps { get; set; }

    /// <summary>Whether the game wants the long side to lie.</summary>
    internal static bool Wide => IsWide(asked);

    /// <summary>A new window begins with the orientation that it was given.</summary>
    internal static void Start(bool wide) =>
        (asked, TurnRequested) = (wide ? ScreenOrientation.LandscapeLeft : ScreenOrientation.Portrait, false);

    /// <summary>The window has yet to swap its sides.</summary>
    internal static bool TurnRequested { get; set; }

    static bool IsWide(ScreenOrientation orientation) => orientation >= ScreenOrientation.LandscapeLeft;
}
