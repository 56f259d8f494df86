using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Ropes that touch each other or themselves. Two pieces between particles that come near each other are a pair.</summary>
sealed class RopeCrossings
{
    struct Pair
    {
        public int A, B; // the first particles of both pieces
        public float Distance; // at which their middles touch
        public float Friction;
        public float Apart; // when they were looked at last
        public float Room; // they can't touch before both together have come so far since all pairs were found
        public float S, T; // where on both they touched then
        public Vector4 Normal; // from the second to the first
    }

    const int Iterations = 2;

    Pair[] pairs = new Pair[256];
    int count;
    int[] close = new int[64]; // pairs that may touch in this substep
    int closeCount;
    float[] x = [], y = [], z = []; // middles of the pieces
    float[] paths = [], reaches = []; // how far each particle and each piece came since the pairs were found
    float margin, farthest; // how far they may, and how far any did

    /// <summary>Collects all pairs that can meet before something has moved as far as the margin.</summary>
    public void Find(RopeSolver solver)
    {
        count = 0;
        int total = solver.ParticleCount;
        Vector4[] at = solver.Positions;
        int room = total + Vector256<float>.Count;
        if (x.Length < room)
        {
            (x, y, z) = (new float[room * 2], new float[room * 2], new float[room * 2]);
            (paths, reaches) = (new float[room * 2], new float[room * 2]);
        }
        Array.Clear(paths);
        for (int i = 0; i + 1 < total; i++)
        {
            Vector4 middle = (at[i] + at[i + 1]) * 0.5f;
            (x[i], y[i], z[i]) = (middle.X, middle.Y, middle.Z);
        }
        IReadOnlyList<RopeBody> ropes = solver.Ropes;
        margin = float.MaxValue;
        foreach (RopeBody rope in ropes)
        {
            margin = MathF.Min(margin, rope.Radius * 4);
            rope.Measure(at);
        }
        for (int a = 0; a < ropes.Count; a++)
            for (int b = a; b < ropes.Count; b++) Find(ropes[a], ropes[b], at, a == b);
    }

    void Find(RopeBody a, RopeBody b, Vector4[] at, bool same)
    {
        float distance = a.Radius + b.Radius, reach = distance + margin;
        if (same && !a.SelfCollision) return;
        Vector4 gap = Vector4.Max(a.Min, b.Min) - Vector4.Min(a.Max, b.Max);
        if (!same && (gap.X > reach || gap.Y > reach || gap.Z > reach)) return;
        float friction = (a.Friction + b.Friction) * 0.5f;
        // Neighbours in a rope always touch; they can't meet again before half a turn.
        int skip = same ? (int)MathF.Ceiling(MathF.PI * a.Radius / a.Spacing) + 1 : 0;
        int endA = a.First + a.ParticleCount - 1, endB = b.First + b.ParticleCount - 1;
        Vector256<float> limit = Vector256.Create(Square(reach + (a.Longest + b.Longest) * 0.5f));
        for (int i = a.First; i < endA; i++)
        {
            Vector256<float> px = Vector256.Create(x[i]), py = Vector256.Create(y[i]), pz = Vector256.Create(z[i]);
            for (int j = same ? i + skip : b.First; j < endB; j += Vector256<float>.Count)
            {
                Vector256<float> dx = Vector256.LoadUnsafe(ref x[j]) - px, dy = Vector256.LoadUnsafe(ref y[j]) - py;
                Vector256<float> dz = Vector256.LoadUnsafe(ref z[j]) - pz;
                uint near = Vector256.LessThan(dx * dx + dy * dy + dz * dz, limit).ExtractMostSignificantBits();
                for (; near != 0; near &= near - 1)
                {
                    int k = j + BitOperations.TrailingZeroCount(near);
                    if (k >= endB) break;
                    RopeSolver.Closest(at[i], at[i + 1], at[k], at[k + 1], out float s, out float t);
                    float apart = (Vector4.Lerp(at[i], at[i + 1], s) - Vector4.Lerp(at[k], at[k + 1], t)).Length();
                    if (apart > reach) continue;
                    if (count == pairs.Length) Array.Resize(ref pairs, count * 2);
                    pairs[count++] = new()
                    {
                        A = i, B = k, Distance = distance, Friction = friction, Apart = apart, Room = apart - distance,
                    };
                }
            }
        }

        static float Square(float f) => f * f;
    }

    /// <summary>Pushes apart what overlaps.</summary>
    public void Solve(RopeSolver solver)
    {
        Vector4[] at = solver.Positions, before = solver.Before;
        float[] movable = solver.Movable;
        float here = 0;
        for (int i = 0; i < solver.ParticleCount; i++)
        {
            float next = paths[i] + (at[i] - before[i]).Length();
            if (i > 0) reaches[i - 1] = MathF.Max(here, next);
            here = next;
        }
        closeCount = 0;
        for (int n = 0; n < count; n++)
        {
            ref Pair p = ref pairs[n];
            float way = reaches[p.A] + reaches[p.B];
            if (way < p.Room) continue;
            Push(ref p, at, before, movable);
            p.Room = p.Apart - p.Distance * 1.1f + way; // a little more, for what others push towards them
            if (p.Apart > p.Distance * 1.1f) continue;
            if (closeCount == close.Length) Array.Resize(ref close, closeCount * 2);
            close[closeCount++] = n;
        }
        for (int k = 1; k < Iterations; k++)
            for (int n = closeCount - 1; n >= 0; n--) Push(ref pairs[close[n]], at, before, movable);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void Push(ref Pair p, Vector4[] at, Vector4[] before, float[] movable)
    {
        ref Vector4 a0 = ref at[p.A], a1 = ref at[p.A + 1], b0 = ref at[p.B], b1 = ref at[p.B + 1];
        RopeSolver.Closest(a0, a1, b0, b1, out float s, out float t);
        Vector4 away = a0 + (a1 - a0) * s - b0 - (b1 - b0) * t;
        float squared = away.LengthSquared();
        float apart = p.Apart = MathF.Sqrt(squared);
        if (apart >= p.Distance) return;
        if (apart < 1e-5f) // they begin in each other: any way out will do
        {
            Vector3 across = Vector3.Cross((a1 - a0).AsVector3(), (b1 - b0).AsVector3());
            (away, apart) = (new(across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) * 1e-5f : new(0, 0, 1e-5f), 0), 1e-5f);
        }
        float wa0 = movable[p.A] * (1 - s), wa1 = movable[p.A + 1] * s, wb0 = movable[p.B] * (1 - t), wb1 = movable[p.B + 1] * t;
        float weight = wa0 * (1 - s) + wa1 * s + wb0 * (1 - t) + wb1 * t;
        if (weight < 1e-6f) return;
        weight = MathF.Max(weight, 0.5f); // near a pin there is nothing to push: a long lever would fling the next particle about
        Vector4 normal = away / apart;
        (p.S, p.T, p.Normal) = (s, t, normal);
        float depth = p.Distance - apart;

        // What they slid along each other since the substep began is taken back as far as friction holds.
        Vector4 slid = away - (before[p.A] + (before[p.A + 1] - before[p.A]) * s - before[p.B] - (before[p.B + 1] - before[p.B]) * t);
        slid -= normal * Vector4.Dot(slid, normal);
        float way = slid.Length(), held = depth * p.Friction;
        Vector4 push = normal * depth - (way <= held ? slid : slid * (held / way));
        push /= weight;
        a0 += push * wa0;
        a1 += push * wa1;
        b0 -= push * wb0;
        b1 -= push * wb1;
    }

    /// <summary>Pieces that touch don't bounce: being pushed apart is no speed.</summary>
    public void Calm(RopeSolver solver)
    {
        Vector4[] speeds = solver.Velocities;
        float[] movable = solver.Movable;
        for (int n = 0; n < closeCount; n++)
        {
            ref Pair p = ref pairs[close[n]];
            if (p.Apart >= p.Distance) continue;
            float s = p.S, t = p.T;
            Vector4 speed = Vector4.Lerp(speeds[p.A], speeds[p.A + 1], s) - Vector4.Lerp(speeds[p.B], speeds[p.B + 1], t);
            float wa0 = movable[p.A] * (1 - s), wa1 = movable[p.A + 1] * s, wb0 = movable[p.B] * (1 - t), wb1 = movable[p.B + 1] * t;
            float weight = wa0 * (1 - s) + wa1 * s + wb0 * (1 - t) + wb1 * t;
            if (weight < 1e-6f) continue;
            Vector4 change = p.Normal * (Vector4.Dot(speed, p.Normal) / weight);
            speeds[p.A] -= change * wa0;
            speeds[p.A + 1] -= change * wa1;
            speeds[p.B] += change * wb0;
            speeds[p.B + 1] += change * wb1;
        }
        if ((farthest + solver.LongestMove) * 2 > margin) Find(solver);
    }

    // ---- nothing passes through ----

    /// <summary>
    /// Takes back the moves of pieces that went through each other in this substep. As nothing was crossed before it, that always ends
    /// well; pulled too hard, ropes stretch instead.
    /// </summary>
    public void Guard(RopeSolver solver)
    {
        Vector4[] at = solver.Positions, before = solver.Before;
        bool crossed = true;
        for (int round = 0; crossed && round < 30; round++)
        {
            crossed = false;
            for (int n = 0; n < closeCount; n++)
            {
                ref Pair p = ref pairs[close[n]];
                float way = MathF.Max(Way(p.A), Way(p.A + 1)) + MathF.Max(Way(p.B), Way(p.B + 1));
                if (p.Apart > way * 2 || !PassedThrough(p.A, p.B, at, before)) continue;
                crossed = true;
                (at[p.A], at[p.A + 1], at[p.B], at[p.B + 1]) = (before[p.A], before[p.A + 1], before[p.B], before[p.B + 1]);
            }
        }
        if (crossed) Array.Copy(before, at, solver.ParticleCount);

        farthest = 0;
        for (int i = 0; i < solver.ParticleCount; i++) farthest = MathF.Max(farthest, paths[i] += Way(i));

        float Way(int i) => (at[i] - before[i]).Length();
    }

    /// <summary>Whether two pieces met while their ends went straight from where they were to where they are.</summary>
    static bool PassedThrough(int a, int b, Vector4[] at, Vector4[] before)
    {
        const int Looks = 8;
        const float Nothing = 1e-3f; // of a piece's length
        if (Meet(0)) return false; // they lay in each other from the beginning
        float from = 0, sideThen = Side(0);
        for (int n = 1; n <= Looks; n++)
        {
            float to = n / (float)Looks, side = Side(to);
            if (sideThen < 0 != side < 0)
            {
                float low = from, high = to;
                for (int k = 0; k < 20; k++)
                {
                    float middle = (low + high) * 0.5f;
                    if (Side(middle) < 0 == sideThen < 0) low = middle;
                    else high = middle;
                }
                if (Meet(high)) return true;
            }
            (from, sideThen) = (to, side);
        }
        return false;

        Vector4 At(int i, float progress) => Vector4.Lerp(before[i], at[i], progress);

        bool Meet(float progress)
        {
            Vector4 a0 = At(a, progress), a1 = At(a + 1, progress), b0 = At(b, progress), b1 = At(b + 1, progress);
            RopeSolver.Closest(a0, a1, b0, b1, out float s, out float t);
            float apart = Vector4.DistanceSquared(Vector4.Lerp(a0, a1, s), Vector4.Lerp(b0, b1, t));
            return apart < Nothing * Nothing * Vector4.DistanceSquared(a0, a1);
        }

        // On which side of each other the endless lines through both pieces lie.
        float Side(float progress)
        {
            Vector4 a0 = At(a, progress), b0 = At(b, progress), alongA = At(a + 1, progress) - a0, alongB = At(b + 1, progress) - b0;
            return Vector3.Dot(Vector3.Cross(alongA.AsVector3(), alongB.AsVector3()), (b0 - a0).AsVector3());
        }
    }
}
