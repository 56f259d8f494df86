namespace ContentBuilder;

/// <summary>Reads what an &lt;object&gt; says of itself: flags, and where it stands.</summary>
readonly struct PlacementReader(Inputs inputs, Problems problems, Place place)
{
    // In the order in which they take effect, whatever the order written.
    public static readonly string[] Known =
        ["name", "template", "active", "tag", "layer", "layout", "stretch", "anchors", "pivot", "size", "position", "offsets", "rotation",
            "scale"];

    public void Read(Element e, DraftObject o)
    {
        foreach (Attribute a in e.Attributes)
            if (!Known.Contains(a.Name)) problems.Add(At(a), $"an object has no '{a.Name}'{Nearest.Hint(a.Name, Known)}");
        // Later names build on earlier ones: stretch zeroes the size before size can set it, and
        // offsets needs the final pivot. Name and template are known here but have no case below,
        // so they pass without effect.
        foreach (string name in Known)
            foreach (Attribute a in e.Attributes)
                if (a.Name == name) Read(a, o);
    }

    Place At(Attribute a) => place with { Line = a.Line, Column = a.Column };

    void Read(Attribute a, DraftObject o)
    {
        switch (a.Name)
        {
            case "active": o.Active = Flag(a); break;
            case "tag": o.Tag = a.Value; break;
            case "layer": o.Layer = Layer(a); break;
            case "layout": o.Layout = Flag(a); break;
            case "stretch":
                if (a.Value is not ("true" or "x" or "y")) Wrong(a, "true, x or y", false);
                // Each axis is skipped only when the other is named, so "x" leaves Y alone, and a
                // wrong value, once reported, acts like "true".
                if (a.Value != "y") (o.AnchorMin.X, o.AnchorMax.X, o.SizeDelta.X, o.Position.X) = (0, 1, 0, 0);
                if (a.Value != "x") (o.AnchorMin.Y, o.AnchorMax.Y, o.SizeDelta.Y, o.Position.Y) = (0, 1, 0, 0);
                // Only fills a gap: layout comes earlier in Known, so a written layout="false"
                // stays.
                o.Layout ??= true;
                break;
            case "anchors":
                float[] n = Numbers(a, "2 numbers, or 4 for two different corners", 2, 4);
                (o.AnchorMin, o.AnchorMax) = (new(n[0], n[1]), n.Length == 4 ? new(n[2], n[3]) : new(n[0], n[1]));
                o.Layout ??= true;
                break;
            case "pivot":
                n = Numbers(a, "2 numbers", 2);
                o.Pivot = new(n[0], n[1]);
                o.Layout ??= true;
                break;
            case "size":
                n = Numbers(a, "2 numbers", 2);
                o.SizeDelta = new(n[0], n[1]);
                o.Layout ??= true;
                break;
            case "position":
                n = Numbers(a, "2 or 3 numbers", 2, 3);
                o.Position = new(n[0], n[1], n.Length == 3 ? n[2] : o.Position.Z);
                break;
            case "offsets": // lower left and upper right corner, each from its anchor
                n = Numbers(a, "4 numbers: left, bottom, right, top", 4);
                // With pivot 0.5 0.5, offsets "10 20 110 70" give size 100 by 50 and position 10 +
                // 50 = 60, 20 + 25 = 45. This replaces size and position, but keeps Z.
                o.SizeDelta = new(n[2] - n[0], n[3] - n[1]);
                o.Position = new(n[0] + o.SizeDelta.X * o.Pivot.X, n[1] + o.SizeDelta.Y * o.Pivot.Y, o.Position.Z);
                o.Layout ??= true;
                break;
            case "rotation":
                n = Numbers(a, "3 angles in degrees, or the 4 numbers of a quaternion", 3, 4);
                o.Rotation = n.Length == 4 ? new(n[0], n[1], n[2], n[3]) : Angles.ToRotation(new(n[0], n[1], n[2]));
                break;
            case "scale":
                n = Numbers(a, "1, 2 or 3 numbers", 1, 2, 3);
                // Two numbers leave the third at 1.
                o.Scale = n.Length == 1 ? new(n[0]) : new(n[0], n[1], n.Length == 3 ? n[2] : 1);
                break;
        }
    }

    bool Flag(Attribute a) => a.Value == "true" || a.Value != "false" && Wrong(a, "true or false", false);

    /// <summary>
    /// On a wrong count or unreadable text the result is zeros, as many as the last count. The
    /// longest count must therefore stand last, or callers would index past the end.
    /// </summary>
    float[] Numbers(Attribute a, string wanted, params ReadOnlySpan<int> counts) =>
        ValueReader.Numbers(a.Value) is { } n && counts.Contains(n.Length) ? n : Wrong(a, wanted, new float[counts[^1]]);

    int Layer(Attribute a)
    {
        // Digits are tried first, so a number is never looked up as a layer's name.
        if (int.TryParse(a.Value, out int number)) return number is >= 0 and < 32 ? number : Wrong(a, "a layer from 0 to 31", 0);
        // A negative answer from the lookup becomes layer 0.
        return Math.Max(0, inputs.LayerNumber(a.Value, At(a)));
    }

    T Wrong<T>(Attribute a, string wanted, T otherwise)
    {
        problems.Add(At(a), $"{a.Name} takes {wanted}, not '{a.Value}'");
        return otherwise;
    }
}
