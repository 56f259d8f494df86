using Engine;
using System.Numerics;

namespace Engine.Tests;

/// <summary>Ropes under tension between a bar and plugs that change their places, each passing before all others.</summary>
sealed class Tangle
{
    const float Top = 3.6f, Radius = 0.09f;

    readonly World world;
    /// <summary>Called after each frame.</summary>
    public Action? Stepped { get; set; }
    readonly RopePin[] plugs;
    readonly int[] placeOf;
    public readonly RopeBody[] Ropes;
    public readonly RopeSolver Solver;
    /// <summary>How many half turns two ropes have wound round each other, as the moves make it.</summary>
    public readonly int[,] Turns;

    /// <param name="wound">How often all of them are wound round each other at first.</param>
    public Tangle(World world, int count, int wound = 0, int particles = 60)
    {
        this.world = world;
        Solver = new SceneObject("solver").Add<RopeSolver>();
        (Ropes, plugs, placeOf, Turns) = (new RopeBody[count], new RopePin[count], new int[count], new int[count, count]);
        for (int i = 0; i < count; i++)
        {
            SceneObject o = new("rope" + i, Solver.Transform);
            o.Active = false;
            o.Transform.Position = new(0.4f * (i - (count - 1) / 2f), Top, 0);
            Ropes[i] = o.Add<RopeBody>();
            Ropes[i].points = [.. Way(i, o.Transform.Position, Place(i), count, wound).Select(p => p - o.Transform.Position)];
            (Ropes[i].particles, Ropes[i].length, Ropes[i].Radius) = (particles, 3, Radius);
            (Ropes[i].Friction, Ropes[i].Stretch) = (0.15f, 0.02f);
            o.Add<RopePin>();
            SceneObject plug = new("plug" + i) { Active = false };
            plug.Transform.Position = Place(i);
            plugs[i] = plug.Add<RopePin>();
            (plugs[i].rope, plugs[i].at, placeOf[i]) = (Ropes[i], 1, i);
            o.Active = true;
            plug.Active = true;
        }
        for (int a = 0; a < count; a++)
            for (int b = 0; b < count; b++)
                if (a != b) Turns[a, b] = (int)MathF.Round(Wound(a, b));
    }

    static IEnumerable<Vector3> Way(int rope, Vector3 from, Vector3 to, int count, int wound)
    {
        // Around the bundle in such an order that none crosses another one on its way there.
        float around = Enumerable.Range(0, count).Select(i => i * MathF.Tau / count).OrderBy(MathF.Cos).ElementAt(rope);
        yield return from;
        for (int n = 0; n <= wound * 24; n++)
        {
            (float sine, float cosine) = MathF.SinCos(around + n * MathF.Tau / 24);
            if (wound > 0) yield return new(cosine * Radius * 2.2f, Top * (0.9f - 0.8f * n / (wound * 24)), sine * Radius * 2.2f);
        }
        yield return to;
    }

    static Vector3 Place(int place) => new(0.5f * (place - 3), 0, 0);

    /// <summary>Lifts a plug to the front and puts it into a free place, both in a quarter of a second.</summary>
    public int Move(int rope, int to, float rest = 0.4f)
    {
        Glide(rope, Place(placeOf[rope]) + new Vector3(0, 0.4f, -1.2f));
        Glide(rope, Place(to));
        int from = placeOf[rope];
        for (int other = 0; other < Ropes.Length; other++)
        {
            if (other == rope || from < placeOf[other] == to < placeOf[other]) continue;
            int turn = from < to ? 1 : -1;
            Turns[rope, other] += turn;
            Turns[other, rope] += turn;
        }
        placeOf[rope] = to;
        Run(rest);
        return from;
    }

    void Glide(int rope, Vector3 to)
    {
        Vector3 from = plugs[rope].Transform.Position;
        for (int n = 1; n <= 15; n++)
        {
            plugs[rope].Transform.Position = Vector3.Lerp(from, to, n / 15f);
            Step();
        }
    }

    void Step()
    {
        world.Step(1 / 60.0);
        Stepped?.Invoke();
    }

    public void Run(float seconds)
    {
        for (int n = 0; n < seconds * 60; n++) Step();
    }

    public int FreePlace(Random random)
    {
        int place;
        do place = random.Next(7);
        while (placeOf.Contains(place));
        return place;
    }

    /// <summary>The half turns that two ropes really have, by how often one winds round the other on its way.</summary>
    public float Wound(int a, int b)
    {
        double sum = 0;
        ReadOnlySpan<Vector3> p = Ropes[a].Places, q = Ropes[b].Places;
        for (int i = 0; i + 1 < p.Length; i++)
            for (int j = 0; j + 1 < q.Length; j++) sum += Angle(p[i], p[i + 1], q[j], q[j + 1]);
        return (float)(sum / Math.Tau);
    }

    /// <summary>The solid angle of two straight pieces. Its sum jumps by two whole turns when ropes pass through each other.</summary>
    static double Angle(Vector3 a0, Vector3 a1, Vector3 b0, Vector3 b1)
    {
        Vector3 n1 = Normal(b0 - a0, b1 - a0), n2 = Normal(b1 - a0, b1 - a1), n3 = Normal(b1 - a1, b0 - a1), n4 = Normal(b0 - a1, b0 - a0);
        double area = Sine(n1, n2) + Sine(n2, n3) + Sine(n3, n4) + Sine(n4, n1);
        return area * Math.Sign(Vector3.Dot(Vector3.Cross(b1 - b0, a1 - a0), b0 - a0));

        static Vector3 Normal(Vector3 u, Vector3 v)
        {
            Vector3 n = Vector3.Cross(u, v);
            return n.LengthSquared() > 1e-20f ? Vector3.Normalize(n) : default;
        }

        static double Sine(Vector3 u, Vector3 v) => Math.Asin(Math.Clamp(Vector3.Dot(u, v), -1, 1));
    }
}
