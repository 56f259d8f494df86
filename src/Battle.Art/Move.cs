/*
 * Turns short pose texts into animation curves and writes them out as a clip. At and Face collect
 * keys by bone and field; For then completes them for a skeleton, smooths them into curves and
 * lets Hang simulate the soft bones on top. Pose and ToElement read those curves, so For has to
 * run before them; until then Pose gives only the rest position. Angles are in degrees and shifts
 * in pixels.
 */
using System.Globalization;

namespace Ostra.Battle.Art;

/// <summary>
/// A figure's move, told by a few poses: <c>.At(0.2f, "chest 12, armN -90, hip x-8 y-14, head s1.1")</c> turns the chest, shifts and
/// sizes others. What a pose leaves out goes on its way; everything begins and ends as it was drawn. What hangs follows by itself.
/// </summary>
sealed class Move(string name, float length, bool loop = false)
{
    /// <summary>
    /// Sorted by time, so At may be called in any order; a second value for the same moment
    /// replaces the first.
    /// </summary>
    readonly SortedDictionary<(string Bone, string Field), SortedList<float, float>> channels = [];

    public string Name => name;
    public float Length => length;
    public bool Loop => loop;

    /// <summary>It comes by itself when the hero has waited for so many rounds; 0 for moves that are asked for.</summary>
    public int Idly { get; init; }

    /// <summary>It stays as it ends.</summary>
    public bool Stays { get; init; }

    /// <summary>
    /// In "hip x-8 y-14" the first word names the bone, and each later word is a field with its
    /// number; a bare number is the angle. Words stand one space apart, as an empty one would fail
    /// to parse. Bone names are checked only in For.
    /// </summary>
    public Move At(float time, string pose)
    {
        foreach (string part in pose.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            string[] words = part.Split(' ');
            foreach (string word in words[1..])
            {
                // Cutting the number off the end leaves the field: "s1.1" gives "s", which sets
                // both sx and sy, and "12" gives "".
                string field = word.TrimEnd([.. "-.0123456789"]);
                float value = float.Parse(word[field.Length..], CultureInfo.InvariantCulture);
                if (field is "s" or "sx") Key(words[0], "sx", time, value);
                if (field is "s" or "sy") Key(words[0], "sy", time, value);
                if (field is "" or "x" or "y") Key(words[0], field, time, value);
            }
        }
        return this;
    }

    /// <summary>Changes the face, see <see cref="Faces"/>.</summary>
    public Move Face(float time, string face)
    {
        // The old state is pinned 4 milliseconds earlier, or the faces would blend all the way
        // from their previous keys. Face(0.4f, ...) holds the old face until 0.396.
        if (time > 0) At(time - 0.004f, $"{worn} s1, {face} s0");
        At(time, $"{worn} s0, {face} s1");
        // The next call hides this face, so calls to Face have to come in order of time, unlike
        // those to At.
        worn = face;
        return this;
    }

    string worn = Faces.Calm;

    void Key(string bone, string field, float time, float value)
    {
        if (!channels.TryGetValue((bone, field), out SortedList<float, float>? keys)) channels[(bone, field)] = keys = [];
        keys[time] = value;
    }

    // ---- as curves ----

    readonly Dictionary<(string Bone, string Field), Curve> curves = [];

    /// <summary>Works out the curves, those of what hangs included.</summary>
    public Move For(Skeleton skeleton)
    {
        curves.Clear();
        foreach (((string bone, string field), SortedList<float, float> keys) in channels)
        {
            // At rest a scale is 1, or 0 for a hidden bone, and angles and shifts are 0. TryAdd
            // lets a key given at 0 win.
            float rest = field is "sx" or "sy" && !skeleton[bone].Hidden ? 1 : 0;
            keys.TryAdd(0, rest);
            // A loop's end is overwritten with its start, so that the seam doesn't jump.
            if (loop) keys[length] = keys.Values[0];
            else if (!Stays) keys.TryAdd(length, rest);
            curves[(bone, field)] = Rounded([.. keys.Select(k => new Vector2(k.Key, k.Value))], skeleton[bone].Switched);
        }
        Hang(skeleton);
        return this;
    }

    public Joint Pose(Bone bone, float time)
    {
        float size = bone.Hidden ? 0 : 1;
        return new(Of("", 0), new(Of("x", 0), Of("y", 0)), new(Of("sx", size), Of("sy", size)));

        float Of(string field, float otherwise) => curves.TryGetValue((bone.Name, field), out Curve? c) ? c.Evaluate(time) : otherwise;
    }

    /// <summary>Slow where it turns back, without a stop where it goes on.</summary>
    Curve Rounded(Vector2[] keys, bool straight = false)
    {
        Curve curve = new();
        for (int i = 0; i < keys.Length; i++)
        {
            Vector2 before = keys[Math.Max(i - 1, 0)], key = keys[i], behind = keys[Math.Min(i + 1, keys.Length - 1)];
            // Across the seam a loop's neighbour comes from the other end, one length away: with
            // keys at 0, 1.6 and 3.2, the one before 0 lies at -1.6.
            if (loop && i == 0) before = keys[^Math.Min(2, keys.Length)] - new Vector2(length, 0);
            if (loop && i == keys.Length - 1) behind = keys[Math.Min(1, i)] + new Vector2(length, 0);
            float into = Slope(before, key), outOf = Slope(key, behind);
            // The harmonic mean leans towards the gentler slope: 10 and 30 give 15, not 20. Where
            // the direction turns or one side is flat it is 0, which also keeps the division from
            // meeting a sum of 0.
            float through = into * outOf <= 0 ? 0 : 2 * into * outOf / (into + outOf);
            curve.Keys.Add(straight ? new(key.X, key.Y, into, outOf) : new(key.X, key.Y, through, through));
        }
        return curve;

        static float Slope(Vector2 a, Vector2 b) => b.X == a.X ? 0 : (b.Y - a.Y) / (b.X - a.X);
    }

    /// <summary>Lets everything soft swing through the move, and keeps that as curves of its own.</summary>
    void Hang(Skeleton skeleton)
    {
        const int steps = 240, between = 12; // a second, from key to key
        IReadOnlyList<Bone> bones = skeleton.Bones;
        int[] parents = [.. bones.Select(b => skeleton.IndexOf(b.Parent))], depths = [.. bones.Select(b => b.Path.Count(c => c == '/'))];
        float[] turns = new float[bones.Count], speeds = new float[bones.Count]; // in the world
        Vector2[] places = [.. bones.Select(b => b.Place)], velocities = new Vector2[bones.Count];
        List<Vector2>[] keys = [.. bones.Select(_ => new List<Vector2>())];
        Joint[] joints = new Joint[bones.Count];
        // A loop runs three laps unrecorded and keeps the fourth: at 3.2 seconds a lap has 768
        // steps, and recording begins at 2304.
        int count = (int)MathF.Round(length * steps), first = loop ? count * 3 : 0, last = first + count; // a loop gets into its swing
        for (int step = 0; step <= last; step++)
        {
            float time = step == last ? length : step % count / (float)steps;
            for (int i = 0; i < joints.Length; i++)
            {
                joints[i] = Pose(bones[i], time);
                float parent = i == 0 ? 0 : turns[parents[i]];
                // A rigid bone adds its angle to its parent's turn. A soft one keeps its own turn
                // in the world, and its joint gets the difference. Parents have to come first in
                // the list.
                if (bones[i].Soft is null) turns[i] = parent + joints[i].Angle;
                else joints[i].Angle = turns[i] - parent;
                // A key falls every 12 steps, or 0.05 seconds, and on the last step. One within 6
                // steps of the end is left out, so 100 steps give 84 and then 100.
                if (step == last || step >= first && (step - first) % between == 0 && last - step > between / 2)
                    keys[i].Add(new(time, joints[i].Angle));
            }
            Matrix3x2[] placed = skeleton.Place(joints);
            for (int i = 0; i < joints.Length; i++)
            {
                if (bones[i].Soft is not { } how) continue;
                Vector2 place = Vector2.Transform(bones[i].Place, placed[i]), velocity = step == 0 ? default : (place - places[i]) * steps;
                Vector2 pull = Vector2.Clamp((velocity - velocities[i]) * steps, new(-9000), new(9000));
                (places[i], velocities[i]) = (place, velocity);

                Vector2 along = Vector2.TransformNormal(AlongOf(i), placed[i]);
                // The cross product takes the part of the acceleration that is across the bone,
                // turned so that the tip trails behind. For 60 pixels hanging straight down and
                // 600 to the right it is -36000 / 3600 * 90 / π, about -286 degrees per second
                // squared, times Drag. The floor of 900 tames bones shorter than 30 pixels.
                float drag = (along.Y * pull.X - along.X * pull.Y) / MathF.Max(along.LengthSquared(), 900) * (90 / MathF.PI) * how.Drag;
                // A whole number of swings brings the wind back to its start at the end of a loop;
                // 3.2 seconds get 2.
                float swings = MathF.Max(1, MathF.Round(length / 1.4f));
                float wind = how.Wind * MathF.Sin((time / length * swings - depths[i] * 0.13f) * MathF.Tau);
                float parent = turns[parents[i]], stiff = how.Stiff * MathF.Tau;
                float aim = parent * (1 - how.Hanging) + wind;
                // A damped spring towards aim. The speed is updated before the turn that uses it,
                // which keeps the stiff spring steadier than the other order.
                speeds[i] += ((aim - turns[i]) * stiff * stiff - speeds[i] * 2 * how.Damped * stiff + drag) / steps;
                turns[i] = Math.Clamp(turns[i] + speeds[i] / steps, parent - how.Most, parent + how.Most);
            }
        }
        for (int i = 0; i < joints.Length; i++)
        {
            if (bones[i].Soft is null) continue;
            if (loop) keys[i][^1] = new(length, keys[i][0].Y);
            curves[(bones[i].Name, "")] = Rounded([.. keys[i]]);
        }

        Vector2 AlongOf(int i)
        {
            // A bone points to its first child, or, at the end of a chain, onwards from its
            // parent. Index 0 is the root and is nobody's child.
            int next = Array.IndexOf(parents, i);
            return next > 0 ? bones[next].Place - bones[i].Place : bones[i].Place - bones[parents[i]].Place;
        }
    }

    // ---- as content ----

    public Element ToElement(Skeleton skeleton, float pixelsPerUnit)
    {
        Element clip = new("AnimationClip", ("name", name), ("loop", loop), ("length", length));
        foreach (((string name, string field), Curve curve) in curves)
        {
            Bone bone = skeleton[name];
            (string target, float from, float by) = field switch
            {
                "x" => ("position.x", (bone.Place - bone.Parent!.Place).X, 1 / pixelsPerUnit),
                "y" => ("position.y", (bone.Place - bone.Parent!.Place).Y, 1 / pixelsPerUnit),
                "sx" => ("scale.x", 0, 1),
                "sy" => ("scale.y", 0, 1),
                _ => ("rotation.z", 0f, 1f),
            };
            // Shifts become full local positions: a foot drawn at x 48 and moved by 20 gives 0.68
            // at 100 pixels per unit. Tangents are scaled alike but get no offset.
            clip.Add(new Element("curve", ("path", bone.Path), ("field", target)) { new Element("keys") { curve.Keys.Select(Written) } });

            Element Written(CurveKey k) => new("key", ("time", Short(k.Time)), ("value", Short((from + k.Value) * by)),
                ("inTangent", Short(k.InTangent * by)), ("outTangent", Short(k.OutTangent * by)));
        }
        return clip;

        static float Short(float n) => MathF.Round(n, 4);
    }
}
