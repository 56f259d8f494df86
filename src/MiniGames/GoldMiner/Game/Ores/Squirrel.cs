namespace Olmeth;

/// <summary>
/// Runs across the field in one of eight lanes: even ones lead to the right, odd ones to the left. Whoever gets across comes back later.
/// </summary>
public class Squirrel(OreData data, int lane) : OreCtrl(data)
{
    const int Lanes = 8, LaneHeight = 200;

    public static bool[] Locations = new bool[Lanes];
    /// <summary>Where even lanes begin, and the height of the first two.</summary>
    public static Vector2 InitPos = new(-800, 250);

    public int Location = lane;
    public bool IsMoving;
    Tween? tween;

    public bool IsLeft { get => Location % 2 == 0; set => Locations[Location] = value; }

    public void Init()
    {
        float x = IsLeft ? InitPos.X : -InitPos.X;
        view!.rectTransform.AnchoredPosition = new(x, InitPos.Y + LaneHeight - LaneHeight * (Location / 2));
        view.Transform.LocalScale = new(IsLeft ? -1 : 1, 1, 1);
        if (view.Transform.Find("diamond") is { Alive: true } diamond) diamond.SceneObject.Active = data.Type == OreType.RichSquirrel;
        MoveToTarget();
    }

    public void MoveToTarget()
    {
        if (IsMoving) return;
        IsMoving = true;
        LayoutRect place = view!.rectTransform;
        tween = Tween.MoveAnchored(place, new(IsLeft ? -InitPos.X : InitPos.X, place.AnchoredPosition.Y), RandomSource.Shared.Range(5, 10))
            .Eased(Ease.Linear).OnDone(Leave);
    }

    void Leave()
    {
        KillAnimation();
        LevelGManager level = GameManager.Instance!.levelManager;
        level.SquirrelQueue.Enqueue(data.Type);
        level.CheckQueue();
        level.oreList?.Remove(this);
        base.ClearSelf();
    }

    /// <summary>It stays where it is.</summary>
    public void KillAnimation()
    {
        IsMoving = false;
        tween?.Kill();
        tween = null;
    }

    public override void ClearSelf()
    {
        base.ClearSelf();
        KillAnimation();
    }
}
