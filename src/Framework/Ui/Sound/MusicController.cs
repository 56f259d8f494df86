using Ostra.Base;
using Ostra.UI;

namespace Ostra.Script;

public enum eMusicState { isStoped, isBeginning, isPlaying, isStopping }

/// <summary>
/// Plays the game's sounds by number: music that fades from one piece to the next, clicks, effects, voices and what is heard in the
/// background. Each sound is a bundle of its own, loaded when it is asked for and given back when another one takes its place.
/// </summary>
public class MusicController : Component
{
    // Where a fade counts as done.
    const float Silent = 0.01f, Full = 0.99f;

    const float Moment = 1; // seconds; a click that is heard later than that confuses

    public static int PlayingID;
    public static bool autoPlay = true;
    public static bool loopPlay = true;
    /// <summary>A sound of the scripts that is given back with the controller.</summary>
    public static int uiSoundID;
    public static SoundMixer? mixer;
    /// <summary>Plays the music.</summary>
    public static SoundSource? AS;
    public static SoundSource? uiFxAudio;
    /// <summary>Plays what goes on in the background.</summary>
    public static SoundSource? BGS;
    public static SoundSource? uiAudio;
    public static SoundSource? heroAudio;
    public static string basePath = "art/sound/bgm/";
    public static string uiPath = "art/sound/ui/";
    public static string heroPath = "art/sound/hero/";
    public static int recordeUIID;
    /// <summary>Room for the scripts.</summary>
    public static int recordeBGMID;
    public static int recordeFxID;
    public static int recordeHEROID;
    public static int recordeBGSID;
    public static eMusicState musicState;
    public static int nextMusicID;
    public static SoundClip? nextMusic;
    /// <summary>Told the length of each new piece of music.</summary>
    public static Action<float>? musicCallback;

    // How often these were stopped: what was asked for before isn't played any more when it arrives.
    static int heroStops, bgsStops;

    /// <summary>How fast the volume changes; the smoothing keeps it.</summary>
    [Runtime] public float curVolume;
    public float smoothTime = 0.2f;
    [Runtime] public float tempVolume;

    public static string UiPath { get => uiPath; set => uiPath = value; }
    public static string BasePath { get => basePath; set => basePath = value; }
    public static string HeroPath { get => heroPath; set => heroPath = value; }

    protected override void OnStart()
    {
        mixer = SoundEngine.Instance is { Alive: true } engine ? engine.mixer : null;
        if (!mixer) throw new InvalidOperationException("the sounds have no mixer: a SoundEngine has to be there first");
        uiAudio = Player("Master/UI");
        AS = Player("Master/BGM");
        BGS = Player("Master/SFX/BGS");
        uiFxAudio = Player("Master/SFX");
        heroAudio = Player("Master/SFX/CV");
        BGS.Loop = true;
        AS.Volume = tempVolume;
        SceneObject.KeepAcrossScenes();
    }

    SoundSource Player(string path)
    {
        SoundSource player = SceneObject.Add<SoundSource>();
        player.Group = mixer!.Find(path);
        if (!player.Group) throw new InvalidOperationException($"the mixer has no group '{path}'");
        return player;
    }

    protected override void OnDestroyed()
    {
        GiveBack(basePath, ref PlayingID);
        GiveBack(basePath, ref nextMusicID);
        GiveBack(uiPath, ref uiSoundID);
        // Whoever plays these next has new players, without a clip.
        GiveBack(uiPath, ref recordeUIID);
        GiveBack(uiPath, ref recordeFxID);
        GiveBack(heroPath, ref recordeHEROID);
        GiveBack(basePath, ref recordeBGSID, ".ogg");
        nextMusic = null;
        musicState = eMusicState.isStoped;
    }

    // ---- music ----

    /// <summary>The music that plays fades out before this begins.</summary>
    /// <param name="callback">Told how many seconds it is long.</param>
    public static void SetBackgroundMusic(int id, bool auto, bool loop, Action<float>? callback = null)
    {
        (autoPlay, loopPlay, musicCallback) = (auto, loop, callback);
        if (AS) (AS.PlayAtStart, AS.Loop) = (auto, loop);
        Load(basePath, id, ".mp3", () => AS, clip =>
        {
            if (!AS!.Playing)
            {
                GiveBack(basePath, ref nextMusicID);
                PlayMusic(id, clip);
                return;
            }
            GiveBack(basePath, ref nextMusicID); // it waited for the same end
            (nextMusicID, nextMusic, musicState) = (id, clip, eMusicState.isStopping);
        });
    }

    public static void PlayMusic(int id, SoundClip? clip)
    {
        GiveBack(basePath, ref PlayingID);
        PlayingID = id;
        if (AS) AS.Clip = clip;
        if (clip)
        {
            try { musicCallback?.Invoke(clip.Length); }
            catch (Exception e) { Log.Exception(e, AS); } // it is heard all the same
        }
        musicState = eMusicState.isBeginning;
        if (autoPlay && AS) AS.Play();
    }

    protected override void OnUpdate()
    {
        if (musicState is eMusicState.isStoped or eMusicState.isPlaying || !AS) return;
        bool leaving = musicState == eMusicState.isStopping;
        tempVolume = Smoothing.Step(tempVolume, leaving ? 0 : 1, ref curVolume, smoothTime, Clock.Delta);
        if (leaving && tempVolume <= Silent)
        {
            tempVolume = 0;
            musicState = eMusicState.isStoped;
            (int id, SoundClip? clip) = (nextMusicID, nextMusic);
            (nextMusicID, nextMusic) = (0, null);
            PlayMusic(id, clip);
        }
        else if (!leaving && tempVolume >= Full)
        {
            tempVolume = 1;
            musicState = eMusicState.isPlaying;
        }
        AS.Volume = tempVolume;
    }

    // ---- single sounds ----

    public static void SetUISound(int id)
    {
        if (id == recordeUIID && uiAudio)
        {
            uiAudio.Play();
            return;
        }
        float clicked = Clock.RealTime;
        Load(uiPath, id, ".mp3", () => Clock.RealTime - clicked < Moment ? uiAudio : null,
            clip => Replace(uiAudio!, clip, uiPath, ref recordeUIID, id));
    }

    public static void PlayFxAudio(int id, bool auto, bool loop) => Load(uiPath, id, ".mp3", () => uiFxAudio, clip =>
    {
        (uiFxAudio!.PlayAtStart, uiFxAudio.Loop) = (auto, loop);
        Replace(uiFxAudio, clip, uiPath, ref recordeFxID, id);
    });

    public static void PlayHeroAudio(int id)
    {
        int stops = heroStops;
        Load(heroPath, id, ".mp3", () => stops == heroStops ? heroAudio : null,
            clip => Replace(heroAudio!, clip, heroPath, ref recordeHEROID, id));
    }

    public static void StopHeroAudio()
    {
        heroStops++;
        if (heroAudio) heroAudio.Stop();
        GiveBack(heroPath, ref recordeHEROID);
    }

    public static void PlayBGSAudio(int id)
    {
        if (id == 0 || id == recordeBGSID) return;
        int stops = bgsStops;
        Load(basePath, id, ".ogg", () => stops == bgsStops ? BGS : null,
            clip => Replace(BGS!, clip, basePath, ref recordeBGSID, id, ".ogg"));
    }

    public static void StopBGSAudio()
    {
        bgsStops++;
        if (BGS) BGS.Stop();
        GiveBack(basePath, ref recordeBGSID, ".ogg");
    }

    static void Replace(SoundSource player, SoundClip clip, string folder, ref int playing, int id, string extension = ".mp3")
    {
        GiveBack(folder, ref playing, extension);
        playing = id;
        player.Clip = clip;
        player.Play();
    }

    // ---- bundles ----

    /// <summary>A single scene that was started without the game has no bundles, and is silent.</summary>
    /// <param name="player">Who is to play it, asked when the sound has arrived; none if nobody wants it by then.</param>
    static void Load(string folder, int id, string extension, Func<SoundSource?> player, Action<SoundClip> play)
    {
        if (!AssetBundleManager.HasManifest) return;
        string bundle = folder + id + extension;
        AssetLoader.LoadAssetAsync(bundle, null, asset =>
        {
            if (asset is SoundClip { Alive: true } clip && player()) play(clip);
            else AssetLoader.UnloadAssetBundle(bundle, false); // what played before plays on
        });
    }

    static void GiveBack(string folder, ref int id, string extension = ".mp3")
    {
        if (id != 0) AssetLoader.UnloadAssetBundle(folder + id + extension, false);
        id = 0;
    }
}
