namespace Ostra.Battle;

/// <summary>
/// Carries a field's camera: it leans towards somebody and back. The bars keep their places on the screen, so they fade while it is near.
/// </summary>
public class BattleCloseUp : BattleComponent
{
    /// <summary>How much larger things are seen, and which part of the way to him the camera goes.</summary>
    public float zoom = 1.2f, way = 0.3f;
    public ElementGroup? bars;

    Tween? running;

    /// <param name="seconds">Of real time, like all that the camera does.</param>
    public void Near(BattleActorNode node, float seconds) => Lean(node.Transform.Position * way, zoom, seconds);
    public void Far(float seconds) => Lean(Vector3.Zero, 1, seconds);

    void Lean(Vector3 place, float to, float seconds)
    {
        if (hub == null) return;
        running?.Kill();
        if (Get<Controller.CameraController>() is { Alive: true } camera)
        {
            if (SceneObject.ActiveInHierarchy) camera.MoveTo(place.X, place.Y, seconds, null);
            else camera.SetPosition(place.X, place.Y, 0);
        }
        if (seconds > 0) running = Tween.Number(hub.Zoom, to, seconds, Show).For(this).RealTime();
        else Show(to);
    }

    void Show(float now)
    {
        hub!.Zoom = now;
        if (bars != null) bars.Alpha = zoom > 1 ? 1 - (now - 1) / (zoom - 1) : 1;
    }

    // However a battle ends, the next one is seen as a whole.
    public override void Reset() => Far(0);
    public override void Clear() => Far(0);
    public override void NotifyBattleEnd() => Far(0);
}
