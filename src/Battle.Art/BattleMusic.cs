/*
 * Writes the battle's music from two tables, one chord for each bar and one tune entry for each
 * half beat. Play walks through the tune once, lays chords, bass and drums under every step and
 * adds the melody where there is a note. The 192 entries make 24 bars in three parts and last
 * 44.16 seconds.
 */
namespace Ostra.Battle.Art;

/// <summary>Heroes fight: a theme in the minor over drums, its answer, and a wide part in which the drums wait.</summary>
sealed class BattleMusic : Generator
{
    const double Half = 0.23; // of a beat, in seconds
    const int Bar = 8, Part = 8 * Bar; // half beats

    /// <summary>
    /// One for each bar of eight tune entries. If the tune grows without its chords, the lookup in
    /// Play runs past the end.
    /// </summary>
    static readonly string[] chords =
    [
        "Am", "F", "C", "G", "Am", "F", "Dm", "Em", "Am", "F", "C", "G", "Am", "F", "G", "Am", "F", "G", "Em", "Am", "F", "G", "C", "Em",
    ];

    /// <summary>
    /// Note numbers, where 12 is an octave and 0 means that no new note starts.
    /// </summary>
    static readonly int[] tune =
    [
        69, 0, 76, 0, 0, 74, 72, 0, 77, 0, 76, 0, 72, 0, 0, 0, 67, 0, 72, 0, 0, 74, 76, 0, 74, 0, 0, 0, 71, 0, 67, 0,
        69, 0, 76, 0, 0, 77, 79, 0, 81, 0, 79, 0, 77, 0, 0, 0, 77, 0, 76, 0, 74, 0, 77, 0, 76, 0, 0, 0, 71, 0, 0, 0,
        69, 0, 76, 0, 0, 74, 72, 0, 77, 0, 76, 0, 72, 0, 0, 0, 67, 0, 72, 0, 0, 74, 76, 0, 74, 0, 0, 0, 71, 0, 67, 0,
        69, 0, 76, 0, 0, 77, 79, 0, 81, 0, 84, 0, 0, 83, 81, 0, 79, 0, 77, 0, 74, 0, 71, 0, 72, 0, 0, 0, 69, 0, 0, 0,
        81, 0, 0, 0, 0, 0, 84, 0, 83, 0, 0, 0, 0, 0, 79, 0, 79, 0, 0, 0, 0, 0, 76, 0, 76, 0, 0, 0, 72, 0, 0, 0,
        77, 0, 0, 0, 0, 0, 81, 0, 79, 0, 0, 0, 83, 0, 0, 0, 84, 0, 0, 0, 0, 0, 79, 0, 83, 0, 0, 0, 76, 0, 0, 0,
    ];

    public override void Run(GeneratorOutput output) =>
        output.Sound("art/sound/bgm/100004.mp3", tune.Length * Half, Play, Loudness.Music);

    static void Play(Synth s)
    {
        for (int i = 0; i < tune.Length; i++)
        {
            double at = i * Half;
            int part = i / Part, bar = i / Bar, place = i % Bar;
            int[] chord = Synth.Chord(chords[bar]);
            // Bars 16 to 19, the first half of the last part; the drums are back from bar 20.
            bool waiting = part == 2 && bar % 8 < 4; // the drums
            if (place == 0) foreach (int note in chord) s.Strings(at, Bar * Half + 0.8, note, part == 2 ? 0.2 : 0.11);
            // Mostly the chord's first note, its third at places 3 and 6, an octave down. While
            // the drums wait, one long note fills the bar.
            if (!waiting || place == 0) s.Bass(at, chord[place is 3 or 6 ? 2 : 0] - 12, waiting ? 1.5 : 0.3, place == 0 ? 0.42 : 0.28);
            if (!waiting)
            {
                if (place is 0 or 3 or 4) s.Drum(at, place == 3 ? 0.25 : 0.45);
                if (place is 2 or 6) s.Noise(at, 0.12, 0.16, 0.2, 0.35, static t => Math.Exp(-t * 34));
                s.Shaker(at, place % 2 == 1 ? 0.09 : 0.05, -0.3);
            }
            else s.Mallet(at, chord[place % 3] + 12, 0.1, place % 2 == 0 ? -0.5 : 0.5);
            // Only melody may follow here, since the accompaniment has to sound on empty steps
            // too.
            if (tune[i] == 0) continue;
            if (part == 2) s.Bell(at, tune[i], 0.28, 0.15, 2.2);
            else s.Mallet(at, tune[i], 0.4, 0.15);
            if (part == 1) s.Mallet(at, tune[i] - 12, 0.2, -0.3);
        }
        // Eight strokes over the last four half beats, growing from 0.12 to 0.4.
        for (int i = 0; i < 8; i++) s.Drum((tune.Length - 4 + i * 0.5) * Half, 0.12 + i * 0.04); // back to the theme
        s.Echo(Half * 3, 0.12);
    }
}
