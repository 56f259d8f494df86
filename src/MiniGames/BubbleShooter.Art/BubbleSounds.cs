/*
 * Composes the bubble shooter's sounds and its music from a synthesizer's notes, noise and
 * computed waves. Run names each sound with its length and loudness, and its local Save passes
 * them to the output together with a function that plays into a Synth. Glide and Cub compute waves
 * of their own for sliding tones, while Music steps through a tune whose length Run has to match.
 */
namespace BrylloEnter.Art;

/// <summary>What the bubble shooter sounds like.</summary>
sealed class BubbleSounds : Generator
{
    const string Folder = "casualgame/bryllo/sound/";

    public override void Run(GeneratorOutput output)
    {
        int[] scale = [72, 74, 76, 79, 81, 84, 86, 88, 91, 93];
        // The lambda captures the loop's variable, not a copy, so it relies on being played before
        // the loop moves on; played after the loop, i would be 10 and outside the scale.
        for (int i = 0; i < scale.Length; i++) Save($"note{i}", 0.45, s => s.Mallet(0, scale[i], 0.5), Loudness.Murmur - 2);
        int[][] chords = [[67, 72], [72, 76], [72, 76, 79], [76, 79, 84], [72, 79, 84, 88]];
        for (int i = 0; i < chords.Length; i++)
            Save($"combo{i}", 0.8, s =>
            {
                for (int n = 0; n < chords[i].Length; n++) s.Bell(n * 0.05, chords[i][n], 0.5, 0, 0.7);
            }, Loudness.Effect - 3); // over all those notes
        // Half a sine wave: silent at 0, loudest at 0.11 seconds, silent again at 0.22. Min holds
        // it at the end, since beyond it the sine would turn negative.
        Save("swish0", 0.22, static s => s.Noise(0, 0.22, 1, 0, 0.6, static t => Math.Sin(Math.Min(t / 0.22, 1) * Math.PI)));
        Save("swish1", 0.3, static s => s.Noise(0, 0.3, 1, 0, 0.8, static t => Math.Sin(Math.Min(t / 0.3, 1) * Math.PI)));
        Save("click", 0.08, static s => s.Mallet(0, 84, 0.8), Loudness.Click);
        // Glide adds up the pitch over time, hence the t * t / length / 2, so the pitch itself
        // moves evenly: here from 520 to 1500, with 1010 at half time. Multiplying a moving pitch
        // by t instead would overshoot the target.
        Save("pop", 0.14, static s => Glide(s, 0.13, 520, 1500, 26), Loudness.Murmur);
        Save("hit", 0.14, static s => Glide(s, 0.13, 330, 190, 30), Loudness.Murmur);
        Save("wall", 0.12, static s => Glide(s, 0.1, 620, 420, 40), Loudness.Murmur);
        Save("land", 0.16, static s => Glide(s, 0.14, 200, 330, 24), Loudness.Murmur);
        Save("fall", 0.6, static s => Glide(s, 0.55, 900, 300, 4), Loudness.Murmur);
        Save("cannon", 0.3, static s =>
        {
            s.Drum(0, 0.8);
            Glide(s, 0.25, 260, 900, 10);
        });
        for (int i = 0; i < 3; i++) Save($"cub{i}", 0.5, s => Cub(s, 520 + i * 60));
        Save("home", 0.5, static s =>
        {
            s.Mallet(0, 84, 0.5);
            s.Mallet(0.08, 88, 0.5);
        });
        Save("star", 1, static s =>
        {
            s.Bell(0, 88, 0.5, 0, 0.8);
            s.Bell(0.08, 96, 0.4, 0, 0.8);
        });
        Save("full", 0.8, static s =>
        {
            for (int i = 0; i < 4; i++) s.Mallet(i * 0.06, 76 + i * 4, 0.4);
        });
        Save("spell", 0.5, static s => Glide(s, 0.45, 500, 1800, 5));
        // The sine's sign switches the noise between full and 0.3 about 48 times a second, which
        // makes it crackle while it fades.
        Save("spark", 0.4, static s => s.Noise(0, 0.4, 1, 0, 0.1, static t => Math.Exp(-t * 9) * (Math.Sin(t * 300) > 0 ? 1 : 0.3)));
        Save("wave", 0.8, static s => s.Noise(0, 0.8, 1, 0, 0.9, static t => Math.Sin(Math.Min(t / 0.8, 1) * Math.PI)));
        Save("alert", 0.3, static s =>
        {
            s.Bass(0, 48, 0.12, 0.8);
            s.Bass(0.13, 45, 0.16, 0.8);
        });
        Save("outofmoves", 1.2, static s =>
        {
            int[] notes = [72, 69, 65];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.22, notes[i], 0.5);
        });
        Save("cleared", 1.6, static s =>
        {
            int[] notes = [72, 76, 79, 84];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.1, notes[i], 0.5);
            foreach (int note in (int[])[60, 67, 72]) s.Strings(0.3, 1.2, note, 0.3);
        }, Loudness.Fanfare);
        // 64 steps of 0.28 seconds, 17.92 in all. Both numbers repeat what Music holds, the length
        // of its tune and its step, and have to follow them for the loop to close.
        Save("music", 64 * 0.28, Music, Loudness.Music);

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"{Folder}{name}.wav", seconds, play, loudness);
    }

    /// <summary>A tone that slides from one pitch to another while it dies away.</summary>
    static void Glide(Synth s, double length, double from, double to, double decay) =>
        s.Play(0, length, 0.9, 0, t => Math.Sin((from * t + (to - from) * t * t / length / 2) * Math.Tau) * Math.Exp(-t * decay));

    /// <summary>A small bear is glad.</summary>
    static void Cub(Synth s, double pitch)
    {
        for (int i = 0; i < 2; i++)
            s.Play(i * 0.17, 0.2, 0.7, 0, t =>
            {
                // The pitch is this term's slope, pitch + i * 90 + 480 * t, so a cry from 520
                // climbs by 96 to 616 in its 0.2 seconds. The second starts 90 higher, just before
                // the first ends.
                double wave = (pitch + i * 90) * t + 240 * t * t;
                return (Math.Sin(wave * Math.Tau) + 0.5 * Math.Sin(wave * 2 * Math.Tau) + 0.25 * Math.Sin(wave * 3 * Math.Tau))
                    * Math.Sin(Math.Min(t / 0.2, 1) * Math.PI);
            });
    }

    /// <summary>Sixteen light bars that begin anew where they end.</summary>
    static void Music(Synth s)
    {
        const double step = 0.28;
        int[][] chords = [[60, 64, 67], [57, 60, 64], [65, 69, 72], [67, 71, 74], [60, 64, 67], [64, 67, 71], [65, 69, 72], [67, 71, 74]];
        int[] tune = [79, 0, 76, 0, 72, 74, 76, 0, 72, 0, 69, 0, 72, 0, 0, 0, 77, 0, 76, 74, 72, 0, 69, 0, 74, 0, 71, 0, 67, 0, 0, 0,
            79, 0, 76, 0, 84, 0, 79, 0, 83, 0, 79, 0, 76, 0, 0, 0, 81, 0, 79, 77, 76, 0, 74, 0, 71, 0, 74, 0, 72, 0, 0, 0];
        for (int i = 0; i < tune.Length; i++)
        {
            // A chord lasts eight steps, so the eight chords cover the tune's 64; a longer tune
            // needs more chords, or this index runs out.
            int[] chord = chords[i / 8];
            if (i % 8 == 0) s.Bass(i * step, chord[0] - 24, 1, 0.4);
            if (i % 8 == 4) s.Bass(i * step, chord[2] - 24, 0.8, 0.3);
            // The count of three runs on across the chords' eight steps, so the broken chords
            // don't all begin on the same note: step 8 takes the third one.
            s.Mallet(i * step, chord[i % 3] + 12, 0.13, i % 2 == 0 ? -0.5 : 0.5);
            if (i % 4 == 2) s.Shaker(i * step, 0.12, 0.3);
            // A 0 in the tune is a rest.
            if (tune[i] > 0) s.Mallet(i * step, tune[i], 0.42, 0.1);
        }
    }
}
