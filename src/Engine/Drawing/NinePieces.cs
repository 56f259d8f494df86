/*
 * Cuts a sprite into a grid of three by three along its border and appends the pieces to a
 * caller's geometry as coloured quads. Both public methods first have Cut fill four edges per
 * axis, for the area and for the texture, so piece n lies between edges n and n + 1. One then adds
 * a single quad per piece; the other repeats the sprite's inner part along the middle row and
 * column. No state is kept between calls.
 */
namespace Engine;

/// <summary>Quads for pictures with a border: the corners keep their size, the rest is stretched or repeated.</summary>
public static class NinePieces
{
    /// <param name="scale">Units for each pixel of the border.</param>
    public static void AddSliced(Geometry to, Sprite sprite, Rect area, float scale, uint color, bool middle = true)
    {
        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[4], v = stackalloc float[4];
        Cut(sprite, area, scale, x, y, u, v);
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !middle) continue;
                // Empty pieces add no quad: a side without a border, or a middle that the borders
                // use up.
                if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
                to.AddQuad(Rect.FromCorners(new(x[column], y[row]), new(x[column + 1], y[row + 1])),
                    Rect.FromCorners(new(u[column], v[row]), new(u[column + 1], v[row + 1])), color);
            }
    }

    public static void AddTiled(Geometry to, Sprite sprite, Rect area, float scale, uint color, bool middle = true)
    {
        const int most = 16000; // quads; a smaller pattern is stretched

        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[4], v = stackalloc float[4];
        Cut(sprite, area, scale, x, y, u, v);
        Vector4 b = sprite.Border;
        Vector2 tile = Vector2.Max(sprite.Size - new Vector2(b.X + b.Z, b.Y + b.W), Vector2.One) * scale;
        float count = MathF.Ceiling((x[2] - x[1]) / tile.X) * MathF.Ceiling((y[2] - y[1]) / tile.Y);
        // Both sides grow by the root, so the number falls by its square: 64000 tiles give a
        // factor of 2.02 and leave roughly 15700.
        if (count > most) tile *= MathF.Sqrt(count / most) * 1.01f;

        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !middle) continue;
                // Outside the middle the step is the whole piece, so Count gives 1 there and
                // corners aren't repeated.
                float stepX = column == 1 ? tile.X : x[column + 1] - x[column], stepY = row == 1 ? tile.Y : y[row + 1] - y[row];
                if (stepX <= 0 || stepY <= 0) continue;
                int across = Count(x[column + 1] - x[column], stepX), up = Count(y[row + 1] - y[row], stepY);
                for (int j = 0; j < up; j++)
                    for (int i = 0; i < across; i++)
                    {
                        float left = x[column] + i * stepX, bottom = y[row] + j * stepY;
                        // The last of a row is cut off where the area ends.
                        Vector2 part = new(MathF.Min(1, (x[column + 1] - left) / stepX), MathF.Min(1, (y[row + 1] - bottom) / stepY));
                        // The same fraction cuts the texture, so a last tile is cropped, not
                        // squeezed: length 25 with step 10 gives three tiles, the last with part
                        // 0.5.
                        to.AddQuad(new(new(left, bottom), new Vector2(stepX, stepY) * part),
                            new(new(u[column], v[row]), new Vector2(u[column + 1] - u[column], v[row + 1] - v[row]) * part), color);
                    }
            }

        // The small deduction keeps rounding from adding a sliver: 3.0001 steps give 3 tiles, not
        // 4. The limit applies before the cast, while the number is still a float.
        static int Count(float length, float step) => (int)MathF.Min(MathF.Ceiling(length / step - 1e-3f), most);
    }

    /// <summary>The three columns and rows, on the area and on the texture. Borders that don't fit shrink together.</summary>
    static void Cut(Sprite sprite, Rect area, float scale, Span<float> x, Span<float> y, Span<float> u, Span<float> v)
    {
        Vector4 b = sprite.Border;
        // Borders of 10 and 10 in a width of 10 give 0.5, so the edges fall at 0, 5, 5 and 10. The
        // tiny minimum avoids division by zero without a border.
        float fitX = MathF.Min(1, area.Width / MathF.Max(1e-6f, (b.X + b.Z) * scale)),
            fitY = MathF.Min(1, area.Height / MathF.Max(1e-6f, (b.Y + b.W) * scale));
        (x[0], x[1], x[2], x[3]) = (area.MinX, area.MinX + b.X * scale * fitX, area.MaxX - b.Z * scale * fitX, area.MaxX);
        (y[0], y[1], y[2], y[3]) = (area.MinY, area.MinY + b.Y * scale * fitY, area.MaxY - b.W * scale * fitY, area.MaxY);
        // Texture edges ignore the fit, so a shrunken border still shows its whole picture.
        Vector2 size = sprite.Texture.Size;
        Rect r = sprite.Area;
        (u[0], u[1], u[2], u[3]) = (r.MinX / size.X, (r.MinX + b.X) / size.X, (r.MaxX - b.Z) / size.X, r.MaxX / size.X);
        (v[0], v[1], v[2], v[3]) = (r.MinY / size.Y, (r.MinY + b.Y) / size.Y, (r.MaxY - b.W) / size.Y, r.MaxY / size.Y);
    }
}
