/*
 * Drags a rope with the mouse through a temporary RopePin on a child object. A press creates the
 * pin at the particle seen nearest to the mouse, updates move it, and release or disabling
 * destroys it. Later moves use the depth stored at the press.
 */
namespace Engine;

/// <summary>On a rope's object: lets the pointer take the rope anywhere and pull it.</summary>
public sealed class RopeGrip : Component, IColliderPress, IColliderRelease
{
    /// <summary>How far behind the pointer the rope hangs when it pulls with its whole weight.</summary>
    public float softness = 0.15f;

    RopePin? pin;
    float depth;

    public void OnColliderPress()
    {
        if (World.Current.Drawing.MainCamera is not { Alive: true } camera || Get<RopeBody>() is not { Alive: true } rope) return;
        int particle = 0;
        float nearest = float.MaxValue;
        for (int i = 0; i < rope.ParticleCount; i++)
        {
            Vector3 seen = camera.WorldToScreen(rope.Places[i]);
            float off = Vector2.DistanceSquared(new(seen.X, seen.Y), Input.MousePosition);
            // Nearness is judged on the screen alone; the winner's depth is kept so that the drag
            // stays that far from the camera.
            if (off < nearest) (nearest, particle, depth) = (off, i, seen.Z);
        }
        OnColliderRelease();
        SceneObject grip = new("grip", Transform);
        // Inactive until the pin has its rope, its particle and its position, so that it doesn't
        // start half set up.
        grip.Active = false;
        pin = grip.Add<RopePin>();
        (pin.rope, pin.at, pin.softness) = (rope, particle / MathF.Max(1, rope.ParticleCount - 1), softness);
        Follow(camera);
        grip.Active = true;
    }

    public void OnColliderRelease()
    {
        if (pin != null) DestroyNow(pin.SceneObject);
    }

    protected internal override void OnDisabled() => OnColliderRelease();

    protected internal override void OnUpdate()
    {
        if (pin != null && World.Current.Drawing.MainCamera is { Alive: true } camera) Follow(camera);
    }

    void Follow(Camera camera) => pin!.Transform.Position = camera.ScreenToWorld(new(Input.MousePosition, depth));
}
