namespace Engine;

/// <summary>
/// Something that a canvas shows: fills a mesh inside its rectangle. The mesh is made anew only after something changed that it
/// was made of; the kinds of change have their own calls, which types below may answer.
/// </summary>
public abstract class Graphic : Element
{
    bool meshChanged = true;
    Rect madeFor = new(default, new(-1));
    Canvas? canvas;
    int canvasVersion = -1; // of the tree in which that was found
    Color fadeFrom, fadeTo;
    float fadeTime = -1, fadeLength;
    bool fadeInRealTime;

    /// <summary>The colour of its vertices.</summary>
    [Authored] public Color Color { get; set { if (field == value) return; field = value; SetVerticesDirty(); } } = Color.White;

    /// <summary>None for the plain one.</summary>
    [Authored] public Material? Material { get; set { field = value; SetMaterialDirty(); } }

    /// <summary>Whether pointers find it; if not, they reach what lies behind.</summary>
    [Authored] public bool PointerTarget { get; set; } = true;

    /// <summary>The nearest canvas around it.</summary>
    public Canvas? Canvas
    {
        get
        {
            int now = World.Current.Canvases.TreeVersion;
            if (canvasVersion != now) (canvas, canvasVersion) = (Canvas.Around(Transform), now);
            return canvas;
        }
    }

    /// <summary>The place in the drawing order of the outermost canvas; -1 while nothing of it is drawn.</summary>
    public int Depth { get; internal set; } = -1;

    /// <summary>Multiplies everything that it shows, without a new mesh; controls show their states with it.</summary>
    public Color Tint { get; set; } = Color.White;

    public virtual Texture? MainTexture => null;

    /// <summary>What it is drawn with at last.</summary>
    protected internal virtual Material? DrawnMaterial => Material;

    internal Geometry Mesh { get; } = new();
    internal Bounds MeshBounds { get; private set; }

    protected internal override void OnEnabled()
    {
        World.Current.Canvases.TreeChanged();
        SetAllDirty();
    }

    protected internal override void OnDisabled()
    {
        World.Current.Canvases.TreeChanged();
        Depth = -1;
        LayoutBuilder.MarkForRebuild(Layout);
    }

    // ---- changes ----

    public virtual void SetVerticesDirty() => meshChanged = true;
    public virtual void SetMaterialDirty() { }
    /// <summary>The wished size changed, so groups around it have to place it anew.</summary>
    public virtual void SetLayoutDirty() => LayoutBuilder.MarkForRebuild(Layout);

    public void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    internal void Refresh()
    {
        Rect area = Layout.LocalRect;
        bool resized = madeFor != area;
        madeFor = area;
        try
        {
            if (resized) SetVerticesDirty();
            bool outdated = meshChanged || MeshOutdated;
            if (outdated) Populate();
            FitPixels(outdated);
        }
        catch (Exception e) { Log.Exception(e, this); }
    }

    void Populate()
    {
        meshChanged = false;
        Rebuilds++;
        Mesh.Clear();
        OnPopulateMesh(Mesh);
        foreach (Component c in SceneObject.Components)
            if (c is IMeshEffect effect && c.ActiveAndEnabled) effect.ModifyMesh(Mesh);
        MeshBounds = Mesh.Bounds;
    }

    /// <summary>In every frame, after the mesh is up to date.</summary>
    private protected virtual void FitPixels(bool newMesh) { }

    /// <summary>How many meshes were made in this process; tests and tools read it.</summary>
    internal static int Rebuilds { get; private set; }

    /// <summary>Whether something outside the element changed that the mesh was made of.</summary>
    private protected virtual bool MeshOutdated => false;

    /// <summary>Fills the empty mesh, in the element's own coordinates. A plain rectangle unless a type says otherwise.</summary>
    protected virtual void OnPopulateMesh(Geometry mesh) => mesh.AddQuad(Layout.LocalRect, new(0, 0, 1, 1), Color.ToBytes());

    // ---- pointers ----

    /// <summary>
    /// Whether a pointer that is inside the rectangle finds the graphic: its own filters and those of its ancestors decide.
    /// </summary>
    public virtual bool Raycast(Vector2 screenPoint, Camera? camera)
    {
        bool asksGroups = true, asksMasks = true;
        for (Transform? t = Transform; t != null; t = t.parent)
        {
            bool apart = false;
            foreach (Component c in t.SceneObject.Components)
            {
                if (!c.Enabled) continue;
                if (c is Canvas { OwnSorting: true }) apart = true;
                else if (c is ElementGroup group)
                {
                    if (asksGroups && !group.Blocks) return false;
                    asksGroups &= !group.Alone;
                }
                else if (c is IPointerFilter filter && (asksMasks || c is not Mask) && !filter.IsRaycastLocationValid(screenPoint, camera))
                    return false;
            }
            if (apart) asksMasks = false; // masks further out don't cut what such a canvas shows
        }
        return true;
    }

    // ---- fades ----

    /// <summary>Moves <see cref="Tint"/> to another value in some seconds; 0 sets it at once.</summary>
    public void FadeTint(Color to, float seconds, bool realTime = true)
    {
        if (seconds <= 0 || !ActiveAndEnabled)
        {
            Tint = to;
            fadeTime = -1;
            return;
        }
        (fadeFrom, fadeTo, fadeTime, fadeLength, fadeInRealTime) = (Tint, to, 0, seconds, realTime);
        World.Current.Canvases.Fade(this);
    }

    public void FadeAlpha(float to, float seconds, bool realTime = true) => FadeTint(Tint.WithAlpha(to), seconds, realTime);

    /// <summary>False when it has arrived.</summary>
    internal bool StepFade()
    {
        if (fadeTime < 0) return false;
        fadeTime += fadeInRealTime ? Clock.UnscaledDelta : Clock.Delta;
        Tint = Color.Lerp(fadeFrom, fadeTo, fadeTime / fadeLength);
        if (fadeTime < fadeLength) return true;
        fadeTime = -1;
        return false;
    }
}

/// <summary>Decides by place whether pointers find the graphics on its object and below it.</summary>
public interface IPointerFilter
{
    bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera);
}

/// <summary>Changes the mesh of the graphic on the same object after it was made.</summary>
public interface IMeshEffect
{
    void ModifyMesh(Geometry mesh);
}
