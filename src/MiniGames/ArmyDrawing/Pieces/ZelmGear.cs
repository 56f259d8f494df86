namespace Kestrin;

/// <summary>A wheel that goes up and down in its slot.</summary>
public class ZelmGear : Component
{
    public Vector2 Pos, Size;
    public SceneObject? Gear;
    public SpriteRenderer? Bg;

    protected override void OnStart() => Refresh();

    /// <summary>Whether the middle of the wheel comes nearer than that to a place, now or later.</summary>
    internal bool ComesNear(Vector2 place, float distance)
    {
        Vector2 half = new(0, Size.Y / 2);
        return Vector2.Distance(place, Vector2.Clamp(place, Pos - half, Pos + half)) < distance;
    }

    public void Refresh()
    {
        Transform.Position = new(Pos, 0);
        Bg!.Size = new(Bg.Size.X, Size.Y);
        if (Gear!.Get<PingPangMoveEffect>() is not { Alive: true } effect) return;
        if (Size.Y == 0) effect.speed = 0;
        effect.minVector = new(0, -Size.Y / 2);
        effect.maxVector = new(0, Size.Y / 2);
    }
}
