namespace BrylloEnter;

public enum ItemColor { BLUE = 1, GREEN, RED, VIOLET, YELLOW, ORANGE, random, Unbreakable }
public enum ItemTypes { Simple, Rotation, Cub, Extra, Breakable }
public enum Powerups { NONE, FIRE, GROW, WATER, TRIPLE }
/// <summary>How a decoration stands to its ball's own picture.</summary>
public enum DecorationMode { Replace, Apply, Behind }

/// <summary>One kind of thing that can lie in a level; level texts name it by its place in the catalogue.</summary>
[Authored]
public sealed class ItemKind
{
    const int FirstFollower = 4;

    public Sprite? sprite;
    public ItemColor color;
    /// <summary>Of its sparks and scores.</summary>
    public Color tint = Color.White;
    public ItemTypes itemType;
    public Powerups powerUp;
    public SceneObject? decoration;
    public DecorationMode decorationMode;
    public SceneObject? onDestroyEffect;
    /// <summary>What a broken one leaves behind, counted from the fifth entry of the catalogue; 0 for nothing.</summary>
    public int appearBallAfterDestroyNum;

    public ItemKind() { }
    public ItemKind(Sprite? sprite, ItemColor color, ItemTypes type) => (this.sprite, this.color, itemType) = (sprite, color, type);

    public ItemKind? GetNextBallAfterDestroy() => LevelEditorBase.Instance!.Item(appearBallAfterDestroyNum + FirstFollower);

    /// <summary>It has a colour that others can match.</summary>
    public bool Matches => itemType is ItemTypes.Simple or ItemTypes.Cub && color != ItemColor.Unbreakable;
}
