namespace ryxTessolin.Art;

/// <summary>A field for an answer and the button beside it, as riddles have them whose answer is typed.</summary>
static class TypedAnswer
{
    public static string Rules(int answer) => $"""
        <InputLevelBehavior inputField="#answer/field" Btn_Submit="#answer/submit" Answer="{answer}; {Wide(answer)}"/>
        """;

    /// <summary>As Chinese keyboards may write it.</summary>
    static string Wide(int number) => string.Concat($"{number}".Select(static digit => (char)(digit - '0' + '０')));

    public static string Field(string place) => Stage.Canvas("answer", place, "580 160", """
        <object name="field" position="-90 0" size="370 150">
          <Image sprite="resources/startup/panel.png" type="Sliced" color="#fff4e0"/>
          <InputField display="#answer/field/text" placeholder="#answer/field/hint" limit="6"/>
          <object name="hint" stretch="true"><Text text="?" fontSize="96" style="Bold" alignment="MiddleCenter" color="#3a2a4d50" pointerTarget="false"/></object>
          <object name="text" stretch="true"><Text fontSize="96" style="Bold" alignment="MiddleCenter" color="#3a2a4d" pointerTarget="false"/></object>
        </object>
        <object name="submit" position="200 0" size="160 150">
          <Image sprite="resources/startup/panel.png" type="Sliced" color="#5fb838"/>
          <Button hoveredColor="#e8ffd8" pressedColor="#b0d8a0" onClick="#/ InputLevelBehavior.Submit"/>
          <object name="tick" size="100 100"><Image sprite="casualgame/tessolin/art/tick.png" pointerTarget="false"/></object>
        </object>
        """);
}
