namespace ryxTessolin.Scripts.Level;

/// <summary>What is dragged somewhere and helps nobody there flies back, after a moment in which one sees that.</summary>
public class FliesHome : Component, IColliderPress, IColliderRelease
{
    Vector3 home;
    Tween? flight;

    protected override void OnCreated() => home = Transform.Position;

    public void OnColliderPress() => flight?.Kill();

    public void OnColliderRelease()
    {
        if (Get<TargetController>() is { Alive: true } piece && (piece.isMoveToTarget || piece.onTarget)) return;
        if (Transform.Position != home) flight = Tween.Move(this, home, 0.4f).Delay(0.5f);
    }
}
