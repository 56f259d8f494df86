/*
 * Synthesises the game's sounds and its music and writes them as wave files. Run gives its local
 * Save a name, a length in seconds and a callback, which lays notes, drums and noise on a Synth at
 * times counted from the start of the sound; Pow, Voice and Music do this for the blows, the
 * voices and the tune. The names plate, spikes, hammer and ball are the ones the traps' sound
 * sources ask for. Hammer and ball are also timed to the clips of those traps.
 */
namespace DovrikEnter.Art;

/// <summary>Gloves, voices and what breaks: nothing here hurts.</summary>
sealed class PunchSounds : Generator
{
    public override void Run(GeneratorOutput output)
    {
        // The callback holds the variable i itself, not its value, so the pitch is worked out when
        // the callback runs: 150, 180 and 210 if that is before i moves on.
        for (int i = 0; i < 3; i++) Save($"pow{i}", 0.35, s => Pow(s, 150 + i * 30));
        foreach ((string who, double pitch) in ((string, double)[])[("hero", 330), ("rival", 240), ("boss", 130)])
            for (int i = 0; i < 5; i++) Save(who + i, 0.45, s => Voice(s, pitch * (1 + i * 0.09), i));
        // Half a sine wave, squared, swells and dies within 0.22 seconds. The Min holds it at the
        // end of the wave, where it is silent; past that the square would rise again.
        Save("swish", 0.22, static s =>
            s.Noise(0, 0.22, 1, 0, 0.55, static t => Math.Pow(Math.Sin(Math.Min(t / 0.22, 1) * Math.PI), 2)), Loudness.Murmur);
        Save("poof", 0.4, static s =>
        {
            s.Noise(0, 0.4, 1, 0, 0.85, static t => Math.Exp(-t * 12));
            // With a phase of a*t + b*t*t turns, the pitch at time t is a + 2*b*t. Here it falls
            // from 500 Hz to 80 Hz at 0.3 seconds; pop, spikes and cannon glide by the same rule.
            s.Play(0, 0.3, 0.4, 0, static t => Math.Sin((500 * t - 700 * t * t) * Math.Tau) * Math.Exp(-t * 14));
        });
        Save("boom", 0.6, static s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 0.5, 0.9, 0, 0.9, static t => Math.Exp(-t * 9));
        });
        Save("skill", 0.9, static s =>
        {
            int[] notes = [60, 64, 67, 72, 76];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.05, notes[i], 0.6);
            s.Noise(0.1, 0.6, 0.8, 0, 0.6, static t => Math.Sin(Math.Min(t / 0.6, 1) * Math.PI));
            // The drum falls together with the last of the five notes, at 4 * 0.05 = 0.2.
            s.Drum(0.2, 0.9);
        });
        Save("bell", 1.6, static s =>
        {
            for (int i = 0; i < 3; i++) s.Bell(i * 0.2, 79, 0.8, 0, 1);
        });

        // traps
        Save("plate", 0.3, static s =>
        {
            s.Mallet(0, 60, 0.8);
            s.Mallet(0.06, 72, 0.7);
        });
        Save("spikes", 0.4, static s =>
        {
            s.Noise(0, 0.12, 0.5, 0, 0.1, static t => Math.Exp(-t * 30));
            for (int i = 0; i < 4; i++)
            {
                double pitch = 2100 + i * 640;
                s.Play(i * 0.012, 0.35, 0.25, 0, t => Math.Sin((pitch * t + 900 * t * t) * Math.Tau) * Math.Exp(-t * 13));
            }
        });
        Save("hammer", 0.9, static s => // down it comes
        {
            // The whoosh grows with the square of time, counted from its own start at 0.1, and is
            // near its height when the drum strikes at 0.34, the moment the hammer's clip reaches
            // 88 degrees.
            s.Noise(0.1, 0.26, 0.5, 0, 0.75, static t => Math.Pow(t / 0.26, 2));
            s.Drum(0.34, 1);
            s.Drum(0.35, 0.8);
            s.Noise(0.34, 0.4, 0.8, 0, 0.92, static t => Math.Exp(-t * 11));
        });
        Save("ball", 1.1, static s =>
        {
            // Loudest at 0.5 seconds, when the swinging ball passes its lowest point.
            s.Noise(0, 1, 1, 0, 0.88, static t => Math.Pow(Math.Sin(Math.Min(t, 1) * Math.PI), 3));
            for (int i = 0; i < 5; i++) s.Mallet(i * 0.2, 88 + i % 2 * 3, 0.12);
        });

        // shots, and a box that is struck
        Save("pop", 0.2, static s =>
        {
            s.Noise(0, 0.05, 0.5, 0, 0.4, static t => Math.Exp(-t * 60));
            s.Play(0, 0.18, 1, 0, static t => Math.Sin((260 * t + 1500 * t * t) * Math.Tau) * Math.Exp(-t * 26));
        });
        Save("twang", 0.4, static s =>
        {
            // The inner sine bends the pitch around 196 Hz by up to 0.8 * 130 = 104 Hz either way;
            // a steady octave at 392 Hz sounds at half strength.
            s.Play(0, 0.4, 1, 0, static t =>
                (Math.Sin((196 * t + 0.8 * Math.Sin(t * 130)) * Math.Tau) + 0.5 * Math.Sin(392 * t * Math.Tau)) * Math.Exp(-t * 14));
            s.Noise(0, 0.2, 0.3, 0, 0.5, static t => Math.Exp(-t * 20));
        });
        Save("cannon", 0.5, static s =>
        {
            s.Drum(0, 1);
            s.Play(0, 0.3, 0.8, 0, static t => Math.Sin((150 * t - 160 * t * t) * Math.Tau) * Math.Exp(-t * 12));
            s.Noise(0, 0.3, 0.7, 0, 0.85, static t => Math.Exp(-t * 16));
        });
        Save("knock", 0.3, static s =>
        {
            s.Mallet(0, 45, 1);
            s.Mallet(0.01, 52, 0.8);
            s.Noise(0, 0.08, 0.6, 0, 0.7, static t => Math.Exp(-t * 45));
        });

        // Twelve bars of four beats make 48 * 0.42 = 20.16 seconds. Another number of bars in
        // Music needs another length here.
        Save("music", 12 * 4 * Beat, Music, Loudness.Music);

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"casualgame/dovrik/sound/{name}.wav", seconds, play, loudness);
    }

    const double Beat = 0.42; // seconds

    /// <summary>Twelve bars of boogie, whose bass walks up and down.</summary>
    static void Music(Synth s)
    {
        int[] roots = [48, 48, 48, 48, 53, 53, 48, 48, 55, 53, 48, 55], up = [0, 4, 7, 9], down = [10, 9, 7, 4];
        // Eight entries to a bar, two to a beat, as note numbers with 0 for a rest. The 96 entries
        // match the 12 roots; a longer tune would index past the end of roots.
        int[] tune = [72, 0, 75, 76, 79, 0, 76, 0, 81, 0, 79, 0, 76, 0, 0, 0, 72, 0, 75, 76, 79, 0, 82, 0, 81, 79, 0, 76, 72, 0, 0, 0,
            77, 0, 80, 81, 84, 0, 81, 0, 84, 0, 81, 0, 77, 0, 75, 0, 72, 0, 75, 76, 79, 0, 76, 0, 81, 0, 79, 76, 72, 0, 0, 0,
            79, 0, 0, 79, 83, 0, 86, 0, 77, 0, 0, 77, 81, 0, 84, 0, 84, 0, 79, 0, 76, 0, 75, 76, 79, 0, 79, 83, 86, 0, 0, 0];
        for (int i = 0; i < tune.Length; i++)
        {
            int root = roots[i / 8], beat = i / 2 % 4;
            // The second half of a beat comes at 0.64 and not at 0.5. For i = 11 that is bar 1,
            // beat 1, at (5 + 0.64) * 0.42 = 2.37 seconds.
            double at = (i / 2 + (i % 2 == 0 ? 0 : 0.64)) * Beat; // it swings
            if (tune[i] > 0) s.Mallet(at, tune[i], 0.4);
            s.Shaker(at, i % 2 == 0 ? 0.1 : 0.16, 0);
            // Bass, drum and chord fall on the beat, so the off-beat entries stop here.
            if (i % 2 == 1) continue;
            // Even bars walk up and odd bars down, an octave below the root: bar 1 starts at 48 -
            // 12 + 10 = 46.
            s.Bass(at, root - 12 + (i / 8 % 2 == 0 ? up : down)[beat], 0.4, 0.6);
            if (beat % 2 == 0) s.Drum(at, 0.4);
            else
            {
                s.Noise(at, 0.14, 0.35, 0, 0.3, static t => Math.Exp(-t * 32)); // a snare, and a short chord
                foreach (int note in (int[])[4, 10]) s.Mallet(at, root + 12 + note, 0.12);
            }
        }
    }

    /// <summary>A glove that meets a jaw: a slap, a thud, and a spring that wobbles.</summary>
    static void Pow(Synth s, double pitch)
    {
        s.Noise(0, 0.06, 1, 0, 0.3, static t => Math.Exp(-t * 70));
        s.Drum(0, 0.9);
        // The spring starts 0.03 after the slap. Its pitch swings by 3 * 90 = 270 Hz around the
        // given one, about 14 times a second, while it dies away.
        s.Play(0.03, 0.3, 0.4, 0, t => Math.Sin((pitch * t + 3 * Math.Sin(t * 90)) * Math.Tau) * Math.Exp(-t * 13));
    }

    /// <summary>"Oof", "ow" and "waah", by a throat that opens and closes.</summary>
    static void Voice(Synth s, double pitch, int which)
    {
        double length = which < 3 ? 0.24 : 0.44, fall = which < 3 ? 0.35 : 0.6, tone = 500 + which * 160;
        s.Play(0, length, 1, 0, t =>
        {
            // The pitch falls in a straight line to 1 - fall of its start: 330 Hz ends near 215
            // with a fall of 0.35. The phase is the integral of that line, hence the half.
            double at = t / length, phase = pitch * (t - fall * t * t / length / 2) * Math.Tau, sum = 0;
            double open = tone * (1 + 0.9 * Math.Sin(at * Math.PI));
            for (int n = 1; n <= 12; n++)
            {
                // Overtones near the opening, which rises to 1.9 times tone and returns, are the
                // loudest; 0.12 keeps the others faintly heard. The distance is measured from the
                // starting pitch, not the falling one.
                double off = (pitch * n - open) / 380;
                sum += Math.Sin(phase * n) * (0.12 + Math.Exp(-off * off)) / Math.Sqrt(n);
            }
            // The Min matters: past the end the sine would turn negative, and a negative number to
            // the power 0.6 is NaN.
            return sum * 0.4 * Math.Pow(Math.Sin(Math.Min(at, 1) * Math.PI), 0.6);
        });
    }
}
