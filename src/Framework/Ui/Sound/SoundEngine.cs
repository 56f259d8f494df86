namespace Ostra.Script;

/// <summary>
/// The game's mixer with the volume, in decibels, and the mute of four channel groups. These are kept by the class: what is set before
/// the engine exists holds from its start.
/// </summary>
public class SoundEngine : Component
{
    public enum ChannelGroup { Master, UI, SFX, BGM }

    const float Silence = -80, Loudest = 20;

    public static SoundEngine? Instance;
    public static string[] volumeProperty = ["VolumeMaster", "VolumeUI", "VolumeSFX", "VolumeBGM"];
    public static float[] volumes = new float[4];
    public static bool[] muted = new bool[4];

    public SoundMixer? mixer;

    protected override void OnCreated() => Instance = this;

    protected override void OnStart() => SyncProperty();

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    static bool Known(int group) => group >= 0 && group < volumes.Length;

    public static void SetVolume(int group, float volume)
    {
        if (!Known(group)) return;
        volumes[group] = volume;
        Apply(group);
    }

    public static float GetVolume(int group) => Known(group) ? volumes[group] : 1;

    public static void SetMute(int group, bool mute)
    {
        if (!Known(group)) return;
        muted[group] = mute;
        if (Instance) Engine.Log.Info($"Set {volumeProperty[group]} to {Apply(group)}dB");
    }

    public static bool GetMute(int group) => Known(group) && muted[group];

    /// <summary>Sets a control of the mixer that has a group of this path.</summary>
    public static void SetFloat(string group, string name, float value)
    {
        if (Instance is { Alive: true, mixer: { Alive: true } mixer } && mixer.Find(group)) mixer.SetVolume(name, value);
    }

    public static void SyncProperty()
    {
        for (int i = 0; i < volumes.Length; i++) Apply(i);
    }

    static float Apply(int group)
    {
        float volume = muted[group] ? Silence : Math.Clamp(volumes[group], Silence, Loudest);
        if (Instance is { Alive: true, mixer: { Alive: true } mixer }) mixer.SetVolume(volumeProperty[group], volume);
        return volume;
    }
}
