namespace Engine;

/// <summary>
/// What an outermost canvas shows, as a flat list in drawing order with everything that the ancestors say about each graphic.
/// It is made anew after the tree changed; a frame without changes only walks it.
/// </summary>
sealed class CanvasContent(Canvas root)
{
    const int FirstMaskBit = 64; // masks in each other take the next lower bits: the highest is the sprites' own, the game begins with the lowest

    enum Step : byte { Graphic, MaskBegin, MaskEnd }

    struct Entry
    {
        public Step Step;
        public Graphic Graphic;
        public int Canvas, Group, Clip; // places in the lists below
        public int Masks;               // the stencil bits of all masks around it; for a mask itself, of the outer ones
        public int Bit;                 // of the mask that begins or ends
    }

    readonly record struct Nested<T>(T Item, int Outer);

    readonly List<Entry> entries = [];
    readonly List<(Canvas Canvas, List<Graphic> Graphics, int Sorting)> canvases = [];
    readonly List<Nested<ElementGroup?>> groups = [];
    readonly List<Nested<ClipArea?>> clips = [];
    float[] alphas = [];
    int[] clipNumbers = [];
    int version = -1;

    public IReadOnlyList<Graphic> Of(Canvas canvas)
    {
        Refresh();
        foreach (var c in canvases)
            if (ReferenceEquals(c.Canvas, canvas)) return c.Graphics;
        return [];
    }

    // ---- the list ----

    public void Refresh()
    {
        int now = World.Current.Canvases.TreeVersion;
        if (version == now) return;
        version = now;
        foreach (Entry e in entries) e.Graphic.Depth = -1;
        entries.Clear();
        canvases.Clear();
        groups.Clear();
        clips.Clear();
        groups.Add(new(null, -1));
        clips.Add(new(null, -1));
        if (root.ActiveAndEnabled) Visit(root.Transform, -1, 0, 0, 0, FirstMaskBit);
        if (alphas.Length < groups.Count) alphas = new float[groups.Count * 2];
        if (clipNumbers.Length < clips.Count) clipNumbers = new int[clips.Count * 2];
    }

    void Visit(Transform node, int canvas, int group, int clip, int masks, int nextBit)
    {
        Graphic? graphic = null;
        Mask? mask = null;
        ClipArea? area = null;
        foreach (Component c in node.SceneObject.Components[1..])
        {
            if (!c.Enabled || c.dead) continue;
            switch (c)
            {
                case Graphic g: graphic = g; break;
                case Mask m: mask = m; break;
                case ClipArea a: area = a; break;
                case ElementGroup g:
                    groups.Add(new(g, g.Alone ? 0 : group));
                    group = groups.Count - 1;
                    break;
                case Canvas inner:
                    canvases.Add((inner, [], inner.OwnSorting || canvas < 0 ? canvases.Count : canvases[canvas].Sorting));
                    canvas = canvases.Count - 1;
                    break;
            }
        }
        int maskEntry = -1;
        if (graphic != null)
        {
            Entry entry = new() { Graphic = graphic, Canvas = canvas, Group = group, Clip = clip, Masks = masks };
            graphic.Depth = entries.Count;
            canvases[canvas].Graphics.Add(graphic);
            if (mask != null && nextBit > 0)
            {
                maskEntry = entries.Count;
                entries.Add(entry with { Step = Step.MaskBegin, Bit = nextBit });
                masks |= nextBit;
                nextBit >>= 1;
            }
            if (mask == null || mask.ShowGraphic) entries.Add(entry);
        }
        if (area != null)
        {
            clips.Add(new(area, clip));
            clip = clips.Count - 1;
        }
        foreach (Transform child in node.Children)
            if (child.SceneObject.activeSelf) Visit(child, canvas, group, clip, masks, nextBit);
        if (maskEntry >= 0) entries.Add(entries[maskEntry] with { Step = Step.MaskEnd });
    }

    // ---- a frame ----

    /// <summary>Makes the meshes anew of those graphics that changed.</summary>
    public void Rebuild()
    {
        Refresh();
        for (int i = 0; i < entries.Count; i++) // what a graphic does while it is made counts from the next frame on
            if (entries[i].Step != Step.MaskEnd) entries[i].Graphic.Refresh();
    }

    public void Draw(DrawList list)
    {
        Refresh();
        for (int i = 0; i < groups.Count; i++)
            alphas[i] = groups[i].Item is { Alive: true } g ? Math.Clamp(g.Alpha, 0, 1) * alphas[groups[i].Outer] : 1;
        clipNumbers.AsSpan(0, clips.Count).Fill(-1);
        clipNumbers[0] = 0;

        float distance = list.OverScreen ? 0 : list.DistanceTo(root.Transform.Position);
        int sorted = -1, layer = 0, order = 0;
        foreach (ref readonly Entry e in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(entries))
        {
            Graphic g = e.Graphic;
            if (g.Mesh.Empty || !list.Sees(g.SceneObject.Layer)) continue;
            Color tint = g.Tint;
            tint.A *= alphas[e.Group];
            if (e.Step == Step.Graphic && tint.A <= 0.001f) continue;
            int sorting = canvases[e.Canvas].Sorting;
            if (sorting != sorted)
            {
                sorted = sorting;
                Canvas c = canvases[sorting].Canvas;
                (layer, order) = (c.SortingLayerNumber, c.SortingOrder);
            }
            int clip = ClipOf(list, e.Clip);

            ref DrawItem item = ref list.Add();
            (item.SortingLayer, item.SortingOrder, item.Distance, item.Clip) = (layer, order, distance, clip);
            (item.Geometry, item.Space, item.Texture) = (g.Mesh, g.Transform, g.MainTexture);
            StencilMaterials stencils = World.Current.Canvases.Stencils;
            if (e.Step == Step.Graphic)
            {
                item.Tint = tint;
                item.Material = e.Masks == 0 ? g.DrawnMaterial : stencils.Inside(g.DrawnMaterial, e.Masks);
            }
            else item.Material = e.Step == Step.MaskBegin ? stencils.Begin(e.Masks, e.Bit) : stencils.End(e.Bit);
        }
    }

    int ClipOf(DrawList list, int clip)
    {
        if (clipNumbers[clip] < 0) clipNumbers[clip] = list.Clip(clips[clip].Item!.Layout, ClipOf(list, clips[clip].Outer));
        return clipNumbers[clip];
    }
}
