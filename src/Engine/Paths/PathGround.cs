using Jitter2.Collision.Shapes;

namespace Engine;

/// <summary>
/// Marks the ground that agents (<see cref="PathAgent"/>) walk on: the solid 3D colliders on this object and below it. Whatever other
/// solid collider stands there without a body is in the way, and what is changed there later is noticed. One place has one ground,
/// the uppermost.
/// </summary>
public sealed class PathGround : Component
{
    const int MostCells = 1 << 20;
    const int TileCells = 8;
    const float Steepest = 0.6f; // the least upward part of a normal that can be stood on

    /// <summary>The sides of the squares that it is divided into.</summary>
    [Authored] public float CellSize { get; set; } = 0.25f;
    /// <summary>How far agents stay away from what is in the way.</summary>
    [Authored] public float Radius { get; set; } = 0.3f;
    /// <summary>What hangs higher than this above the ground is not in the way.</summary>
    [Authored] public float Height { get; set; } = 1.6f;
    /// <summary>What is no higher than this is stepped over or climbed.</summary>
    [Authored] public float Climb { get; set; } = 0.3f;
    /// <summary>The layers of what is in the way.</summary>
    [Authored] public int LayerMask { get; set; } = -1;

    readonly List<Collider3D> floors = [];
    readonly List<RigidBodyShape> found = [];
    readonly List<Hit3D> hits = [];
    readonly Dictionary<int, PathField> fields = []; // by where they lead to
    readonly Stack<int> toVisit = [];
    Bounds? changed; // since it was last looked at
    Bounds box;
    Vector3 corner; // the lowest in x and z
    int columns, rows;
    float[] heights = []; // NaN where there is no ground
    bool[] free = []; // nothing is in the way there
    byte[] ways = []; // to which neighbours one can go, a bit for each
    int[] regions = []; // the same number for cells that can be reached from one another, 0 for those where nobody can stand

    /// <summary>The eight neighbours of a cell: first the straight ones, in a circle, then each one's next diagonal.</summary>
    internal static readonly (int X, int Z)[] Neighbours = [(1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1)];

    /// <summary>Another number whenever the ground has changed.</summary>
    internal int Version { get; private set; }
    internal int Cells => heights.Length;
    internal int Columns => columns;
    internal byte WaysFrom(int cell) => ways[cell];
    internal int RegionOf(int cell) => regions[cell];

    protected internal override void OnEnabled()
    {
        Resize(default);
        changed = new(Transform.Position, default); // nothing is known yet, so all of it is looked at
        World.Current.Paths.Grounds.Add(this);
    }

    protected internal override void OnDisabled() => World.Current.Paths.Grounds.Remove(this);

    /// <summary>Something solid appeared, vanished or moved.</summary>
    internal void Note(in Bounds area)
    {
        Bounds all = changed ?? area;
        all.Encapsulate(area);
        changed = all;
    }

    // ---- places ----

    /// <summary>The cell of a place, or none beside the ground.</summary>
    internal int CellAt(Vector3 place)
    {
        int x = (int)MathF.Floor((place.X - corner.X) / CellSize), z = (int)MathF.Floor((place.Z - corner.Z) / CellSize);
        return x >= 0 && z >= 0 && x < columns && z < rows ? z * columns + x : -1;
    }

    internal Vector3 MiddleOf(int cell) =>
        new(corner.X + (cell % columns + 0.5f) * CellSize, heights[cell], corner.Z + (cell / columns + 0.5f) * CellSize);

    internal float DistanceTo(Vector3 place)
    {
        Vector3 away = place - box.ClosestPoint(place);
        return away.Length();
    }

    /// <summary>How high the ground is, slopes without steps.</summary>
    internal float HeightAt(Vector3 place)
    {
        int cell = CellAt(place);
        if (cell < 0 || float.IsNaN(heights[cell])) return place.Y;
        float x = (place.X - corner.X) / CellSize - 0.5f, z = (place.Z - corner.Z) / CellSize - 0.5f;
        int left = (int)MathF.Floor(x), near = (int)MathF.Floor(z);
        float own = heights[cell];
        return float.Lerp(float.Lerp(At(left, near), At(left + 1, near), x - left),
            float.Lerp(At(left, near + 1), At(left + 1, near + 1), x - left), z - near);

        float At(int x, int z)
        {
            if (x < 0 || z < 0 || x >= columns || z >= rows) return own;
            float h = heights[z * columns + x];
            return MathF.Abs(h - own) <= Climb ? h : own; // not for NaN either
        }
    }

    /// <summary>The nearest cell where one can stand; only in one region if that isn't 0.</summary>
    internal int FindFree(Vector3 place, int region = 0)
    {
        int x = Math.Clamp((int)MathF.Floor((place.X - corner.X) / CellSize), 0, columns - 1),
            z = Math.Clamp((int)MathF.Floor((place.Z - corner.Z) / CellSize), 0, rows - 1), best = -1;
        float least = float.MaxValue;
        for (int ring = 0; ring <= Math.Max(columns, rows); ring++)
        {
            if (best >= 0 && (ring - 1) * CellSize > least) break;
            for (int dz = -ring; dz <= ring; dz++)
                for (int dx = -ring; dx <= ring; dx += Math.Abs(dz) == ring || ring == 0 ? 1 : 2 * ring)
                {
                    (int cx, int cz) = (x + dx, z + dz);
                    if (cx < 0 || cz < 0 || cx >= columns || cz >= rows) continue;
                    int cell = cz * columns + cx;
                    if (regions[cell] == 0 || region != 0 && regions[cell] != region) continue;
                    Vector3 way = MiddleOf(cell) - place;
                    float distance = new Vector2(way.X, way.Z).Length();
                    if (distance < least) (least, best) = (distance, cell);
                }
        }
        return best;
    }

    /// <summary>Whether one can walk straight from one place to another.</summary>
    internal bool IsStraight(Vector3 from, Vector3 to)
    {
        int cell = CellAt(from), end = CellAt(to);
        if (cell < 0 || end < 0 || regions[cell] == 0) return false;
        Vector3 way = to - from;
        (int stepX, int stepZ) = (MathF.Sign(way.X), MathF.Sign(way.Z));
        (float perX, float perZ) = (CellSize / MathF.Abs(way.X), CellSize / MathF.Abs(way.Z)); // parts of the way
        Vector3 inCell = (from - corner) / CellSize;
        float nextX = perX * (stepX > 0 ? 1 - inCell.X % 1 : inCell.X % 1), nextZ = perZ * (stepZ > 0 ? 1 - inCell.Z % 1 : inCell.Z % 1);
        for (int left = columns + rows; cell != end && left > 0; left--)
        {
            bool sideways = stepZ == 0 || stepX != 0 && nextX < nextZ;
            int direction = sideways ? stepX > 0 ? 0 : 2 : stepZ > 0 ? 1 : 3;
            if ((ways[cell] & 1 << direction) == 0) return false;
            if (sideways) (cell, nextX) = (cell + stepX, nextX + perX);
            else (cell, nextZ) = (cell + stepZ * columns, nextZ + perZ);
        }
        return cell == end;
    }

    /// <summary>The ways to a cell from everywhere.</summary>
    internal PathField FieldTo(int goal)
    {
        if (!fields.TryGetValue(goal, out PathField? field)) fields[goal] = field = new(this, goal);
        field.Used = World.Current.Paths.Steps;
        return field;
    }

    /// <summary>Lets go of the ways that nobody asked for any more.</summary>
    internal void Forget(int before)
    {
        foreach ((int goal, PathField field) in fields)
            if (field.Used < before) fields.Remove(goal);
    }

    // ---- what the ground is like ----

    /// <summary>Looks again at the places that changed.</summary>
    internal void Refresh()
    {
        if (changed is not { } area) return;
        changed = null;
        floors.Clear();
        SceneObject.GetAllInChildren(floors);
        floors.RemoveAll(static c => !c.Present || c.Trigger);
        if (floors.Count == 0)
        {
            Resize(default);
            return;
        }
        Bounds all = floors[0].Bounds;
        foreach (Collider3D c in floors) all.Encapsulate(c.Bounds);
        if (Cells == 0 || all.Center != box.Center || all.Extents != box.Extents)
        {
            Resize(all);
            area = all;
        }

        int reach = (int)MathF.Ceiling(Radius / CellSize);
        (int left, int near, int right, int far) = Range(area, reach);
        if (left > right || near > far) return;
        bool differs = false;
        for (int z = near; z <= far; z += TileCells)
            for (int x = left; x <= right; x += TileCells)
                differs |= Look(x, z, Math.Min(x + TileCells - 1, right), Math.Min(z + TileCells - 1, far));
        if (!differs) return;

        for (int z = Math.Max(0, near - 1); z <= Math.Min(rows - 1, far + 1); z++)
            for (int x = Math.Max(0, left - 1); x <= Math.Min(columns - 1, right + 1); x++) Connect(x, z);
        FindRegions();
        fields.Clear();
        Version++;
    }

    void Resize(Bounds to)
    {
        bool known = to.Center == box.Center && to.Extents == box.Extents;
        (box, corner) = (to, to.Min);
        (columns, rows) = (Count(to.Size.X), Count(to.Size.Z));
        if ((long)columns * rows > MostCells)
        {
            if (!known) Log.Error($"{SceneObject.Path}: a ground of {to.Size.X:0} by {to.Size.Z:0} needs larger cells than {CellSize}");
            columns = rows = 0;
        }
        int cells = columns * rows;
        (heights, free, ways, regions) = (new float[cells], new bool[cells], new byte[cells], new int[cells]);
        Array.Fill(heights, float.NaN);
        fields.Clear();
        Version++;

        int Count(float size) => size <= 0 ? 0 : (int)MathF.Min(MostCells, MathF.Ceiling(size / CellSize));
    }

    (int Left, int Near, int Right, int Far) Range(Bounds area, int reach) => (
        Math.Max(0, (int)MathF.Floor(MathF.Max(-1, (area.Min.X - corner.X) / CellSize)) - reach),
        Math.Max(0, (int)MathF.Floor(MathF.Max(-1, (area.Min.Z - corner.Z) / CellSize)) - reach),
        Math.Min(columns - 1, (int)MathF.Floor(MathF.Min(columns, (area.Max.X - corner.X) / CellSize)) + reach),
        Math.Min(rows - 1, (int)MathF.Floor(MathF.Min(rows, (area.Max.Z - corner.Z) / CellSize)) + reach));

    /// <summary>Finds the ground in some cells and what stands on it. True if anything is different from before.</summary>
    bool Look(int left, int near, int right, int far)
    {
        Physics3D physics = World.Current.Physics3D;
        Vector3 min = new(corner.X + left * CellSize - Radius, box.Min.Y, corner.Z + near * CellSize - Radius),
            max = new(corner.X + (right + 1) * CellSize + Radius, box.Max.Y + Height, corner.Z + (far + 1) * CellSize + Radius);
        physics.FindSolid(Bounds.FromCorners(min, max), LayerMask, found);
        found.RemoveAll(shape => !StandsInTheWay(Physics3D.OwnerOf(shape)));
        float? level = found.Count == 1 ? LevelOf(Physics3D.OwnerOf(found[0]), min, max) : null;
        bool differs = false;
        for (int z = near; z <= far; z++)
            for (int x = left; x <= right; x++)
            {
                int cell = z * columns + x;
                Vector3 middle = new(corner.X + (x + 0.5f) * CellSize, box.Max.Y + 0.1f, corner.Z + (z + 0.5f) * CellSize);
                float height = level ?? float.NaN;
                if (level is null) physics.RayCastAll(middle, -Vector3.UnitY, hits, box.Size.Y + 0.2f);
                else hits.Clear();
                foreach (Hit3D hit in hits)
                {
                    if (!floors.Contains(hit.Collider)) continue;
                    if (hit.Normal.Y >= Steepest) height = hit.Point.Y;
                    break;
                }
                bool open = !float.IsNaN(height)
                    && (level is not null || found.Count == 0
                        || !Physics3D.Obstruct(found, middle with { Y = height + Climb }, Radius, Height - Climb));
                if (open == free[cell] && (height == heights[cell] || float.IsNaN(height) && float.IsNaN(heights[cell]))) continue;
                (heights[cell], free[cell], differs) = (height, open, true);
            }
        return differs;
    }

    /// <summary>The height of a place that one flat box covers, as most places are: no more has to be asked there.</summary>
    float? LevelOf(Collider3D only, Vector3 min, Vector3 max)
    {
        if (only is not BoxCollider3D || !floors.Contains(only) || MathF.Abs(only.Transform.Rotation.W) < 0.999999f) return null;
        Bounds b = only.Bounds;
        return b.Min.X <= min.X && b.Min.Z <= min.Z && b.Max.X >= max.X && b.Max.Z >= max.Z ? b.Max.Y : null;
    }

    bool StandsInTheWay(Collider3D c) =>
        c.Moves == BodyKind.Fixed && c.SceneObject.GetInParents<PathAgent>() == null;

    /// <summary>Finds the neighbours that one can go to from a cell.</summary>
    void Connect(int x, int z)
    {
        int cell = z * columns + x;
        byte found = 0;
        for (int i = 0; i < 8 && free[cell]; i++)
        {
            (int dx, int dz) = Neighbours[i];
            if (!Meets(x, z, x + dx, z + dz)) continue;
            // past corners only where both sides are free
            if (i > 3 && (!Meets(x, z, x + dx, z) || !Meets(x, z, x, z + dz))) continue;
            found |= (byte)(1 << i);
        }
        ways[cell] = found;

        bool Meets(int x, int z, int toX, int toZ) =>
            toX >= 0 && toZ >= 0 && toX < columns && toZ < rows && free[toZ * columns + toX]
            && MathF.Abs(heights[z * columns + x] - heights[toZ * columns + toX]) <= Climb;
    }

    void FindRegions()
    {
        Array.Clear(regions);
        int number = 0;
        for (int first = 0; first < Cells; first++)
        {
            if (!free[first] || regions[first] != 0) continue;
            regions[first] = ++number;
            toVisit.Push(first);
            while (toVisit.TryPop(out int cell))
                for (int i = 0; i < 4; i++)
                {
                    if ((ways[cell] & 1 << i) == 0) continue;
                    int next = cell + Neighbours[i].X + Neighbours[i].Z * columns;
                    if (regions[next] != 0) continue;
                    regions[next] = number;
                    toVisit.Push(next);
                }
        }
    }
}
