/*
 * Composes the game's music from two tables and renders it to one sound file. Run takes the length
 * from the tune, and Play walks the tune in half beats, looking up the chord of the current bar
 * and adding accompaniment, beat and melody. The tables must fit: one chord per 8 entries of the
 * tune, now 24 for 192, which makes 38.4 seconds.
 */
namespace VelkorEnter.Art;

/// <summary>Long legs on wheels: a bouncing tune, its answer, and a part that glides.</summary>
sealed class RunnerMusic : Generator
{
    const double Half = 0.2; // of a beat, in seconds
    const int Bar = 8, Part = 8 * Bar; // half beats

    static readonly string[] chords =
    [
        "C", "Am", "Dm", "G", "C", "Am", "F", "G", "C", "Am", "Dm", "G", "F", "G", "C", "C", "F", "C", "G", "Am", "F", "C", "Dm", "G",
    ];

    /// <summary>
    /// One entry per half beat; 0 strikes nothing. More bars here than chords would make Play read
    /// past the end of chords.
    /// </summary>
    static readonly int[] tune =
    [
        79, 0, 76, 79, 0, 76, 72, 0, 76, 0, 72, 76, 0, 72, 69, 0, 77, 0, 74, 77, 0, 74, 69, 0, 71, 0, 74, 0, 79, 0, 0, 0,
        79, 0, 76, 79, 0, 76, 72, 0, 81, 0, 76, 81, 0, 76, 72, 0, 81, 0, 77, 0, 72, 0, 77, 0, 79, 0, 77, 0, 74, 0, 71, 0,
        79, 0, 76, 79, 0, 76, 72, 0, 76, 0, 72, 76, 0, 72, 69, 0, 77, 0, 74, 77, 0, 74, 69, 0, 71, 0, 74, 0, 79, 0, 0, 0,
        81, 0, 84, 0, 81, 0, 77, 0, 79, 0, 83, 0, 79, 0, 74, 0, 76, 0, 79, 0, 84, 0, 0, 0, 0, 0, 79, 0, 84, 0, 0, 0,
        69, 0, 72, 0, 77, 0, 0, 76, 76, 0, 0, 72, 0, 0, 67, 0, 67, 0, 71, 0, 74, 0, 0, 72, 72, 0, 0, 69, 0, 0, 64, 0,
        69, 0, 72, 0, 77, 0, 81, 0, 84, 0, 0, 79, 0, 0, 76, 0, 77, 0, 76, 0, 74, 0, 77, 0, 79, 0, 0, 0, 74, 0, 77, 0,
    ];

    public override void Run(GeneratorOutput output) =>
        output.Sound(Kit.Folder + "music.wav", tune.Length * Half, Play, Loudness.Music);

    static void Play(Synth s)
    {
        for (int i = 0; i < tune.Length; i++)
        {
            double at = i * Half;
            int place = i % Bar;
            int[] chord = Synth.Chord(chords[i / Bar]);
            // True from entry 128 on, the last 8 of the 24 bars.
            bool glides = i / Part == 2;
            if (glides)
            {
                // Held 0.7 seconds longer than the bar's 1.6, so that one chord blends into the
                // next.
                if (place == 0) foreach (int note in chord) s.Strings(at, Bar * Half + 0.7, note, 0.13);
                // Over a bar this picks the chord's notes 0 2 1 0 0 2 1 0; place / 4 shifts the
                // second half.
                s.Mallet(at, chord[(place * 2 + place / 4) % 3] + 12, 0.11, place % 2 == 0 ? -0.5 : 0.5);
            }
            else if (place % 2 == 1) foreach (int note in chord) s.Mallet(at, note + 12, 0.1, -0.4); // always after the beat
            if (place % 4 == 0) s.Bass(at, chord[place == 0 ? 0 : 2] - 12, 0.5, 0.45);
            if (place % 4 == 0 && !glides) s.Drum(at, 0.35);
            // At the end of its 0.1 seconds the noise has decayed to about 2 percent, so the cut
            // isn't heard.
            if (place % 4 == 2) s.Noise(at, 0.1, glides ? 0.08 : 0.16, 0.2, 0.3, static t => Math.Exp(-t * 40));
            s.Shaker(at, place % 2 == 1 ? 0.1 : 0.05, 0.3);
            if (tune[i] > 0) s.Mallet(at, tune[i], 0.4, 0.15);
        }
        s.Echo(Half * 3, 0.1);
    }
}
