using Clipper2Lib;

namespace Engine;

/// <summary>
/// A mesh that leads an outline along the <see cref="Spline"/> on its object or the nearest above: a road, a rail, a pipe. The object's
/// <see cref="MeshRenderer"/> shows it and its <see cref="MeshCollider3D"/> is made of it, whichever of them is there. It is made when
/// the object first comes into play, and anew only on request.
/// </summary>
public sealed class SplineMesh : Component
{
    const float Straight = 0.99998f, Edge = 0.8f; // cosines of 0.4 and 37 degrees

    /// <summary>
    /// Across the spline, x to the right and y up, in the units of the spline's object. Of an open one that leads to the right, the
    /// upper side is the front; of a closed one the outside is.
    /// </summary>
    [Authored] Vector2[] outline = [new(-1, 0), new(1, 0)];
    [Authored] bool closed = false;

    /// <summary>The longest piece in bends; straight stretches are of one piece.</summary>
    [Authored, Between(0.01, 1000)] public float PieceLength { get; set; } = 1;
    /// <summary>So much of the spline's length a texture covers; its width lies round the outline.</summary>
    [Authored, Between(0.001, 100000)] public float TextureLength { get; set; } = 1;

    /// <summary>A corner of the outline: its front looks one way, or two ways where it has an edge.</summary>
    readonly record struct Corner(Vector2 Place, Vector2 Normal, float Around);

    Mesh? mesh;

    /// <summary>The own mesh; none before it was made.</summary>
    public Mesh? Mesh => mesh;

    public Spline? Spline => GetInParents<Spline>(includeInactive: true);

    public void SetOutline(ReadOnlySpan<Vector2> corners, bool closed = false) => (outline, this.closed) = ([.. corners], closed);

    protected internal override void OnCreated()
    {
        if (mesh == null) Rebuild();
    }

    protected internal override void OnDestroyed() => DestroyNow(mesh);

    /// <summary>Makes the mesh from the spline as it is now, also while the object is hidden.</summary>
    public void Rebuild()
    {
        if (mesh == null) mesh = new() { Name = Name };
        mesh.Clear();
        if (Spline is { Alive: true } spline && outline.Length > 1) Fill(mesh, spline);
        else Log.Error($"{SceneObject.Path}: this SplineMesh has no {(Spline == null ? "Spline on its object or above" : "outline")}");
        if (Get<MeshRenderer>() is { Alive: true } renderer) renderer.SharedMesh = mesh;
        if (Get<MeshCollider3D>() is { Alive: true } collider) collider.Mesh = mesh;
    }

    void Fill(Mesh into, Spline spline)
    {
        SplineShape shape = spline.NewShape();
        if (shape.Length <= 0) return;
        List<(int From, int To)> sides = [];
        List<Corner> ring = Ring(sides);
        List<float> places = Places(shape);
        Matrix4x4 place = spline.Transform == Transform ? Matrix4x4.Identity : spline.Transform.ToWorld * Transform.ToLocal;

        List<Vector3> vertices = new(ring.Count * places.Count), normals = new(vertices.Capacity);
        List<Vector2> uv = new(vertices.Capacity);
        List<int> triangles = new(sides.Count * (places.Count - 1) * 6);
        for (int i = 0; i < places.Count; i++)
        {
            SplinePoint p = shape.Sample(places[i]);
            Vector3 right = Vector3.Cross(p.Up, p.Tangent);
            foreach (Corner c in ring)
                Add(p.Position + c.Place.X * right + c.Place.Y * p.Up, c.Normal.X * right + c.Normal.Y * p.Up,
                    new(c.Around, places[i] / TextureLength));
            if (i == 0) continue;
            int here = i * ring.Count, before = here - ring.Count;
            foreach ((int a, int b) in sides)
                triangles.AddRange([before + a, here + a, here + b, before + a, here + b, before + b]);
        }
        if (closed && !spline.Closed)
        {
            AddEnd(shape.Sample(0), -1);
            AddEnd(shape.Sample(shape.Length), 1);
        }
        (into.Vertices, into.Normals, into.UV, into.Triangles) = ([.. vertices], [.. normals], [.. uv], [.. triangles]);

        int Add(Vector3 at, Vector3 normal, Vector2 onTexture)
        {
            vertices.Add(Vector3.Transform(at, place));
            normals.Add(Vector3.Normalize(Vector3.TransformNormal(normal, place)));
            uv.Add(onTexture);
            return vertices.Count - 1;
        }

        void AddEnd(in SplinePoint p, int way)
        {
            PathD path = [.. outline.Select(c => new PointD(c.X, c.Y))];
            if (Clipper.Triangulate([path], 4, out PathsD parts) != TriangulateResult.success) return; // it crosses itself
            Vector3 right = Vector3.Cross(p.Up, p.Tangent);
            foreach (PathD part in parts)
            {
                bool turned = Clipper.Area(part) > 0 == way > 0; // seen from behind it runs clockwise
                int[] corners = new int[3];
                for (int i = 0; i < 3; i++)
                {
                    Vector2 c = new((float)part[i].x, (float)part[i].y);
                    corners[i] = Add(p.Position + c.X * right + c.Y * p.Up, way * p.Tangent, c);
                }
                triangles.AddRange(turned ? corners : [corners[0], corners[2], corners[1]]);
            }
        }
    }

    /// <summary>The corners of one section, and which of them each side of the outline joins.</summary>
    List<Corner> Ring(List<(int From, int To)> sides)
    {
        Vector2[] all = closed ? [.. outline, outline[0]] : outline;
        float area = 0, length = 0;
        for (int i = 1; i < all.Length; i++)
        {
            area += all[i - 1].X * all[i].Y - all[i].X * all[i - 1].Y;
            length += Vector2.Distance(all[i - 1], all[i]);
        }
        if (closed && area > 0) Array.Reverse(all); // round clockwise, the outside is the front
        List<Corner> ring = [];
        float around = 0;
        for (int i = 0; i + 1 < all.Length; i++)
        {
            Vector2 normal = Normal(i);
            Vector2? before = i > 0 ? Normal(i - 1) : closed ? Normal(all.Length - 2) : null;
            Vector2? behind = i + 2 < all.Length ? Normal(i + 1) : closed ? Normal(0) : null;
            if (i == 0 || !Smooth(normal, before)) ring.Add(new(all[i], Shared(normal, before), around / length));
            around += Vector2.Distance(all[i], all[i + 1]);
            ring.Add(new(all[i + 1], Shared(normal, behind), around / length));
            sides.Add((ring.Count - 2, ring.Count - 1));
        }
        return ring;

        Vector2 Normal(int side)
        {
            Vector2 way = all[side + 1] - all[side];
            return way == default ? Vector2.UnitY : Vector2.Normalize(new(-way.Y, way.X));
        }

        static bool Smooth(Vector2 normal, Vector2? other) => other is { } o && Vector2.Dot(normal, o) > Edge;
        static Vector2 Shared(Vector2 normal, Vector2? other) => Smooth(normal, other) ? Vector2.Normalize(normal + other!.Value) : normal;
    }

    /// <summary>Where sections stand: close in bends, at the ends only of straight stretches.</summary>
    List<float> Places(SplineShape shape)
    {
        int count = (int)Math.Clamp(MathF.Ceiling(shape.Length / MathF.Max(PieceLength, 0.01f)), 1, 10_000);
        List<float> places = [0];
        Vector3 way = shape.Sample(0).Tangent;
        for (int i = 1; i < count; i++)
        {
            float here = shape.Length * i / count;
            if (Vector3.Dot(way, shape.Sample(shape.Length * (i + 1) / count).Tangent) > Straight) continue;
            places.Add(here);
            way = shape.Sample(here).Tangent;
        }
        places.Add(shape.Length);
        return places;
    }
}
