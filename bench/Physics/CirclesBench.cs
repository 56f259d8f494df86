/*
 * Builds the same heap of circles straight on the physics library and through the engine's
 * components, and times each step of both. Run owns one array per variant and hands it to each
 * repetition, where Measure.Least lowers an entry whenever that step went faster. The first 100
 * steps are reported as falling and the last 100 as lying. The closing ratio sets the engine
 * against the library with continuous physics switched on.
 */
using Engine;
using Solver = nkast.Aether.Physics2D.Dynamics.World;
using Point = nkast.Aether.Physics2D.Common.Vector2;

namespace Physics.Bench;

/// <summary>5,000 dynamic circles in a box: the engine's whole frame beside a step of the bare library.</summary>
static class CirclesBench
{
    const int Count = 5000, Steps = 300, Runs = 3;
    const float Radius = 0.25f, Width = 50, Height = 120;

    public static void Run()
    {
        // Created once, outside the loop: a zero entry means that no time is known yet, and later
        // runs compare with what earlier ones left.
        double[] bare = new double[Steps], discrete = new double[Steps], own = new double[Steps];
        for (int run = 0; run < Runs; run++) // in turns, so that other work on the machine disturbs both alike
        {
            Bare(bare, continuous: true);
            Bare(discrete, continuous: false);
            Own(own);
        }
        Console.WriteLine($"5,000 circles, ms a step     falling     lying");
        Console.WriteLine($"bare library              {Mean(bare[..100]),10:F2}{Mean(bare[200..]),10:F2}");
        Console.WriteLine($"without looking for hits between steps, as the engine does where nothing is fast");
        Console.WriteLine($"                          {Mean(discrete[..100]),10:F2}{Mean(discrete[200..]),10:F2}");
        Console.WriteLine($"engine                    {Mean(own[..100]),10:F2}{Mean(own[200..]),10:F2}");
        double falling = Mean(own[..100]) / Mean(bare[..100]), lying = Mean(own[200..]) / Mean(bare[200..]);
        Console.WriteLine($"times the library         {falling,10:F2}{lying,10:F2}   wanted: 1.3 at most");

        static double Mean(double[] times) => times.Sum() / times.Length;
    }

    /// <summary>
    /// Rows of 80, with odd rows shifted by 0.2: circle 85 is column 5 of row 1, so x = -34.5 * 0.6
    /// + 0.2 = -20.5 and y = 1.6. The spacing of 0.6 exceeds the diameter of 0.5, so no two overlap
    /// at the start.
    /// </summary>
    static (float X, float Y) Place(int i) => ((i % 80 - 39.5f) * 0.6f + i / 80 % 2 * 0.2f, i / 80 * 0.6f + 1);

    static void Bare(double[] least, bool continuous)
    {
        Solver world = new(new Point(0, -9.81f));
        // The setting is static, not part of the world, so each call sets it anew instead of
        // inheriting the last call's choice.
        nkast.Aether.Physics2D.Settings.ContinuousPhysics = continuous;
        world.CreateEdge(new(-Width / 2, 0), new(Width / 2, 0));
        world.CreateEdge(new(-Width / 2, 0), new(-Width / 2, Height));
        world.CreateEdge(new(Width / 2, 0), new(Width / 2, Height));
        for (int i = 0; i < Count; i++)
        {
            (float x, float y) = Place(i);
            // Circles that fell asleep would drop out of the work, and the lying steps would no
            // longer measure 5,000 contacts-bearing bodies.
            world.CreateCircle(Radius, 1, new(x, y), nkast.Aether.Physics2D.Dynamics.BodyType.Dynamic).SleepingAllowed = false;
        }
        Measure.Least(() => world.Step(0.02f), least);
    }

    static void Own(double[] least)
    {
        using World world = new();
        ChainCollider2D box = new SceneObject("box").Add<ChainCollider2D>();
        // An open chain down the left wall, along the floor and up the right one: the same three
        // sides as the edges in Bare.
        box.Points = [new(-Width / 2, Height), new(-Width / 2, 0), new(Width / 2, 0), new(Width / 2, Height)];
        for (int i = 0; i < Count; i++)
        {
            SceneObject ball = new("ball");
            (float x, float y) = Place(i);
            ball.Transform.Position = new(x, y, 0);
            ball.Add<CircleCollider2D>().Radius = Radius;
            ball.Add<Body2D>().CanSleep = false;
        }
        Measure.Least(() => world.Step(0.02), least);
    }
}
