/*
 * Times the same crowd of circles in the bare physics library and in the engine, where scripts,
 * rays and contacts come on top. Run alternates Bare and Own, handing each the same array in every
 * run for Measure.Least to fill with the times of the steps. Positions are in pixels with y
 * growing downwards; Bare converts them to metres itself, while the engine is told the scale.
 */
using Engine;
using nkast.Aether.Physics2D.Dynamics;
using Point = nkast.Aether.Physics2D.Common.Vector2;
using Vector2 = System.Numerics.Vector2;
using Solver = nkast.Aether.Physics2D.Dynamics.World;

namespace Physics.Bench;

/// <summary>
/// A game measured in pixels: 300 soldiers fall through a channel in the ground, look for the enemy with a ray in each frame, and run at
/// him; 60 enemies stand behind a trigger. Beside it the bare library with the same bodies and grounds.
/// </summary>
static class ArmyBench
{
    const int Soldiers = 300, Enemies = 60, Steps = 250, Runs = 5;
    const float Radius = 12, UnitsPerMetre = 50;

    /// <summary>The walls of a winding channel, with a point every 12 units.</summary>
    static Vector2[] Wall(float x) => [.. Enumerable.Range(0, 160).Select(i => new Vector2(x + 60 * MathF.Sin(i * 0.12f), i * 12 - 400))];
    /// <summary>
    /// Rows of ten, 25 apart, which leaves a gap of 1 between circles of radius 12. Soldier 37
    /// stands at (63.37, -175); the hundredths keep the rows from lying exactly above each other.
    /// </summary>
    static Vector2 Place(int i) => new(i % 10 * 25 - 112 + i * 0.01f, i / 10 * -25 - 100);
    /// <summary>
    /// Rows of twelve, each 30 below the last: enemy 13 stands at (-105, 930).
    /// </summary>
    static Vector2 Enemy(int i) => new(i % 12 * 25 - 130, 900 + i / 12 * 30);

    public static void Run()
    {
        double[] bare = new double[Steps], own = new double[Steps];
        long garbage = 0;
        for (int run = 0; run < Runs; run++)
        {
            Bare(bare);
            // Only the garbage of the last run is kept.
            garbage = Own(own);
        }
        Console.WriteLine();
        Console.WriteLine($"300 soldiers, 60 enemies, ms a step    mean    worst");
        Console.WriteLine($"bare library, nobody is told      {bare.Average(),10:F2}{bare.Max(),9:F2}");
        Console.WriteLine(
            $"engine, rays and touches told     {own.Average(),10:F2}{own.Max(),9:F2}   wanted: 6 a frame, with the game's own work");
        Console.WriteLine($"garbage                           {garbage / Steps / 1024.0,10:F1} KB a step");
    }

    static void Bare(double[] least)
    {
        // A gravity of 300 pixels is 6 metres per second squared at 50 units a metre, the same as
        // in Own.
        Solver world = new(new Point(0, 300 / UnitsPerMetre));
        nkast.Aether.Physics2D.Settings.ContinuousPhysics = true;
        // Both walls follow the same sine, so the channel stays 280 wide while it winds from y =
        // -400 to 1508.
        foreach (float x in (float[])[-140, 140]) world.CreateChainShape([.. Wall(x).Select(p => ToPoint(p))]);
        for (int i = 0; i < Soldiers; i++) world.CreateCircle(Radius / UnitsPerMetre, 1, ToPoint(Place(i)), BodyType.Dynamic);
        for (int i = 0; i < Enemies; i++) world.CreateCircle(Radius / UnitsPerMetre, 1, ToPoint(Enemy(i)), BodyType.Kinematic);
        Measure.Least(() => world.Step(0.02f), least);

        static Point ToPoint(Vector2 p) => new(p.X / UnitsPerMetre, p.Y / UnitsPerMetre);
    }

    /// <summary>
    /// Returns the bytes allocated on this thread during the steps; building the scene is left out.
    /// </summary>
    static long Own(double[] least)
    {
        using Engine.World world = new();
        Physics2D physics = world.Physics2D;
        physics.Settings = physics.Settings with { Gravity = new(0, 300), UnitsPerMetre = UnitsPerMetre, MaxMove = 10 };
        foreach (float x in (float[])[-140, 140])
        {
            // Layer 4 is the one that the soldiers' ray looks for, with the mask 1 << 4.
            ChainCollider2D wall = new SceneObject("wall") { Layer = 4 }.Add<ChainCollider2D>();
            (wall.Points, wall.Radius) = (Wall(x), 3);
        }
        BoxCollider2D gate = new SceneObject("gate").Add<BoxCollider2D>();
        (gate.Size, gate.Offset, gate.Trigger) = (new(400, 400), new(0, 800), true);
        for (int i = 0; i < Enemies; i++) Add("enemy", Enemy(i)).Kind = BodyKind.Kinematic;
        // Soldier is added after the body, because its OnCreated fetches the Body2D.
        for (int i = 0; i < Soldiers; i++) Add("soldier", Place(i)).SceneObject.Add<Soldier>();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Measure.Least(() => world.Step(0.02), least);
        return GC.GetAllocatedBytesForCurrentThread() - before;

        static Body2D Add(string name, Vector2 place)
        {
            SceneObject o = new(name);
            o.Transform.Position = new(place, 0);
            o.Add<CircleCollider2D>().Radius = Radius;
            return o.Add<Body2D>();
        }
    }

    sealed class Soldier : Component, IContactBegin
    {
        Body2D body = null!;

        protected override void OnCreated() => body = Get<Body2D>()!;

        protected override void OnUpdate()
        {
            // With no enemy left the soldier gives no more orders, and its body keeps the kind it
            // had last.
            if (SceneObject.Find("enemy") is not { Alive: true } enemy) return;
            Vector2 place = Flat(Transform.Position), goal = Flat(enemy.Transform.Position);
            bool hidden = Engine.World.Current.Physics2D.LineCast(place, goal, out _, 1 << 4);
            // Behind a wall the soldier falls as a dynamic body. With a free line it turns
            // kinematic and runs 8 units a step, below the MaxMove of 10: from (0, 500) towards
            // (0, 900) the next place is (0, 508).
            body.Kind = hidden ? BodyKind.Dynamic : BodyKind.Kinematic;
            if (!hidden) body.MoveTo(place + Vector2.Normalize(goal - place) * 8);
        }

        static Vector2 Flat(System.Numerics.Vector3 p) => new(p.X, p.Y);

        /// <summary>
        /// Walls, the gate and other soldiers are ignored. Both partners go, so the crowd shrinks
        /// and later steps have fewer bodies.
        /// </summary>
        public void OnContactBegin(Contact contact)
        {
            if (contact.Other == null || contact.Other.Name != "enemy") return;
            Destroy(contact.Other.SceneObject); // one for one
            Destroy(SceneObject);
        }
    }
}
