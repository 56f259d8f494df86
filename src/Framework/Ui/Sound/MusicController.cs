using Ostra.Base;

namespace Ostra.Script;

public enum eMusicState { isStoped, isBeginning, isPlaying, isStopping }

/// <summary>
/// The players of what isn't part of the world: music, which fades from one piece to the next, clicks and effects of the interface,
/// heroes' voices, and an ambience. Each sound is a bundle, named by a number; a player holds the bundle of the clip that it has.
/// </summary>
public class MusicController : Component
{
    public static int PlayingID, uiSoundID;
    public static bool autoPlay = true, loopPlay = true;
    public static SoundMixer? mixer;
    public static SoundSource? AS, uiFxAudio, BGS, uiAudio, heroAudio;
    public static string basePath = "art/sound/bgm/", uiPath = "art/sound/ui/", heroPath = "art/sound/hero/";
    public static int recordeUIID, recordeBGMID, recordeFxID, recordeHEROID, recordeBGSID;
    public static eMusicState musicState;
    public static int nextMusicID;
    public static SoundClip? nextMusic;
    /// <summary>Told the length of each new piece of music, in seconds.</summary>
    public static Action<float>? musicCallback;

    static int heroStops, ambienceStops; // what was asked for before a stop isn't played after it

    public float curVolume, smoothTime = 0.2f, tempVolume;

    public static string BasePath { get => basePath; set => basePath = value; }
    public static string UiPath { get => uiPath; set => uiPath = value; }
    public static string HeroPath { get => heroPath; set => heroPath = value; }

    protected override void OnStart()
    {
        (uiAudio, AS, BGS, uiFxAudio, heroAudio) = (AddPlayer(), AddPlayer(), AddPlayer(), AddPlayer(), AddPlayer());
        mixer = SoundEngine.Instance!.mixer!;
        uiAudio.Group = mixer.Find("Master/UI");
        AS.Group = mixer.Find("Master/BGM");
        BGS.Group = mixer.Find("Master/SFX/BGS");
        uiFxAudio.Group = mixer.Find("Master/SFX");
        heroAudio.Group = mixer.Find("Master/SFX/CV");
        BGS.Loop = true;
        SceneObject.KeepAcrossScenes();
    }

    SoundSource AddPlayer() => SceneObject.Add<SoundSource>();

    protected override void OnDestroyed()
    {
        Release(basePath, ref PlayingID);
        Release(uiPath, ref uiSoundID);
    }

    // ---- bundles ----

    static string BundleOf(string folder, int id, string extension = ".mp3") => $"{folder}{id}{extension}";

    /// <summary>Hands over a sound when it is here. What can't be loaded changes nothing; the loader tells of it.</summary>
    static void Load(string bundle, Action<SoundClip> use) => AssetLoader.LoadAssetAsync(bundle, "", asset =>
    {
        if (asset is SoundClip { Alive: true } clip) use(clip);
    });

    static void Release(string folder, ref int id, string extension = ".mp3")
    {
        if (id == 0) return;
        AssetLoader.UnloadAssetBundle(BundleOf(folder, id, extension), false);
        id = 0;
    }

    static void Play(SoundSource? player, SoundClip clip)
    {
        if (player is not { Alive: true }) return;
        player.Clip = clip;
        player.Play();
    }

    // ---- music ----

    public static void SetBackgroundMusic(int id, bool auto, bool loop, Action<float>? callback = null)
    {
        (autoPlay, loopPlay, musicCallback) = (auto, loop, callback);
        (AS!.PlayAtStart, AS.Loop) = (auto, loop);
        Load(BundleOf(basePath, id), clip =>
        {
            if (AS is not { Alive: true, Playing: true }) PlayMusic(id, clip);
            else (nextMusicID, nextMusic, musicState) = (id, clip, eMusicState.isStopping);
        });
    }

    public static void PlayMusic(int id, SoundClip? clip)
    {
        if (id != PlayingID) Release(basePath, ref PlayingID);
        PlayingID = id;
        if (AS is not { Alive: true }) return;
        AS.Clip = clip;
        if (clip is { Alive: true }) musicCallback?.Invoke(clip.Length);
        musicState = eMusicState.isBeginning;
        if (autoPlay) AS.Play();
    }

    protected override void OnUpdate()
    {
        if (musicState is not (eMusicState.isBeginning or eMusicState.isStopping)) return;
        bool rising = musicState == eMusicState.isBeginning;
        tempVolume = Smooth(tempVolume, rising ? 1 : 0, Clock.Delta);
        if (rising && tempVolume >= 0.99f) (tempVolume, musicState) = (1, eMusicState.isPlaying);
        if (!rising && tempVolume <= 0.01f)
        {
            (tempVolume, musicState) = (0, eMusicState.isStoped);
            PlayMusic(nextMusicID, nextMusic);
        }
        if (AS) AS.Volume = tempVolume;
    }

    /// <summary>A critically damped spring, which never swings beyond its goal.</summary>
    float Smooth(float from, float to, float seconds)
    {
        float pull = 2 / MathF.Max(smoothTime, 0.0001f), decay = MathF.Exp(-pull * seconds), away = from - to;
        float push = (curVolume + pull * away) * seconds;
        curVolume = (curVolume - pull * push) * decay;
        return to + (away + push) * decay;
    }

    // ---- single sounds ----

    /// <summary>A click; the same one again needs no loading.</summary>
    public static void SetUISound(int id)
    {
        if (id == recordeUIID)
        {
            if (uiAudio) uiAudio.Play();
            return;
        }
        Load(BundleOf(uiPath, id), clip =>
        {
            Release(uiPath, ref recordeUIID);
            if (uiAudio is not { Alive: true }) return;
            recordeUIID = id;
            Play(uiAudio, clip);
        });
    }

    public static void PlayFxAudio(int id, bool auto, bool loop) => Load(BundleOf(uiPath, id), clip =>
    {
        Release(uiPath, ref recordeFxID);
        recordeFxID = id;
        if (uiFxAudio) (uiFxAudio.PlayAtStart, uiFxAudio.Loop) = (auto, loop);
        Play(uiFxAudio, clip);
    });

    public static void PlayHeroAudio(int id)
    {
        int asked = heroStops;
        Load(BundleOf(heroPath, id), clip =>
        {
            if (asked != heroStops)
            {
                AssetLoader.UnloadAssetBundle(BundleOf(heroPath, id), false);
                return;
            }
            Release(heroPath, ref recordeHEROID);
            recordeHEROID = id;
            Play(heroAudio, clip);
        });
    }

    public static void StopHeroAudio()
    {
        heroStops++;
        if (heroAudio) heroAudio.Stop();
        Release(heroPath, ref recordeHEROID);
    }

    public static void PlayBGSAudio(int id)
    {
        if (id == 0 || id == recordeBGSID) return;
        int asked = ambienceStops;
        Load(BundleOf(basePath, id, ".ogg"), clip =>
        {
            if (asked != ambienceStops)
            {
                AssetLoader.UnloadAssetBundle(BundleOf(basePath, id, ".ogg"), false);
                return;
            }
            Release(basePath, ref recordeBGSID, ".ogg");
            recordeBGSID = id;
            Play(BGS, clip);
        });
    }

    public static void StopBGSAudio()
    {
        ambienceStops++;
        if (BGS) BGS.Stop();
        Release(basePath, ref recordeBGSID, ".ogg");
    }
}
