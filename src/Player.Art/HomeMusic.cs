namespace Ostra.Player.Art;

/// <summary>
/// The inn in the evening: a slow waltz. A question and its answer, a part in the minor that rises higher, and the question once more;
/// each is dressed differently.
/// </summary>
sealed class HomeMusic : Generator
{
    const double Half = 0.25; // of a beat, in seconds
    const int Bar = 6, Part = 8 * Bar; // half beats

    static readonly string[] chords =
    [
        "C", "Em", "F", "C", "Am", "Dm", "G", "G", "C", "Em", "F", "C", "Dm", "G", "C", "C",
        "Am", "Em", "F", "C", "Dm", "Am", "F", "G", "C", "Em", "F", "C", "F", "G", "C", "C",
    ];

    static readonly int[] tune =
    [
        67, 0, 72, 0, 76, 0, 79, 0, 0, 0, 76, 0, 77, 0, 76, 0, 72, 0, 76, 0, 0, 0, 0, 0,
        69, 0, 72, 0, 76, 0, 77, 0, 0, 0, 74, 0, 74, 0, 76, 0, 71, 0, 74, 0, 0, 0, 0, 0,
        67, 0, 72, 0, 76, 0, 79, 0, 0, 0, 83, 0, 81, 0, 79, 0, 77, 0, 79, 0, 0, 0, 76, 0,
        77, 0, 76, 0, 74, 0, 74, 0, 71, 0, 67, 0, 72, 0, 0, 0, 0, 0, 0, 0, 0, 0, 72, 74,
        76, 0, 0, 0, 81, 0, 79, 0, 0, 0, 76, 0, 77, 0, 0, 0, 81, 0, 79, 0, 0, 0, 0, 0,
        74, 0, 77, 0, 81, 0, 84, 0, 0, 0, 81, 0, 81, 0, 79, 0, 77, 0, 74, 0, 0, 0, 79, 0,
        67, 0, 72, 0, 76, 0, 79, 0, 0, 0, 76, 0, 77, 0, 76, 0, 72, 0, 76, 0, 0, 0, 0, 0,
        81, 0, 79, 0, 77, 0, 76, 0, 74, 0, 71, 0, 72, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    ];

    public override void Run(GeneratorOutput output) =>
        output.Sound("art/sound/bgm/100003.mp3", tune.Length * Half, Play, Loudness.Music);

    static void Play(Synth s)
    {
        for (int i = 0; i < tune.Length; i++)
        {
            double at = i * Half;
            int part = i / Part, place = i % Bar;
            int[] chord = Synth.Chord(chords[i / Bar]);
            if (place == 0)
            {
                s.Bass(at, chord[0] - 12, 1.4, 0.4);
                if (part >= 2) foreach (int note in chord) s.Strings(at, Bar * Half + 0.9, note, part == 2 ? 0.16 : 0.1);
            }
            if (part == 1) s.Mallet(at, chord[place < 3 ? place : 5 - place] + 12, 0.11, -0.5); // up the chord and down again
            else if (place is 2 or 4) foreach (int note in chord) s.Mallet(at, note + 12, 0.08, -0.4);
            if (tune[i] == 0) continue;
            if (part == 2) s.Bell(at, tune[i], 0.3, 0.2, 2.4);
            else s.Mallet(at, tune[i], 0.42, 0.15);
            if (part == 1 && place == 0) s.Bell(at, tune[i] + 12, 0.08, 0.6, 2);
        }
        (int, int)[] replies = [(21, 84), (23, 79), (45, 83), (47, 79), (183, 79), (185, 84), (187, 88)]; // where the tune rests
        foreach ((int half, int note) in replies) s.Bell(half * Half, note, 0.1, 0.6, 2);
        s.Echo(Half * 3, 0.16);
    }
}
