namespace ryxTessolin.Art;

/// <summary>February has 28 days. So have all the others: they only have some more.</summary>
static class Months
{
    static readonly int[] last = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];

    public static readonly Riddle Riddle = new(28, "months",
        new("一年有几个月有28天？", "How many months have 28 days?", "¿Cuántos meses tienen 28 días?", "Quantos meses têm 28 dias?"),
        new("一月有没有28号？", "Is there a 28th of January?", "¿Existe el 28 de enero?", "Existe o dia 28 de janeiro?"),
        new("每个月都有28天！", "Every month has 28 days!", "¡Todos los meses tienen 28 días!", "Todos os meses têm 28 dias!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(2, "1", "4", "12")}
          {Stage.Backdrop("room", "#d8f0e8")}
          {Leaves("Before", false)}
          {Leaves("Done", true)}
        </object>
        """,
        static painter => painter.Save("leaf", 200, 180, static c => Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Cream, "M10 20 H190 V170 H10 Z", 6);
            Solid(c, Palette.Red, "M10 14 H190 V62 H10 Z", 5);
            Stroke(c, Palette.Steel, 7, "M56 8 V30 M144 8 V30");
        })));

    static string Leaves(string name, bool solved) => $"""
        <object name="{name}" active="{(solved ? "false" : "true")}">{string.Concat(Enumerable.Range(0, 12).Select(i => Leaf(i, solved)))}</object>
        """;

    static string Leaf(int month, bool solved)
    {
        string day = solved ? "28" : $"{last[month]}", color = day == "28" ? "#e03e3a" : "#3a2a4d";
        return FormattableString.Invariant($"""
            <object name="leaf{month}" position="{month % 3 * 2.2 - 2.2} {3.4 - month / 3 * 2} 0"><SpriteRenderer sprite="casualgame/tessolin/riddles/months/leaf.png" sortingOrder="3"/>
              <object name="month" position="0 0.52 0"><TextMesh text="{month + 1}" fontSize="0.4" style="Bold" color="#fff4e0" alignment="MiddleCenter" sortingOrder="4"/></object>
              <object name="days" position="0 -0.3 0"><TextMesh text="{day}" fontSize="0.8" style="Bold" color="{color}" alignment="MiddleCenter" sortingOrder="4"/></object></object>
            """);
    }
}
