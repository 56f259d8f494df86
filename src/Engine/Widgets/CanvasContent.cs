namespace Engine;

/// <summary>
/// What an outermost canvas shows, as a flat list in drawing order with everything that the ancestors say about each graphic.
/// It is made anew after the tree changed; a frame without changes only walks it. Canvases with own sorting come behind the one
/// around them, each as a whole, so that nothing stands between the elements of one canvas though both have the same order.
/// </summary>
sealed class CanvasContent(Canvas root)
{
    const int Queue = 3000; // for all its elements, whatever their materials say: their order is that of the tree

    /// <summary>Places in the lists below, of what is around an element.</summary>
    readonly record struct Surroundings(int Canvas, int Group, int Clip, int Mask);

    struct Entry
    {
        public Graphic Graphic;
        public Surroundings Around;
        public bool Hidden; // a mask that isn't seen itself
    }

    readonly record struct Nested<T>(T Item, int Outer);

    readonly List<Entry> entries = [];
    readonly List<(Canvas Canvas, List<Graphic> Graphics, int Sorting)> canvases = [];
    readonly List<Nested<ElementGroup?>> groups = [];
    readonly List<Nested<ClipArea?>> clips = [];
    readonly List<(Graphic? Shape, int Outer, int Clip)> masks = [];
    readonly List<(Transform Node, Surroundings Around)> apart = []; // canvases with own sorting that are still to be visited
    float[] alphas = [];
    int[] clipNumbers = [], maskNumbers = [];
    int version = -1;

    public IReadOnlyList<Graphic> Of(Canvas canvas)
    {
        Refresh();
        foreach ((Canvas Canvas, List<Graphic> Graphics, int Sorting) c in canvases)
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
        masks.Clear();
        groups.Add(new(null, -1));
        clips.Add(new(null, -1));
        masks.Add(default);
        if (root.ActiveAndEnabled) VisitCanvas(root.Transform, new(-1, 0, 0, 0));
        if (alphas.Length < groups.Count) alphas = new float[groups.Count * 2];
        if (clipNumbers.Length < clips.Count) clipNumbers = new int[clips.Count * 2];
        if (maskNumbers.Length < masks.Count) maskNumbers = new int[masks.Count * 2];
    }

    void VisitCanvas(Transform node, Surroundings around)
    {
        int first = apart.Count;
        Visit(node, around, true);
        for (int i = first, end = apart.Count; i < end; i++) VisitCanvas(apart[i].Node, apart[i].Around);
        apart.RemoveRange(first, apart.Count - first);
    }

    void Visit(Transform node, Surroundings around, bool first = false)
    {
        Surroundings outer = around;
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
                    groups.Add(new(g, g.Alone ? 0 : around.Group));
                    around = around with { Group = groups.Count - 1 };
                    break;
                case Canvas inner:
                    if (inner.OwnSorting && !first)
                    {
                        apart.Add((node, outer with { Mask = 0 }));
                        return;
                    }
                    canvases.Add((inner, [], first ? canvases.Count : canvases[around.Canvas].Sorting));
                    around = around with { Canvas = canvases.Count - 1 };
                    break;
            }
        }
        if (graphic != null)
        {
            graphic.Depth = entries.Count;
            canvases[around.Canvas].Graphics.Add(graphic);
            entries.Add(new() { Graphic = graphic, Around = around, Hidden = mask is { ShowGraphic: false } });
            if (mask != null)
            {
                masks.Add((graphic, around.Mask, around.Clip));
                around = around with { Mask = masks.Count - 1 };
            }
        }
        if (area != null)
        {
            clips.Add(new(area, around.Clip));
            around = around with { Clip = clips.Count - 1 };
        }
        foreach (Transform child in node.Children)
            if (child.SceneObject.activeSelf) Visit(child, around);
    }

    // ---- a frame ----

    /// <summary>Makes the meshes anew of those graphics that changed.</summary>
    public void Rebuild()
    {
        Refresh();
        for (int i = 0; i < entries.Count; i++) // what a graphic does while it is made counts from the next frame on
            entries[i].Graphic.Refresh();
    }

    public void Draw(DrawList list)
    {
        Refresh();
        for (int i = 0; i < groups.Count; i++)
            alphas[i] = groups[i].Item is { Alive: true } g ? Math.Clamp(g.Alpha, 0, 1) * alphas[groups[i].Outer] : 1;
        clipNumbers.AsSpan(0, clips.Count).Fill(-1);
        maskNumbers.AsSpan(0, masks.Count).Fill(-1);
        clipNumbers[0] = maskNumbers[0] = 0;

        float distance = list.OverScreen ? 0 : list.DistanceTo(root.Transform.Position);
        int sorted = -1, layer = 0, order = 0;
        foreach (ref readonly Entry e in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(entries))
        {
            Graphic g = e.Graphic;
            if (e.Hidden || g.Mesh.Empty || !list.Sees(g.SceneObject.Layer)) continue;
            Color tint = g.Tint;
            tint.A *= alphas[e.Around.Group];
            if (tint.A <= 0.001f) continue;
            int clip = ClipOf(list, e.Around.Clip);
            Material? material = g.DrawnMaterial;
            if (!list.Sees(g.MeshBounds.Transformed(g.Transform.ToWorld), clip)
                && material is not { dead: false, Shader.MovesVertices: true }) continue;
            int sorting = canvases[e.Around.Canvas].Sorting;
            if (sorting != sorted)
            {
                sorted = sorting;
                Canvas c = canvases[sorting].Canvas;
                (layer, order) = (c.SortingLayerNumber, c.SortingOrder);
            }
            int mask = MaskOf(list, e.Around.Mask);

            ref DrawItem item = ref list.Add();
            (item.SortingLayer, item.SortingOrder, item.Queue, item.Distance, item.Clip, item.Within) =
                (layer, order, Queue, distance, clip, mask);
            (item.Geometry, item.Space, item.Texture, item.Material, item.Tint) = (g.Mesh, g.Transform, g.MainTexture, material, tint);
        }
    }

    int MaskOf(DrawList list, int mask)
    {
        if (maskNumbers[mask] >= 0) return maskNumbers[mask];
        (Graphic? shape, int outer, int clip) = masks[mask];
        return maskNumbers[mask] = list.Mask(shape!.Mesh, shape.MainTexture, shape.Transform, ClipOf(list, clip), MaskOf(list, outer));
    }

    int ClipOf(DrawList list, int clip)
    {
        if (clipNumbers[clip] < 0) clipNumbers[clip] = list.Clip(clips[clip].Item!.Layout, ClipOf(list, clips[clip].Outer));
        return clipNumbers[clip];
    }
}
