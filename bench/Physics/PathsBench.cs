/*
 * Sends a block of agents through a gap between two walls and times each step, first for agents
 * alone and then for agents that carry a capsule and a body. Run gives each case a fresh array,
 * and Walk builds a new world per run and lets Measure.Least keep the least time per step.
 */
using System.Numerics;
using Engine;

namespace Physics.Bench;

/// <summary>A hundred agents on a ground of 40 by 40 units walk through one door, each to a place of its own.</summary>
static class PathsBench
{
    const int Count = 100, Steps = 500, Runs = 3;

    public static void Run()
    {
        Console.WriteLine();
        Console.WriteLine($"{Count} agents, ms a step        first    mean   worst");
        foreach (bool bodies in (bool[])[false, true])
        {
            double[] least = new double[Steps];
            for (int run = 0; run < Runs; run++) Walk(bodies, least);
            // The first step has a column of its own and is left out of mean and worst, where a
            // single dear step would hide the rest.
            Console.WriteLine($"{(bodies ? "with bodies" : "without"),-25}{least[0],10:F2}{least[1..].Average(),8:F2}{least[1..].Max(),8:F2}");
        }
    }

    static void Walk(bool bodies, double[] least)
    {
        using World world = new();
        Box(new(0, -0.5f, 0), new(40, 1, 40)).Add<PathGround>();
        // The walls span x from -20 to -1 and from 1 to 20, which leaves a door 2 wide around x =
        // 0.
        Box(new(-10.5f, 1, 0), new(19, 2, 0.5f));
        Box(new(10.5f, 1, 0), new(19, 2, 0.5f));
        for (int i = 0; i < Count; i++)
        {
            SceneObject o = new("agent");
            // Ten to a row, all on the near side of the wall: agent 37 starts at x = 1.6, z = -6.6
            // and, by the wider spacing below, is sent to x = 3.5, z = 6.5 beyond it.
            o.Transform.Position = new(i % 10 * 0.8f - 4, 0, i / 10 * 0.8f - 9);
            if (bodies)
            {
                CapsuleCollider3D shape = o.Add<CapsuleCollider3D>();
                (shape.Radius, shape.Height, shape.Offset, shape.Friction) = (0.28f, 1, new(0, 0.5f, 0), 0);
                o.Add<Body3D>().FreezeRotation = Axes.All;
            }
            o.Add<PathAgent>().Destination = new(i % 10 * 1.5f - 7, 0, i / 10 * 1.5f + 2);
        }
        Measure.Least(() => world.Step(0.02), least);
    }

    static SceneObject Box(Vector3 at, Vector3 size)
    {
        SceneObject o = new("box");
        o.Transform.Position = at;
        o.Add<BoxCollider3D>().Size = size;
        return o;
    }
}
