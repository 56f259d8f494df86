/*
 * Synthesizes short cries for touched figures and finds the one that fits a picture. The table
 * maps a voice's name to what it plays: mostly Cry, a gliding tone, often repeated by Each. Run
 * writes a sound file for each entry, and Of turns a picture's path into the tag that names such a
 * file, so both rest on the same keys and Folder.
 */
namespace ryxTessolin.Art;

/// <summary>What those who live in the riddles say when they are touched. Toys speak so, not beasts.</summary>
sealed class Voices : Generator
{
    const string Folder = "casualgame/tessolin/things/voices/";

    /// <summary>
    /// The first number is the loudness of the tone itself, the next ones that of its overtones at
    /// two, three and more times the pitch.
    /// </summary>
    static readonly double[] soft = [1, 0.3, 0.12], clear = [1, 0.55, 0.4, 0.2, 0.12], brass = [0.7, 0.8, 0.7, 0.5, 0.4, 0.25, 0.15];

    /// <summary>
    /// Keys become file names and are what Of looks up. The longest entries last 0.6, within the
    /// 0.62 that Run gives each.
    /// </summary>
    static readonly Dictionary<string, Action<Synth>> all = new()
    {
        ["cat"] = static s => Cry(s, 0, 0.45, clear, 0, 71, 79, 78, 72),
        ["dog"] = static s => Each(s, 2, 0.17, static (s, at) => Cry(s, at, 0.12, brass, 0.3, 58, 50)),
        ["elephant"] = static s => Cry(s, 0, 0.55, brass, 0.15, 62, 74, 76, 72),
        ["lion"] = static s => Cry(s, 0, 0.6, brass, 0.8, 43, 46, 38),
        ["bear"] = static s => Cry(s, 0, 0.45, brass, 0.6, 40, 43, 38),
        ["monkey"] = static s => Each(s, 3, 0.13, static (s, at) => Cry(s, at, 0.1, soft, 0, 67, 74)),
        ["pig"] = static s => Each(s, 2, 0.16, static (s, at) => Cry(s, at, 0.12, brass, 0.9, 48, 53)),
        ["cow"] = static s => Cry(s, 0, 0.6, clear, 0.1, 45, 50, 50, 46),
        ["mouse"] = static s => Each(s, 2, 0.12, static (s, at) => Cry(s, at, 0.07, soft, 0, 98, 103)),
        ["rabbit"] = static s => Each(s, 2, 0.13, static (s, at) => Cry(s, at, 0.08, soft, 0, 86, 91)),
        ["frog"] = static s => Each(s, 2, 0.18, static (s, at) => Cry(s, at, 0.14, clear, 1, 52, 57)),
        ["penguin"] = static s => Cry(s, 0, 0.35, brass, 0.5, 60, 64, 57),
        ["hen"] = static s =>
        {
            Each(s, 2, 0.12, static (s, at) => Cry(s, at, 0.07, clear, 0.2, 72, 67));
            Cry(s, 0.26, 0.18, clear, 0.2, 74, 79);
        },
        ["bird"] = static s => Each(s, 3, 0.1, static (s, at) => Cry(s, at, 0.07, soft, 0, 91, 98)),
        ["chick"] = static s => Each(s, 2, 0.14, static (s, at) => Cry(s, at, 0.07, soft, 0, 100, 95)),
        ["fish"] = static s => Each(s, 3, 0.09, static (s, at) => Cry(s, at, 0.06, soft, 0, 67, 79)),
        ["baby"] = static s => Each(s, 3, 0.13, static (s, at) => Cry(s, at, 0.09, clear, 0, 79, 76)),
        ["baby-sad"] = static s => Cry(s, 0, 0.55, clear, 0.15, 74, 81, 80, 74),
        ["woman"] = static s => Cry(s, 0, 0.24, soft, 0, 64, 69),
        ["man"] = static s => Cry(s, 0, 0.24, soft, 0, 50, 55),
        ["child"] = static s => Cry(s, 0, 0.2, soft, 0, 69, 74),
        ["ring"] = static s => Each(s, 9, 0.06, static (s, at) => s.Bell(at, at % 0.12 < 0.05 ? 88 : 91, 0.5, 0, 0.12)),
        ["tune"] = static s =>
        {
            int[] notes = [72, 76, 79, 76, 84];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.1, notes[i], 0.6);
        },
        ["asleep"] = static s => s.Noise(0, 0.6, 0.6, 0, 0.97, static t => Math.Sin(t / 0.6 * Math.PI) * (1 + 0.7 * Math.Sin(t * 190))),
    };

    public override void Run(GeneratorOutput output)
    {
        foreach ((string name, Action<Synth> speak) in all) output.Sound($"{Folder}{name}.wav", 0.62, speak, 0.4);
    }

    /// <summary>Lets a thing be heard, with a voice of its own if its picture is called like one.</summary>
    public static string Of(string picture)
    {
        string whole = Path.GetFileNameWithoutExtension(picture), who = whole.Split('-')[0];
        // Sleep goes first, then a voice of the picture's own, then the kind of person. So
        // "boy-asleep" gives "asleep", "baby-sad" its own cry and "boy-sad" "child", while
        // "pillow" finds nothing and gets a tag without a voice.
        string voice = whole.EndsWith("-asleep") ? "asleep" : all.ContainsKey(whole) ? whole : who switch
        {
            "boy" or "girl" => "child",
            "mother" or "grandmother" => "woman",
            "father" or "grandfather" or "king" or "thief" or "cook" or "strongman" => "man",
            _ => who,
        };
        return all.ContainsKey(voice) ? $"""<TouchSound Voice="{Folder}{voice}.wav"/>""" : "<TouchSound/>";
    }

    static void Each(Synth s, int times, double apart, Action<Synth, double> cry)
    {
        for (int i = 0; i < times; i++) cry(s, i * apart);
    }

    /// <summary>A tone that glides through some notes.</summary>
    /// <param name="color">How loud its overtones are.</param>
    /// <param name="rough">From 0 to 1: how much it rattles.</param>
    static void Cry(Synth s, double at, double length, double[] color, double rough, params double[] notes)
    {
        // The phase, counted in turns, is summed from call to call: with a gliding pitch, t times
        // the present frequency would give wrong tones. So t must rise steadily from 0.
        double turned = 0, before = 0;
        s.Play(at, length, 1, 0, t =>
        {
            double place = t / length * (notes.Length - 1);
            // The cat's four notes make three glides of 0.15: at 0.225 place is 1.5, and the note
            // halfway from 79 to 78 is 78.5. Min keeps the end of the last glide inside the array;
            // two notes are the least it can take.
            int step = Math.Min((int)place, notes.Length - 2);
            double note = double.Lerp(notes[step], notes[step + 1], place - step), sum = 0;
            // Note 69 is 440 turns a second, and 12 notes more double that.
            turned += (t - before) * 440 * Math.Pow(2, (note - 69) / 12);
            before = t;
            for (int i = 0; i < color.Length; i++) sum += color[i] * Math.Sin(turned * (i + 1) * Math.Tau);
            // The root of a half sine fades the cry in and out; Min keeps the sine from going
            // negative past the end, where the root would be NaN. Roughness dips the loudness 34
            // times a second, down to 1 - rough.
            return sum * Math.Sqrt(Math.Sin(Math.PI * Math.Min(t / length, 1))) * (1 - rough * (0.5 + 0.5 * Math.Sin(t * 34 * Math.Tau)));
        });
    }
}
