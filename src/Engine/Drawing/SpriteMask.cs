namespace Engine;

/// <summary>Where its sprite's picture covers the screen, sprites that heed masks are shown or hidden.</summary>
public sealed class SpriteMask : Renderer
{
    static readonly int cutoff = PropertySet.IdOf("_Cutoff");

    readonly PropertyBlock values = new();
    readonly Geometry geometry = new();

    [Authored] public Sprite? Sprite { get; set; }

    /// <summary>Pixels whose alpha is lower don't belong to the mask.</summary>
    [Authored] public float AlphaCutoff { get; set; } = 0.2f;

    public override Bounds LocalBounds => Sprite is { dead: false } s ? s.Bounds : default;

    protected override void Draw(DrawList list)
    {
        if (Sprite is not { dead: false } s || !list.Sees(Bounds)) return;
        values.SetFloat(cutoff, AlphaCutoff);
        geometry.Clear();
        geometry.AddQuad(s.Place, s.UV, uint.MaxValue);
        list.AddSpriteMask(geometry, s.Texture, Transform, values);
    }
}
