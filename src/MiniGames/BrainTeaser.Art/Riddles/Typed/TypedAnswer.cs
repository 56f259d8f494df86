namespace ryxTessolin.Art;

/// <summary>A field for an answer and the button beside it, as riddles have them whose answer is typed.</summary>
static class TypedAnswer
{
    /// <summary>The answer as people write it: in digits and in words, with all that may stand around it.</summary>
    /// <param name="around">In each language, with # for the number and alternatives in brackets: <c>(day |)#</c>.</param>
    /// <param name="more">What else is right.</param>
    public static string Rules(int answer, Words around, params string[] more)
    {
        Words number = Numerals.Of(answer);
        IEnumerable<string> all = more.Append(around.Chinese.Replace("#", $"({number.Chinese})"))
            .Append(around.English.Replace("#", $"({number.English})"))
            .Append(around.Spanish.Replace("#", $"({number.Spanish})"))
            .Append(around.Portuguese.Replace("#", $"({number.Portuguese})"));
        return $"""
            <InputLevelBehavior inputField="#answer/field" Btn_Submit="#answer/submit" Answer="{string.Join("; ", all.SelectMany(Each).SelectMany(Spelt).Distinct())}"/>
            """;
    }

    /// <summary>All that alternatives stand for.</summary>
    static IEnumerable<string> Each(string pattern)
    {
        int from = pattern.IndexOf('('), to = pattern.IndexOf(')');
        return from < 0 ? [pattern]
            : pattern[(from + 1)..to].Split('|').SelectMany(choice => Each(pattern[..from] + choice + pattern[(to + 1)..]));
    }

    /// <summary>With and without accents and capitals, and digits as Chinese keyboards may write them.</summary>
    static IEnumerable<string> Spelt(string text)
    {
        const string marked = "áéíóúâêôãõçñ", bare = "aeiouaeoaocn";
        string plain = string.Concat(text.Select(static c => marked.IndexOf(c) is >= 0 and int i ? bare[i] : c));
        string wide = string.Concat(text.Select(static c => char.IsAsciiDigit(c) ? (char)(c - '0' + '０') : c));
        return ((string[])[text, plain, wide]).SelectMany(static form =>
            (string[])[form, char.ToUpperInvariant(form[0]) + form[1..], form.ToUpperInvariant()]);
    }

    public static string Field(string place) => Stage.Canvas("answer", place, "580 160", """
        <object name="field" position="-90 0" size="370 150">
          <Image sprite="resources/startup/panel.png" type="Sliced" color="#fff4e0"/>
          <InputField display="#answer/field/text" placeholder="#answer/field/hint" limit="24"/>
          <object name="hint" stretch="true"><Text text="?" fontSize="96" style="Bold" alignment="MiddleCenter" color="#3a2a4d50" pointerTarget="false"/></object>
          <object name="text" stretch="true"><Text fontSize="96" bestFit="true" minSize="40" maxSize="96" style="Bold" alignment="MiddleCenter" color="#3a2a4d" pointerTarget="false"/></object>
        </object>
        <object name="submit" position="200 0" size="160 150">
          <Image sprite="resources/startup/panel.png" type="Sliced" color="#5fb838"/>
          <Button hoveredColor="#e8ffd8" pressedColor="#b0d8a0" onClick="#/ InputLevelBehavior.Submit"/>
          <object name="tick" size="100 100"><Image sprite="casualgame/tessolin/art/tick.png" pointerTarget="false"/></object>
        </object>
        """);
}
