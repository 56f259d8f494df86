/*
 * Composes the music from two tables: a chord for each bar, and a tune note, or 0 for none, for
 * each half beat. Play walks the tune's steps and lays bass, broken chord, shaker and tune over
 * one another, with strings from the ninth bar on. The tables must match in length: 16 chords of 8
 * half beats make the tune's 128 steps, or 38.4 seconds.
 */
namespace SnarvelMiniGame.Art;

/// <summary>Somebody unties knots and has time: broken chords that never hurry, and a tune that thinks between its phrases.</summary>
sealed class RopeMusic : Generator
{
    const double Half = 0.3; // of a beat, in seconds
    const int Bar = 8; // half beats

    static readonly string[] chords =
    [
        "F", "C", "Dm", "Am", "F", "C", "G", "G", "F", "C", "Dm", "Am", "F", "G", "C", "C",
    ];

    static readonly int[] tune =
    [
        0, 0, 72, 0, 77, 0, 76, 0, 72, 0, 0, 0, 0, 0, 0, 0, 0, 0, 69, 0, 74, 0, 77, 0, 76, 0, 0, 0, 0, 0, 0, 0,
        0, 0, 81, 0, 77, 0, 72, 0, 79, 0, 0, 0, 76, 0, 0, 0, 74, 0, 0, 0, 71, 0, 0, 0, 0, 0, 0, 0, 67, 0, 71, 0,
        0, 0, 72, 0, 77, 0, 81, 0, 79, 0, 0, 0, 0, 0, 76, 0, 77, 0, 0, 0, 74, 0, 69, 0, 72, 0, 0, 0, 0, 0, 0, 0,
        81, 0, 0, 0, 77, 0, 72, 0, 74, 0, 0, 0, 79, 0, 71, 0, 72, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    ];

    public override void Run(GeneratorOutput output) =>
        output.Sound("casualgame/snarvel/game/art/sounds/music.wav", tune.Length * Half, Play, Loudness.Music);

    static void Play(Synth s)
    {
        // One entry for each half beat of a bar; the chord needs at least three notes.
        int[] steps = [0, 1, 2, 1, 2, 1, 0, 2]; // through the chord
        for (int i = 0; i < tune.Length; i++)
        {
            double at = i * Half;
            int place = i % Bar, bar = i / Bar;
            int[] chord = Synth.Chord(chords[bar]);
            if (place == 0) s.Bass(at, chord[0] - 12, 1.8, 0.36);
            // At 3.3 seconds against a bar of 2.4, each chord reaches 0.9 seconds into the next.
            if (place == 0 && bar >= 8) foreach (int note in chord) s.Strings(at, Bar * Half + 0.9, note, 0.1);
            s.Mallet(at, chord[steps[place]] + 12, 0.13, place % 2 == 0 ? -0.5 : 0.5);
            if (place == 6) s.Shaker(at, 0.08, 0.3);
            if (tune[i] > 0) s.Mallet(at, tune[i], 0.38, 0.15);
        }
        s.Echo(Half * 3, 0.18);
    }
}
