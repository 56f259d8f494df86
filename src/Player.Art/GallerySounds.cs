/*
 * Synthesises two pieces of music, rain and three short sounds. Day and Night both read the chords
 * table and have the same length, 32 beats of 0.6 seconds or 19.2 seconds. Each long piece fills
 * its own Synth, which Run turns into bytes, while the short sounds draw on a Synth that they are
 * given.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's sound page plays: two pieces of music that fit each other, some rain, and single sounds.</summary>
sealed class GallerySounds : Generator
{
    const double Beat = 0.6;
    const int Beats = 32;

    // Four chords, eight beats each: C, a, F, G.
    static readonly int[][] chords = [[60, 64, 67, 72], [57, 60, 64, 69], [53, 57, 60, 65], [55, 59, 62, 67]];

    public override void Run(GeneratorOutput output)
    {
        output.Bytes("art/sound/bgm/100001.mp3", Day().ToWave(Loudness.Music));
        output.Bytes("art/sound/bgm/100002.mp3", Night().ToWave(Loudness.Music));
        output.Bytes("gallery/sound/rain.wav", Rain().ToWave(Loudness.Music));
        output.Sound("gallery/sound/bell.wav", 2.5, static s => s.Bell(0, 84, 1, length: 2.4));
        output.Sound("gallery/sound/drum.wav", 0.5, static s => s.Drum(0, 1));
        output.Sound("gallery/sound/bird.wav", 0.9, Bird);
    }

    static Synth Day()
    {
        Synth s = new(Beats * Beat);
        // Each entry is an index into a chord, so every chord needs at least four notes.
        int[] steps = [0, 2, 1, 3, 2, 1, 3, 2]; // through the chord, in half beats
        int[] melody = [76, 0, 79, 0, 81, 79, 76, 0, 72, 0, 76, 0, 74, 72, 69, 0, 72, 0, 74, 0, 76, 74, 72, 0, 74, 0, 71, 0, 74, 79, 0, 0];
        for (int half = 0; half < Beats * 2; half++)
        {
            // Sixteen half beats make eight beats, so the 64 steps use up the four chords exactly.
            int[] chord = chords[half / 16];
            s.Mallet(half * Beat / 2, chord[steps[half % 8]] + 12, half % 4 == 0 ? 0.34 : 0.24, half % 2 == 0 ? -0.5 : 0.5);
            s.Shaker(half * Beat / 2, half % 2 == 1 ? 0.13 : 0.05, 0.3);
        }
        for (int beat = 0; beat < Beats; beat++)
        {
            // The melody has one entry per beat, and 0 is a rest.
            if (melody[beat] > 0) s.Bell(beat * Beat, melody[beat], 0.3, 0.1, 2);
            if (beat % 2 == 0) s.Bass(beat * Beat, chords[beat / 8][0] - 24, 1.1, beat % 8 == 0 ? 0.5 : 0.34);
            if (beat % 4 == 0) s.Drum(beat * Beat, 0.4);
        }
        s.Echo(Beat * 0.75, 0.22);
        return s;
    }

    static Synth Night()
    {
        Synth s = new(Beats * Beat);
        for (int part = 0; part < 4; part++)
        {
            // Night starts one chord further on: a, F, G and then C.
            int[] chord = chords[(part + 1) % 4];
            double at = part * 8 * Beat;
            // The strings last 1.1 seconds beyond their eight beats, so that one chord fades under
            // the next.
            foreach (int note in chord) s.Strings(at, 8 * Beat + 1.1, note - 12, 0.3);
            s.Bass(at, chord[0] - 24, 4.5, 0.3);
            s.Bell(at + Beat * 2, chord[2] + 12, 0.16, -0.6);
            s.Bell(at + Beat * 3.5, chord[3] + 12, 0.12, 0.6);
            s.Bell(at + Beat * 6, chord[1] + 24, 0.09, 0.2);
        }
        s.Echo(Beat, 0.3);
        return s;
    }

    static Synth Rain()
    {
        RandomSource random = new(5);
        Synth s = new(8);
        // Two layers of noise, one on each side and four seconds apart, make the steady background
        // for the single drops.
        s.Noise(0, 8, 0.5, -0.7, 0.82, static _ => 1);
        s.Noise(4, 8, 0.5, 0.7, 0.82, static _ => 1);
        for (int i = 0; i < 260; i++)
        {
            double pitch = random.Range(900f, 2600f);
            // Each drop rises in pitch, to about 1.5 times its start after 0.04 seconds, while the
            // decay brings it down to under one percent.
            s.Play(random.Range(0f, 8f), 0.04, random.Range(0.03f, 0.14f), random.Range(-0.9f, 0.9f),
                t => Math.Sin(pitch * (1 + t * 6) * t * Math.Tau) * Math.Exp(-t * 120));
        }
        return s;
    }

    static void Bird(Synth s)
    {
        // Chirps of 0.13 seconds start 0.17 apart, leaving short gaps. The last sine is an
        // envelope that begins and ends at zero, so its 0.13 must match the length.
        for (int i = 0; i < 4; i++)
            s.Play(i * 0.17, 0.13, 0.7, 0,
                t => Math.Sin((3100 * t + 260 * Math.Sin(t * 48)) * Math.Tau / 1.0) * Math.Sin(t / 0.13 * Math.PI));
    }
}
