using System.Collections;

namespace ContentBuilder;

/// <summary>Poses over time, between which a doll moves gently:
/// <code>new Move("Bow", 1.2f) { { 0, default }, { 0.4f, new() { Chest = new(50, 0, 0) } }, { 1.2f, default } }</code>
/// </summary>
/// <param name="loop">Goes on from the last pose to the first one.</param>
public sealed class Move(string name, float seconds, bool loop = false) : IEnumerable<(float Time, Pose Pose)>
{
    readonly List<(float Time, Pose Pose)> poses = [];
    readonly List<Element> events = [];

    public string Name => name;
    public float Seconds => seconds;
    public bool Loop => loop;
    public IReadOnlyList<Element> Events => events;

    /// <summary>What it is mixed with, by a float of the animator: at 0 this one plays, at 1 the other.</summary>
    public Move? Other { get; private init; }
    public string MixedBy { get; private init; } = "";

    public void Add(float time, Pose pose) => poses.Add((time, pose));

    /// <summary>Calls a method of the animated object's components.</summary>
    public Move Call(float time, string method, string text = "")
    {
        Element e = new("event", ("time", time), ("method", method));
        if (text.Length > 0) e.Set("text", text);
        events.Add(e);
        return this;
    }

    /// <summary>The same poses under another name, or in another time.</summary>
    public Move As(string other, float? time = null)
    {
        float length = time ?? seconds;
        Move copy = new(other, length, loop);
        foreach ((float at, Pose pose) in poses) copy.Add(at * length / seconds, pose);
        copy.events.AddRange(events.Select(e => new Element(e.Name, [.. e.Attributes.Select(a => (a.Name, (object)a.Value))])
            .Set("time", float.Parse(e["time"]!, System.Globalization.CultureInfo.InvariantCulture) * length / seconds)));
        return copy;
    }

    public Move MixedWith(Move other, string by)
    {
        Move copy = new(name, seconds, loop) { Other = other, MixedBy = by };
        copy.poses.AddRange(poses);
        copy.events.AddRange(events);
        return copy;
    }

    public IEnumerator<(float Time, Pose Pose)> GetEnumerator() => poses.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
