/*
 * Drops the same pile of unit boxes in the bare library and in the engine, and prints the mean
 * step of each with their ratio. Run alternates the two, passing the same arrays each time for
 * Measure.Least to fill. Place gives both the same start, so a change there keeps the comparison
 * even.
 */
using Engine;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Physics.Bench;

/// <summary>1,000 boxes fall into a heap in space, none asleep: the engine's whole frame beside a step of the bare library.</summary>
static class BoxesBench
{
    const int Count = 1000, Steps = 200, Runs = 3;

    public static void Run()
    {
        double[] bare = new double[Steps], own = new double[Steps];
        for (int run = 0; run < Runs; run++)
        {
            Bare(bare);
            Own(own);
        }
        Console.WriteLine();
        Console.WriteLine($"1,000 boxes in space, ms a step");
        Console.WriteLine($"bare library              {bare.Average(),10:F2}");
        Console.WriteLine($"engine                    {own.Average(),10:F2}   {own.Average() / bare.Average():F2} times the library");
    }

    /// <summary>
    /// Layers of ten by ten, with odd layers shifted by 0.3 so that the boxes topple into a heap.
    /// Box 234 starts at (4.8, 3.6, 3.6). The lowest centres are at y = 1, so these boxes begin
    /// right on the ground, whose top is at 0.5.
    /// </summary>
    static (float X, float Y, float Z) Place(int i) => (i % 10 * 1.2f + i / 100 % 2 * 0.3f, i / 100 * 1.3f + 1, i / 10 % 10 * 1.2f);

    static void Bare(double[] least)
    {
        using Jitter2.World world = new() { SubstepCount = 4, SolverIterations = (4, 2), SolveMode = Jitter2.SolveMode.Deterministic };
        // Matches CanSleep = false in Own. Boxes that fell asleep would make the later steps
        // cheaper and the two sides hard to compare.
        world.AllowDeactivation = false;
        RigidBody ground = world.CreateRigidBody();
        ground.AddShape(new BoxShape(100, 1, 100));
        ground.MotionType = MotionType.Static;
        for (int i = 0; i < Count; i++)
        {
            RigidBody box = world.CreateRigidBody();
            box.Position = Place(i);
            box.AddShape(new BoxShape(1));
        }
        Measure.Least(() => world.Step(0.02f, multiThread: false), least);
    }

    static void Own(double[] least)
    {
        using World world = new();
        new SceneObject("ground").Add<BoxCollider3D>().Size = new(100, 1, 100);
        for (int i = 0; i < Count; i++)
        {
            SceneObject box = new("box");
            (float x, float y, float z) = Place(i);
            box.Transform.Position = new(x, y, z);
            box.Add<BoxCollider3D>();
            box.Add<Body3D>().CanSleep = false;
        }
        // 200 steps of 0.02 cover four seconds of falling and settling, as in Bare.
        Measure.Least(() => world.Step(0.02), least);
    }
}
