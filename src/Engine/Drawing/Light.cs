namespace Engine;

/// <summary>Shines along the object's forward direction on everything that a "Lit" material covers; the one enabled first counts.</summary>
public sealed class Light : Component
{
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public float Intensity { get; set; } = 1;

    protected internal override void OnEnabled() => World.Current.Drawing.Add(this);
    protected internal override void OnDisabled() => World.Current.Drawing.Remove(this);
}
