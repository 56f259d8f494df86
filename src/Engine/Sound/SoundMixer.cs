namespace Engine;

/// <summary>
/// The groups that sounds go through on their way out, as a tree:
/// <code>&lt;SoundMixer&gt;&lt;groups&gt;&lt;SoundGroup name="Master"
/// control="VolumeMaster"&gt;&lt;groups&gt;...&lt;/groups&gt;&lt;/SoundGroup&gt;&lt;/groups&gt;&lt;/SoundMixer&gt;</code>
/// </summary>
public sealed class SoundMixer : DataAsset
{
    [Authored] List<SoundGroup> groups = [];

    public IReadOnlyList<SoundGroup> Groups => groups;

    /// <summary>A group by its names from the outermost on: "Master/Effects/Voices".</summary>
    public SoundGroup? Find(string path) => Find(groups, g => g.Path == path);

    /// <summary>Sets the volume of the group that names this control, in decibels. False if none does.</summary>
    public bool SetVolume(string control, float decibels)
    {
        if (Find(groups, g => g.Control == control) is not { Alive: true } group) return false;
        group.Volume = decibels;
        return true;
    }

    static SoundGroup? Find(List<SoundGroup> among, Predicate<SoundGroup> wanted)
    {
        foreach (SoundGroup g in among)
            if ((wanted(g) ? g : Find(g.groups, wanted)) is { Alive: true } found) return found;
        return null;
    }

    protected internal override void OnEnabled() => Join(groups, null);

    void Join(List<SoundGroup> inner, SoundGroup? outer)
    {
        foreach (SoundGroup g in inner)
        {
            (g.Mixer, g.Outer) = (this, outer);
            Join(g.groups, g);
        }
    }
}

/// <summary>Some sounds that are turned up and down together, with those of the groups inside.</summary>
public sealed class SoundGroup : DataAsset
{
    /// <summary>In decibels: 0 leaves a sound as it is, 20 is the most, and -80 is silence.</summary>
    [Authored] public float Volume { get; set; }

    /// <summary>A name by which <see cref="SoundMixer.SetVolume"/> finds it, wherever it stands in the tree.</summary>
    [Authored] public string Control { get; private set; } = "";

    [Authored] internal List<SoundGroup> groups = [];

    public SoundMixer? Mixer { get; internal set; }
    public SoundGroup? Outer { get; internal set; }
    public string Path => Outer is { Alive: true } o ? $"{o.Path}/{Name}" : Name;

    /// <summary>What samples are multiplied by, all outer groups included.</summary>
    internal float Gain => Volume <= -80 ? 0 : MathF.Pow(10, MathF.Min(Volume, 20) / 20) * (Outer is { Alive: true } o ? o.Gain : 1);
}
