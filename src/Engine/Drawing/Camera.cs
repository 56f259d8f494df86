namespace Engine;

/// <summary>Shows the world, or a part of it, on the screen or in a texture.</summary>
public sealed class Camera : Component
{
    /// <summary>The layers that it shows, a bit for each.</summary>
    [Authored] public int LayerMask { get; set; } = -1;

    protected internal override void OnEnabled() => World.Current.Drawing.Add(this);
    protected internal override void OnDisabled() => World.Current.Drawing.Remove(this);
}
