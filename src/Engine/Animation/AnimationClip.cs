using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Fields of an object and of what lies below it over time, and calls at set times. Played by an <see cref="Animator"/> or a
/// <see cref="Timeline"/>, or sampled onto any object at any time.
/// </summary>
public sealed class AnimationClip : DataAsset
{
    public List<AnimationCurve> curves = [];
    public List<Flipbook> flipbooks = [];
    public List<AnimationEvent> events = [];
    public bool loop;

    /// <summary>In seconds; 0 for as long as its keys and events need.</summary>
    [Authored] float length;

    readonly ConditionalWeakTable<SceneObject, Pose> sampled = [];
    AnimationEvent[]? inOrder; // replaced, never changed

    /// <summary>Fields that were missing somewhere; each is told once.</summary>
    internal readonly HashSet<(string, string)> Reported = [];

    public float Length
    {
        get
        {
            if (length > 0) return length;
            foreach (AnimationCurve c in curves) length = Math.Max(length, c.keys.Duration);
            foreach (Flipbook f in flipbooks) length = Math.Max(length, f.frames.Count * f.every);
            foreach (AnimationEvent e in events) length = Math.Max(length, e.time);
            return length;
        }
    }

    /// <summary>Gives an object the pose of this moment. Events are not raised.</summary>
    public void Sample(SceneObject target, float time)
    {
        if (!sampled.TryGetValue(target, out Pose? pose) || !pose.Fits) sampled.AddOrUpdate(target, pose = new(target));
        pose.Forget(); // what the clip leaves alone may have changed since
        pose.Begin();
        pose.Add(this, time, 1);
        pose.EndLayer(1);
        pose.Apply();
    }

    /// <summary>From now on every object that plays the clip gets this call too; those without such a method pass over it.</summary>
    public void AddEvent(AnimationEvent e)
    {
        e.Added = true;
        events.Add(e);
        inOrder = null;
    }

    /// <summary>The place in the clip at a time that may lie before or behind it.</summary>
    internal double Place(double time)
    {
        double end = Length;
        if (!loop || end <= 0) return Math.Clamp(time, 0, end);
        time %= end;
        return time < 0 ? time + end : time;
    }

    /// <summary>
    /// Lists the events that the way from one time to another passes, those at its end included, those at its start only at the
    /// <paramref name="beginning"/>. It may lead through several loops, or back.
    /// </summary>
    internal void Pass<T>(double from, double to, bool back, bool beginning, List<T> into, Func<AnimationEvent, T> notice)
    {
        if (events.Count == 0) return;
        AnimationEvent[] all = inOrder ??= [.. events.OrderBy(e => e.time)];
        double round = Length, start = beginning ? -Clock.Slack : Clock.Slack;
        double low = back ? to - Clock.Slack : from + start, high = back ? from - start : to + Clock.Slack;
        int first = 0, last = 0; // rounds; an event at the end of one comes before those at the start of the next
        if (loop && round > 0)
        {
            first = (int)Math.Floor((beginning && !back ? from + Clock.Slack : low - Clock.Slack) / round);
            last = (int)Math.Floor((beginning && back ? from - Clock.Slack : high) / round);
        }
        for (int n = 0; n <= last - first; n++)
            for (int i = 0; i < all.Length; i++)
            {
                AnimationEvent e = all[back ? all.Length - 1 - i : i];
                double time = e.time + (back ? last - n : first + n) * round;
                if (time > low && time <= high) into.Add(notice(e));
            }
    }
}

/// <summary>A number over time: <c>&lt;curve path="leg/foot" field="rotation.z" keys="0 -20; 0.4 20"/&gt;</c>.</summary>
[Authored]
public sealed class AnimationCurve
{
    /// <summary>Leads from the animated object down; empty for itself.</summary>
    public string path = "";

    /// <summary>
    /// <c>position</c>, <c>rotation</c>, <c>scale</c> or <c>size</c> as content writes them, with the axis behind (<c>position.y</c>);
    /// <c>active</c>; or a field of a component: <c>SpriteRenderer.color.a</c>, <c>Light.intensity</c>.
    /// </summary>
    public string field = "";
    public Curve keys = new();

    /// <summary>Rounds the curve at its keys instead of running straight from one to the next.</summary>
    public bool smooth;

    Curve? rounded;

    internal Curve Shape
    {
        get
        {
            if (!smooth) return keys;
            if (rounded is not null) return rounded;
            rounded = new();
            for (int i = 0; i < keys.Keys.Count; i++)
            {
                CurveKey key = keys.Keys[i], before = keys.Keys[Math.Max(i - 1, 0)],
                    behind = keys.Keys[Math.Min(i + 1, keys.Keys.Count - 1)];
                bool turns = (key.Value - before.Value) * (behind.Value - key.Value) <= 0; // the ends, and where it turns back
                float slope = turns ? 0 : (behind.Value - before.Value) / (behind.Time - before.Time);
                rounded.Keys.Add(new(key.Time, key.Value, slope, slope));
            }
            return rounded;
        }
    }
}

/// <summary>Pictures that take turns: <c>&lt;flipbook frames="hero/walk/*.png" every="0.08"/&gt;</c>.</summary>
[Authored]
public sealed class Flipbook
{
    public string path = "";
    public string field = "SpriteRenderer.sprite";
    public List<Sprite?> frames = [];
    /// <summary>Seconds that each one shows.</summary>
    public float every = 0.1f;

    internal Sprite? At(double time) =>
        frames.Count == 0 ? null : frames[Math.Clamp((int)((time + Clock.Slack) / every), 0, frames.Count - 1)];
}
