namespace Engine;

/// <summary>Gives its scene a sky: <see cref="Drawing.Sky"/> while this is enabled, unless code puts another one there.</summary>
public sealed class Sky : Component
{
    [Authored] public Material? Material { get; set; }

    protected internal override void OnEnabled() => World.Current.Drawing.Sky = Material;

    protected internal override void OnDisabled()
    {
        if (ReferenceEquals(World.Current.Drawing.Sky, Material)) World.Current.Drawing.Sky = null;
    }
}
