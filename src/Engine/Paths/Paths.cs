namespace Engine;

/// <summary>
/// Moves all agents in fixed steps. Each heads for the farthest place that it can walk straight to on its way. Who has others before it
/// that walk where it walks waits behind them, who meets one that doesn't goes past; so a crowd gets through a door.
/// </summary>
sealed class Paths
{
    const int SearchedCells = 60_000; // by all together in one step, some two milliseconds; the others wait for the next
    const int LookEvery = 8; // steps
    const float Room = 0.6f; // from here on others ahead count
    const float Near = 0.05f; // has arrived

    readonly List<int> way = [];
    int[] heads = [], following = []; // agents by places, to find those around one
    (int X, int Z)[] places = [];
    float placeSize;

    public List<PathAgent> Agents { get; } = [];
    public List<PathGround> Grounds { get; } = [];
    public int Steps { get; private set; }

    /// <summary>Something solid that no body moves appeared, vanished or moved.</summary>
    public void Note(in Bounds area)
    {
        foreach (PathGround g in Grounds) g.Note(area);
    }

    public void Step()
    {
        Steps++;
        if (Grounds.Count > 0) World.Current.Physics3D.Sync(); // so that the grounds hear of what changed
        foreach (PathGround g in Grounds)
        {
            // a new one is looked at before anybody walks, as long as its level still loads
            if (Agents.Count > 0 || g.Cells == 0 || Steps % 25 == 0) g.Refresh();
            if (Steps % 250 == 0) g.Forget(Steps - 250);
        }
        if (Agents.Count == 0) return;

        float seconds = Clock.FixedStep, widest = 0;
        int budget = SearchedCells;
        for (int i = 0; i < Agents.Count; i++)
        {
            PathAgent a = Agents[i];
            Vector3 now = a.Transform.Position;
            a.moved = a.known ? Flat(now - a.at) / seconds : default;
            (a.at, a.known, a.body) = (now, true, a.Get<Body3D>());
            a.heading = default;
            widest = MathF.Max(widest, a.Radius);
            if (a.Arrived && HasToGoOn(a)) a.Arrived = false;
            if (a.Walks) Aim(a, i, ref budget);
        }
        Arrange(widest * 2 + Room);
        for (int i = 0; i < Agents.Count; i++) Steer(i, seconds);
        foreach (PathAgent a in Agents) Move(a);
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Z);
    static Vector2 Unit(Vector2 v) => v.LengthSquared() > 1e-10f ? Vector2.Normalize(v) : default;

    /// <summary>Somebody pushed it away, or there is a new way to where it couldn't go.</summary>
    static bool HasToGoOn(PathAgent a) =>
        Flat(a.at - a.end).Length() > 0.25f || a.end != a.Destination && a.ground is { Alive: true } ground && a.seen != ground.Version;

    // ---- where to ----

    /// <summary>Finds the direction in which an agent wants to walk.</summary>
    void Aim(PathAgent a, int index, ref int budget)
    {
        if (a.ground is not { ActiveAndEnabled: true }) a.ground = FindGround(a);
        if (a.ground is not { Alive: true } ground) return;
        int here = ground.CellAt(a.at);
        if (here >= 0 && ground.RegionOf(here) == 0) here = -1;
        if (a.goal < 0 || a.seen != ground.Version || here >= 0 && ground.RegionOf(here) != ground.RegionOf(a.goal))
        {
            int start = here >= 0 ? here : ground.FindFree(a.at);
            if (start < 0) return; // nobody can stand anywhere
            Vector3 wanted = a.Destination!.Value;
            a.goal = ground.FindFree(wanted, ground.RegionOf(start));
            (a.seen, a.nextLook) = (ground.Version, 0);
            a.end = ground.CellAt(wanted) == a.goal ? wanted : ground.MiddleOf(a.goal);
        }

        if (here < 0) // pushed off the ground, or what is in the way came later
        {
            (a.next, a.nextLook) = (ground.MiddleOf(ground.FindFree(a.at, ground.RegionOf(a.goal))), 0);
        }
        else if (Steps >= a.nextLook || Vector2.Distance(Flat(a.at), Flat(a.next)) < ground.CellSize)
        {
            PathField field = ground.FieldTo(a.goal);
            if (field.Reach(here, ref budget))
            {
                (a.left, a.next) = (field.From(here), FindNext(a, ground, field, here));
                a.nextLook = Steps + LookEvery + index % 4;
            }
            else if (a.nextLook == 0) return; // its turn comes
        }

        Vector2 rest = Flat(a.end - a.at);
        if (a.next == a.end) a.left = rest.Length();
        if (rest.Length() <= Near) a.Arrived = true;
        else a.heading = Unit(Flat(a.next - a.at));
    }

    PathGround? FindGround(PathAgent a)
    {
        PathGround? nearest = null;
        float least = float.MaxValue;
        foreach (PathGround g in Grounds)
            if (g.Cells > 0 && g.DistanceTo(a.at) is var distance && distance < least) (nearest, least) = (g, distance);
        if (nearest == null && !a.lost) Log.Error($"{a.SceneObject.Path} finds no ground to walk on: mark it with a PathGround");
        a.lost = nearest == null;
        return nearest;
    }

    /// <summary>The farthest place on the way that can be reached in a straight line.</summary>
    Vector3 FindNext(PathAgent a, PathGround ground, PathField field, int here)
    {
        if (ground.IsStraight(a.at, a.end)) return a.end;
        way.Clear();
        for (int cell = here, next; (next = field.Next(cell)) != cell; cell = next) way.Add(next);
        if (way.Count == 0) return a.end;
        int seen = 0, step = 1;
        while (seen + step < way.Count && ground.IsStraight(a.at, ground.MiddleOf(way[seen + step])))
            (seen, step) = (seen + step, step * 2);
        for (; step > 0; step /= 2)
            if (seen + step < way.Count && ground.IsStraight(a.at, ground.MiddleOf(way[seen + step]))) seen += step;
        return ground.MiddleOf(way[seen]);
    }

    // ---- past one another ----

    void Arrange(float size)
    {
        placeSize = size;
        int count = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Agents.Count * 2);
        if (heads.Length < count) heads = new int[count];
        if (places.Length < Agents.Count) (places, following) = (new (int, int)[count], new int[count]);
        Array.Fill(heads, -1);
        for (int i = 0; i < Agents.Count; i++)
        {
            Vector3 at = Agents[i].at;
            places[i] = ((int)MathF.Floor(at.X / size), (int)MathF.Floor(at.Z / size));
            ref int head = ref heads[SlotOf(places[i].X, places[i].Z)];
            (following[i], head) = (head, i);
        }
    }

    int SlotOf(int x, int z) => (x * 73856093 ^ z * 19349663) & heads.Length - 1;

    void Steer(int index, float seconds)
    {
        PathAgent a = Agents[index];
        Vector2 heading = a.heading, aside = default, push = default, own = Flat(a.at);
        float speed = a.heading == default ? 0 : MathF.Min(a.Speed, a.left * 8 + 0.1f);
        for (int dz = -1; dz <= 1; dz++)
            for (int dx = -1; dx <= 1; dx++)
            {
                (int x, int z) = (places[index].X + dx, places[index].Z + dz);
                for (int i = heads[SlotOf(x, z)]; i >= 0; i = following[i])
                {
                    PathAgent other = Agents[i];
                    if (i == index || places[i] != (x, z) || MathF.Abs(other.at.Y - a.at.Y) > 1.5f) continue;
                    Vector2 to = Flat(other.at) - own;
                    float distance = to.Length(), gap = distance - a.Radius - other.Radius;
                    if (gap > Room) continue;
                    to = distance > 1e-4f ? to / distance : index < i ? Vector2.UnitX : -Vector2.UnitX;
                    bool before = !other.Walks || other.left < a.left || other.left == a.left && i < index;
                    if (gap < 0)
                    {
                        // who stands makes room for who walks; who is behind for who is before it; who is nearly there for who comes along
                        bool yields = a.Walks != other.Walks ? other.Walks : before == Vector2.Dot(other.heading, heading) >= 0;
                        push += to * (gap * (yields ? 0.8f : 0.2f));
                    }

                    float ahead = Vector2.Dot(to, heading);
                    if (ahead < 0.5f) continue;
                    float along = MathF.Max(0, Vector2.Dot(other.moved, heading)), safe = along + MathF.Max(0, gap) * 6;
                    if (Vector2.Dot(other.heading, heading) > 0.3f)
                    {
                        if (before) speed = MathF.Min(speed, safe); // waits behind it
                    }
                    else if (safe < speed)
                    {
                        Vector2 right = new(heading.Y, -heading.X);
                        aside += right * (Vector2.Dot(to, right) > 0.01f ? -ahead : ahead);
                        speed = MathF.Min(speed, MathF.Max(safe, a.Speed * 0.5f));
                    }
                }
            }

        Vector2 wish = Unit(heading + aside * 1.5f) * speed, change = wish - a.wish;
        float most = a.Speed * 10 * seconds;
        if (change.Length() > most) change = Unit(change) * most;
        a.wish += change;
        push *= 0.5f / seconds;
        if (push.Length() > a.Speed) push = Unit(push) * a.Speed;
        a.velocity = StayOnGround(a, a.wish + push);
    }

    /// <summary>Slides along what is in the way.</summary>
    static Vector2 StayOnGround(PathAgent a, Vector2 velocity)
    {
        if (a.ground is not { ActiveAndEnabled: true } ground || !Free(default) || Free(velocity)) return velocity;
        if (Free(velocity with { Y = 0 })) return velocity with { Y = 0 };
        return Free(velocity with { X = 0 }) ? velocity with { X = 0 } : default;

        bool Free(Vector2 v) =>
            ground.CellAt(a.at + new Vector3(v.X, 0, v.Y) * Clock.FixedStep) is >= 0 and var cell && ground.RegionOf(cell) != 0;
    }

    /// <summary>Tells the body how fast to go. Objects without one are moved in each frame, by <see cref="PathAgent"/>.</summary>
    static void Move(PathAgent a)
    {
        if (!a.HasBody || !a.Walks && a.velocity.Length() < 0.01f && !a.pushes) return;
        a.pushes = a.Walks; // one step more, to stand still
        a.body!.Velocity = new(a.velocity.X, a.body.Velocity.Y, a.velocity.Y);
    }
}
