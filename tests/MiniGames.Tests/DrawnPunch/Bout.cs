using System.Numerics;
using DovrikEnter;
using Entry = DovrikEnter.DovrikEnter;

namespace MiniGames.Tests.DrawnPunch;

/// <summary>
/// The drawn punch with the content that the program comes with, played by a finger. It tells its way sixty times a second, in pixels of a
/// picture that is 1920 high, however large the window is and however many pictures a second there are.
/// </summary>
sealed class Bout : IDisposable
{
    const double Beat = 1 / 60.0;

    readonly string resources = Resources.Folder;
    readonly SceneObject root;
    readonly double frame;
    readonly float scale;
    double owed;

    public Host Host { get; }
    public Entry Game { get; } = Entry.Instance;

    public Bout(int level = 0, int width = 1080, int height = 1920, int rate = 60)
    {
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        Host = new();
        Host.World.Drawing.ScreenSize = new(width, height);
        (frame, scale) = (1.0 / rate, height / 1920f);
        foreach (string bundle in (string[])["resources", "casualgame/ulvane/shared", "casualgame/dovrik/shared"])
            Bundle.Open(Host.Bundles + bundle);
        root = (SceneObject)Bundle.Open(Host.Bundles + "casualgame/dovrik/prefab/levelcomponents/minigame.prefab")!.LoadAll()[0];
        if (level > 0) Begin(level);
    }

    public void Dispose()
    {
        Game.Close();
        Host.Dispose();
        Resources.Folder = resources;
    }

    public static PlayerItemView Hero => PlayerMgr.Instance.ItemView!;
    public static List<EnemyItemView> Enemies => EnemyMgr.Instance.EnemyItemViewList;
    public static EnemyItemView[] Standing => [.. Enemies.Where(e => e.State is not (RoleState.None or RoleState.Die))];
    public static BattleState State => BattleMgr.Instance.state;

    public void Open(int level)
    {
        Host.Messages.Clear();
        Game.Open(level, (_, done) => done(root), Host.Hear);
        Run(0.5);
    }

    /// <summary>Opens a level, and begins its battle.</summary>
    public void Begin(int level)
    {
        Open(level);
        Press("btnStart");
        Assert.Equal(BattleState.Game, State);
    }

    /// <summary>One sixtieth of a second, with as many pictures as are due.</summary>
    void Pass()
    {
        for (owed += Beat; owed > frame - 1e-6; owed -= frame) Host.World.Step(frame);
    }

    public void Run(double seconds)
    {
        for (double time = 0; time < seconds; time += Beat) Pass();
    }

    public bool Until(Func<bool> reached, double seconds = 10)
    {
        for (double time = 0; time < seconds && !reached(); time += Beat) Pass();
        return reached();
    }

    public void Press(string button)
    {
        Transform found = SceneObject.Find(button)!.Transform;
        Vector3 middle = found.TransformPoint(new(((LayoutRect)found).LocalRect.Center, 0));
        Vector2 place = found.SceneObject.GetInParents<Canvas>()!.Root.EventCamera!.WorldToScreen(middle).AsVector2();
        Touch(InputEvent.Move(place));
        Touch(InputEvent.Press(place));
        Touch(InputEvent.Release(place));
        Run(0.1);
    }

    void Touch(InputEvent e)
    {
        Input.Post(e);
        Pass();
    }

    /// <summary>Draws through points, each a sixtieth of a second after the last.</summary>
    public void Draw(params ReadOnlySpan<Vector2> points)
    {
        Touch(InputEvent.Press(points[0] * scale));
        foreach (Vector2 point in points[1..]) Touch(InputEvent.Move(point * scale));
        Touch(InputEvent.Release(points[^1] * scale));
    }

    /// <summary>A straight stroke, as the world lies on the screen: x to the right, z upwards.</summary>
    public void Dash(Vector3 way, int moves)
    {
        Vector2 step = Vector2.Normalize(new(way.X, way.Z)) * 60, from = new Vector2(540, 800) - step * moves / 2;
        Draw([.. Enumerable.Range(0, moves + 1).Select(i => from + step * i)]);
    }

    /// <summary>Whether somebody who stands there has ground below him, and all around.</summary>
    public static bool IsSafe(Vector3 place, float room = 0.9f)
    {
        int floor = World.Current.Drawing.Layers.Mask("Water");
        foreach (Vector3 off in (Vector3[])[default, new(room, 0, 0), new(-room, 0, 0), new(0, 0, room), new(0, 0, -room)])
            if (!World.Current.Physics3D.RayCast(place with { Y = 0.5f } + off, -Vector3.UnitY, out _, 2, floor)) return false;
        return true;
    }

    static bool IsOpen(Vector3 from, Vector3 to)
    {
        int parts = (int)MathF.Ceiling(Vector3.Distance(from, to) / 0.6f);
        return Enumerable.Range(0, parts).All(i => IsSafe(Vector3.Lerp(from, to, (i + 0.5f) / parts), 0.5f));
    }

    /// <summary>Where to go first on the way to a place: as far as one can go straight on.</summary>
    static Vector3 Next(Vector3 from, Vector3 to)
    {
        if (IsOpen(from, to)) return to;
        Vector3 start = new(MathF.Round(from.X), 0, MathF.Round(from.Z));
        Dictionary<Vector3, Vector3> before = new() { [start] = start };
        Queue<Vector3> open = new([start]);
        Vector3 best = start;
        while (open.TryDequeue(out Vector3 at))
        {
            if (Vector3.Distance(at, to with { Y = 0 }) < Vector3.Distance(best, to with { Y = 0 })) best = at;
            foreach (Vector3 step in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
                if (!before.ContainsKey(at + step) && IsSafe(at + step, 0.8f))
                {
                    before[at + step] = at;
                    open.Enqueue(at + step);
                }
        }
        while (best != start && !IsOpen(from, best)) best = before[best];
        return best;
    }

    /// <summary>Strokes towards the nearest enemy, and back from edges, until the host hears of an end.</summary>
    public bool Fight(double seconds)
    {
        double end = Clock.Now + seconds;
        while (Host.Messages.Count == 0 && Clock.Now < end)
        {
            if (State != BattleState.Game || Standing.Length == 0 || Hero.State == RoleState.Die || Hero.controller!.isRagdoll
                || Hero.BodyTR.Get<Body3D>()!.Velocity.Length() > 2)
            {
                Run(0.05);
                continue;
            }
            Vector3 here = Hero.BodyTR.Position with { Y = 0 };
            Vector3 foe = Standing.MinBy(e => Vector3.Distance(e.BodyTR.Position, here))!.BodyTR.Position with { Y = 0 };
            Vector3 goal = Next(here, foe), way = goal - here;
            float far = way.Length();
            way /= MathF.Max(far, 0.01f);
            bool strike = goal == foe && far < 3.5f;
            if (!IsSafe(here, 1.2f) && !(strike && IsSafe(here + way * 3)) && IsSafe(new(0, 0, -2))) Dash(new Vector3(0, 0, -2) - here, 6);
            else Dash(way, strike ? IsSafe(foe + way * 3) ? 8 : IsSafe(foe + way) ? 6 : 4 : Math.Clamp((int)(far * 2), 4, 9));
            Run(RandomSource.Shared.Range(0.35f, 0.6f)); // so that no attempt is like the one before
        }
        return Host.Messages.FirstOrDefault()?.StartsWith("Finish True", StringComparison.Ordinal) == true;
    }
}
