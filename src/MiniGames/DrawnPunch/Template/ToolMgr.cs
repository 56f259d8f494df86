/*
 * Gathers helpers for chance, short number text, colours, sprites and interface geometry. They
 * keep no state of their own. The geometry helpers build on each other: CenterOnItem finds two
 * middles with GetWidgetWorldPoint and compares them in the scroll area's own space.
 */
using System.Globalization;

namespace DovrikEnter;

public class ToolMgr : ToolMgr<ToolMgr, DovrikEnter>
{
    public void Init() { }
    public void Clear() { }

    /// <summary>
    /// Range gives 0 or 1 here, as its upper end is left out, so both directions can come up.
    /// </summary>
    public int RandomDir() => Range(0, 2) == 0 ? -1 : 1;

    /// <summary>The place of the weight that was drawn; -1 if none was.</summary>
    public int Probability(List<int> weights)
    {
        // Each weight owns a stretch of the total. With 20, 30 and 50, a draw of 35 is past 20 but
        // below 20 + 30, so the result is 1.
        float drawn = RandomSource.Shared.Range(0f, weights.Sum()), sum = 0;
        for (int i = 0; i < weights.Count; i++)
            if (drawn < (sum += weights[i])) return i;
        // Reached when no running sum exceeds the draw, as with an empty list or only zeros.
        return -1;
    }

    /// <summary>"1.5k": thousands, millions, billions, trillions.</summary>
    public string AcCoin(long amount)
    {
        (double least, string suffix)[] steps = [(999_999_995_904, "t"), (1e9, "b"), (1e6, "m"), (1e3, "k")];
        // Goes from the largest step down, so the first that fits is the right one: 1500 misses t,
        // b and m, and gives "1.5k". Amounts below 1000, negative ones included, are written out
        // in full.
        foreach ((double least, string suffix) in steps)
            if (amount >= least) return (amount / least).ToString("0.0") + suffix;
        return amount.ToString();
    }

    public void SetSprite(SpriteRenderer? renderer, string spriteName, string atlasName)
    {
        if (renderer is { Alive: true } target) target.Sprite = Picture(spriteName, atlasName, "setsprite is null");
    }

    /// <summary>"FF8000FF": red, green, blue, alpha.</summary>
    public string ColorToHex(Color color) =>
        string.Concat(new[] { color.R, color.G, color.B, color.A }.Select(part => $"{(int)MathF.Round(part * 255):X2}"));

    public Color HexToColor(string hex)
    {
        // Reads the two digits at i * 2: in "FF8000FF", Part(1) is "80", or 128. The text needs
        // eight digits and no leading sign; a shorter one throws.
        byte Part(int i) => byte.Parse(hex.AsSpan(i * 2, 2), NumberStyles.HexNumber);
        return Color.FromBytes(Part(0), Part(1), Part(2), Part(3));
    }

    /// <summary>
    /// Null when there is no main camera, or when nothing on the layer is hit within the distance.
    /// </summary>
    public Vector3? Ray2DToPoint(Vector2 pos, float distance, string layerName)
    {
        if (Camera.Main is not { Alive: true } camera) return null;
        Ray ray = camera.ScreenToRay(pos);
        Physics2D physics = World.Current.Physics2D;
        return physics.RayCast(ray.Origin.AsVector2(), ray.Direction.AsVector2(), out Hit2D hit, distance, LayerMask(layerName))
            ? new Vector3(hit.Point, 0)
            : null;
    }

    /// <summary>The middle of an element.</summary>
    public Vector3 GetWidgetWorldPoint(LayoutRect rect)
    {
        // LocalPosition is where the pivot stands. With pivot (0, 0) and size 100 by 40, the
        // middle lies (50, 20) further.
        Vector3 middle = rect.LocalPosition + new Vector3((new Vector2(0.5f) - rect.Pivot) * rect.Size, 0);
        return rect.Parent is { Alive: true } parent ? parent.TransformPoint(middle) : middle;
    }

    public Vector3 GetWorldPointInWidget(LayoutRect rect, Vector3 worldPoint) => rect.InverseTransformPoint(worldPoint);

    /// <summary>Scrolls until an item stands in the middle.</summary>
    public void CenterOnItem(LayoutRect item, ScrollArea scroll, LayoutRect viewport, LayoutRect content)
    {
        LayoutRect area = scroll.Layout!;
        Vector2 way = (GetWorldPointInWidget(area, GetWidgetWorldPoint(viewport)) - GetWorldPointInWidget(area, GetWidgetWorldPoint(item)))
            .AsVector2();
        Vector2 from = scroll.Place, room = content.Size - viewport.Size;
        // Turns the distance into a share of the room left to scroll: from 0.25, a way of -100 in
        // a room of 400 leads to 0.5. An axis without room stays put instead of dividing by zero,
        // and the clamp keeps the ends from being overrun.
        Vector2 to = Vector2.Clamp(from - new Vector2(room.X == 0 ? 0 : way.X / room.X, room.Y == 0 ? 0 : way.Y / room.Y), Vector2.Zero,
            Vector2.One);
        Tween.Number(0, 1, 0.35f, t => scroll.Place = Vector2.Lerp(from, to, t)).Eased(Ease.InOutCirc).For(scroll);
    }
}
