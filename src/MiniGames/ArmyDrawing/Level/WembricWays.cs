namespace Kestrin;

/// <summary>
/// Finds what to dig for soldiers who don't get on. It tries one stroke after the other in the ground as it is, by where soldiers get to
/// through it: they fall and run to the sides, but don't climb. An enemy costs one soldier, so an army that isn't smaller wins if it
/// gets there; a smaller one needs gates, and nobody may come past them.
/// </summary>
sealed class WembricWays(GrassGameController game, List<Vector2> way)
{
    const float Slope = 0.15f, GoodSlope = 0.25f; // of what soldiers slide down
    const float Apart = 150, Between = 60; // units from one place to the next that is tried: of soldiers, and along the way
    const float Start = 100; // units; soldiers who are that near to the way's first point haven't left yet
    const float Surplus = 1.2f; // of an army that needs gates: some go through none
    const float Body = 17, Enemy = 24, Saw = 63; // radii, as in the content
    const float Care = 25, SawCare = 10; // units; nobody draws exactly what is shown
    const float SureRadius = GrassGloabelSetting.DIG_RADIUS - 10; // units; earth may stay at the rim of what is dug, however often
    const int Cell = 10, BodyCells = 2; // units, and how far a soldier reaches from his own cell
    const int Columns = 1920 / Cell, Above = 540 / Cell; // of the level, and rows before its middle

    readonly ZelmGear[] saws = game.GetAllInChildren<ZelmGear>();
    readonly WembricChangeNum[] gates = game.GetAllInChildren<WembricChangeNum>();
    readonly List<Hit2D> met = [];

    // of the search; for each cell
    Ground[] ground = [];
    bool?[] fits = []; // with the stroke that is judged
    bool[] reached = [], reachedPast = [];
    readonly Stack<(int X, int Y, bool Past)> open = [];
    GrassSodier soldier = null!;
    Vector2 place; // his
    Vector2[] enemies = []; // the nearest first
    float floor; // below all enemies

    /// <summary>
    /// The strokes that win, the best first, for soldiers between two heights; nothing for each stroke that doesn't, so that nobody has to
    /// judge many in one frame.
    /// </summary>
    public IEnumerable<List<Vector2>?> Find(float top, float bottom)
    {
        if (game.EnemyCount == 0) yield break;
        floor = game.EnemiesFrom(default).Max(static e => e.Transform.Position.Y) + Enemy;
        int cells = ((int)floor / Cell + Above + 1) * Columns;
        (ground, fits, reached, reachedPast) = (new Ground[cells], new bool?[cells], new bool[cells], new bool[cells]);
        List<Vector2> tried = [];
        foreach (GrassSodier next in game.GetAllSodier().OrderByDescending(static s => s.Transform.Position.Y).ToArray())
        {
            if (next is not { Alive: true, isDie: false }) continue; // since the search began
            (soldier, place) = (next, next.Transform.Position.AsVector2());
            if (place.Y < top || place.Y > bottom || tried.Exists(t => Vector2.Distance(t, place) < Apart)) continue;
            tried.Add(place);
            enemies = [.. game.EnemiesFrom(place).Select(static e => e.Transform.Position.AsVector2())];
            List<Vector2> distant = [.. enemies];
            foreach (Step step in Walk([], [])) distant.RemoveAll(step.Meets);
            foreach (List<Vector2> stroke in Strokes())
                if (IsClear(stroke)) yield return Wins(stroke, distant) ? stroke : null;
        }
    }

    // ---- what could be dug ----

    /// <summary>The rest of the way, a way through a gate, or straight to an enemy.</summary>
    IEnumerable<List<Vector2>> Strokes()
    {
        if (way.Count > 0 && Vector2.Distance(place, way[0]) < Start) yield return way;
        for (int i = 1; i < way.Count; i++)
            for (float along = 0, length = Vector2.Distance(way[i - 1], way[i]); along < length; along += Between)
            {
                Vector2 joint = Vector2.Lerp(way[i - 1], way[i], along / length);
                foreach (Vector2 from in StartsAbove(joint)) yield return [from, joint, .. way.Skip(i)];
            }
        foreach (WembricChangeNum gate in gates)
        {
            Vector2 middle = gate.Transform.Position.AsVector2();
            Vector2 enemy = Array.Find(enemies, e => e.Y > middle.Y);
            if (enemy == default || !Counts(gate, ZelmEntityType.ChangeNumMUL)) continue;
            foreach (Vector2 from in StartsAbove(middle))
                yield return [from, middle with { Y = MathF.Min(middle.Y, from.Y + MathF.Abs(middle.X - from.X) * GoodSlope) },
                    middle with { Y = enemy.Y }];
        }
        if (game.FristEnemy is { Alive: true } leader && leader.Transform.Position.Y < place.Y)
        {
            yield return [place, leader.Transform.Position.AsVector2()]; // they want to run there, and nowhere else
            yield break;
        }
        foreach (Vector2 enemy in enemies)
            foreach (Vector2 from in StartsAbove(enemy)) yield return [from, enemy];
    }

    /// <summary>Where a stroke may begin that leads the soldier down to a point: with him, or above him if that is too deep.</summary>
    IEnumerable<Vector2> StartsAbove(Vector2 point)
    {
        foreach (float above in (float[])[0, 25, 45])
            if (place - new Vector2(0, above) is var from && point.Y - from.Y > MathF.Max(20, MathF.Abs(point.X - from.X) * Slope))
                yield return from;
    }

    static bool IsClear(List<Vector2> stroke)
    {
        for (int i = 1; i < stroke.Count; i++)
            if (!GrassCharacter.IsClear(new(stroke[i - 1], 0), new(stroke[i], 0))) return false;
        return true;
    }

    // ---- what comes of it ----

    /// <param name="distant">The enemies to whom nothing is open yet.</param>
    bool Wins(List<Vector2> stroke, List<Vector2> distant)
    {
        List<WembricChangeNum> passed = [];
        int now = game.GetAllSodier().Count, then = ArmyAfter(stroke, passed);
        bool few = now < enemies.Length;
        if (then < enemies.Length * (few ? Surplus : 1)) return false;
        if (few) passed.RemoveAll(g => !Counts(g, ZelmEntityType.ChangeNumMUL));
        else passed.Clear();
        // Who gets below the first gate without it never comes back to it.
        float gateEnd = passed.Count > 0 ? passed[0].Transform.Position.Y + passed[0].size.Y / 2 + Body : float.PositiveInfinity;

        bool digs = false, arrives = false;
        List<Vector2> untouched = [.. distant];
        HashSet<WembricChangeNum> barriers = [];
        foreach (Step step in Walk(stroke, passed))
        {
            if (!step.Past && step.Place.Y > gateEnd) return false;
            if (few && !step.Past) untouched.RemoveAll(step.Meets);
            if (Array.Exists(saws, s => s.ComesNear(step.Place, Saw + Body + (step.Fresh ? SawCare : 0)))) return false;
            foreach (WembricChangeNum gate in gates)
                if (Counts(gate, ZelmEntityType.ChangeNumSUB) && Touches(gate, step.Place, step.Fresh ? Care : 0)) barriers.Add(gate);
            digs = digs || step.Fresh && IsDugBy(stroke, step.Place, SureRadius) && game.IsInGround(new(step.Place, 0));
            arrives |= Vector2.Distance(step.Place, stroke[^1]) < GrassGloabelSetting.DIG_RADIUS;
        }
        int fought = distant.Count - untouched.Count; // before the gates
        return digs && arrives && (few
            ? barriers.Count == 0 && (now - fought) * then >= (enemies.Length - fought) * now * Surplus
            : now - barriers.Sum(static b => b.num) >= enemies.Length);
    }

    /// <summary>How many the army becomes if all of it comes along a stroke, and the gates there.</summary>
    int ArmyAfter(List<Vector2> stroke, List<WembricChangeNum> passed)
    {
        int strays = 0;
        for (int i = 1; i < stroke.Count; i++)
        {
            World.Current.Physics2D.LineCastAll(stroke[i - 1], stroke[i], met);
            foreach (SceneObject thing in met.Select(static h => h.Collider.SceneObject))
                if (WembricHelp.GetZelmEntityType(thing) is ZelmEntityType.NeutralSodier) strays++;
                else if (WembricHelp.GetZelmEntityType(thing) is ZelmEntityType.ChangeNumMUL
                    && thing.Get<WembricChangeNum>() is { Alive: true } gate && !passed.Contains(gate)) passed.Add(gate);
        }
        return strays + game.GetAllSodier().Sum(s =>
            passed.Where(g => !s.triggered.Contains(g.SceneObject)).Aggregate(1, static (part, gate) => part * gate.num));
    }

    bool Counts(WembricChangeNum gate, ZelmEntityType type) =>
        gate is { Alive: true, SceneObject.ActiveInHierarchy: true } && gate.entityType == type
        && !soldier.triggered.Contains(gate.SceneObject);

    static bool Touches(WembricChangeNum gate, Vector2 place, float care)
    {
        Vector2 away = Vector2.Abs(place - gate.Transform.Position.AsVector2()) - gate.size / 2;
        return MathF.Max(away.X, away.Y) < Body + care;
    }

    // ---- where soldiers get to ----

    enum Ground : byte { Unknown, Air, Earth, Rock }

    /// <param name="Past">Whether a gate lies before it.</param>
    /// <param name="Fresh">Whether it has to be dug first.</param>
    readonly record struct Step(Vector2 Place, bool Past, bool Fresh)
    {
        public bool Meets(Vector2 enemy) => Vector2.Distance(enemy, Place) < Body + Enemy;
    }

    /// <summary>All places that the soldier may get to when a stroke is dug.</summary>
    IEnumerable<Step> Walk(List<Vector2> stroke, List<WembricChangeNum> passed)
    {
        Array.Clear(fits);
        Array.Clear(reached);
        Array.Clear(reachedPast);
        open.Clear();
        open.Push(((int)MathF.Round(place.X / Cell), (int)MathF.Floor(place.Y / Cell), false));
        while (open.TryPop(out (int X, int Y, bool Past) cell))
        {
            Vector2 here = new Vector2(cell.X, cell.Y) * Cell;
            yield return new(here, cell.Past, !IsWide(cell.X, cell.Y, []));
            bool past = cell.Past || passed.Exists(g => Touches(g, here, 0));
            Reach(cell.X, cell.Y + 1, past);
            bool falls = Fits(cell.X, cell.Y + 2); // less than that holds nobody: the others push
            if (falls && cell.Y % 2 == 0) continue;
            Reach(cell.X - 1, cell.Y + (falls ? 1 : 0), past);
            Reach(cell.X + 1, cell.Y + (falls ? 1 : 0), past);
        }

        void Reach(int x, int y, bool past)
        {
            if (!Fits(x, y)) return;
            ref bool known = ref (past ? reachedPast : reached)[Number(x, y)];
            if (!known) open.Push((x, y, past));
            known = true;
        }

        bool Fits(int x, int y)
        {
            int number = Number(x, y);
            return number >= 0 && (fits[number] ??= IsWide(x, y, stroke));
        }
    }

    /// <returns>-1 beyond the level.</returns>
    int Number(int x, int y) =>
        Math.Abs(x) < Columns / 2 && y >= -Above && y * Cell < floor ? (y + Above) * Columns + x + Columns / 2 : -1;

    /// <summary>Whether a soldier has room at a place.</summary>
    bool IsWide(int x, int y, List<Vector2> stroke) =>
        IsFree(x, y, stroke) && IsFree(x, y + BodyCells, stroke) && IsFree(x - BodyCells, y, stroke) && IsFree(x + BodyCells, y, stroke);

    bool IsFree(int x, int y, List<Vector2> stroke)
    {
        int number = Number(x, y);
        if (number < 0) return true; // who stands at a wall or on the floor has room
        Vector2 here = new Vector2(x, y) * Cell;
        if (ground[number] == Ground.Unknown)
            ground[number] = GrassCharacter.IsObstacle(here) ? Ground.Rock : game.IsInGround(new(here, 0)) ? Ground.Earth : Ground.Air;
        return ground[number] == Ground.Air || ground[number] == Ground.Earth && IsDugBy(stroke, here);
    }

    static bool IsDugBy(List<Vector2> stroke, Vector2 place, float radius = GrassGloabelSetting.DIG_RADIUS)
    {
        for (int i = 1; i < stroke.Count; i++)
        {
            Vector2 part = stroke[i] - stroke[i - 1];
            float along = Math.Clamp(Vector2.Dot(place - stroke[i - 1], part) / part.LengthSquared(), 0, 1);
            if (Vector2.Distance(place, stroke[i - 1] + part * along) < radius) return true;
        }
        return false;
    }
}
