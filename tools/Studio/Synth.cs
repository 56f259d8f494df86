namespace ContentBuilder;

/// <summary>
/// A stretch of sound that instruments are played into. An effect dies away at its end; in music, from 4 seconds on, what rings on there
/// goes on at its beginning, so that it repeats without a seam.
/// </summary>
public sealed class Synth(double seconds)
{
    const int Rate = 32000;

    readonly float[] left = new float[(int)(seconds * Rate)], right = new float[(int)(seconds * Rate)];
    readonly RandomSource random = new(1);

    /// <param name="wave">The height of the sound at a time after its start, from -1 to 1.</param>
    /// <param name="side">From -1 for the left to 1 for the right.</param>
    public void Play(double at, double length, double loudness, double side, Func<double, double> wave)
    {
        int first = (int)(at * Rate), count = (int)(length * Rate);
        if (left.Length < 4 * Rate) count = Math.Min(count, left.Length - first);
        float toLeft = (float)(loudness * Math.Sqrt((1 - side) / 2)), toRight = (float)(loudness * Math.Sqrt((1 + side) / 2));
        for (int i = 0; i < count; i++)
        {
            double edge = Math.Min(1, Math.Min(i / 60.0, (count - i) / 600.0)); // no clicks
            float value = (float)(wave(i / (double)Rate) * edge);
            int to = (first + i) % left.Length;
            left[to] += value * toLeft;
            right[to] += value * toRight;
        }
    }

    /// <summary>The frequency of a note by its number on a keyboard, 69 for the a of 440 Hz.</summary>
    public static double Hertz(int note) => 440 * Math.Pow(2, (note - 69) / 12.0);

    /// <summary>The notes of a chord without black keys, such as "C" or "Am", in the octave below the middle one.</summary>
    public static int[] Chord(string name)
    {
        const int lowest = 48;
        int[] scale = [0, 2, 4, 5, 7, 9, 11];
        int first = "CDEFGAB".IndexOf(name[0]);
        return [.. Enumerable.Range(0, 3).Select(i => first + 2 * i).Select(step => lowest + scale[step % 7] + step / 7 * 12)];
    }

    static double Sine(double hertz, double time) => Math.Sin(hertz * time * Math.Tau);

    public void Mallet(double at, int note, double loudness, double side = 0)
    {
        double f = Hertz(note);
        Play(at, 1.6, loudness, side,
            t => Sine(f, t) * Math.Exp(-t * 4.5) + 0.35 * Sine(f * 4, t) * Math.Exp(-t * 16) + 0.1 * Sine(f * 9.2, t) * Math.Exp(-t * 40));
    }

    public void Bell(double at, int note, double loudness, double side = 0, double length = 4)
    {
        double f = Hertz(note);
        Play(at, length, loudness, side,
            t => 0.6 * Sine(f, t) * Math.Exp(-t * 1.1) + 0.3 * Sine(f * 2.76, t) * Math.Exp(-t * 2) + 0.2 * Sine(f * 5.4, t)
            * Math.Exp(-t * 4));
    }

    /// <summary>Many strings together, each a little out of tune.</summary>
    public void Strings(double at, double length, int note, double loudness)
    {
        foreach (double detuned in (double[])[-0.0035, 0.0012, 0.0041])
        {
            double f = Hertz(note) * (1 + detuned), phase = random.Value;
            Play(at, length, loudness / 3, detuned * 200, t =>
            {
                double swell = Math.Min(1, Math.Min(t / 0.9, (length - t) / 1.2)), sum = 0;
                for (int n = 1; n <= 5; n++) sum += Math.Sin((f * n * t + phase * n) * Math.Tau) / (n * n * 0.8);
                return sum * swell;
            });
        }
    }

    public void Bass(double at, int note, double length, double loudness)
    {
        double f = Hertz(note);
        Play(at, length, loudness, 0, t => (Sine(f, t) + 0.3 * Sine(f * 2, t) + 0.1 * Sine(f * 3, t)) * Math.Exp(-t * 1.8));
    }

    public void Drum(double at, double loudness) =>
        Play(at, 0.5, loudness, 0, t => Math.Sin((60 * t - 9 * Math.Exp(-t * 28)) * Math.Tau) * Math.Exp(-t * 9));

    /// <summary>Noise whose high parts are taken away the more, the nearer <paramref name="dull"/> is to 1.</summary>
    public void Noise(double at, double length, double loudness, double side, double dull, Func<double, double> shape)
    {
        double last = 0;
        Play(at, length, loudness, side, t => (last = last * dull + (random.Value * 2 - 1) * (1 - dull)) * shape(t));
    }

    public void Shaker(double at, double loudness, double side) => Noise(at, 0.12, loudness, side, 0.1, static t => Math.Exp(-t * 45));

    /// <summary>Somebody calls or hums. The mouth goes from vowel to vowel; "m" closes it.</summary>
    /// <param name="notes">The voice glides from each to the next.</param>
    /// <param name="size">Of the throat, 1 for a grown person: small ones sound brighter.</param>
    /// <param name="rough">From 0, as one sings, to 1, a growl.</param>
    public void Call(double at, double length, string vowels, double[] notes, double loudness = 1, double size = 1, double rough = 0)
    {
        (double Low, double High, double Open)[] mouths = [.. vowels.Select(static vowel => vowel switch
        {
            'a' => (800.0, 1250.0, 1.0), 'e' => (480, 1900, 0.8), 'i' => (290, 2300, 0.6), 'o' => (450, 850, 0.8), 'u' => (320, 650, 0.5),
            _ => (250, 1000, 0.1),
        })];
        double swing = 0;
        Play(at, length, loudness, 0, t =>
        {
            double done = t / length, low = Between(mouths, done, static m => m.Low), high = Between(mouths, done, static m => m.High);
            double open = Between(mouths, done, static m => m.Open), note = Between(notes, done, static n => n), sum = 0;
            double hertz = 440 * Math.Pow(2, (note - 69) / 12);
            swing += hertz / Rate;
            for (int n = 1; n == 1 || n * hertz < 7000; n++)
            {
                double tone = n * hertz * size;
                double strong = 0.05 / n + Near(tone, low, 110) + open * (0.6 * Near(tone, high, 160) + 0.15 * Near(tone, 2900, 300));
                sum += Math.Sin(swing * n * Math.Tau) * strong;
            }
            double swell = Math.Min(1, Math.Min(t / 0.025, (1 - done) / 0.4));
            return sum * swell * (1 - rough * (0.5 + 0.5 * Math.Sin(t * 27 * Math.Tau)));
        });

        static double Near(double tone, double strong, double width) => 1 / (1 + Math.Pow((tone - strong) / width, 2));

        static double Between<T>(T[] all, double done, Func<T, double> part)
        {
            double place = done * (all.Length - 1);
            int i = Math.Min((int)place, Math.Max(0, all.Length - 2));
            return double.Lerp(part(all[i]), part(all[Math.Min(i + 1, all.Length - 1)]), place - i);
        }
    }

    /// <summary>Lets all that was played so far come back from a distance, from one side and the other in turns.</summary>
    public void Echo(double after, double loudness)
    {
        (float[] dryLeft, float[] dryRight) = ([.. left], [.. right]);
        int delay = (int)(after * Rate);
        for (int n = 1; n <= 6; n++)
        {
            float part = (float)Math.Pow(loudness, n);
            (dryLeft, dryRight) = (dryRight, dryLeft);
            for (int i = 0; i < left.Length; i++)
            {
                int to = (i + delay * n) % left.Length;
                left[to] += dryLeft[i] * part;
                right[to] += dryRight[i] * part;
            }
        }
    }

    /// <summary>The bytes of a WAV file. It has one channel if all comes from the middle.</summary>
    /// <param name="loudness">One of <see cref="Loudness"/>, or some decibels more or less.</param>
    public byte[] ToWave(double loudness)
    {
        int channels = left.AsSpan().SequenceEqual(right) ? 1 : 2;
        double highest = Math.Max(left.Max(Math.Abs), right.Max(Math.Abs)), now = Loudness.Of(left, right, Rate, left.Length >= 4 * Rate);
        double scale = highest > 0 ? short.MaxValue * Math.Min(Math.Pow(10, (loudness - now) / 20), 0.9 / highest) : 0;
        MemoryStream file = new();
        BinaryWriter w = new(file);
        WaveFile.WriteHead(w, channels, Rate, sizeof(short), (uint)(left.Length * channels * sizeof(short)));
        for (int i = 0; i < left.Length; i++)
        {
            w.Write((short)(left[i] * scale));
            if (channels == 2) w.Write((short)(right[i] * scale));
        }
        return file.ToArray();
    }
}
