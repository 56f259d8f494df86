namespace Engine;

/// <summary>All canvases of a world, and what is done for them in every frame: sizes, layout, meshes.</summary>
public sealed class Canvases
{
    readonly List<Canvas> all = [];
    readonly List<Graphic> fading = [];
    int ownVersion;

    internal List<LayoutController> Layouts { get; } = [];

    /// <summary>Differs from an earlier value when objects were shown, hidden, hung elsewhere or reordered.</summary>
    internal int TreeVersion => ownVersion + Transform.TreeVersion;
    internal void TreeChanged() => ownVersion++;

    internal void Add(Canvas canvas) => all.Add(canvas);
    internal void Remove(Canvas canvas) => all.Remove(canvas);
    internal void Fade(Graphic graphic) { if (!fading.Contains(graphic)) fading.Add(graphic); }

    /// <summary>Before anything else of a frame: the screen may have another size by now, and cameras may have moved.</summary>
    internal void Fit()
    {
        for (int i = 0; i < all.Count; i++) all[i].Fit();
    }

    /// <summary>After everything else moved.</summary>
    internal void Update()
    {
        for (int i = fading.Count - 1; i >= 0; i--)
            if (fading[i].dead || !fading[i].StepFade()) fading.RemoveAt(i);
        Refresh();
    }

    /// <summary>Brings what will be drawn up to date: layout, then meshes.</summary>
    internal void Refresh()
    {
        Fit();
        LayoutBuilder.Update(Layouts);
        int glyphs = -1; // a late text may move the letters of the earlier ones
        for (int pass = 0; pass < 3 && glyphs != World.Current.Glyphs.Version; pass++)
        {
            glyphs = World.Current.Glyphs.Version;
            for (int i = 0; i < all.Count; i++)
                if (all[i].IsRoot) all[i].Content.Rebuild();
        }
    }
}
