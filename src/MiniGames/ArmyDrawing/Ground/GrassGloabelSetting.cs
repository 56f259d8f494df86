namespace Kestrin;

/// <summary>Lengths are units of the level, which are pixels of a ground's mask.</summary>
public static class GrassGloabelSetting
{
    /// <summary>The layer of what soldiers and enemies can't see through.</summary>
    public const string OBSTACLE_LAYER = "Water";
    public const int DIG_RADIUS = 80;
    /// <summary>Corners of a dug circle, for each 1.2th part of <see cref="DIG_RADIUS"/>.</summary>
    public const int DIG_SEGMENTS = 36;
    public const int DIGGRASS_RADIUS = 80;
    public const int BRUSH_SCALE = 160;
    public const int GRASS_SCALE = 100;
    /// <summary>From this speed on, along either axis, somebody runs.</summary>
    public const int CHARACTER_RUN_JUDGE = 15;
    public const int SCREEN_WIDTH = 1920, SCREEN_HIGHT = 1080;
}
