namespace BrylloEnter;

/// <summary>The catalogue, and what all levels have in common.</summary>
public sealed class LevelEditorBase : Component
{
    public static LevelEditorBase? Instance { get; private set; }

    public List<ItemKind> items = [];
    public bool showPopupScores = true;
    public int CapOfLife = 5, CostIfRefill = 12;
    /// <summary>What it costs in gems to go on after a loss, and how many moves that gives.</summary>
    public int FailedCost = 12, ExtraFailedMoves = 5;

    /// <summary>What a cub looks like once it is out of its bubble.</summary>
    public SceneObject? freeCub;
    /// <summary>By <see cref="Powerups"/> less one.</summary>
    public List<Sprite> powerups = [];

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public Sprite? PowerupPicture(Powerups power) => (int)power <= powerups.Count ? powerups[(int)power - 1] : null;

    /// <summary>None where the catalogue has no such entry.</summary>
    public ItemKind? Item(int number) => number >= 0 && number < items.Count ? items[number] : null;

    public ItemKind? Simple(ItemColor color) => items.Find(i => i.color == color && i.itemType == ItemTypes.Simple);
}
