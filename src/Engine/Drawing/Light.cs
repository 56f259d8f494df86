namespace Engine;

/// <summary>Whether a light shines while the program runs, only in lightmaps, or in both, each with a part of it.</summary>
public enum BakeType { Realtime, Baked, Mixed }

/// <summary>What was baked of a mixed light: what things throw back, its shadows too, or all that falls on things at rest.</summary>
public enum MixedLighting { Indirect, ShadowMask, Subtractive }

/// <summary>What was baked of a light.</summary>
/// <param name="ProbeIndex">Its number among the lights whose shadows were baked for things that move.</param>
/// <param name="MaskChannel">Where the shadow masks keep its shadows.</param>
public readonly record struct BakingOutput(bool Baked, BakeType Type, MixedLighting Mixed, int ProbeIndex = 0, int MaskChannel = 0);

/// <summary>Shines along the object's forward direction on everything that a "Lit" material covers; the one enabled first counts.</summary>
public sealed class Light : Component
{
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public float Intensity { get; set; } = 1;

    /// <summary>One that is wholly baked lights nothing but lightmaps.</summary>
    public BakingOutput Baking { get; set; }

    internal bool Shines => !(Baking.Baked && Baking.Type == BakeType.Baked);

    protected internal override void OnEnabled() => World.Current.Drawing.Add(this);
    protected internal override void OnDisabled() => World.Current.Drawing.Remove(this);
}
