namespace Engine;

/// <summary>
/// Who owns which of the eight stencil bits of a picture. A material that names no "_StencilReadMask" or "_StencilWriteMask" has the
/// cells' bits; those of the masks are out of every material's reach.
/// </summary>
public static class StencilBits
{
    /// <summary>A bit for each cell of a battle, 0 to 4.</summary>
    public const int Cells = 0b0001_1111;

    /// <summary>In how many masks a pixel lies: those of the interface, or the sprite masks. See <see cref="MaskStack"/>.</summary>
    public const int Masks = 0b0110_0000;

    /// <summary>Set beside the cell's bit where an actor was halted.</summary>
    public const int Halted = 0b1000_0000;
}
