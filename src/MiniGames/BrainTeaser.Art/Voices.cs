/*
 * Makes the sounds of touched things and writes them into riddle templates. The table all pairs
 * each voice with the words it answers to and the code that plays it; known turns that around,
 * from word to voice. Run renders the voices to files. Given parses a template, lets Give walk its
 * objects from the outside in and add TouchSound elements that point to those files, and returns
 * the new text. Give relies on Of, Known and Pictures to choose a voice.
 */
using System.Text;
using System.Xml;

namespace ryxTessolin.Art;

/// <summary>What things and figures answer when they are touched. Each riddle's template is given them when it is written.</summary>
sealed class Voices : Generator
{
    const string Folder = "casualgame/tessolin/things/voices/";

    /// <param name="Of">Whose it is: names of objects or pictures, up to a hyphen or a number, or a rule's component.</param>
    sealed record Voice(string Name, string Of, double Seconds, Action<Synth> Play);

    /// <summary>
    /// Seconds must cover the last call: the horse's sixth starts at 5 * 0.08 = 0.4, lasts 0.13 and
    /// ends at 0.53 of 0.55. Words are parted by a single space, also where strings are joined: a
    /// missing one fuses two words, and a doubled one makes the empty word known.
    /// </summary>
    static readonly Voice[] all =
    [
        new("cat", "cat", 0.5, static s => s.Call(0, 0.5, "miaao", [72, 76, 79, 77, 72], size: 0.7)),
        new("dog", "dog", 0.4, static s =>
        {
            s.Call(0, 0.15, "uao", [57, 65, 53], 0.8, 0.85, 0.3);
            s.Call(0.2, 0.18, "uao", [57, 67, 52], 1, 0.85, 0.3);
        }),
        new("mouse", "mouse rabbit", 0.3, static s =>
        {
            s.Call(0, 0.1, "i", [93, 100, 98], 0.8, 0.3);
            s.Call(0.14, 0.14, "i", [95, 103, 96], 1, 0.3);
        }),
        new("elephant", "elephant trunk", 0.6, static s => s.Call(0, 0.6, "oeea", [60, 72, 74, 69], 1, 0.8, 0.35)),
        new("bird", "bird chick magpie", 0.35, static s =>
        {
            for (int i = 0; i < 3; i++) s.Call(i * 0.11, 0.09, "i", [98 + i, 105 + i, 101 + i], 0.8, 0.25);
        }),
        new("hen", "hen", 0.5, static s =>
        {
            foreach (double at in (double[])[0, 0.12]) s.Call(at, 0.08, "oa", [62, 65], 0.7, 0.7, 0.2);
            s.Call(0.24, 0.24, "oaa", [64, 74, 69], 1, 0.7, 0.2);
        }),
        new("duck", "duck penguin flyer stander swimmer", 0.4, static s =>
        {
            foreach (double at in (double[])[0, 0.2]) s.Call(at, 0.16, "eaa", [60, 59, 55], 1, 0.75, 0.5);
        }),
        new("cow", "cow giraffe", 0.6, static s => s.Call(0, 0.6, "muuo", [48, 52, 52, 47], 1, 1.1, 0.1)),
        new("pig", "pig snout bank", 0.35, static s =>
        {
            foreach (double at in (double[])[0, 0.17]) s.Call(at, 0.14, "moe", [47, 52, 55], 1, 0.9, 0.9);
        }),
        new("horse", "horse", 0.55, static s =>
        {
            for (int i = 0; i < 6; i++) s.Call(i * 0.08, 0.13, "ie", [79 - i * 2, 76 - i * 2], 1 - i * 0.1, 0.9, 0.3);
        }),
        new("sheep", "sheep", 0.5, static s =>
        {
            for (int i = 0; i < 5; i++) s.Call(i * 0.09, 0.12, "e", [65 - i * 0.5, 64 - i * 0.5], 1 - i * 0.12, 0.85);
        }),
        new("frog", "frog", 0.35, static s =>
        {
            s.Call(0, 0.12, "oa", [48, 52], 0.8, 0.8, 0.8);
            s.Call(0.14, 0.2, "oae", [52, 60, 57], 1, 0.8, 0.8);
        }),
        new("bear", "bear lion roar", 0.6, static s => s.Call(0, 0.6, "uoou", [41, 46, 45, 38], 1, 1.2, 0.7)),
        new("monkey", "monkey", 0.45, static s =>
        {
            for (int i = 0; i < 4; i++) s.Call(i * 0.11, 0.1, i < 2 ? "u" : "ua", [64 + i * 3, 69 + i * 3], 0.7 + i * 0.1, 0.75, 0.1);
        }),
        new("bee", "bee beetle flea hive", 0.45, static s => s.Call(0, 0.45, "ieei", [57, 60, 59, 62], 1, 0.6, 0.2)),
        new("snake", "snake", 0.4, static s => s.Noise(0, 0.4, 1, 0, 0, static t => Math.Sin(t / 0.4 * Math.PI))),

        new("baby", "baby", 0.45, static s =>
        {
            s.Call(0, 0.16, "ae", [76, 79], 0.8, 0.6);
            s.Call(0.19, 0.24, "uea", [76, 83, 79], 1, 0.6);
        }),
        new("crying", "baby-sad", 0.6, static s => s.Call(0, 0.6, "uaea", [74, 81, 80, 74], 1, 0.6, 0.15)),
        new("asleep", "cat-asleep boy-asleep asleep snoring", 0.6, static s =>
            s.Noise(0, 0.6, 1, 0, 0.88, static t => Math.Sin(t / 0.6 * Math.PI) * (1 + 0.7 * Math.Sin(t * 30 * Math.Tau)))),
        new("child", "boy girl eyes", 0.3, static s => s.Call(0, 0.3, "mmum", [69, 69, 76, 74], 1, 0.75)),
        new("woman", "mother grandmother", 0.32, static s => s.Call(0, 0.32, "mmum", [60, 60, 67, 65], 1, 0.88)),
        new("man", "man strongman father king thief cook puzzled knight ill copy", 0.34,
            static s => s.Call(0, 0.34, "mmum", [48, 48, 55, 53])),
        new("grandfather", "grandfather", 0.45, static s => s.Call(0, 0.45, "mmuum", [45, 43, 48, 50, 45], 1, 1.1, 0.25)),

        new("wood", "door ladder stool column board basket oar branch peg plug stick plate cork bone burrow hole shelf short long slide "
            + "ramp foot zero triangle minus times divided pen egg boat cord kennel post stump nest table box bed cradle throne bridge "
            + "logs", 0.16, static s =>
        {
            s.Mallet(0, 60, 1);
            // This noise falls to about 0.011 by its end at 0.03, so it roughens just the start of
            // the knock.
            s.Noise(0, 0.03, 0.5, 0, 0.6, static t => Math.Exp(-t * 150));
        }),
        new("glass", "glasses lens window mug bottle jug vase pot part ice snowman snowball snowflake tea coffee milk shell",
            0.4, static s =>
        {
            s.Bell(0, 91, 0.7, length: 0.4);
            s.Bell(0, 96, 0.4, length: 0.3);
        }),
        new("metal", "bucket can key saw hammer spade pin thorn iron coin gold crown trophy clock oven razor fridge pipes "
            + "DivideLevelBehavior0",
            0.35, static s =>
        {
            s.Bell(0, 72, 0.6, length: 0.35);
            s.Bell(0, 79, 0.5, length: 0.25);
        }),
        new("light", "star sun moon lamp bulb candle torch match fire rainbow wand", 0.4, static s =>
        {
            s.Mallet(0, 84, 0.7);
            s.Mallet(0.06, 88, 0.7);
            s.Mallet(0.12, 91, 0.7);
        }),
        new("water", "sea lily fish shark snail slug coward octopus arm pool tap", 0.3, static s =>
        {
            for (int i = 0; i < 3; i++) s.Call(i * 0.09, 0.09, "u", [62 + i * 4, 79 + i * 3], 0.7 + i * 0.1, 0.7);
        }),
        new("pop", "balloon red blue bubble ball", 0.12, static s => s.Call(0, 0.11, "ou", [79, 60], 1, 0.7)),
        new("paper", "rubber question sign book books paper portrait frame card bush tree plant cactus flowers grass plane hay "
            + "MatchLevelBehavior0",
            0.25, static s =>
        {
            // t counts from the start of the noise, not of the sound, so one curve serves both.
            foreach (double at in (double[])[0, 0.09]) s.Noise(at, 0.14, 1, 0, 0.3, static t => Math.Sin(t / 0.14 * Math.PI));
        }),
        new("cloth", "cloth towel scarf blanket pillow hat cap shirt shoe boots skis wool feather umbrella butterfly shadow",
            0.25, static s => s.Noise(0, 0.25, 1, 0, 0.85, static t => Math.Sin(t / 0.25 * Math.PI))),
        new("bite", "carrot carrots apple banana bananas croissant sausage doughnut biscuit pancakes cheese meat cake cabbage",
            0.25, static s =>
        {
            foreach (double at in (double[])[0, 0.11])
            {
                s.Noise(at, 0.1, 1, 0, 0.55, static t => Math.Exp(-t * 45) * (0.5 + 0.5 * Math.Sin(t * 90 * Math.Tau)));
                s.Mallet(at, 55, 0.12);
            }
        }),
        new("wind", "cloud wind fan dryer",
            0.5, static s => s.Noise(0, 0.5, 1, 0, 0.92, static t => Math.Pow(Math.Sin(t / 0.5 * Math.PI), 2))),
        new("horn", "car lorry mower", 0.35, static s =>
        {
            // The second blast starts at 0.15 and lasts 0.12 + 0.075 = 0.195, so it ends at 0.345,
            // just inside the 0.35.
            foreach (double at in (double[])[0, 0.15])
                foreach (int note in (int[])[60, 64]) s.Call(at, 0.12 + at / 2, "a", [note], 0.6);
        }),
        new("ring", "telephone receiver bell", 0.4, static s =>
        {
            for (int i = 0; i < 6; i++) s.Mallet(i * 0.05, 84 + i % 2 * 4, 0.6);
        }),
        new("tune", "radio", 0.6, static s =>
        {
            int[] notes = [72, 76, 79, 76, 84];
            for (int i = 0; i < notes.Length; i++) s.Mallet(i * 0.09, notes[i], 0.6);
        }),
        new("rattle", "rattle", 0.4, static s =>
        {
            for (int i = 0; i < 3; i++) s.Shaker(i * 0.12, 1 - i * 0.2, 0);
        }),
    ];

    /// <summary>
    /// Must stay below all, since static fields are set in the order they are written. A word
    /// listed for two voices makes ToDictionary throw, and then the class can't be used.
    /// </summary>
    static readonly Dictionary<string, string> known =
        all.SelectMany(static voice => voice.Of.Split(' ').Select(of => (of, voice.Name))).ToDictionary();

    /// <summary>
    /// Voices are rendered on several threads at once, so a Play may change nothing but the Synth
    /// it is given.
    /// </summary>
    public override void Run(GeneratorOutput output) =>
        Parallel.ForEach(all, voice => output.Sound($"{Folder}{voice.Name}.wav", voice.Seconds, voice.Play));

    /// <summary>For a thing that doesn't answer as it looks.</summary>
    public static string Of(string voice) => $"""<TouchSound Voice="{Folder}{voice}.wav"/>""";

    /// <summary>The template, in which whatever can be touched is heard, most of it by a voice of its own.</summary>
    public static string Given(string template)
    {
        Element root;
        try
        {
            root = Element.Read(new MemoryStream(Encoding.UTF8.GetBytes(template)));
        }
        catch (XmlException)
        {
            return template; // whoever reads the file tells what is wrong, and where
        }
        // Added without a look at what is there, so a template that went through twice would have
        // two.
        root.Add(new Element("Bystanders"));
        Give(root, "", heard: false);
        MemoryStream given = new();
        root.Write(given);
        return Encoding.UTF8.GetString(given.ToArray());
    }

    /// <param name="heard">Whether it belongs to something that is heard.</param>
    static void Give(Element thing, string holder, bool heard)
    {
        string name = thing["name"] ?? "";
        Element? sound = Part(thing, "TouchSound");
        bool button = Part(thing, "Button") != null; // these click
        // Touched means that it has a TouchSound already or a collider of its own that isn't a
        // trigger; colliders of inner objects don't count.
        bool touched = sound != null || thing.Any(static part => IsCollider(part) && part["trigger"] != "true");
        // What can't be touched still counts if its own name or sprite has a voice, unless
        // something around it is heard already. A mug merely drawn inside a heard table gets no
        // sound of its own; with a collider it does.
        bool stands = !heard && Pictures(thing).Any() && (Known(name) ?? Known(Picture(Part(thing, "SpriteRenderer")))) != null;
        // The first known word wins: an exact hyphenated picture, the name, the parts' element
        // names, the other pictures, then the holder. So "boy" with the picture "boy-asleep" gives
        // "asleep", while "girl" with "girl-asleep", which isn't listed, gives "child".
        string? voice = !button && (touched || stands) ? Of(thing, name, holder) : null;
        // Buttons get a sound without a voice, and so do touched things with a sprite that no word
        // fits. && binds before ||, so the sprite matters in the last case alone.
        if (sound is null && (button || voice != null || touched && Part(thing, "SpriteRenderer") != null))
            thing.Add(sound = new("TouchSound"));
        // A voice already written in the template stays.
        if (voice != null && sound?["Voice"] is null) sound?.Set("Voice", $"{Folder}{voice}.wav");
        // Give adds only to the object it is called for, so the list walked here doesn't change. A
        // named thing with a sound makes all inside it count as heard; an unnamed one passes on
        // what it was told.
        foreach (Element inner in thing)
            if (inner.Name == "object") Give(inner, name, heard || sound != null && name.Length > 0); // the riddle has none
    }

    /// <summary>
    /// The ending takes in box, circle and other 2D colliders alike. Pictures asks only this, so
    /// even a trigger makes an inner object keep its pictures to itself.
    /// </summary>
    static bool IsCollider(Element part) => part.Name.EndsWith("Collider2D", StringComparison.Ordinal);

    static Element? Part(Element thing, string component) => thing.FirstOrDefault(part => part.Name == component);

    /// <summary>By how it feels, its own name, its rules, what is seen of it, or what it belongs to.</summary>
    static string? Of(Element thing, string name, string holder) =>
        Pictures(thing).Where(static picture => picture.Contains('-') && known.ContainsKey(picture)).Append(name)
            .Concat(thing.Select(static part => part.Name)).Concat(Pictures(thing)).Append(holder)
            .Select(Known).FirstOrDefault(static voice => voice != null);

    /// <summary>
    /// The whole word goes first, so that "baby-sad" finds "crying"; then the part before the
    /// hyphen without digits at its end: "mug2-left" becomes "mug" and gives "glass". Null if
    /// neither is listed.
    /// </summary>
    static string? Known(string word) => known.GetValueOrDefault(word) ?? known.GetValueOrDefault(word.Split('-')[0].TrimEnd(digits));

    static readonly char[] digits = [.. "0123456789"];

    /// <summary>Those of it, and of what moves with it and can't be touched itself.</summary>
    static IEnumerable<string> Pictures(Element thing) => thing.SelectMany(static part =>
        part.Name == "object" ? part.Any(IsCollider) ? [] : Pictures(part)
            : Picture(part) is { Length: > 0 } picture ? [picture] : []);

    /// <summary>
    /// Folder and extension are dropped, as the table lists bare names. No element or no sprite
    /// gives "", which Pictures leaves out.
    /// </summary>
    static string Picture(Element? shown) => Path.GetFileNameWithoutExtension(shown?["sprite"] ?? "");
}
