namespace BrylloEnter;

/// <summary>All sounds of the game, and the source that they come from.</summary>
public sealed class SoundBase : Component
{
    const float LeastPause = 0.045f; // seconds between two of the same clip: what bursts together is heard as one

    public static SoundBase? Instance { get; private set; }

    public SoundClip? click, powerup_fill, bug, bugDissapier, pops, boiling, hit, kreakWheel, spark, winSound, gameOver, scoringStar,
        scoring, alert, aplauds, OutOfMoves, Boom, black_hole, coins, lightning, bubble_cannon, leaf, wave;
    public List<SoundClip> powerup_click = [], combo = [], swish = [], baby = [], character = [];
    /// <summary>A scale for balls that burst one after another.</summary>
    public List<SoundClip> notes = [];

    readonly Dictionary<SoundClip, float> played = [];

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public void PlaySound(SoundClip? clip)
    {
        if (clip == null || Preferences.GetInt("Sound", 1) == 0 || Preferences.GetInt("noSound") == 1) return;
        if (played.TryGetValue(clip, out float last) && Clock.Now - last < LeastPause) return;
        played[clip] = Clock.Now;
        Get<SoundSource>()!.PlayOnce(clip);
    }

    internal static void Play(Func<SoundBase, SoundClip?> choose)
    {
        if (Instance is { Alive: true } sounds) sounds.PlaySound(choose(sounds));
    }

    internal static SoundClip? Any(List<SoundClip> clips) => clips.Count > 0 ? clips[RandomSource.Shared.Range(0, clips.Count)] : null;
    internal SoundClip? Combo(int number) => combo.Count > 0 ? combo[Math.Clamp(number, 0, combo.Count - 1)] : null;
    internal SoundClip? Note(int number) => notes.Count > 0 ? notes[Math.Min(number, notes.Count - 1)] : null;
}
