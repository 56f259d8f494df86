/*
 * Advances the ropes by a fixed step and shows them each frame. OnFixedUpdate takes the pins'
 * goals, returns early if a rest goes on undisturbed, and otherwise prepares crossings and
 * obstacles, runs the substeps, turns the particles and checks for rest. A substep predicts
 * places, corrects them in turn and derives velocities from the way really gone. The array before
 * holds the places at a substep's start, last those at the step's start, from which OnLateUpdate
 * interpolates to positions.
 */
using System.Runtime.CompilerServices;

namespace Engine;

public sealed partial class RopeSolver
{
    /// <summary>
    /// Still steps in a row before a rest begins: half a second if a step takes 0.02 seconds.
    /// </summary>
    const int StepsToRest = 25;

    readonly RopeCrossings crossings = new();
    readonly RopeObstacles obstacles = new();
    int substepsDone, stillSteps;
    bool restShown;
    Vector4[] places = []; // these three serve Tighten
    float[] ratios = [], pulls = [];

    /// <summary>Of any particle in a substep.</summary>
    internal float LongestMove { get; private set; }

    protected internal override void OnFixedUpdate()
    {
        if (count == 0) return;
        float thinnest = float.MaxValue, thickest = 0;
        foreach (RopeBody rope in ropes)
        {
            rope.Tune();
            (thinnest, thickest) = (MathF.Min(thinnest, rope.Radius), MathF.Max(thickest, rope.Radius));
        }
        // Comes before the test for rest, as Disturbed compares the goals that this sets.
        Hold();
        bool obstructed = obstacles.Gather(positions.AsSpan(0, count), thickest, CollisionLayerMask);
        if (Resting && !obstructed && !Disturbed()) return;
        Resting = false;

        int room = positions.Length;
        if (places.Length < room) (places, ratios, pulls) = (new Vector4[room], new float[room], new float[room]);
        float step = Clock.FixedStep;
        int parts = Math.Max(1, Substeps);
        // With a radius of 0.02 a particle goes at most 0.012 in a substep. Two that meet close in
        // by 0.024, less than the 0.04 between their centres when they touch.
        LongestMove = MathF.Max(thinnest, 0.001f) * 0.6f; // so that two of them can't change sides unseen
        // The fourth numbers may hold anything written from outside, and would count in the
        // lengths and dot products below.
        for (int i = 0; i < count; i++) (positions[i].W, velocities[i].W, last[i]) = (0, 0, positions[i]);
        obstacles.Find(this, LongestMove * parts);
        crossings.Find(this);
        for (int n = 1; n <= parts; n++) Move(step / parts, n / (float)parts);
        Turn(step);
        NoteRest(thinnest * 0.004f);
    }

    protected internal override void OnLateUpdate()
    {
        bool resting = Resting;
        foreach (RopeBody rope in ropes)
            foreach (RopePin pin in rope.Pins) resting &= new Vector4(pin.Transform.Position, 0) == pin.GoalAtRest;
        if (resting && restShown) return;
        restShown = resting;
        for (int i = ropes.Count - 1; i >= 0; i--)
        {
            if (i >= ropes.Count) continue; // who hears of it may end ropes
            RopeBody rope = ropes[i];
            rope.Show(Clock.StepProgress);
            foreach (RopePin pin in rope.Pins)
                if (pin.Holds) rope.ShowAt(pin.NumberInRope, pin.Transform.SeenPosition);
            rope.TellShown();
        }
    }

    internal Vector3 Between(int particle, float progress) => Vector4.Lerp(last[particle], positions[particle], progress).AsVector3();

    /// <summary>Tells the pins where they have to be at the end of this step.</summary>
    void Hold()
    {
        Array.Fill(movable, 1, 0, count);
        foreach (RopeBody rope in ropes)
            foreach (RopePin pin in rope.Pins)
            {
                pin.Particle = rope.First + pin.NumberInRope;
                (pin.From, pin.Goal) = (positions[pin.Particle], new(pin.Transform.Position, 0));
                if (pin.Holds) movable[pin.Particle] = 0;
            }
    }

    bool Disturbed()
    {
        foreach (RopeBody rope in ropes)
            foreach (RopePin pin in rope.Pins)
                if (pin.Goal != pin.GoalAtRest) return true;
        // NoteRest left places equal to last and velocities at zero, so an exact comparison finds
        // whatever was written since.
        for (int i = 0; i < count; i++)
            if (positions[i] != last[i] || velocities[i] != default) return true;
        return false;
    }

    void NoteRest(float still)
    {
        float farthest = 0;
        for (int i = 0; i < count; i++) farthest = MathF.Max(farthest, (positions[i] - last[i]).LengthSquared());
        stillSteps = farthest < still * still ? stillSteps + 1 : 0;
        if (stillSteps < StepsToRest) return;
        Resting = true;
        foreach (RopeBody rope in ropes)
            foreach (RopePin pin in rope.Pins) pin.GoalAtRest = pin.Goal;
        Array.Copy(positions, last, count);
        Array.Clear(velocities, 0, count);
        Array.Clear(angularVelocities, 0, count);
    }

    // ---- a substep ----

    void Move(float seconds, float progress)
    {
        Vector4 fall = new(Gravity * seconds, 0);
        // Damping 1 and a substep of 0.002 seconds keep 0.998 of the speed. The floor stops strong
        // damping from turning it round.
        float kept = MathF.Max(0, 1 - Damping * seconds);
        for (int i = 0; i < count; i++)
        {
            before[i] = positions[i];
            if (movable[i] != 0) positions[i] += (velocities[i] * kept + fall) * seconds;
        }
        foreach (RopeBody rope in ropes)
            foreach (RopePin pin in rope.Pins)
            {
                ref Vector4 place = ref positions[pin.Particle];
                if (pin.Holds) place += Limit(Vector4.Lerp(pin.From, pin.Goal, progress) - place);
                else
                {
                    // With 50 particles, gravity 9.81, 0.002 seconds and softness 0.5, a substep
                    // closes 0.0039 of the distance. The cap of a quarter bounds what a tiny
                    // softness would make huge.
                    float pull = MathF.Min(0.25f, rope.ParticleCount * Gravity.Length() * seconds * seconds / pin.softness);
                    place += (pin.Goal - place) * pull - (place - before[pin.Particle]) * MathF.Sqrt(pull);
                }
            }

        foreach (RopeBody rope in ropes)
        {
            Straighten(rope, seconds);
            Tighten(rope, seconds);
        }
        crossings.Solve(this);
        obstacles.Solve(this);
        // Bounds the whole way of this substep, corrections included, as the search for obstacles
        // was given no more than LongestMove for each substep.
        for (int i = 0; i < count; i++) positions[i] = before[i] + Limit(positions[i] - before[i]);
        crossings.Guard(this);
        // Taken from the places, so that the corrections change the speed too.
        for (int i = 0; i < count; i++) velocities[i] = (positions[i] - before[i]) / seconds;
        crossings.Calm(this);
        substepsDone++;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector4 Limit(Vector4 way)
    {
        float length = way.LengthSquared();
        return length <= LongestMove * LongestMove ? way : way * (LongestMove / MathF.Sqrt(length));
    }

    /// <summary>
    /// Keeps neighbours at their distance, all of a rope at once: one after the other they would never come to rest. What each one does
    /// to the next gives matrices with three diagonals: the first for how hard each piece pulls, the second for where that leads, as a
    /// taut rope would swing up if it were pulled along the way it lay before.
    /// </summary>
    void Tighten(RopeBody rope, float seconds)
    {
        // Needs at least two particles. Both matrices are eliminated forwards and resolved
        // backwards.
        int first = rope.First, end = first + rope.ParticleCount - 1;
        // The floor keeps own above zero where both ends of a piece are held.
        float give = MathF.Max(rope.Compliance / (seconds * seconds), 1e-3f);
        Vector4 way = positions[first + 1] - positions[first];
        float length = MathF.Max(way.Length(), 1e-9f), ratio = 0, pull = 0, side = 0;
        way /= length;
        for (int i = first; i < end; i++)
        {
            // A part that a cursor has shortened is as much stiffer.
            float own = movable[i] + movable[i + 1] + give * MathF.Max(lengths[i] / rope.Spacing, 0.01f) - side * ratio;
            // Three free particles in line, both pieces stretched from 1 to 1.1, give left out:
            // the first pull is 0.1 / 2 = 0.05 with ratio -0.5, the second 0.15 / 1.5 = 0.1, and
            // the way back makes the first 0.1 too. So the ends move in and the middle stays.
            pulls[i] = pull = (length - lengths[i] - side * pull) / own;
            if (i + 1 == end) break;
            Vector4 next = positions[i + 2] - positions[i + 1];
            length = MathF.Max(next.Length(), 1e-9f);
            next /= length;
            side = -movable[i + 1] * Vector4.Dot(way, next);
            ratios[i] = ratio = side / own;
            way = next;
        }
        for (int i = end - 2; i >= first; i--) pulls[i] -= ratios[i] * pulls[i + 1];

        float before = 0;
        ratio = 0;
        Vector4 place = default;
        // Each place is the old one drawn towards its neighbours' new places, by pull over length.
        // Held particles have own 1 and stay where they are.
        for (int i = first; i <= end; i++)
        {
            // What is pressed together only resists.
            float after = i < end ? MathF.Max(0, pulls[i]) / MathF.Max(lengths[i] + give * pulls[i], 1e-6f) : 0;
            float own = 1 + movable[i] * (before * (1 - ratio) + after);
            place = (positions[i] + place * (movable[i] * before)) / own;
            places[i] = place;
            ratios[i] = ratio = movable[i] * after / own;
            before = after;
        }
        positions[end] = places[end];
        for (int i = end - 1; i >= first; i--) positions[i] = places[i] + positions[i + 1] * ratios[i];
    }

    /// <summary>Keeps the rope from sharp bends.</summary>
    void Straighten(RopeBody rope, float seconds)
    {
        if (rope.Stiffness <= 0) return;
        float give = rope.BendCompliance / (seconds * seconds);
        int first = rope.First, end = first + rope.ParticleCount - 1;
        bool forwards = (substepsDone & 1) == 0; // turn about, so that neither end is favoured
        for (int n = first + 1; n < end; n++)
        {
            int i = forwards ? n : end - (n - first);
            // Three free particles without give: off by 0.3, divided by 1.5, the middle goes back
            // 0.2 and its neighbours come 0.1, which leaves them in line.
            Vector4 off = positions[i] - (positions[i - 1] + positions[i + 1]) * 0.5f;
            float weight = movable[i] + (movable[i - 1] + movable[i + 1]) * 0.25f;
            // Three held ones can't move, and without give this would divide by zero.
            if (weight == 0) continue;
            off /= weight + give;
            positions[i] -= off * movable[i];
            positions[i - 1] += off * (0.5f * movable[i - 1]);
            positions[i + 1] += off * (0.5f * movable[i + 1]);
        }
    }

    /// <summary>Where two lines come nearest to each other, as parts of their lengths.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Closest(Vector4 a0, Vector4 a1, Vector4 b0, Vector4 b1, out float s, out float t)
    {
        Vector4 a = a1 - a0, b = b1 - b0, between = a0 - b0;
        float aa = Vector4.Dot(a, a), bb = Vector4.Dot(b, b), ab = Vector4.Dot(a, b);
        float ac = Vector4.Dot(a, between), bc = Vector4.Dot(b, between), apart = aa * bb - ab * ab;
        // Parallel lines, and those of no length, have no single nearest point; the middle is
        // taken.
        s = apart > 1e-5f * aa * bb ? Math.Clamp((ab * bc - ac * bb) / apart, 0, 1) : 0.5f;
        t = bb > 0 ? (ab * s + bc) / bb : 0;
        if (t is >= 0 and <= 1) return;
        // The nearest point lay beyond an end of b, so s is sought again for that end.
        t = t < 0 ? 0 : 1;
        s = aa > 0 ? Math.Clamp((ab * t - ac) / aa, 0, 1) : 0;
    }

    // ---- turning ----

    /// <summary>Carries the particles' orientations along with the rope, and lets it untwist.</summary>
    void Turn(float seconds)
    {
        const float Untwisting = 0.4f, Spin = 0.5f;
        foreach (RopeBody rope in ropes)
        {
            int first = rope.First, end = first + rope.ParticleCount;
            for (int i = first; i < end; i++)
            {
                Quaternion old = orientations[i];
                Vector3 along = Along(rope, i), axis = Vector3.Transform(Vector3.UnitZ, old);
                Quaternion now = Quaternion.Normalize(Angles.Between(axis, along) * old);
                float twist = 0;
                if (movable[i] != 0)
                {
                    twist = Vector3.Dot(angularVelocities[i].AsVector3(), along) * Spin * seconds;
                    // The particle before has turned in this step already, the one after hasn't.
                    // If both are 10 degrees ahead, this adds 8.
                    if (i > first) twist += Untwisting * Twist(now, orientations[i - 1], along);
                    if (i + 1 < end) twist += Untwisting * Twist(now, orientations[i + 1], along);
                }
                if (twist != 0) now = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(along, twist) * now);
                Quaternion turn = now * Quaternion.Conjugate(old);
                Vector3 half = new(turn.X, turn.Y, turn.Z);
                float sine = half.Length(), angle = 2 * MathF.Atan2(sine, MathF.Abs(turn.W));
                // The vector part is the axis times the sine of half the angle. A negative W means
                // the long way round, so the sign flips to the shorter; a tiny sine can't be
                // divided by.
                angularVelocities[i] = sine < 1e-7f ? default : new(half * (MathF.CopySign(angle, turn.W) / (sine * seconds)), 0);
                orientations[i] = now;
            }
        }

        // How far one has to turn about the rope to look like the other.
        static float Twist(Quaternion own, Quaternion other, Vector3 along)
        {
            // Without its part along the rope, wanted gives the angle about the rope alone; its
            // sign tells the sense, and Atan2 needs no unit lengths.
            Vector3 x = Vector3.Transform(Vector3.UnitX, own), wanted = Vector3.Transform(Vector3.UnitX, other);
            wanted -= along * Vector3.Dot(wanted, along);
            return MathF.Atan2(Vector3.Dot(Vector3.Cross(x, wanted), along), Vector3.Dot(x, wanted));
        }
    }

    Vector3 Along(RopeBody rope, int i)
    {
        Vector4 way = positions[Math.Min(i + 1, rope.First + rope.ParticleCount - 1)] - positions[Math.Max(i - 1, rope.First)];
        return way.LengthSquared() > 1e-12f ? Vector3.Normalize(way.AsVector3()) : Vector3.Transform(Vector3.UnitZ, orientations[i]);
    }

    /// <summary>
    /// Each orientation starts from that of the particle before, so they follow on smoothly; places
    /// and ParticleCount must be set first.
    /// </summary>
    void AlignOrientations(RopeBody rope)
    {
        Quaternion turn = Quaternion.Identity;
        for (int i = rope.First; i < rope.First + rope.ParticleCount; i++)
        {
            turn = Quaternion.Normalize(Angles.Between(Vector3.Transform(Vector3.UnitZ, turn), Along(rope, i)) * turn);
            orientations[i] = turn;
        }
    }
}
