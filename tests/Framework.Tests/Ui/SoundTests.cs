/*
 * Checks the sound engine and the music controller on bundles that a stage builds from small
 * texts. The constructor loads the mixer, Begin brings a scene object with both components to
 * life, and the tests then steer them through static calls and step the stage until a state is
 * reached. Volumes, mutes and the path of the interface sounds are static and outlive a test, so
 * Dispose puts them back. Whether a sound was let go is read from the number of holders of its
 * bundle.
 */
using Engine;
using Ostra.Script;
using static Ostra.Script.SoundEngine;

namespace Framework.Tests.Ui;

/// <summary>Each sound is a bundle with a second of silence.</summary>
public sealed class SoundTests : IDisposable
{
    // All its bytes are letters, so that it can be written like any text.
    static readonly string second =
        "RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data\x40\x1f\0\0" + new string('a', 8000);

    /// <summary>
    /// With each="file" a sound becomes a bundle of its own, such as art/sound/bgm/1.mp3, so its
    /// holders can be counted singly. With each="folder" the folder parts/2.mp3 becomes a bundle
    /// that is named like a sound but holds a part.
    /// </summary>
    const string Bundles = """
        <bundles>
          <bundle folder="lua" name="luascript" encrypted="true"/>
          <bundle folder="art/sound/bgm" each="file"/><bundle folder="art/sound/hero" each="file"/><bundle folder="art/sound/ui" each="file"/>
          <bundle folder="parts" each="folder"/>
        </bundles>
        """;

    const string Mixer = """
        <SoundMixer><groups><SoundGroup name="Master" control="VolumeMaster"><groups>
          <SoundGroup name="UI" control="VolumeUI"/><SoundGroup name="BGM" control="VolumeBGM"/>
          <SoundGroup name="SFX" control="VolumeSFX"><groups><SoundGroup name="CV"/><SoundGroup name="BGS"/></groups></SoundGroup>
        </groups></SoundGroup></groups></SoundMixer>
        """;

    /// <summary>
    /// The stage has to be built before the constructor's body runs, which starts it and loads the
    /// mixer from it.
    /// </summary>
    readonly BundleStage stage = new(("mixer/mixer.xml", Mixer), ("bundles.xml", Bundles),
        ("art/sound/bgm/1.mp3", second), ("art/sound/bgm/2.mp3", second), ("art/sound/bgm/3.ogg", second),
        ("art/sound/hero/1.mp3", second), ("art/sound/ui/1.mp3", second), ("art/sound/ui/300001.mp3", second),
        ("parts/2.mp3/a.xml", "<Part/>"));
    readonly SoundMixer mixer;

    public SoundTests()
    {
        stage.Start();
        object? loaded = null;
        Ostra.Base.AssetLoader.LoadAssetAsync("mixer", null, asset => loaded = asset);
        stage.Until(() => loaded != null);
        mixer = (SoundMixer)loaded!;
    }

    /// <summary>
    /// The mixer is set on the template, so that the copy has it from its first moment. What a test
    /// set before this call must be applied when the copy starts.
    /// </summary>
    void Begin()
    {
        SceneObject o = SceneObject.CreateTemplate("Sounds");
        o.Add<SoundEngine>().mixer = mixer;
        o.Add<MusicController>();
        EngineObject.Copy(o);
        stage.Step(1);
    }

    public void Dispose()
    {
        stage.Dispose();
        MusicController.uiPath = "art/sound/ui/";
        Array.Clear(volumes);
        Array.Clear(muted);
    }

    static int Held(string bundle) => BundleStage.CountOf("art/sound/" + bundle);

    [Fact]
    public void Volumes_stay_within_what_the_mixer_takes()
    {
        // Set before the engine exists: the mute must arrive as -80, and the 30 must be cut to 20,
        // the most the mixer takes.
        SetMute(ChannelGroup.SFX, true);
        SetVolume(ChannelGroup.BGM, 30);
        Begin();
        Assert.Equal((-80, 20), (mixer.Find("Master/SFX")!.Volume, mixer.Find("Master/BGM")!.Volume));
        SetVolume(ChannelGroup.UI, 30);
        SetMute(ChannelGroup.UI, true);
        // The wish of 30 is kept as it was given while the mixer stands at -80; taking the mute
        // away then yields 20, not 30.
        Assert.Equal((30, -80), (GetVolume(ChannelGroup.UI), mixer.Find("Master/UI")!.Volume));
        SetMute(ChannelGroup.UI, false);
        Assert.Equal(20, mixer.Find("Master/UI")!.Volume);
        // A channel outside the enum is ignored when written and reads as volume 1 and not muted,
        // instead of overrunning the arrays.
        SetVolume((ChannelGroup)7, 3);
        Assert.Equal((1, false), (GetVolume((ChannelGroup)7), GetMute((ChannelGroup)7)));
    }

    [Fact]
    public void Music_fades_out_before_the_next_begins()
    {
        Begin();
        MusicController.SetBackgroundMusic(1, true, true);
        stage.Until(() => MusicController.musicState == eMusicState.isPlaying);
        Assert.Equal((1, 1f), (MusicController.PlayingID, MusicController.AS!.Volume));
        MusicController.SetBackgroundMusic(2, true, true);
        stage.Until(() => MusicController.musicState == eMusicState.isStopping);
        // Five steps of 0.02 make a tenth of a second, in the midst of the fade: the first piece
        // still counts as playing, at a lowered volume.
        stage.Step(5, 0.02);
        Assert.Equal(1, MusicController.PlayingID);
        Assert.InRange(MusicController.AS.Volume, 0.2f, 0.95f);
        stage.Until(() => MusicController.musicState == eMusicState.isPlaying);
        Assert.Equal((2, 0, 1), (MusicController.PlayingID, Held("bgm/1.mp3"), Held("bgm/2.mp3")));
    }

    [Fact]
    public void What_was_stopped_meanwhile_or_is_no_sound_does_not_play()
    {
        Begin();
        MusicController.PlayHeroAudio(1);
        MusicController.PlayBGSAudio(3);
        MusicController.StopHeroAudio();
        MusicController.StopBGSAudio();
        // Asked for last, this sound shows that loading has had its time; twenty more steps give
        // the two stopped ones a chance to start wrongly.
        MusicController.SetUISound(1);
        stage.Until(() => MusicController.recordeUIID == 1);
        stage.Step(20);
        Assert.Equal((false, false), (MusicController.heroAudio!.Playing, MusicController.BGS!.Playing));
        Assert.Equal((0, 0), (Held("hero/1.mp3"), Held("bgm/3.ogg")));
        SoundClip? clip = MusicController.uiAudio!.Clip;
        // Now sound 2 resolves to the bundle parts/2.mp3, which opens but has no clip. The clip
        // and number from before must stay, and the bundle must be let go.
        MusicController.uiPath = "parts/";
        MusicController.SetUISound(2);
        stage.Until(() => BundleStage.IsOpen("parts/2.mp3"));
        stage.Step(20);
        Assert.Equal((1, clip, 0), (MusicController.recordeUIID, MusicController.uiAudio.Clip, BundleStage.CountOf("parts/2.mp3")));
    }

    [Fact]
    public void A_release_clicks_unless_it_ends_a_drag_or_switches_something_off()
    {
        Begin();
        SceneObject o = new("toggle", layout: true);
        UISound sound = o.Add<UISound>();
        Toggle toggle = o.Add<Toggle>();
        // The release reaches the sound while the toggle is still on, which means it's about to be
        // switched off, so no click may be loaded.
        toggle.IsOn = true;
        sound.OnPointerUp(new());
        stage.Step(20);
        Assert.Equal(0, Held("ui/300001.mp3"));
        toggle.IsOn = false;
        sound.OnPointerUp(new() { Dragging = true });
        stage.Step(20);
        Assert.Equal(0, Held("ui/300001.mp3"));
        sound.OnPointerUp(new());
        stage.Until(() => MusicController.recordeUIID == 300001);
        Assert.True(MusicController.uiAudio!.Playing);
    }
}
