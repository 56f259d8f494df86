namespace Engine;

/// <summary>What there is to see in a world: cameras, lights, and all that shows itself. Exists without a window too.</summary>
public sealed class Drawing
{
    static readonly int time = PropertySet.IdOf("_Time"), ambient = PropertySet.IdOf("_Ambient"),
        lightDirection = PropertySet.IdOf("_LightDirection"), lightColor = PropertySet.IdOf("_LightColor");

    readonly List<IDrawn?> drawn = [];
    readonly Dictionary<IDrawn, int> places = [];
    readonly List<Camera> cameras = [], inOrder = [];
    readonly List<Light> lights = [];
    readonly List<(Mesh Mesh, Material Material, int Layer)> once = [];
    int holes;

    /// <summary>Layers and sorting layers by name, from the settings of the content.</summary>
    public Layers Layers { get; set; } = Resources.Load<Layers>("Layers") ?? new();

    /// <summary>In pixels. Without a graphics device it is what was set.</summary>
    public Vector2 ScreenSize { get => World.Current.Graphics is { } g ? g.Screen.Size : field; set; } = new(720, 1280);

    /// <summary>The light that falls on everything.</summary>
    public Color Ambient { get; set; } = new(0.35f, 0.37f, 0.42f);

    /// <summary>
    /// What cameras see behind everything when their clear mode says so. Scenes bring one (<see cref="Engine.Sky"/>); code may put another
    /// in its place, and later the old one back.
    /// </summary>
    public Material? Sky { get; set; }

    /// <summary>Light that was baked for surfaces; renderers name one by its number.</summary>
    public IReadOnlyList<Lightmap> Lightmaps { get; set; } = [];
    public LightmapMode LightmapMode { get; set; }

    /// <summary>The enabled cameras, in the order in which they were enabled.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    internal Dictionary<string, Shader> Shaders { get; } = [];
    internal PropertySet Globals { get; } = new();
    internal RenderTexturePool RenderTextures { get; } = new();
    internal Material DefaultMaterial { get; } = new(Shader.BuiltIn("Sprite")) { Name = "Sprite" };

    internal Camera? MainCamera
    {
        get
        {
            foreach (Camera c in cameras)
                if (c.SceneObject.Tag == "MainCamera") return c;
            return null;
        }
    }

    /// <summary>
    /// Whoever loads something that isn't complete calls this in each frame until it is: the window keeps its last picture meanwhile.
    /// </summary>
    public void Hold() => Held = true;

    internal bool Held { get; private set; }

    public void Add(IDrawn shown)
    {
        if (places.TryAdd(shown, drawn.Count)) drawn.Add(shown);
    }

    public void Remove(IDrawn shown)
    {
        if (!places.Remove(shown, out int i)) return;
        drawn[i] = null;
        holes++;
    }

    /// <summary>Of what is equal in all else, the higher one is drawn later.</summary>
    internal int PlaceOf(IDrawn shown) => places.GetValueOrDefault(shown, -1);

    internal void Add(Camera camera) => cameras.Add(camera);
    internal void Remove(Camera camera) => cameras.Remove(camera);
    internal void Add(Light light) => lights.Add(light);
    internal void Remove(Light light) => lights.Remove(light);

    /// <summary>Those that draw into textures first, then by depth.</summary>
    internal List<Camera> CamerasInOrder
    {
        get
        {
            inOrder.Clear();
            foreach (Camera c in cameras)
            {
                int at = inOrder.Count;
                while (at > 0 && Before(c, inOrder[at - 1])) at--;
                inOrder.Insert(at, c);
            }
            return inOrder;

            static bool Before(Camera a, Camera b) =>
                a.Target != b.Target && (a.Target == null) != (b.Target == null) ? a.Target != null : a.Depth < b.Depth;
        }
    }

    /// <summary>Draws a mesh, given in the world's coordinates, with the coming frame only.</summary>
    public void ShowOnce(Mesh mesh, Material material, int layer = 0)
    {
        if (World.Current.Graphics is not null) once.Add((mesh, material, layer));
    }

    /// <summary>Asks everything that shows itself to join a list.</summary>
    internal void Gather(DrawList list)
    {
        for (int i = 0, end = drawn.Count; i < end; i++)
        {
            if (drawn[i] is not { } shown) continue;
            try { shown.Draw(list); }
            catch (Exception e) { Log.Exception(e, shown as EngineObject); }
        }
        foreach ((Mesh mesh, Material material, int layer) in once)
        {
            if (list.OverScreen || !mesh.Alive || !list.Sees(layer) || !list.Sees(mesh.Bounds)) continue;
            ref DrawItem item = ref list.Add();
            (item.Mesh, item.Material, item.Distance) = (mesh, material, list.DistanceTo(mesh.Bounds.Center));
        }
    }

    internal void EndFrame()
    {
        once.Clear();
        Held = false;
        RenderTextures.Tidy();
    }

    /// <summary>Brings up to date what is the same for all cameras.</summary>
    internal void Prepare()
    {
        if (holes > 0) Close();
        Globals.SetVector(time, new(Clock.Now, Clock.Delta, Clock.UnscaledNow, Clock.Frame));
        Globals.SetColor(ambient, Ambient);
        Light? sun = lights.Find(static l => l.Shines);
        Globals.SetVector(lightDirection, sun is null ? new(0, 1, 0, 0) : new(-sun.Transform.Forward, 0));
        Globals.SetColor(lightColor, sun is null ? Color.Clear : sun.Color * sun.Intensity);
    }

    void Close()
    {
        int to = 0;
        for (int i = 0; i < drawn.Count; i++)
            if (drawn[i] is { } shown)
            {
                places[shown] = to;
                drawn[to++] = shown;
            }
        drawn.RemoveRange(to, drawn.Count - to);
        holes = 0;
    }
}

/// <summary>Whether surfaces use the directions from which baked light came, or take it as coming from everywhere.</summary>
public enum LightmapMode { NonDirectional, CombinedDirectional }

/// <summary>
/// Baked light: its colours, where it came from (as colours, a half is 0), and for shaders that ask for them the shadows of lamps that
/// still move.
/// </summary>
[Authored]
public sealed class Lightmap
{
    public Texture? color, direction, shadowMask;
}
