/*
 * Plays one looping sound through a source that its owner supplies, and moves it through the
 * states Begin, Normal, End and Over. Init starts the sound, SetStop leads to its end, and the
 * owner must call Update regularly, since that advances the fades and the states that wait for
 * them. Enter makes all changes of state, and reaching Over stops the source and takes its clip
 * away.
 */
namespace Olmeth;

public enum StateEnum { Over, Begin, Normal, End }

public interface IAudioPlayer
{
    bool isPlaying { get; }
    void Init(SoundSource source);
    void Destroy();
    void SetStart(bool gently);
    void SetStop(bool gently);
    void Reset();
    void Update();
}

/// <summary>One sound that goes on until it is stopped, with a gentle beginning and end if wanted. Its owner updates it.</summary>
public class AudioPlayer(string audioName) : IAudioPlayer
{
    const float fixBeginDuration = 1, fixEndDuration = 0.6f;

    SoundSource? audioSource;
    bool bBeginGently, bEndGently;
    float beginGentlyTime, endGentlyTime;
    StateEnum curState;

    public bool isPlaying => audioSource != null && audioSource.Playing;

    public void Init(SoundSource source)
    {
        audioSource = source;
        (source.Clip, source.Loop) = (AudioManager.Find(audioName), true);
        (beginGentlyTime, endGentlyTime) = (0, 0);
        source.Play();
        Enter(StateEnum.Begin);
    }

    /// <summary>
    /// Has to be set before the first Update after Init, which leaves Begin at once if no gentle
    /// start is wanted.
    /// </summary>
    public void SetStart(bool gently) => bBeginGently = gently;

    public void SetStop(bool gently)
    {
        bEndGently = gently;
        Enter(StateEnum.End);
    }

    public void Destroy() => Enter(StateEnum.Over);

    public void Reset()
    {
        Enter(StateEnum.Over);
        Enter(StateEnum.Begin);
    }

    void Enter(StateEnum state)
    {
        if (state == curState) return;
        curState = state;
        // Without a fade End passes straight on to Over. The inner call does the cleaning up, and
        // the outer one returns on the next line because its own state is still End.
        if (state == StateEnum.End && !bEndGently) Enter(StateEnum.Over);
        if (state != StateEnum.Over) return;
        (beginGentlyTime, endGentlyTime) = (0, 0);
        if (audioSource == null) return;
        audioSource.Stop();
        audioSource.Clip = null;
    }

    public void Update()
    {
        if (curState == StateEnum.Begin && (!bBeginGently || Faded(ref beginGentlyTime, fixBeginDuration, 0, 1))) Enter(StateEnum.Normal);
        if (curState == StateEnum.End && (!bEndGently || Faded(ref endGentlyTime, fixEndDuration, 1, 0))) Enter(StateEnum.Over);
    }

    bool Faded(ref float time, float duration, float from, float to)
    {
        time += Clock.Delta;
        if (time >= duration)
        {
            time = 0;
            return true;
        }
        // With a music volume of 0.8, a beginning of 1 second is at 0.25 × 0.8 = 0.2 after 0.25
        // seconds. Without an audio manager the factor is 1.
        if (audioSource != null) audioSource.Volume = float.Lerp(from, to, time / duration) * (GI.AudioMgr?.VolumeBGM ?? 1);
        return false;
    }
}
