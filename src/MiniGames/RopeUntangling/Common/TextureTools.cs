namespace SnarvelMiniGame;

/// <summary>Pictures in another size, and cut out of others.</summary>
public static class TextureTools
{
    public static Texture ScaleTexture(this Texture source, int width, int height)
    {
        Texture scaled = new(width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) scaled.SetPixel(x, y, Sample(source, (float)x / width, (float)y / height));
        return scaled;
    }

    /// <summary>Between the middles of the four pixels around.</summary>
    static Color Sample(Texture from, float u, float v)
    {
        float x = MathF.Max(0, u * from.Width - 0.5f), y = MathF.Max(0, v * from.Height - 0.5f);
        int left = (int)x, low = (int)y, right = Math.Min(left + 1, from.Width - 1), high = Math.Min(low + 1, from.Height - 1);
        return Color.Lerp(Color.Lerp(from.GetPixel(left, low), from.GetPixel(right, low), x - left),
            Color.Lerp(from.GetPixel(left, high), from.GetPixel(right, high), x - left), y - low);
    }

    /// <summary>The texture itself where the sprite is as wide as it.</summary>
    public static Texture ToTexture2D(this Sprite sprite)
    {
        Rect area = sprite.Area;
        if (area.Width == sprite.Texture.Width) return sprite.Texture;
        Texture part = new((int)area.Width, (int)area.Height);
        for (int y = 0; y < part.Height; y++)
            for (int x = 0; x < part.Width; x++) part.SetPixel(x, y, sprite.Texture.GetPixel((int)area.MinX + x, (int)area.MinY + y));
        return part;
    }
}
