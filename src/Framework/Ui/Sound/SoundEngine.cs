namespace Ostra.Script;

/// <summary>
/// Volume and mute of the four groups that players can set. They may be set before there is a mixer, and count from when there is.
/// </summary>
public class SoundEngine : Component
{
    public enum ChannelGroup { Master, UI, SFX, BGM }

    const float Silence = -80, Loudest = 20; // decibels

    public static readonly string[] volumeProperty = ["VolumeMaster", "VolumeUI", "VolumeSFX", "VolumeBGM"];
    public static readonly float[] volumes = new float[4];
    public static readonly bool[] muted = new bool[4];

    public static SoundEngine? Instance { get; private set; }

    public SoundMixer? mixer;

    protected override void OnCreated()
    {
        Instance = this;
        Battle.BattleAudio.Initialize(mixer);
        (World.Current.Sound.Effects, World.Current.Sound.Music) = (Battle.BattleAudio.sfx, Battle.BattleAudio.bgm);
    }

    protected override void OnStart() => SyncProperty();

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <param name="volume">In decibels: 0 leaves sounds as they are.</param>
    public static void SetVolume(ChannelGroup group, float volume)
    {
        if (!Exists(group)) return;
        volumes[(int)group] = volume;
        Apply(group);
    }

    public static float GetVolume(ChannelGroup group) => Exists(group) ? volumes[(int)group] : 1;

    public static void SetMute(ChannelGroup group, bool mute)
    {
        if (!Exists(group)) return;
        muted[(int)group] = mute;
        if (Instance) Log.Info($"Set {volumeProperty[(int)group]} to {Apply(group)}dB");
    }

    public static bool GetMute(ChannelGroup group) => Exists(group) && muted[(int)group];

    /// <summary>Sets a named volume of the mixer if that has a group at the path.</summary>
    public static void SetFloat(string groupPath, string name, float value)
    {
        if (Instance is { Alive: true, mixer: { Alive: true } mixer } && mixer.Find(groupPath)) mixer.SetVolume(name, value);
    }

    public static void SyncProperty()
    {
        for (ChannelGroup group = 0; Exists(group); group++) Apply(group);
    }

    static bool Exists(ChannelGroup group) => group is >= ChannelGroup.Master and <= ChannelGroup.BGM;

    static float Apply(ChannelGroup group)
    {
        int i = (int)group;
        float volume = muted[i] ? Silence : Math.Clamp(volumes[i], Silence, Loudest);
        if (Instance is { Alive: true, mixer: { Alive: true } mixer }) mixer.SetVolume(volumeProperty[i], volume);
        return volume;
    }
}
