/*
 * Rebuilds the vertices of all living particles whenever Draw has something to show, and hands
 * them to the list as one item for each kind. Draw stops early if nothing lives or the bounds are
 * out of sight; otherwise it adds trails, if there are any, and then either meshes or flat
 * pictures. The three builders read the columns of living, and take growth and colour from two
 * tables that sample themselves again when their sources change. They write places in world
 * coordinates, which is why the items get no space of their own.
 */
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Where the flat side of a particle points.</summary>
public enum ParticleFacing
{
    Camera,
    /// <summary>It lies in the x-y plane of its object.</summary>
    Object,
    /// <summary>To the camera as well as it can while its upper edge points where it flies.</summary>
    Way,
}

// What an effect looks like. All its particles are one piece in the draw list.
public sealed partial class Particles
{
    /// <summary>None: the material's texture, or a white square.</summary>
    [Authored] public Sprite? Sprite { get; set; }
    [Authored] public ParticleSheet Sheet { get; set; } = new();
    /// <summary>
    /// Multiplied into every sample of the colour table, so a change of it makes the table fill
    /// again at the next drawing.
    /// </summary>
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public ParticleFacing Facing { get; set; }
    /// <summary>Particles that face their way grow longer by what they fly in so many seconds.</summary>
    [Authored] public float Stretch { get; set; }

    /// <summary>Shown in place of a flat picture, in the directions of the object.</summary>
    [Authored] public Mesh? Mesh { get; set; }
    /// <summary>How each mesh is turned before all else, in degrees.</summary>
    [Authored] public Vector3 MeshAngles { get; set; }

    /// <summary>
    /// How long a place of a particle's way is shown behind it, in seconds; 0 for no trails. The second material is theirs, or else the
    /// first.
    /// </summary>
    [Authored] public float TrailTime { get; set; }
    /// <summary>A width of 1 is as wide as the particle.</summary>
    [Authored] public RibbonStyle Trail { get; set; } = new();

    readonly CurveTable sizeOverLife = new();
    readonly ColorTable colorOverLife = new();
    /// <summary>
    /// Made at first use, then cleared and refilled, so that a drawing need not create new ones.
    /// </summary>
    Geometry? pictures, meshes, trails;
    Canvas? canvas;
    int canvasFoundIn = -1; // the tree's version then

    private protected override bool OverScreen
    {
        get
        {
            // The canvas is looked up again only when the tree's version has changed; one that has
            // died since counts as none.
            int tree = World.Current.Canvases.TreeVersion;
            if (canvasFoundIn != tree) (canvas, canvasFoundIn) = (Canvas.Around(Transform), tree);
            return canvas is { dead: false } c && c.OverScreen;
        }
    }

    /// <summary>
    /// The two bounds lean on each other, but never in a circle: in local space this one measures
    /// and Bounds transforms the result, in any other space it is the other way round.
    /// </summary>
    public override Bounds LocalBounds => Space == ParticleSpace.Local ? Reach(Vector3.One) : Bounds.Transformed(Transform.ToLocal);
    public override Bounds Bounds =>
        Space == ParticleSpace.Local ? LocalBounds.Transformed(Transform.ToWorld) : Reach(Transform.WorldScale);

    /// <summary>Around all particles with their size, their stretch and their trails, if not to a hair.</summary>
    Bounds Reach(Vector3 scale)
    {
        Bounds box = living.Bounds();
        // The longest way flown at the highest speed of birth, within the stretch or the trail
        // time, whichever is longer.
        float largest = MathF.Max(Size.From, Size.To), way = MathF.Max(Stretch, TrailTime) * MathF.Max(Speed.From, Speed.To);
        if (Mesh is { dead: false } mesh) largest *= mesh.Bounds.Size.Length();
        // With a curve the highest sample alone decides, so it starts at 0. Without one the table
        // is empty, the loop does nothing and the size stays as it is.
        float growth = SizeOverLife.Keys.Count > 0 ? 0 : 1;
        foreach (float f in sizeOverLife.Of(SizeOverLife)) growth = MathF.Max(growth, f);
        box.Expand((largest * growth * 1.5f + way * 2) * MathF.Max(MathF.Abs(scale.X), MathF.Abs(scale.Y)));
        return box;
    }

    protected override void Draw(DrawList list)
    {
        if (living.Count == 0 || !list.Sees(Bounds)) return;
        // The columns for trails exist only after the first Trace; before it ReadTrail would have
        // nothing to read.
        if (TrailTime > 0 && living.HasTrails)
        {
            DrawTrails(list);
            ref DrawItem item = ref AddItem(list, Transform.Position, MaterialSpan.Length > 1 ? 1 : 0);
            (item.Geometry, item.Space) = (trails, null);
        }
        // A destroyed mesh counts as none, and the effect falls back to flat pictures.
        if (Mesh is { dead: false } mesh)
        {
            DrawMeshes(mesh.ToGeometry());
            ref DrawItem item = ref AddItem(list, Transform.Position);
            (item.Geometry, item.Space) = (meshes, null);
        }
        else
        {
            DrawPictures(list);
            ref DrawItem item = ref AddItem(list, Transform.Position);
            (item.Geometry, item.Space, item.Texture) = (pictures, null, Sprite is { dead: false } s ? s.Texture : null);
        }
    }

    /// <summary>
    /// How a list looks at things: the directions of its picture, and the eye or, where all lines of sight are parallel, their direction.
    /// </summary>
    static (Vector3 Right, Vector3 Up, Vector3 Eye, bool Parallel) View(DrawList list) => list.Camera is { Alive: true } camera
        ? (camera.Transform.Right, camera.Transform.Up, list.LooksFrom, camera.Orthographic)
        : (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, true);

    void DrawPictures(DrawList list)
    {
        int count = living.Count;
        Matrix4x4 toWorld = Transform.ToWorld, place = Space == ParticleSpace.Local ? toWorld : Matrix4x4.Identity;
        // The camera's directions lack the object's scale and get it here, without its sign. The
        // rows of toWorld used for Object facing carry it already.
        Vector3 scale = Vector3.Abs(Transform.WorldScale);
        (Vector3 right, Vector3 up, Vector3 eye, bool parallel) = View(list);
        (right, up) = Facing == ParticleFacing.Object
            ? (new(toWorld.M11, toWorld.M12, toWorld.M13), new(toWorld.M21, toWorld.M22, toWorld.M23))
            : (right * scale.X, up * scale.Y);

        // The part of the texture that the first picture covers.
        Rect uv = Sprite is { dead: false } sprite ? sprite.UV : new(0, 0, 1, 1);
        int columns = Math.Max(1, Sheet.columns), pictureCount = Sheet.Count;
        // The lower left corner of the upper left picture, as v runs upwards. Four columns and two
        // rows over a whole texture give cells of 0.25 x 0.5 and the corner (0, 0.5).
        Vector2 cell = uv.Size / new Vector2(columns, Math.Max(1, Sheet.rows)), corner = new(uv.MinX, uv.MaxY - cell.Y);
        float rounds = Sheet.rounds * pictureCount;
        // The height of a particle is its size, and the width follows the picture's shape in
        // pixels: 100 x 50 gives an aspect of 2. Without a sprite the texture counts as square.
        Vector2 pixels = cell * (Sprite is { dead: false } s ? s.Texture.Size : Vector2.One);
        float aspect = pixels.X / pixels.Y;

        ReadOnlySpan<float> ages = living[ParticleColumn.Age], sizes = living[ParticleColumn.Size];
        ReadOnlySpan<float> xs = living[ParticleColumn.X], ys = living[ParticleColumn.Y], zs = living[ParticleColumn.Z];
        ReadOnlySpan<float> births = living[ParticleColumn.Color], firsts = living[ParticleColumn.Picture];
        ReadOnlySpan<float> growth = sizeOverLife.Of(SizeOverLife);
        ReadOnlySpan<uint> colors = colorOverLife.Of(ColorOverLife, Colors, Color);
        // If nothing turns, the sines are neither computed nor read, and those columns may hold
        // old numbers.
        bool turned = Rotation != default || Turn != default, flying = Facing == ParticleFacing.Way;
        if (turned) living.FindSines();
        ReadOnlySpan<float> sines = living[ParticleColumn.Sine], cosines = living[ParticleColumn.Cosine];

        pictures ??= new();
        pictures.Clear();
        // The loop writes through a bare reference without bounds checks, so it must fill just the
        // count * 4 vertices reserved here, and nothing may extend the geometry meanwhile.
        ref Vertex to = ref System.Runtime.InteropServices.MemoryMarshal.GetReference(pictures.Extend(count * 4));
        for (int i = 0; i < count; i++, to = ref Unsafe.Add(ref to, 4))
        {
            // The tables do not clamp the age: one well above 1 would read past their end, so the
            // dead must be taken out before drawing.
            float age = ages[i], half = sizes[i] * 0.5f;
            if (!growth.IsEmpty) half *= CurveTable.Read(growth, age);
            Vector3 center = new(xs[i], ys[i], zs[i]);
            if (Space == ParticleSpace.Local) center = Vector3.Transform(center, place);

            // Both reach from the centre to an edge, hence half the size. Flying particles replace
            // them and ignore their angle.
            Vector3 side = right * (half * aspect), top = up * half;
            if (flying) AlongSpeed(i, center, half, ref side, ref top);
            else if (turned)
            {
                // Turns both counterclockwise: at a quarter turn, sin 1 and cos 0, the side points
                // along up and the top along minus right.
                float sin = sines[i], cos = cosines[i];
                (side, top) = ((right * cos + up * sin) * (half * aspect), (up * cos - right * sin) * half);
            }

            Vector2 low = corner;
            if (pictureCount > 1)
            {
                // Wraps around the sheet: with 8 pictures, 1 round, a first picture of 6 and an
                // age of 0.5 it is (6 + 4) % 8 = 2.
                int picture = (int)(firsts[i] + age * rounds) % pictureCount;
                // Later rows lie lower, hence the minus. Picture 5 of four columns is in column 1
                // and row 1.
                low += new Vector2(picture % columns, -(picture / columns)) * cell;
            }
            Vector2 high = low + cell;
            uint color = ColorTable.Read(colors, births[i], age);
            // The corners go lower left, upper left, upper right, lower right, and each texture
            // corner must match its place.
            to = new(center - side - top, color, low);
            Unsafe.Add(ref to, 1) = new(center - side + top, color, new(low.X, high.Y));
            Unsafe.Add(ref to, 2) = new(center + side + top, color, high);
            Unsafe.Add(ref to, 3) = new(center + side - top, color, new(high.X, low.Y));
        }

        void AlongSpeed(int i, Vector3 center, float half, ref Vector3 side, ref Vector3 top)
        {
            Vector3 speed = SpeedOf(i);
            if (Space == ParticleSpace.Local) speed = Vector3.TransformNormal(speed, toWorld);
            float fast = speed.Length();
            // At right angles to both the flight and the line of sight, so the picture turns about
            // its path until it faces the eye.
            Vector3 across = Vector3.Cross(speed, parallel ? eye : center - eye);
            if (fast < 1e-6f || across.LengthSquared() < 1e-12f) return; // it flies to the eye: no direction is better than another
            // Only the direction changes; the width with its aspect and scale stays.
            side = Vector3.Normalize(across) * side.Length();
            // Half the height plus half of what it flies in Stretch seconds: half 0.5, speed 10
            // and stretch 0.1 give 0.5 + 0.5 = 1, so 2 from end to end.
            top = speed / fast * (half * scale.Y + fast * Stretch * 0.5f);
        }
    }

    Vector3 SpeedOf(int i) => new(living[ParticleColumn.SpeedX][i], living[ParticleColumn.SpeedY][i], living[ParticleColumn.SpeedZ][i]);

    void DrawMeshes(Geometry mesh)
    {
        // Not in quads, because each copy brings the triangles of its mesh.
        meshes ??= new(quads: false);
        meshes.Clear();
        Matrix4x4 toWorld = Transform.ToWorld, turned = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(MeshAngles));
        ReadOnlySpan<float> ages = living[ParticleColumn.Age], growth = sizeOverLife.Of(SizeOverLife);
        ReadOnlySpan<uint> colors = colorOverLife.Of(ColorOverLife, Colors, Color);
        ReadOnlySpan<Vertex> corners = mesh.Vertices;
        ReadOnlySpan<int> triangles = mesh.Indices;
        for (int i = 0; i < living.Count; i++)
        {
            float size = living[ParticleColumn.Size][i] * (growth.IsEmpty ? 1 : CurveTable.Read(growth, ages[i]));
            Vector3 center = living.PlaceOf(i);
            if (Space == ParticleSpace.Local) center = Vector3.Transform(center, toWorld);
            // Applied from left to right: the fixed turn of the mesh, the particle's own angle
            // about z, its size, and last the object's rotation and scale, in world space too.
            Matrix4x4 m = turned * Matrix4x4.CreateRotationZ(living[ParticleColumn.Angle][i]) * Matrix4x4.CreateScale(size) * toWorld;
            // Replaces the object's position, which the product contains; the centre is already a
            // place in the world.
            m.Translation = center;
            uint color = ColorTable.Read(colors, living[ParticleColumn.Color][i], ages[i]);
            // Taken before Extend, since the mesh's indices count from its own first vertex and
            // must be moved by what is there already.
            int first = meshes.Vertices.Length;
            Span<Vertex> to = meshes.Extend(corners.Length);
            // A vertex of full white takes the particle's colour as it is, which spares converting
            // and multiplying.
            for (int n = 0; n < to.Length; n++)
                to[n] = new(Vector3.Transform(corners[n].Position, m),
                    corners[n].Color == uint.MaxValue ? color : (Color.FromBytes(corners[n].Color) * Color.FromBytes(color)).ToBytes(),
                    corners[n].UV);
            // One or two indices left over at the end are ignored.
            for (int n = 0; n + 2 < triangles.Length; n += 3)
                meshes.AddTriangle(first + triangles[n], first + triangles[n + 1], first + triangles[n + 2]);
        }
    }

    void DrawTrails(DrawList list)
    {
        trails ??= new();
        trails.Clear();
        (_, _, Vector3 eye, bool parallel) = View(list);
        float scale = MathF.Abs(Transform.WorldScale.X);
        ReadOnlySpan<float> ages = living[ParticleColumn.Age], growth = sizeOverLife.Of(SizeOverLife);
        ReadOnlySpan<uint> colors = colorOverLife.Of(ColorOverLife, Colors, Color);
        // One more than the points kept, for the place where the particle is now. It is shared by
        // all particles, as ReadTrail overwrites every entry.
        Span<Vector3> way = stackalloc Vector3[LivingParticles.TrailPoints + 1];
        for (int i = 0; i < living.Count; i++)
        {
            living.ReadTrail(i, way);
            if (Space == ParticleSpace.Local)
                foreach (ref Vector3 p in way) p = Transform.TransformPoint(p);
            // The whole ribbon takes the size and colour that the particle has now, not those it
            // had along the way.
            float size = living[ParticleColumn.Size][i] * (growth.IsEmpty ? 1 : CurveTable.Read(growth, ages[i])) * scale;
            uint color = ColorTable.Read(colors, living[ParticleColumn.Color][i], ages[i]);
            Ribbon.Add(trails, way, false, Trail, eye, parallel, size, Color.FromBytes(color));
        }
    }
}
