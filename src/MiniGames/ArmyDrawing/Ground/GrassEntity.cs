using Clipper2Lib;

namespace Kestrin;

/// <summary>
/// A block of ground that the player digs channels into. Its picture is hidden by a mask, a pixel for each unit; colliders run along
/// the outlines of what is left, and grass grows on them.
/// </summary>
public class GrassEntity : Component
{
    const int CornersBetweenTufts = 6, FarFromTuft = 40, MostCircles = 300; // in a frame

    /// <summary>0 by 0 makes it a mere object.</summary>
    public Vector2 Size;
    public float EdgeRadius = 3;
    /// <summary>The picture, of one unit's size. Its material gets the mask as "_Mask": opaque where nothing is left.</summary>
    public SceneObject? BigGrass;
    /// <summary>The frame of the outlines.</summary>
    public SceneObject? ColliderRoot;
    /// <summary>The frame of the mask, whose middle is its origin.</summary>
    public SceneObject? BrushRoot;
    public SceneObject? GrassPrefab, BrushPrefab;
    /// <summary>Circles drawn into the mask in a frame; more wait.</summary>
    public int famerCirclePixelCount = 10;
    /// <summary>Between two circles along a drag.</summary>
    public float radius = 20;
    public Color color = Color.White;

    [Runtime] public Camera? MainCamera;
    [Runtime] public GrassGameController? Controller;

    readonly Queue<CirclePixelStruct> CirclePixelQueue = [];
    readonly List<ChainCollider2D> colliders = []; // one for each outline; the first one stands on ColliderRoot itself
    readonly Dictionary<Point64, SceneObject> _grassPosDic = [];
    readonly HashSet<Point64> kept = [];
    readonly List<Point64> gone = [];
    Paths64 _shapeData = [];
    Texture? tex;

    Vector2 lastDrawPoint; // on the screen: up to there the drag has dug
    bool digs; // the finger was put on the ground

    bool Inert => Size.LengthSquared() < 1e-10f;

    protected override void OnCreated()
    {
        if (Inert) return;
        GrassObjectPool.Me.InitPrefabPool(GrassPrefab, 0);
        GrassObjectPool.Me.InitPrefabPool(BrushPrefab, 0);

        Vector2 half = Size / 2;
        (long x, long y) = ((long)half.X, (long)half.Y);
        _shapeData = [[new(-x, y), new(x, y), new(x, -y), new(-x, -y)]];
        ShowOutlines();

        tex = new((int)Size.X, (int)Size.Y) { Name = $"{Name} mask" };
        tex.Edit().Fill(new Color(1, 1, 1, 0).ToBytes());
        BigGrass!.Transform.LocalScale = new(Size, 1);
        BigGrass.Get<SpriteRenderer>()!.Material!.SetTexture("_Mask", tex);
    }

    protected override void OnDestroyed()
    {
        foreach (SceneObject tuft in _grassPosDic.Values) GrassObjectPool.Me.SetObj(GrassPrefab!.Name, tuft);
        _grassPosDic.Clear();
        DestroyNow(tex);
    }

    // ---- digging ----

    protected override void OnUpdate()
    {
        if (Inert || Controller is not { Alive: true, IsGameOver: false }) return;
        bool dug = false;
        foreach (ref readonly InputEvent e in Input.Events) // where the finger went between two pictures counts, too
        {
            if (e.Finger != 0 || e.Button != 0) continue;
            if (e.Kind == InputKind.Press) dug |= BeginDrag(e.Position);
            else if (e.Kind is InputKind.Move or InputKind.Release && digs && (Input.ButtonHeld(0) || Input.ButtonReleased(0)))
                dug |= ContinueDrag(e.Position, ends: e.Kind == InputKind.Release);
        }
        Show(dug);
        for (int i = Math.Min(CirclePixelQueue.Count, famerCirclePixelCount); i > 0; i--) Clear(CirclePixelQueue.Dequeue());
    }

    static bool IsOverUI() => Input.Touches.Count > 0 && World.Current.Pointers.IsOver(Input.Touches[0].Id);

    bool BeginDrag(Vector2 pointer)
    {
        digs = !IsOverUI();
        if (!digs) return false;
        Controller!.fristSlide = true;
        lastDrawPoint = pointer;
        return DigAt(pointer);
    }

    /// <summary>Digs along the way since the last circle, as densely in every window and however seldom it is asked.</summary>
    bool ContinueDrag(Vector2 pointer, bool ends)
    {
        Vector2 way = pointer - lastDrawPoint;
        float units = way.Length() * 2 * MainCamera!.OrthographicSize / Screen.Height;
        float step = Math.Max(radius, 1);
        int parts = (int)Math.Min(units / step, MostCircles);
        bool dug = false;
        for (int i = 0; i < parts; i++)
        {
            lastDrawPoint += way * (step / units);
            dug |= DigAt(lastDrawPoint);
        }
        if (ends && units - parts * step > 1) dug |= DigAt(pointer);
        digs = !ends;
        return dug;
    }

    void Show(bool dug)
    {
        if (!dug) return;
        ShowOutlines(withGrass: true);
        ZelmAudioManager.GetSingleton().PlayZelmDig();
    }

    bool DigAt(Vector2 screen) => Dig(MainCamera!.ScreenToWorld(new(screen, 0)), GrassGloabelSetting.DIG_RADIUS);

    bool Dig(Vector3 world, int radius)
    {
        if (!Reaches(world.AsVector2(), radius)) return false;
        CirclePixelQueue.Enqueue(new(radius, BrushRoot!.Transform.InverseTransformPoint(world).AsVector2()));
        _shapeData = GroundShape.Cut(_shapeData, ColliderRoot!.Transform.InverseTransformPoint(world).AsVector2(), radius);
        return true;
    }

    /// <summary>Whether a circle touches the block, which stands upright in the world.</summary>
    bool Reaches(Vector2 world, float radius)
    {
        Vector2 way = world - Transform.Position.AsVector2();
        return Vector2.Distance(way, Vector2.Clamp(way, -Size / 2, Size / 2)) <= radius;
    }

    /// <summary>Whether a place of the world lies in what is left.</summary>
    public bool Holds(Vector3 world)
    {
        if (Inert) return false;
        Vector2 here = ColliderRoot!.Transform.InverseTransformPoint(world).AsVector2();
        Point64 point = new((long)here.X, (long)here.Y);
        int around = 0; // outlines of the ground, and of holes in it
        foreach (Path64 path in _shapeData)
            if (Clipper.PointInPolygon(point, path) != PointInPolygonResult.IsOutside) around++;
        return around % 2 == 1;
    }

    /// <summary>Digs holes with half of the radii given.</summary>
    public void InitHoleData(IReadOnlyList<Vector2> positions, IReadOnlyList<int> radii)
    {
        if (Inert) return;
        bool dug = false;
        for (int i = 0; i < positions.Count; i++) dug |= Dig(new(positions[i], 0), radii[i] / 2);
        if (dug) ShowOutlines(withGrass: true);
        while (CirclePixelQueue.TryDequeue(out CirclePixelStruct circle)) Clear(circle); // the first picture shows all of them
    }

    /// <summary>Makes a round hole in the picture.</summary>
    void Clear(in CirclePixelStruct circle)
    {
        Vector2 center = circle.pos + Size / 2;
        int r = circle.radius, x = (int)center.X, y = (int)center.Y;
        int left = Math.Max(x - r, 0), right = Math.Min(x + r, tex!.Width - 1), down = Math.Max(y - r, 0),
            up = Math.Min(y + r, tex.Height - 1);
        if (left > right || down > up) return;
        Span<uint> pixels = tex.Edit(left, down, right - left + 1, up - down + 1);
        uint dug = color.ToBytes();
        for (int j = down; j <= up; j++)
        {
            Span<uint> row = pixels.Slice(j * tex.Width, tex.Width);
            float room = r * r - (j - center.Y) * (j - center.Y);
            for (int i = left; i <= right; i++)
                if ((i - center.X) * (i - center.X) < room) row[i] = dug;
        }
    }

    // ---- what is left ----

    void ShowOutlines(bool withGrass = false)
    {
        for (int i = 0; i < _shapeData.Count; i++) ShowOutline(i, _shapeData[i]);
        for (int i = _shapeData.Count; i < colliders.Count; i++) colliders[i].SceneObject.Active = false;
        if (withGrass) PlaceGrass();
    }

    void ShowOutline(int i, Path64 path)
    {
        if (i == colliders.Count)
        {
            SceneObject carrier = i == 0 ? ColliderRoot! : new($"newCollider_{i}", ColliderRoot!.Transform) { Layer = SceneObject.Layer };
            ChainCollider2D added = carrier.Add<ChainCollider2D>();
            added.Radius = EdgeRadius;
            colliders.Add(added);
        }
        ChainCollider2D collider = colliders[i];
        collider.SceneObject.Active = true;
        if (IsAlong(path, collider.Points)) return;
        Vector2[] points = new Vector2[path.Count + 1];
        for (int k = 0; k < path.Count; k++) points[k] = new(path[k].X, path[k].Y);
        points[^1] = points[0];
        collider.Points = points;
    }

    static bool IsAlong(Path64 path, Vector2[] points)
    {
        if (points.Length != path.Count + 1) return false;
        for (int k = 0; k < path.Count; k++)
            if (points[k].X != path[k].X || points[k].Y != path[k].Y) return false;
        return true;
    }

    void PlaceGrass()
    {
        Vector2 last = new(999);
        kept.Clear();
        foreach (Path64 path in _shapeData)
            for (int i = 0; i < path.Count; i += CornersBetweenTufts)
            {
                Point64 place = path[i];
                Vector2 here = new(place.X, place.Y);
                if (Vector2.DistanceSquared(here, last) <= FarFromTuft * FarFromTuft) continue;
                last = here;
                kept.Add(place);
                if (!_grassPosDic.ContainsKey(place)) Grow(place);
            }
        foreach (Point64 place in _grassPosDic.Keys)
            if (!kept.Contains(place)) gone.Add(place);
        foreach (Point64 place in gone)
        {
            GrassObjectPool.Me.SetObj(GrassPrefab!.Name, _grassPosDic[place]);
            _grassPosDic.Remove(place);
        }
        gone.Clear();
    }

    void Grow(Point64 place)
    {
        if (GrassObjectPool.Me.GetObj(GrassPrefab!.Name) is not { Alive: true } tuft) return;
        _grassPosDic[place] = tuft;
        tuft.Transform.SetParent(ColliderRoot!.Transform, false);
        tuft.Transform.LocalPosition = new(place.X, place.Y, 0);
        tuft.Transform.LocalScale = new(GrassGloabelSetting.GRASS_SCALE, GrassGloabelSetting.GRASS_SCALE, 1);
        tuft.Active = true;
    }
}

/// <summary>A round hole that the mask is still to get.</summary>
/// <param name="radius">In pixels.</param>
/// <param name="pos">In the frame of the mask.</param>
public readonly record struct CirclePixelStruct(int radius, Vector2 pos);
