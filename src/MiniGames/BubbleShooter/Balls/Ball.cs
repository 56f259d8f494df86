namespace BrylloEnter;

/// <summary>
/// A ball: waiting in the shooter, flying, hanging on the grid, or falling. This part is what it is; the others tell how it flies and
/// lands, what it matches, and how it leaves.
/// </summary>
public sealed partial class Ball : Component
{
    /// <summary>A ball was shot.</summary>
    public static event Action? OnThrew;
    /// <summary>A ball of this colour was destroyed.</summary>
    public static event Action<ItemColor>? OnBallDestroyed;

    [Runtime] public ItemKind ItemKind = new();
    [Runtime] public Square? square;
    /// <summary>A ball of the shooter that wasn't shot yet.</summary>
    [Runtime] public bool newBall;
    [Runtime] public bool NotSorting;
    /// <summary>Matches any colour.</summary>
    [Runtime] public bool colorBoost;
    [Runtime] public int score = 10, scoreCombo = 1;
    /// <summary>What it turns into with a boost, by <see cref="BoostType"/> less one.</summary>
    public List<Sprite> boosts = [];
    /// <summary>A small burst in the ball's colour, and the ring that spreads from it.</summary>
    public SceneObject? explosion;
    public SpriteRenderer? picture;

    Powerups powerUp;
    bool executed; // the power-up
    SceneObject? decoration;

    public ItemColor Color => ItemKind.color;

    /// <summary>A cub that waits to be freed.</summary>
    public bool isTarget => ItemKind.itemType == ItemTypes.Cub && LevelData.IsTargetCubs();

    public Powerups PowerUp
    {
        get => powerUp;
        set
        {
            powerUp = value;
            if (value != Powerups.NONE && LevelEditorBase.Instance!.PowerupPicture(value) is { Alive: true } look) picture!.Sprite = look;
        }
    }

    /// <summary>Leaves the ball as it is: neither items nor lamps hand over their powers so far.</summary>
    public void SetPower(Powerups power) { }

    public void SetItem(ItemKind item)
    {
        ItemKind = item;
        picture!.Sprite = item.sprite;
        DestroyNow(decoration);
        decoration = Copy(item.decoration, Transform);
        picture.Enabled = decoration == null || item.decorationMode != DecorationMode.Replace;
        if (decoration == null) return;
        foreach (SpriteRenderer part in decoration.GetAllInChildren<SpriteRenderer>())
            part.SortingOrder = picture.SortingOrder + (item.decorationMode == DecorationMode.Behind ? -1 : 1);
    }

    /// <summary>Lays it on a square of the grid, which carries it from now on.</summary>
    public void Hang(Square on)
    {
        on.Busy = this;
        Get<bouncer>()!.offset = on.offset;
        SceneObject.Layer = GridLayer;
        (newBall, setTarget) = (false, false);
        Transform.SetParent(creatorBall.Instance!.Meshes);
        Transform.Position = on.Transform.Position;
        if (!NotSorting) picture!.SortingOrder = SceneObject.Tag == "centerball" ? 100 : 10;
        creatorBall.Instance.Add(this);
    }

    /// <summary>Frees its square.</summary>
    void LeaveSquare()
    {
        if (square is { Alive: true } left && left.Busy == this) left.Busy = null;
        square = null;
        if (creatorBall.Instance is { Alive: true } grid) grid.Remove(this);
    }

    protected override void OnDestroyed() => LeaveSquare();

    public void SetBoost(BoostType type)
    {
        SceneObject.Tag = "Ball";
        if (type != BoostType.ColorBallBoost) return;
        colorBoost = true;
        picture!.Sprite = boosts[(int)type - 1];
        BrylloEnter.Instance.LoadRes("casualgame/bryllo/prefabs/rainbow.prefab", asset =>
        {
            if (Alive && asset is SceneObject effect) Copy(effect, Transform)!.Transform.LocalPosition = new(0, 0, -10);
        });
    }
}
