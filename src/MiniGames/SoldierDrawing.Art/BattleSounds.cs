/*
 * Computes the noises of a battle from waves, noise and struck notes, and writes each as a wav
 * into the kit's folder. Run hands every sound to its local Save with a length in seconds and an
 * action that lays voices onto the Synth; where a call names no loudness, Effect is taken. March
 * is such an action too, and fills its length step by step from a table of chords and a tune.
 */
namespace TraxenEnter.Art;

sealed class BattleSounds : Generator
{
    public override void Run(GeneratorOutput output)
    {
        // The rate stands inside the phase, so the pitch heard is its derivative, 420 + 7200t: it
        // climbs from 420 Hz to about 1430 Hz at 0.14 s.
        Save("pop", 0.16, s =>
            s.Play(0, 0.14, 0.5, 0, t => Math.Sin((420 + t * 3600) * t * Math.Tau) * Math.Exp(-t * 26)), Loudness.Murmur);
        Save("hit", 0.3, s =>
        {
            s.Noise(0, 0.12, 0.5, 0, 0.35, t => Math.Exp(-t * 34));
            s.Play(0, 0.25, 0.5, 0, t => Math.Sin((190 - t * 300) * t * Math.Tau) * Math.Exp(-t * 16));
        }, Loudness.Murmur);
        Save("ouch", 0.3, s => s.Play(0, 0.28, 0.5, 0,
            t => Math.Sign(Math.Sin((520 - t * 900) * t * Math.Tau)) * 0.4 * Math.Exp(-t * 12)), Loudness.Murmur);
        Save("coin", 0.4, s =>
        {
            s.Mallet(0, 88, 0.5);
            s.Mallet(0.06, 95, 0.4);
        }, Loudness.Murmur);
        Save("gain", 0.5, s =>
        {
            int[] notes = [76, 79, 84];
            for (int n = 0; n < notes.Length; n++) s.Mallet(n * 0.06, notes[n], 0.5);
        });
        Save("loss", 0.5, s =>
        {
            s.Mallet(0, 64, 0.5);
            s.Mallet(0.09, 57, 0.6);
        });
        Save("smash", 1.1, s =>
        {
            s.Drum(0, 1);
            s.Play(0, 1, 0.9, 0, t => Math.Sin((70 - t * 25) * t * Math.Tau) * Math.Exp(-t * 5));
            s.Noise(0, 0.8, 0.5, 0, 0.7, t => Math.Exp(-t * 7));
        });
        Save("knock", 0.25, s =>
        {
            s.Drum(0, 0.7);
            s.Noise(0, 0.1, 0.4, 0, 0.5, t => Math.Exp(-t * 40));
        }, Loudness.Murmur);
        Save("crash", 1.6, s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 1.4, 0.8, 0, 0.4, t => Math.Exp(-t * 4));
            for (int n = 0; n < 8; n++) s.Mallet(0.08 + n * 0.07, 45 + n * 5 % 9, 0.35, n % 2 * 0.8 - 0.4);
        });

        Save("open", 1.6, s =>
        {
            int[] notes = [60, 64, 67, 72, 76];
            for (int n = 0; n < notes.Length; n++) s.Bell(0.25 + n * 0.09, notes[n] + 12, 0.4, 0, n == 4 ? 1.2 : 0.6);
        });

        // 64 is the number of steps in March's tune and 0.25 their length, 16 seconds in all;
        // change them together, or the loop gets a gap or loses its end.
        Save("march", 64 * 0.25, March, Loudness.Music);

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"{Kit.Folder}{name}.wav", seconds, play, loudness);
    }

    /// <summary>Eight bars to which an army forms up; they begin anew where they end.</summary>
    static void March(Synth s)
    {
        const double half = 0.25; // of a beat, in seconds
        int[][] chords = [[57, 60, 64], [57, 60, 64], [53, 57, 60], [55, 59, 62], [57, 60, 64], [53, 57, 60], [55, 59, 62], [52, 55, 59]];
        int[] tune = [69, 0, 0, 69, 72, 0, 76, 0, 74, 0, 72, 0, 71, 72, 69, 0, 65, 0, 0, 69, 72, 0, 77, 0, 76, 0, 74, 0, 71, 0, 67, 0,
            69, 0, 0, 69, 72, 0, 76, 0, 77, 0, 76, 0, 74, 72, 74, 0, 79, 0, 77, 0, 74, 0, 71, 0, 76, 0, 0, 0, 71, 0, 76, 0];
        for (int i = 0; i < tune.Length; i++)
        {
            double at = i * half;
            // Eight steps share a chord: 0 to 7 take the first, 56 to 63 the last. A longer tune
            // needs more chords, or the index runs out.
            int[] chord = chords[i / 8];
            if (i % 8 == 0) foreach (int note in chord) s.Strings(at, half * 7, note, 0.13);
            if (i % 2 == 0) s.Bass(at, chord[i % 4 == 0 ? 0 : 2] - 12, 0.3, 0.4);
            if (i % 4 == 0) s.Drum(at, 0.55);
            // Step 6 of a bar also leaves 2 when divided by 4, so the double stroke must be tested
            // first; its strokes lie 0.125 s apart.
            foreach (double roll in i % 8 == 6 ? [0, 0.5] : i % 4 == 2 ? [0] : (double[])[]) // the small drum
                s.Noise(at + roll * half, 0.1, 0.28, 0.2, 0.25, static t => Math.Exp(-t * 38));
            if (i % 2 == 1) s.Shaker(at, 0.12, -0.3);
            if (tune[i] > 0) s.Mallet(at, tune[i], 0.42, 0.2);
        }
    }
}
