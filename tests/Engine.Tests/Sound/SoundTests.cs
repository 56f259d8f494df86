/*
 * Measures the sound system by what it puts out. Most tests make a Listener, whose world has no
 * device, and then sources through Listener.Source. Listen steps that world by frames of 0.02 s
 * and returns the left samples as a Heard, which works out loudness, pitch, audible time and the
 * largest jump. Game time passes there, so a change made between two calls is heard in the later
 * one, and the lengths of earlier calls decide where a clip stands. The two tests that need a
 * device go through Played, which lets SDL write the sound to a file and reads it back.
 */
using ContentBuilder;
using Engine.Tests.Content;
using SDL;
using System.Runtime.InteropServices;

namespace Engine.Tests;

public class SoundTests
{
    /// <summary>
    /// The WAV is made here, the others are read from the folder Sound under the working directory.
    /// The method hides System.IO.File, which is therefore written out in this class.
    /// </summary>
    static byte[] File(string kind) =>
        kind == "wav" ? Listener.Wave(0.5) : System.IO.File.ReadAllBytes(Path.Combine("Sound", $"tone.{kind}"));

    [Theory, InlineData("wav"), InlineData("ogg"), InlineData("mp3")]
    public void A_sound_is_known_by_its_content(string kind)
    {
        using Listener ear = new();
        SoundClip clip = new(File(kind), "misnamed.xyz");
        Assert.Equal((0.5f, 1, 22050), (clip.Length, clip.Channels, clip.Rate));
        Listener.Source(clip).Play();
        // The clip lasts 0.5 s and the first two stretches take 0.4 s of it, so 0.1 s is left to
        // be heard in the last.
        Heard start = ear.Listen(0.1), middle = ear.Listen(0.3), end = ear.Listen(0.4);
        Assert.InRange(start.Seconds, 0.07, 0.1); // MP3 begins with a little silence
        Assert.InRange(middle.Hertz, 436, 446);
        Assert.InRange(middle.Loudness, 0.45, 0.55);
        Assert.InRange(end.Seconds, 0.08, 0.11);
    }

    [Theory, InlineData("ogg", 0.95), InlineData("mp3", 0.75)] // this MP3 doesn't tell of the silence around its sound
    public void Long_sounds_are_decoded_while_they_play(string kind, double atSeam)
    {
        using Listener ear = new();
        SoundClip clip = new(System.IO.File.ReadAllBytes(Path.Combine("Sound", $"long.{kind}")));
        Assert.Equal((6, false), (MathF.Floor(clip.Length), clip.Decoded));
        SoundSource source = Listener.Source(clip, s => s.Loop = true);
        source.Play();
        ear.Listen(0.5);
        Assert.InRange(ear.Listen(0.5).Hertz, 430, 446);
        // Half a second before the end, so the next second runs over the seam: 0.5 s of the end
        // and 0.5 s of the beginning. A gap there would lower the audible time, and Time must have
        // started over and be at about 0.5.
        source.Time = clip.Length - 0.5f;
        Heard seam = ear.Listen(1);
        Assert.InRange(seam.Seconds, atSeam, 1);
        Assert.InRange(source.Time, 0.4f, 0.6f);
        source.Time = clip.Length - 0.5f;
        source.Loop = false;
        Assert.InRange(ear.Listen(1).Seconds, atSeam - 0.5, 0.52);
    }

    /// <summary>
    /// Latin1 makes one byte of each character, so the fifth text arrives as the bytes FF FB.
    /// Several inputs begin like a known format and then run out, which must end in
    /// InvalidDataException and no other failure.
    /// </summary>
    [Theory, InlineData(""), InlineData("RIFF"), InlineData("OggS and nothing more"), InlineData("ID3"), InlineData("\u00ff\u00fb"),
        InlineData("no sound")]
    public void Broken_sounds_are_refused(string file) =>
        Assert.Throws<InvalidDataException>(() => new SoundClip(System.Text.Encoding.Latin1.GetBytes(file)));

    /// <summary>
    /// NaN spreads through sums and products, so one bad factor could spoil the mix for good. The
    /// last line shows that nothing of it stays behind: with proper values the tone is back at 0.5.
    /// </summary>
    [Fact]
    public void A_volume_or_pitch_that_is_no_number_does_no_harm()
    {
        using Listener ear = new();
        SoundSource source = Listener.Source(Listener.Tone(20), s => s.Loop = true);
        source.Play();
        source.Pitch = float.NaN; // no speed, as 0
        ear.Listen(0.02); // it dies away
        Assert.Equal(0, ear.Listen(0.2).Loudness);
        (source.Pitch, source.Volume) = (1, float.NaN);
        Assert.Equal(0, ear.Listen(0.2).Loudness);
        source.Volume = 1;
        Assert.Equal(0.5, ear.Listen(0.2).Loudness, 0.01);
    }

    /// <summary>
    /// -6.0206 dB is a factor of 0.5, as 10^(-6.0206 / 20) = 0.5. The factors of the source, its
    /// group and the groups above multiply: Effects at 0.5 and Master at 0.5 give 0.25, and the
    /// source's own 0.5 makes it 0.125.
    /// </summary>
    [Fact]
    public void Volumes_multiply_along_the_groups()
    {
        using Listener ear = new();
        SoundMixer mixer = Markup.Make<SoundMixer>("""
            <SoundMixer><groups><SoundGroup name="Master" control="VolumeMaster"><groups>
              <SoundGroup name="Music"/>
              <SoundGroup name="Effects" control="VolumeEffects"><groups><SoundGroup name="Voices"/></groups></SoundGroup>
            </groups></SoundGroup></groups></SoundMixer>
            """);
        SoundGroup voices = mixer.Find("Master/Effects/Voices")!;
        Assert.Equal(("Master/Effects/Voices", mixer), (voices.Path, voices.Mixer));
        Assert.Null(mixer.Find("Voices"));
        SoundSource source = Listener.Source(Listener.Tone(20), s => (s.Group, s.Loop) = (voices, true));
        source.Play();

        // The tone is 0.5 high, so the wanted factor is halved before it is compared. -80 dB
        // leaves a factor of 0.0001, which passes as 0.
        void Is(double loudness) => Assert.Equal(loudness * 0.5, ear.Listen(0.2).Loudness, 0.01);
        Is(1);
        Assert.True(mixer.SetVolume("VolumeEffects", -6.0206f));
        Is(0.5);
        mixer.Find("Master")!.Volume = -6.0206f;
        Is(0.25);
        source.Volume = 0.5f;
        Is(0.125);
        mixer.Find("Master/Music")!.Volume = -80;
        Is(0.125);
        mixer.SetVolume("VolumeMaster", -80);
        Is(0);
        mixer.SetVolume("VolumeMaster", 0);
        source.Mute = true;
        Is(0);
        source.Mute = false;
        Is(0.25);
        Assert.False(mixer.SetVolume("VolumeOfNothing", 0));

        (source.Volume, source.Group) = (1, null); // what names no group goes through a common one
        // Effects is at 0.5 while the source and Master go to 1, so hearing 0.5 shows that the
        // sound without a group went through Effects.
        mixer.SetVolume("VolumeEffects", -6.0206f);
        (mixer.Find("Master")!.Volume, World.Current.Sound.Effects) = (0, mixer.Find("Master/Effects"));
        Is(0.5);
    }

    [Fact]
    public void A_source_plays_pauses_stops_and_starts_over()
    {
        using Listener ear = new();
        SoundSource source = Listener.Source(Listener.Tone(1));
        source.Play();
        Assert.True(source.Playing);
        ear.Listen(0.4);
        Assert.Equal(0.4f, source.Time, 0.06f); // what waits to be resampled counts as heard
        source.Pause();
        Assert.False(source.Playing);
        Ended(0.5);
        source.Play();
        // The pause came at 0.4 s of a clip of 1 s, so 0.6 s is left: Play resumes a paused
        // source, but starts a playing one over, as below.
        Assert.InRange(ear.Listen(1).Seconds, 0.55, 0.62);
        Assert.False(source.Playing);

        source.Play();
        ear.Listen(0.8);
        source.Play(); // from the beginning
        Assert.InRange(ear.Listen(2).Seconds, 0.95, 1);
        source.Play();
        source.Time = 0.7f;
        Assert.InRange(ear.Listen(1).Seconds, 0.27, 0.3);

        source.Play();
        // Another clip stops the source. No frame has passed since Play, so not even a fading rest
        // is heard.
        source.Clip = Listener.Tone(1, 882);
        Assert.Equal((false, 0.0), (source.Playing, ear.Listen(0.2).Seconds));
        source.Play();
        Assert.InRange(ear.Listen(0.5).Hertz, 870, 890);
        source.SceneObject.Active = false;
        Ended(0.2);
        source.PlayAtStart = true;
        source.SceneObject.Active = true;
        Assert.InRange(ear.Listen(0.2).Seconds, 0.18, 0.2);
        EngineObject.DestroyNow(source.SceneObject);
        Ended(0.2);

        void Ended(double seconds) => Assert.InRange(ear.Listen(seconds).Seconds, 0, 0.01); // it dies away
    }

    [Fact]
    public void Nothing_begins_or_ends_in_the_middle_of_a_wave()
    {
        using Listener ear = new();
        // Play and the jump in Time belong here because they leave the present place in the wave
        // as well: the old sound has to die away while the new one sets in.
        Action<SoundSource>[] ends =
        [
            s => s.Stop(), s => s.Pause(), s => s.Pitch = 0, s => s.Enabled = false, s => s.SceneObject.Active = false, s => s.Clip = null,
            s => s.Mute = true, s => s.Volume = 0,
            s => s.Play(), s => s.Time = 0.2f, s => EngineObject.DestroyNow(s.SceneObject), s => EngineObject.DestroyNow(s.Clip!),
        ];
        foreach (Action<SoundSource> end in ends)
        {
            SoundSource source = Listener.Source(Listener.Tone(0.5));
            source.Play();
            float[] before = ear.Listen(0.1).Samples;
            end(source);
            // Joined before measuring, as a jump exactly between the two stretches would be missed
            // otherwise. The lower limit makes sure that a tone was there at all.
            Heard all = new([.. before, .. ear.Listen(0.06).Samples]);
            Assert.InRange(all.Step, 0.02, 0.07); // the tone's own is 0.03, and two may overlap
            ear.Listen(1);
        }
        SoundSource paused = Listener.Source(Listener.Tone(0.5));
        paused.Play();
        ear.Listen(0.1);
        paused.Pause();
        ear.Listen(0.1);
        paused.Play();
        // The 0 in front makes the step from silence to the first sample count.
        Assert.InRange(new Heard([0, .. ear.Listen(0.1).Samples]).Step, 0.02, 0.04);
        paused.Mute = true;
        ear.Listen(0.1);
        paused.Mute = false;
        Assert.InRange(new Heard([0, .. ear.Listen(0.1).Samples]).Step, 0.02, 0.04);
    }

    [Fact]
    public void Equal_sounds_that_begin_together_are_little_louder_than_one()
    {
        using Listener ear = new();
        SoundClip tone = new(Listener.Wave(0.3, loudness: 0.2)), other = new(Listener.Wave(0.3, 882, 0.2));
        Assert.InRange(Many(1), 0.19, 0.21);
        Assert.InRange(Many(2), 0.24, 0.27);
        Assert.InRange(Many(11), 0.26, 0.29);
        Listener.Source(other).Play();
        // Tones of different pitch add by their squares: the root of 0.2² + 0.2² is 0.283, so
        // neither has been turned down.
        Assert.InRange(Many(1), 0.27, 0.29); // another sound leaves it as it is
        Listener.Source(tone).Play();
        ear.Listen(0.1);
        // 0.1 s is 44.1 waves of 441 Hz, so the two are a tenth of a wave apart and add up to
        // about 2 × 0.2 × cos 18° = 0.38.
        Assert.InRange(Many(1), 0.38, 0.41); // so does an earlier one

        // Starts the same clip from count new sources within one frame, measures the first 0.1 s,
        // then waits until the clip's 0.3 s are over, so that one call doesn't sound into the
        // next. Added plainly, eleven would give 2.2.
        double Many(int count)
        {
            for (int i = 0; i < count; i++) Listener.Source(tone).PlayOnce(tone);
            double loudness = ear.Listen(0.1).Loudness;
            ear.Listen(0.5);
            return loudness;
        }
    }

    /// <summary>
    /// height is the peak expected for the same wanted loudness, within a tenth. With 997 Hz and 5
    /// s it is 0.1, which is -20 dB; a very short or a low tone has to be written higher, one of
    /// 6000 Hz lower.
    /// </summary>
    [Theory, InlineData(5, 997, 0.1), InlineData(0.05, 997, 0.33), InlineData(5, 50, 0.17), InlineData(5, 6000, 0.068)]
    public void Sounds_are_written_as_loud_as_they_are_wanted(double seconds, double hertz, double height)
    {
        Synth synth = new(seconds);
        synth.Play(0, seconds, 1, 0, t => Math.Sin(hertz * t * Math.Tau));
        Assert.Equal(height, new SoundClip(synth.ToWave(-20)).Peak, height * 0.1);
    }

    [Fact]
    public void Whatever_is_heard_at_once_stays_below_full_scale()
    {
        using Listener ear = new();
        SoundSource quiet = Listener.Source(Listener.Tone(20), s => s.Loop = true);
        quiet.Play();
        ear.Listen(0.2);
        float[] before = ear.Listen(0.2).Samples;
        for (int i = 0; i < 8; i++) Listener.Source(new(Listener.Wave(0.7, 150 + i * 100, 1))).Play();
        ear.Listen(0.02);
        Heard loud = ear.Listen(0.5);
        Assert.InRange(loud.Samples.Max(Math.Abs), 0.85, 0.9);
        Assert.InRange(loud.Step, 0, 0.3);
        // The two stretches that are compared begin 0.2 + 0.02 + 0.5 + 2.28 = 3 s apart, which is
        // 1323 whole waves of 441 Hz, so their samples can be matched one by one. The loud tones
        // last 0.7 s; the rest is time for the level to recover.
        ear.Listen(2.28);
        Assert.InRange(before.Zip(ear.Listen(0.2).Samples, static (a, b) => Math.Abs(a - b)).Max(), 0, 1e-5); // as if nothing had been
    }

    [Fact]
    public void Loops_pitch_and_single_sounds_on_top()
    {
        using Listener ear = new();
        // 0.3 s holds 132.3 waves, so each round cuts one short; hence the wide range for the
        // pitch.
        SoundSource source = Listener.Source(Listener.Tone(0.3), s => s.Loop = true);
        source.Play();
        Heard loop = ear.Listen(2);
        Assert.InRange(loop.Seconds, 1.9, 2);
        Assert.InRange(loop.Hertz, 434, 448);
        source.Pitch = 2;
        Assert.InRange(ear.Listen(1).Hertz, 870, 890);
        source.Pitch = 0;
        ear.Listen(0.1);
        Assert.Equal((true, 0.0), (source.Playing, ear.Listen(0.3).Seconds));
        source.Pitch = 1;
        source.Loop = false;
        Assert.InRange(ear.Listen(1).Seconds, 0.01, 0.32); // up to the end of this round

        // Two clip objects, though with the same waves, add in full: 0.5 + 0.5 × 0.5 = 0.75.
        source.PlayOnce(Listener.Tone(0.5));
        source.PlayOnce(Listener.Tone(0.5), 0.5f);
        Assert.True(source.Playing);
        Assert.Equal(0.75, ear.Listen(0.4).Loudness, 0.02);
        source.Stop();
        Assert.InRange(ear.Listen(0.2).Seconds, 0, 0.03); // a frame, and it dies away
    }

    [Fact]
    public void One_fades_into_the_other()
    {
        using Listener ear = new();
        SoundSource day = Listener.Source(Listener.Tone(3), s => s.Fade = 1), night = Listener.Source(Listener.Tone(3), s => s.Fade = 1);
        day.Play();
        Assert.InRange(ear.Listen(0.2).Loudness, 0.01, 0.1);
        ear.Listen(0.9);
        Assert.Equal(0.5, ear.Listen(0.1).Loudness, 0.02);
        day.Stop();
        Assert.False(day.Playing);
        ear.Listen(0.4);
        // Covers 0.4 to 0.6 s of the fade of 1 s, whose middle is half of 0.5.
        Assert.Equal(0.25, ear.Listen(0.2).Loudness, 0.05);
        ear.Listen(0.5);
        Assert.Equal(0, ear.Listen(0.1).Loudness);
        Assert.False(night.Playing);
    }

    [Fact]
    public void One_piece_of_music_fades_out_before_the_next_begins()
    {
        using Listener ear = new();
        SoundMixer mixer = Markup.Make<SoundMixer>("""<SoundMixer><groups><SoundGroup name="Music"/></groups></SoundMixer>""");
        SoundGroup music = World.Current.Sound.Music = mixer.Find("Music")!;
        SoundSource Piece(double hertz) => Listener.Source(Listener.Tone(9, hertz), s => (s.Fade, s.Group) = (1, music));
        SoundSource day = Piece(441), night = Piece(882);
        day.Play();
        ear.Listen(1.1);
        // The fade of 1 s has to go on without its source. The next piece waits for it but already
        // counts as playing.
        EngineObject.DestroyNow(day.SceneObject); // with its screen
        night.Play();
        Assert.True(night.Playing);
        Assert.InRange(ear.Listen(0.6).Hertz, 430, 450);
        // Between 0.6 and 1.2 s the old piece ends and the new one begins, so the level is low.
        // From 1.6 s on the new one is heard alone.
        Assert.InRange(ear.Listen(0.6).Loudness, 0.02, 0.12);
        ear.Listen(0.4);
        Assert.InRange(ear.Listen(0.4).Hertz, 870, 890);
    }

    [Fact]
    public void A_timeline_plays_sounds_through_a_source()
    {
        using Listener ear = new();
        SoundSource source = Listener.Source(null);
        Director director = source.SceneObject.Add<Director>();
        Timeline timeline = DataAsset.Create<Timeline>();
        SoundTrack track = DataAsset.Create<SoundTrack>();
        SoundPart whole = DataAsset.Create<SoundPart>(), cut = DataAsset.Create<SoundPart>();
        (whole.start, whole.clip, whole.speed) = (0.2, Listener.Tone(1), 2);
        (cut.start, cut.clip, cut.duration, cut.volume) = (1.005, Listener.Tone(1), 0.3, 0.5f);
        // whole begins at 0.2 s and lasts 0.5 s, being 1 s at speed 2, so the pause at 0.6 s
        // leaves 0.1 s of it. cut begins at 1.005 s, between two frames, and plays 0.3 s at half
        // volume.
        track.clips.AddRange([whole, cut]);
        timeline.tracks.Add(track);
        director.Timeline = timeline;
        director.Bind(track, source);
        director.Play();

        Assert.InRange(ear.Listen(0.4).Seconds, 0.15, 0.22);
        Assert.InRange(ear.Listen(0.2).Hertz, 870, 890);
        director.Pause();
        Assert.InRange(ear.Listen(0.3).Seconds, 0, 0.02);
        director.Resume();
        Assert.InRange(ear.Listen(0.3).Seconds, 0.08, 0.14); // the rest
        Heard second = ear.Listen(1);
        // At half volume the tone's own step is about 0.015. Setting in elsewhere in the wave
        // could jump by up to 0.25.
        Assert.InRange(second.Step, 0.01, 0.03); // a little late, it still begins with its first wave
        Assert.InRange(second.Seconds, 0.27, 0.33);
        Assert.InRange(second.Samples.Max(), 0.2, 0.3);
    }

    [Fact]
    public void Sounds_and_mixers_come_from_content()
    {
        using ContentFolder content = new();
        content.With("a/tone.mp3", Listener.Wave(0.5))
            .With("a/Mixer.xml", """<SoundMixer><groups><SoundGroup name="Master" volume="-6.0206"/></groups></SoundMixer>""")
            .With("a/Bell.xml",
            """<object><SoundSource clip="./tone.mp3" group="./Mixer.xml#Master"/><Button onClick="./Mixer.xml#Master SoundGroup.Volume -80"/></object>""")
            .Build();
        Assert.Equal("", content.Problems);
        using (Listener ear = new())
        {
            SceneObject bell = EngineObject.Copy(content.Open("a").Load<SceneObject>("Bell"))!;
            Assert.Equal(0.25, ear.Listen(0.2).Loudness, 0.01);
            bell.Get<Button>()!.OnClick.Invoke();
            ear.Listen(0.02); // it dies away
            Assert.Equal(0, ear.Listen(0.2).Loudness);
        }
        content.With("a/tone.mp3", "no sound").Build();
        Assert.Equal("a/tone.mp3: error: this is no WAV, Ogg Vorbis or MP3 sound", content.Problems);
    }

    [Fact]
    public void What_begins_while_the_window_is_minimised_is_not_heard_later()
    {
        Heard all = new(Played(static world =>
        {
            SoundSource music = Listener.Source(Listener.Tone(0.5), s => s.Loop = true), effects = Listener.Source(null);
            music.Play();
            Steps(10);
            world.Pause(true);
            // If these ten were kept until the pause ends, they would sound together and push the
            // peak over the 0.55 allowed below.
            for (int i = 0; i < 10; i++)
            {
                effects.PlayOnce(new(Listener.Wave(0.2, 882)));
                Steps(2);
            }
            Steps(15);
            Assert.Equal((true, false), (music.Playing, effects.Playing));
            world.Pause(false);
            Steps(10);

            void Steps(int count)
            {
                for (; count > 0; count--)
                {
                    world.Step(0.02);
                    Thread.Sleep(20);
                }
            }
        }));
        Assert.InRange(all.Seconds, 0.3, 5); // before and afterwards
        Assert.InRange(all.Samples.Max(Math.Abs), 0.45, 0.55);
    }

    [Fact]
    public void A_device_plays_on_while_no_frame_comes_and_is_kept_from_clipping()
    {
        Heard all = new(Played(static world =>
        {
            SoundSource source = Listener.Source(Listener.Tone(0.5), s => s.Loop = true);
            source.Play();
            world.Step(0.02);
            // Longer than the clip's 0.5 s, so the device has to get the loop's next round without
            // a step of the world.
            Thread.Sleep(700);
            // No Step follows, so these must reach the device without a frame. With the loop they
            // could add up to 5.9, far above the 0.9 allowed.
            for (int i = 0; i < 6; i++) source.PlayOnce(new(Listener.Wave(0.3, 100 + i * 50, 0.9)));
            Thread.Sleep(200);
        }));
        Assert.InRange(all.Seconds, 0.7, 5);
        Assert.InRange(all.Samples.Max(Math.Abs), 0.85, 0.9);
    }

    /// <summary>What a device played, which writes it down: the left side.</summary>
    static float[] Played(Action<World> play)
    {
        string file = Path.GetTempFileName();
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "disk"u8);
        // SDL expects a C string, so the closing zero is added by hand; u8 literals have one
        // behind them already.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DISK_OUTPUT_FILE, System.Text.Encoding.UTF8.GetBytes(file + "\0"));
        try
        {
            using World world = new(followRealTime: true);
            Assert.True(world.Sound.OpenDevice());
            play(world);
        }
        finally
        {
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_AUDIO_DRIVER);
        }
        // Read after the try block has disposed the world, and its sound with it. The file holds
        // 16-bit samples, left and right in turn; dividing by 32768 brings them to between -1 and
        // just below 1.
        short[] played = MemoryMarshal.Cast<byte, short>(System.IO.File.ReadAllBytes(file)).ToArray();
        System.IO.File.Delete(file);
        return [.. played.Where(static (_, i) => i % 2 == 0).Select(static s => s / 32768f)];
    }
}
