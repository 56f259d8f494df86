using SkiaSharp;

namespace ContentBuilder;

public enum Hat { None, Helmet, Horns, Cap, Crown, Hood, Band, TopHat, Ears }
public enum Hair { None, Short, Long, Tail, Crest }
public enum Held { None, Sword, Club, Spear, Axe }
public enum Mood { Calm, Happy, Fierce }

/// <summary>What a doll looks like. What has no colour of its own takes the material's, so that a crowd can change sides.</summary>
public sealed record DollLook
{
    public SKColor? Skin { get; init; } = Palette.Skin;
    public SKColor? Cloth { get; init; }
    public SKColor? Sleeves { get; init; }
    public SKColor? Trousers { get; init; }
    public SKColor Boots { get; init; } = Palette.Ink;
    public SKColor Belt { get; init; } = Palette.Gold;
    public Mood Mood { get; init; }
    public Hat Hat { get; init; }
    public SKColor? HatColor { get; init; } = Palette.Steel;
    public Hair Hair { get; init; }
    public SKColor HairColor { get; init; } = Palette.Wood;

    /// <summary>In the hair's colour.</summary>
    public bool Beard { get; init; }
    public SKColor? Cape { get; init; }
    public SKColor? Scarf { get; init; }

    /// <summary>In the right hand.</summary>
    public Held Held { get; init; }
    public bool Shield { get; init; }

    /// <summary>Arms and trunk are bare down to the belt.</summary>
    public bool Bare { get; init; }

    /// <summary>Around the head; arms and legs have two less. 8 for crowds, 16 for who stands before the camera.</summary>
    public int Sides { get; init; } = 8;
}
