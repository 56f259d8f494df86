/*
 * Synthesises short battle sounds from code and has each written as a .wav. Run hands the output a
 * name, a length and a recipe that lays its layers on a synth by start time; a landing is placed
 * where the sweep before it fades out. The times within a recipe therefore depend on each other:
 * move a landing, and its approach has to move too. Swish is the layer that several recipes share
 * for fast motion.
 */
namespace Ostra.Battle.Art;

/// <summary>A sound for each effect of a skill, beside it and called like it.</summary>
sealed class SkillSounds : Generator
{
    const string Folder = "art/effects/skill/";

    public override void Run(GeneratorOutput output)
    {
        output.Sound(Folder + "slash.wav", 0.45, static s =>
        {
            Swish(s, 0, 0.16, 0.9);
            Swish(s, 0.09, 0.16, 0.6);
            s.Bell(0.03, 96, 0.1, length: 0.4);
        });
        output.Sound(Folder + "arrow.wav", 0.55, static s =>
        {
            // The pitch is the slope of the phase, 220 - 1000t, so the twang falls from 220 Hz to
            // 100 Hz within its 0.12 s.
            s.Play(0, 0.12, 0.7, -0.2, static t => Math.Sin((220 - 500 * t) * t * Math.Tau) * Math.Exp(-t * 30));
            Swish(s, 0.01, 0.26, 0.5);
            s.Drum(0.25, 0.7);
            s.Noise(0.25, 0.08, 0.6, 0.2, 0.3, static t => Math.Exp(-t * 60));
        });
        output.Sound(Folder + "fireball.wav", 1.5, static s =>
        {
            // Swells to 0.72 at 0.36 s and then dies away; Max keeps the decay out of the rise.
            s.Noise(0, 0.5, 0.5, -0.2, 0.86, static t => t * 2 * Math.Exp(-Math.Max(0, t - 0.36) * 14));
            // Takes over at 0.36 with a half sine of 0.36 s, so it reaches zero at 0.72, exactly
            // when the drum strikes.
            s.Noise(0.36, 0.4, 0.6, 0, 0.7, static t => Math.Sin(Math.Min(1, t / 0.36) * Math.PI));
            s.Drum(0.72, 1);
            s.Noise(0.72, 0.75, 1, 0.15, 0.88, static t => Math.Exp(-t * 5.5) * (0.8 + 0.2 * Math.Sin(t * 90)));
        });
        output.Sound(Folder + "heal.wav", 1.4, static s =>
        {
            int[] notes = [72, 76, 79, 84, 88];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.085, notes[i], 0.55 - i * 0.06, i % 2 == 0 ? -0.3 : 0.3);
            s.Bell(0.36, 91, 0.16, length: 1);
        });
        output.Sound(Folder + "hit.wav", 0.32, static s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 0.12, 0.9, 0, 0.35, static t => Math.Exp(-t * 38));
            s.Mallet(0, 48, 0.4);
        });
        output.Sound(Folder + "ice.wav", 1.2, static s =>
        {
            RandomSource chance = new(6);
            // Both loops draw from the one seeded source in turn, so another count here also
            // changes the notes of the shatter below.
            for (int i = 0; i < 7; i++) s.Bell(i * 0.022, 88 + chance.Range(0, 5) * 3, 0.2, chance.Range(-0.6f, 0.6f), 0.5);
            s.Noise(0, 0.16, 0.5, 0, 0.1, static t => Math.Exp(-t * 26));
            for (int i = 0; i < 11; i++) s.Bell(0.62 + i * 0.016, 84 + chance.Range(0, 8) * 2, 0.24, chance.Range(-0.7f, 0.7f), 0.5);
            s.Noise(0.62, 0.3, 0.8, 0, 0.05, static t => Math.Exp(-t * 17));
        });
        output.Sound(Folder + "dust.wav", 0.7, static s =>
        {
            s.Drum(0, 1);
            s.Bass(0, 28, 0.5, 0.7);
            s.Noise(0, 0.6, 0.8, 0, 0.93, static t => Math.Exp(-t * 8));
            for (int i = 0; i < 4; i++) s.Noise(0.2 + i * 0.07, 0.04, 0.25, i * 0.4 - 0.6, 0.5, static t => Math.Exp(-t * 90));
        });
        output.Sound(Folder + "enter.wav", 1, static s =>
        {
            foreach (double at in (double[])[0, 0.14])
            {
                // Two arrivals 0.14 s apart. Each rush lasts 0.42 with its drum at 0.4, so the
                // second drum falls at 0.54, together with the bass notes.
                s.Noise(at, 0.42, 0.7, at > 0 ? 0.4 : -0.4, 0.72, static t => Math.Pow(Math.Sin(Math.Min(1, t / 0.42) * Math.PI), 2));
                s.Drum(at + 0.4, 1);
            }
            foreach (int note in (int[])[55, 62, 67]) s.Bass(0.54, note, 0.45, 0.3);
        });
        output.Sound(Folder + "leap.wav", 0.8, static s =>
        {
            s.Drum(0.08, 0.6);
            s.Noise(0.1, 0.6, 0.8, 0, 0.7, static t => Math.Pow(Math.Sin(Math.Min(1, t / 0.55) * Math.PI), 2));
            for (int i = 0; i < 5; i++) s.Bell(0.12 + i * 0.05, 76 + i * 3, 0.14, i * 0.3 - 0.6, 0.4);
        });
        output.Sound(Folder + "whirl.wav", 0.5, static s =>
        {
            for (int i = 0; i < 4; i++) Swish(s, i * 0.07, 0.14, 0.5 + i * 0.15);
        });
        output.Sound(Folder + "stab.wav", 0.22, static s =>
        {
            Swish(s, 0, 0.12, 1);
            s.Bell(0.05, 101, 0.12, length: 0.15);
        });
        output.Sound(Folder + "breath.wav", 1, static s =>
        {
            // Grows with the square of time until about 0.82 s, where (0.9 - t) * 12 drops below 1
            // and takes it down to zero at 0.9.
            s.Noise(0, 0.9, 0.8, 0, 0.9, static t => t * t * Math.Min(1, (0.9 - t) * 12));
            s.Play(0, 0.9, 0.4, 0, static t => Math.Sin((40 + 60 * t) * t * Math.Tau) * t);
        });
        output.Sound(Folder + "farewell.wav", 1.6, static s =>
        {
            int[] notes = [79, 76, 72, 67];
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.16, notes[i], 0.3, i * 0.3 - 0.45, 1);
            s.Noise(0, 0.9, 0.35, 0, 0.6, static t => Math.Sin(Math.Min(1, t / 0.9) * Math.PI));
        });
        output.Sound("battle/cheer.wav", 1.3, static s => // of those who have won
        {
            (double At, int Note, double Size)[] voices = [(0, 55, 1), (0.06, 60, 0.9), (0.1, 64, 0.8), (0.17, 67, 0.7), (0.2, 72, 0.6)];
            foreach ((double at, int note, double size) in voices)
            {
                // A voice goes up two notes on a short "u" and opens to "aaa" the moment that
                // ends. The last one starts at 0.2 and is over at 1.25, inside the 1.3 s.
                s.Call(at, 0.25, "u", [note, note + 2], 0.6, size, 0.1);
                s.Call(at + 0.25, 0.8, "aaa", [note + 5, note + 7, note + 4], 0.7, size, 0.15);
            }
        });
    }

    /// <summary>Something fast goes by.</summary>
    static void Swish(Synth s, double at, double length, double loudness) =>
        s.Noise(at, length, loudness, 0, 0.42, t => Math.Pow(Math.Sin(Math.Min(1, t / length) * Math.PI), 2));
}
