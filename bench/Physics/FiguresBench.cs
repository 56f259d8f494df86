/*
 * Times figures built from Boxer and Trooper in three scenes, each in a world of its own. Stand
 * and March fill arrays with the least time per step over several runs, while Fall returns two
 * plain numbers whose minimum Run keeps itself. March runs with and without bodies, so that the
 * difference between its two rows is the price of bodies that are switched off.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;

namespace Physics.Bench;

/// <summary>What joined bodies cost: driven figures that stand, animated ones with sleeping physics, and a crowd that goes limp.</summary>
static class FiguresBench
{
    const int Steps = 200, Runs = 5, Falls = 20;

    public static void Run()
    {
        double[] standing = new double[Steps], bare = new double[Steps], sleeping = new double[Steps];
        // Start at the largest value, so that the first fall replaces both.
        double limp = double.MaxValue, after = double.MaxValue;
        for (int run = 0; run < Runs; run++)
        {
            Stand(standing);
            March(bare, withBodies: false);
            March(sleeping, withBodies: true);
        }
        // Going limp happens once per world, so each sample needs a new scene; that is why there
        // are more repetitions here than above.
        for (int run = 0; run < Falls; run++)
        {
            (double first, double later) = Fall();
            (limp, after) = (Math.Min(limp, first), Math.Min(after, later));
        }
        Console.WriteLine();
        Console.WriteLine("figures, ms a step                       mean    worst");
        Console.WriteLine($"8 driven ones of 15 bodies         {standing.Average(),10:F2}{standing.Max(),9:F2}   wanted: 1");
        Console.WriteLine($"270 animated ones of 10 bones      {bare.Average(),10:F2}{bare.Max(),9:F2}");
        Console.WriteLine($"the same, with bodies switched off {sleeping.Average(),10:F2}{sleeping.Max(),9:F2}   wanted: 0.3 more");
        Console.WriteLine($"60 that go limp, their first step  {limp,10:F2}            wanted: 10");
        Console.WriteLine($"the steps after it                 {after,10:F2}");
    }

    static void AddFloor()
    {
        SceneObject floor = new("floor");
        floor.Transform.Position = new(0, -0.5f, 0);
        // The box is 1 high and its centre lies at -0.5, which puts the top of the floor at height
        // 0, where the figures are placed.
        floor.Add<BoxCollider3D>().Size = new(400, 1, 400);
    }

    static void Stand(double[] least)
    {
        using World world = new();
        AddFloor();
        Boxer[] boxers = [.. Enumerable.Range(0, 8).Select(i => new Boxer(new(i * 3, 0, 0)))];
        int step = 0;
        Measure.Least(() =>
        {
            // The target swings between -0.1 and 0.1 and differs from step to step, so the joints
            // have something to follow. The counter lives outside the lambda and starts at 0 in
            // each world, which gives a step index the same pose in each run.
            float turn = 0.1f * MathF.Sin(step++ * 0.1f);
            foreach (Boxer b in boxers) b.Joints[0].Target = new(0, turn, 0, 1);
            world.Step(0.02);
        }, least);
    }

    static void March(double[] least, bool withBodies)
    {
        using World world = new();
        // Thirty to a row and nine rows, one unit apart: figure 65 stands at x = 5, z = 2.
        Trooper[] all = [.. Enumerable.Range(0, 270).Select(i => new Trooper(new(i % 30, 0, i / 30), withBodies))];
        int step = 0;
        Measure.Least(() =>
        {
            step++;
            foreach (Trooper t in all)
            {
                // The root moves as well as the bones, so the whole figure changes place before
                // the world steps.
                t.Object.Transform.Position += new Vector3(0, 0, 0.02f);
                t.Animate(step * 0.02f);
            }
            world.Step(0.02);
            // Reading the matrices belongs inside the timed action: work put off until a bone is
            // read would otherwise be missing from the result.
            foreach (Trooper t in all)
                foreach (Transform bone in t.Bones) _ = bone.ToWorld; // as drawing does
        }, least);
    }

    static (double First, double Later) Fall()
    {
        using World world = new();
        AddFloor();
        Trooper[] all = [.. Enumerable.Range(0, 60).Select(i => new Trooper(new(i % 10 * 1.2f, 0, i / 10 * 1.2f)))];
        // Five animated steps come first, so that the fall begins from figures in motion and the
        // world's first step is not in the time.
        for (int i = 0; i < 5; i++)
        {
            foreach (Trooper t in all) t.Animate(i * 0.02f);
            world.Step(0.02);
        }
        // The clock covers the 60 calls of GoLimp and the step after them, because a game pays for
        // both in one frame.
        long start = Stopwatch.GetTimestamp();
        foreach (Trooper t in all) t.GoLimp(true, new(0, 2000, 5000));
        world.Step(0.02);
        double first = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        start = Stopwatch.GetTimestamp();
        // The later figure is the mean of 50 steps, not the least of them; Run then takes the
        // least mean over the falls.
        for (int i = 0; i < 50; i++) world.Step(0.02);
        return (first, Stopwatch.GetElapsedTime(start).TotalMilliseconds / 50);
    }
}
