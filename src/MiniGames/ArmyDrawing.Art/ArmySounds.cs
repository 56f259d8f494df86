/*
 * Composes each sound on a Synth and saves it as a wav with a length and a loudness. Run holds the
 * list and the short tunes, Clash and Splat build fight noises from decaying sines and noise, and
 * March plays the looping music from tables of chords and notes.
 */
namespace Kestrin.Art;

/// <summary>What the army-drawing game sounds like, and how every mini-game ends.</summary>
sealed class ArmySounds : Generator
{
    const string Folder = "casualgame/kestrin/sound/";

    public override void Run(GeneratorOutput output)
    {
        int[] scale = [72, 74, 76, 79, 81, 84, 86];
        // Files count from 1 and the scale from 0. The lambda reads i when it is run, so that must
        // happen within its turn of the loop.
        for (int i = 0; i < scale.Length; i++) Save($"{Folder}add{i + 1}", 0.5, s => s.Mallet(0, scale[i], 0.5), Loudness.Murmur - 3);
        for (int i = 0; i < 3; i++)
        {
            // Three variants of each: clashes at 1900, 2240 and 2580, splats at 240, 200 and 160.
            Save($"{Folder}fight{i}", 0.35, s => Clash(s, 1900 + i * 340), Loudness.Murmur);
            Save($"{Folder}die{i}", 0.4, s => Splat(s, 240 - i * 40), Loudness.Murmur);
            Save($"{Folder}dig{i}", 0.16,
                s => s.Noise(0, 0.16, 1, 0, 0.8 + i * 0.05, static t => Math.Sin(Math.Min(t / 0.16, 1) * Math.PI)), Loudness.Murmur);
        }
        // 64 steps of 0.25 s, as in March; a longer tune or another step needs a new length here,
        // or the loop no longer closes.
        Save($"{Folder}march", 64 * 0.25, March, Loudness.Music);
        Save("arena/won", 2.4, static s =>
        {
            int[] notes = [67, 72, 76, 79, 84];
            // The fifth bell starts at 0.44, together with the strings' chord.
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.11, notes[i], 0.5, 0, i == 4 ? 1.8 : 0.8);
            foreach (int note in (int[])[60, 64, 67]) s.Strings(0.44, 1.7, note, 0.4);
        }, Loudness.Fanfare);
        Save("arena/lost", 2.4, static s =>
        {
            int[] notes = [67, 65, 63, 60];
            // The last note starts at 0.9 with the drum and lasts 1.3, ending inside the 2.4
            // seconds.
            for (int i = 0; i < notes.Length; i++) s.Strings(i * 0.3, i == 3 ? 1.3 : 0.4, notes[i] - 12, 0.7);
            s.Drum(0.9, 0.8);
        }, Loudness.Fanfare);

        void Save(string path, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound(path + ".wav", seconds, play, loudness);
    }

    /// <summary>Two blades.</summary>
    static void Clash(Synth s, double pitch)
    {
        s.Noise(0, 0.05, 0.8, 0, 0.1, static t => Math.Exp(-t * 90));
        // The overtones are not whole multiples, which sounds metallic. Higher ones fade faster:
        // the decay is 20 for the first and about 33 for the last.
        foreach ((double over, double part) in ((double, double)[])[(1, 1), (1.51, 0.7), (2.27, 0.5), (3.13, 0.3)])
            s.Play(0, 0.35, 0.4 * part, 0, t => Math.Sin(t * pitch * over * Math.Tau) * Math.Exp(-t * (14 + over * 6)));
    }

    static void Splat(Synth s, double pitch)
    {
        s.Noise(0, 0.2, 0.8, 0, 0.75, static t => Math.Exp(-t * 28));
        // The sine takes the integral of a falling frequency, pitch * exp(-9t), so that it glides
        // without jumps; t * 60 adds about 9.5 Hz. From 240 it is down to roughly 107 Hz after 0.1
        // s.
        s.Play(0, 0.35, 0.8, 0, t => Math.Sin(pitch * (1 - Math.Exp(-t * 9)) / 9 * Math.Tau + t * 60) * Math.Exp(-t * 12));
    }

    /// <summary>Sixteen bars of a light march that begins anew where it ends.</summary>
    static void March(Synth s)
    {
        const double half = 0.25; // of a beat, in seconds
        int[][] chords = [[60, 64, 67], [60, 64, 67], [65, 69, 72], [67, 71, 74], [60, 64, 67], [57, 60, 64], [62, 65, 69], [67, 71, 74]];
        // One entry per half beat, 0 being a rest. Every eight entries use one row of chords, so
        // the 64 here need its eight rows.
        int[] tune = [72, 0, 72, 74, 76, 0, 79, 0, 76, 0, 72, 0, 74, 0, 71, 0, 77, 0, 77, 76, 74, 0, 72, 0, 74, 0, 71, 0, 67, 0, 0, 0,
            72, 0, 72, 74, 76, 0, 79, 0, 81, 0, 79, 0, 76, 0, 72, 0, 74, 0, 77, 0, 76, 0, 74, 0, 71, 0, 74, 0, 72, 0, 0, 0];
        for (int i = 0; i < tune.Length; i++)
        {
            int[] chord = chords[i / 8];
            // The bass goes between the chord's first and third note, 24 below, with the drum on
            // the first and the full chord on the second.
            if (i % 4 == 0) s.Bass(i * half, chord[0] - 24, 0.4, 0.5);
            if (i % 4 == 2) s.Bass(i * half, chord[2] - 24, 0.4, 0.4);
            if (i % 4 == 0) s.Drum(i * half, 0.5);
            if (i % 2 == 1) s.Shaker(i * half, 0.2, 0.2);
            if (i % 4 == 2) foreach (int note in chord) s.Mallet(i * half, note, 0.2, -0.4);
            if (tune[i] > 0) s.Mallet(i * half, tune[i], 0.5, 0.2);
        }
    }
}
