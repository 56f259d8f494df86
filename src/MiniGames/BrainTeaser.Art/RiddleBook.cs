namespace ryxTessolin.Art;

/// <summary>Writes the riddles: their templates, and the tables by which the game finds them and their texts.</summary>
sealed class RiddleBook : Generator
{
    const int Levels = 90;
    const string Folder = "casualgame/tessolin/", Tables = Folder + "runresource/release/db/";

    /// <summary>In their order. As long as there are fewer than levels, they come again.</summary>
    static readonly Riddle[] riddles =
        [BiggestAnimal.Riddle, SwimmingDucks.Riddle, PaperPlane.Riddle, HiddenRabbit.Riddle, ThreeWishes.Riddle];

    public override void Run(GeneratorOutput output)
    {
        List<string> levels = ["id,level,tips,end_effect,end_tips,title"];
        List<string> texts = ["id,key,zh_cn,en_us,zh_tw,hi_in,es_es,ja_jp,fr_fr,pt_pt"];
        for (int i = 0; i < riddles.Length; i++)
        {
            Riddle riddle = riddles[i];
            output.Text($"{Folder}res/level/level{i + 1}.prefab.xml", riddle.Template);
            riddle.Paint(new(output, $"{Folder}riddles/{riddle.Key}/"));
            Write("title", riddle.Title);
            Write("tips", riddle.Hint);
            Write("end", riddle.End);

            void Write(string part, Words words) => texts.Add(string.Join(',', ((string[])
                [$"{texts.Count}", $"{riddle.Key}.{part}", words.Chinese, words.English, "", "", words.Spanish, "", "", words.Portuguese])
                .Select(Quoted)));
        }
        for (int level = 1; level <= Levels; level++)
        {
            int which = (level - 1) % riddles.Length;
            string key = riddles[which].Key;
            levels.Add($"{level},{which + 1},{key}.tips,{riddles[which].EndEffect},{key}.end,{key}.title");
        }
        output.Text(Tables + "level.csv", string.Join("\r\n", levels) + "\r\n");
        output.Text(Tables + "i18n.csv", string.Join("\r\n", texts) + "\r\n");
    }

    static string Quoted(string text) => text.Contains(',') ? $"\"{text.Replace("\"", "\"\"")}\"" : text;
}
