namespace ryxTessolin.Scripts.Level;

/// <summary>Masks that are wiped away texel by texel.</summary>
static class Wiping
{
    /// <summary>An alpha of 0.05, up to which a texel is clear.</summary>
    const uint Clear = 12;

    static bool IsClear(uint texel) => texel >> 24 <= Clear;

    /// <summary>Gives a mask a shape of its own that can be wiped: a picture's.</summary>
    /// <param name="clear">How many texels are clear from the start.</param>
    public static Texture Prepare(SpriteMask mask, Sprite shape, out int clear)
    {
        Texture texture = new(shape.Texture.Width, shape.Texture.Height);
        Span<uint> texels = texture.Edit();
        clear = 0;
        for (int i = 0; i < texels.Length; i++)
            if (IsClear(shape.Texture.Pixels[i])) clear++;
            else texels[i] = uint.MaxValue;
        mask.Sprite = new(texture, new(default, texture.Size), new(0.5f), shape.PixelsPerUnit);
        return texture;
    }

    public static void Discard(SpriteMask? mask, Texture? texture)
    {
        if (texture is not { Alive: true }) return;
        if (mask is { Alive: true, Sprite: { Alive: true } own } && ReferenceEquals(own.Texture, texture)) EngineObject.Destroy(own);
        EngineObject.Destroy(texture);
    }

    /// <summary>The texel of a mask at a place in the world.</summary>
    public static Vector2 TexelAt(SpriteMask mask, Vector3 place) => mask.Sprite is { Alive: true } sprite
        ? mask.Transform.InverseTransformPoint(place).AsVector2() * sprite.PixelsPerUnit + sprite.Texture.Size / 2 : default;

    /// <summary>Wipes the way of a brush, so that quick strokes have no gaps.</summary>
    /// <param name="half">Half the brush's size.</param>
    /// <param name="radius">Beyond it nothing is wiped; 0 if the brush is a rectangle.</param>
    /// <returns>How many texels were not clear before.</returns>
    public static int Wipe(Texture mask, Vector2 from, Vector2 to, Vector2 half, float radius)
    {
        Vector2 low = Vector2.Min(from, to) - half, size = Vector2.Max(from, to) + half - low;
        Span<uint> texels = mask.Edit((int)low.X - 1, (int)low.Y - 1, (int)size.X + 3, (int)size.Y + 3);
        int wiped = 0, steps = 1 + (int)(Vector2.Distance(from, to) / MathF.Max(1, MathF.Min(half.X, half.Y) / 4));
        for (int step = 1; step <= steps; step++)
        {
            Vector2 at = Vector2.Lerp(from, to, step / (float)steps);
            for (int y = (int)MathF.Max(0, MathF.Ceiling(at.Y - half.Y)); y < mask.Height && y <= at.Y + half.Y; y++)
            {
                float reach = half.X, up = y - at.Y;
                if (radius > 0) reach = MathF.Min(reach, MathF.Sqrt(MathF.Max(0, radius * radius - up * up)));
                if (radius > 0 && MathF.Abs(up) > radius) continue;
                int left = (int)MathF.Max(0, MathF.Ceiling(at.X - reach));
                int right = (int)MathF.Min(mask.Width - 1, MathF.Floor(at.X + reach));
                for (int x = left; x <= right; x++)
                {
                    ref uint texel = ref texels[y * mask.Width + x];
                    if (!IsClear(texel)) wiped++;
                    texel = 0xffffff;
                }
            }
        }
        return wiped;
    }
}
