/*
 * Keeps the music and vibration switches, both on until something else is saved, and stores each
 * change at once. Setting OpenMusic also sets the volumes anew. Continuous vibration is held to
 * one start per cool time, which passes only while OnFixedUpdate is being called.
 */
namespace VelkorEnter;

public class SettingsMgr : Singleton<SettingsMgr>
{
    public const string MUSIC_KEY = "OpenMusic", VIBRATE_KEY = "OpenVibrate";

    bool m_music, m_vibrate, canVib = true;
    float curTime;
    readonly float coolTime = 0.2f;

    public void Init()
    {
        (m_music, m_vibrate) = (LocalSave.GetBool(MUSIC_KEY, true), LocalSave.GetBool(VIBRATE_KEY, true));
        SetVolumes();
    }

    public void Clear() { }

    public bool OpenMusic
    {
        get => m_music;
        set
        {
            m_music = value;
            LocalSave.SetBool(MUSIC_KEY, value);
            SetVolumes();
        }
    }

    public bool OpenVibrate
    {
        get => m_vibrate;
        set
        {
            m_vibrate = value;
            LocalSave.SetBool(VIBRATE_KEY, value);
        }
    }

    /// <summary>
    /// The one music switch governs music and sounds alike.
    /// </summary>
    void SetVolumes()
    {
        SoundMgr.Instance.SetMusicVol(1, !m_music);
        SoundMgr.Instance.SetSoundVo(1, !m_music);
    }

    public void Vibrate(VibrateType type)
    {
        if (!m_vibrate) return;
        // Only this type waits for the cool time, and it takes the default 10 milliseconds below;
        // the others vibrate at each call.
        if (type == VibrateType.Continuous)
        {
            if (!canVib) return;
            (canVib, curTime) = (false, coolTime);
        }
        Device.Vibrate(TimeSpan.FromMilliseconds(type switch
        {
            VibrateType.None => 400,
            VibrateType.Medium => 20,
            VibrateType.Heavy => 40,
            VibrateType.GetCoin => 80,
            _ => 10,
        }));
    }

    /// <summary>In each physics step.</summary>
    public void OnFixedUpdate()
    {
        if (canVib) return;
        curTime -= Clock.Delta;
        canVib = curTime <= 0;
    }
}
