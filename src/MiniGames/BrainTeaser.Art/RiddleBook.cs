/*
 * Finds the riddles among the public static fields of this assembly, checks them and writes what
 * the game loads. Run reports wrong levels and repeated keys but goes on, writes prefabs and
 * pictures in parallel, and then fills both tables one riddle at a time in level order. As
 * reflection fills the array, a new riddle needs no entry here.
 */
using System.Reflection;

namespace ryxTessolin.Art;

/// <summary>Writes the riddles: their templates, and the tables by which the game finds them and their texts.</summary>
sealed class RiddleBook : Generator
{
    const string Folder = "casualgame/tessolin/", Tables = Folder + "runresource/release/db/";

    /// <summary>Every static field that holds one.</summary>
    static readonly Riddle[] riddles = [.. typeof(RiddleBook).Assembly.GetTypes()
        .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly))
        .Where(static field => field.FieldType == typeof(Riddle))
        .Select(static field => (Riddle)field.GetValue(null)!)
        .OrderBy(static riddle => riddle.Level)];

    public override void Run(GeneratorOutput output)
    {
        for (int i = 0; i < riddles.Length; i++)
        {
            Riddle riddle = riddles[i];
            // Levels are sorted and must run 1, 2, 3 and on, so the one before the first counts as
            // 0. With 1, 2, 5 just the gap's first number, 3, is reported.
            int before = i > 0 ? riddles[i - 1].Level : 0;
            if (riddle.Level == before) output.Problems.Add(riddle.Place, $"level {before} is {riddles[i - 1].Key} already");
            else if (riddle.Level != before + 1) output.Problems.Add(riddle.Place, $"there is no riddle for level {before + 1}");
            if (Array.Find(riddles[..i], other => other.Key == riddle.Key) is { } same)
                output.Problems.Add(riddle.Place, $"level {same.Level} is called {same.Key}, too");
        }
        // Paint actions run side by side, so they must not change anything shared. The paths stay
        // apart as long as levels and keys differ.
        Parallel.ForEach(riddles, riddle =>
        {
            output.Text($"{Folder}res/level/level{riddle.Level}.prefab.xml", Voices.Given(riddle.Template));
            riddle.Paint?.Invoke(new(output, $"{Folder}riddles/{riddle.Key}/"));
        });

        List<string> levels = ["id,level,tips,end_effect,end_tips,title,night"];
        List<string> texts = ["id,key,zh_cn,en_us,zh_tw,hi_in,es_es,ja_jp,fr_fr,pt_pt"];
        foreach (Riddle riddle in riddles)
        {
            // Write runs from left to right, so the rows of a riddle come as tips, end, title. At
            // level 28, PS_Emotion01 turns into PS_Emotion07, because 28 % 6 is 4.
            levels.Add($"{riddle.Level},{riddle.Level},{Write("tips", riddle.Hint)},{EffectOf(riddle)},{Write("end", riddle.End)},"
                + $"{Write("title", riddle.Title)},{(riddle.Template.Contains(Stage.Backdrop("night")) ? 1 : 0)}");

            string Write(string part, Words words)
            {
                if (words.Known is { } known) return known;
                string key = $"{riddle.Key}.{part}";
                // The header is in the list already, so the first text gets id 1. The empty
                // strings hold the places of languages that have no text.
                string[] columns = [$"{texts.Count}", key, words.Chinese, words.English, "", "", words.Spanish, "", "", words.Portuguese];
                texts.Add(string.Join(',', columns.Select(Quoted)));
                return key;
            }
        }
        output.Text(Tables + "level.csv", string.Join("\r\n", levels) + "\r\n");
        output.Text(Tables + "i18n.csv", string.Join("\r\n", texts) + "\r\n");
    }

    /// <summary>The stars of riddles that ask for nothing better take turns with others.</summary>
    static string EffectOf(Riddle riddle) =>
        riddle.EndEffect == "PS_Emotion01" ? $"PS_Emotion0{((int[])[1, 6, 9, 5, 7, 8])[riddle.Level % 6]}" : riddle.EndEffect;

    static string Quoted(string text) => text.Contains(',') ? $"\"{text.Replace("\"", "\"\"")}\"" : text;
}
