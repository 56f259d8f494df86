namespace ryxTessolin.Art;

/// <summary>What riddles' templates have in common.</summary>
static class Stage
{
    const string Things = "casualgame/tessolin/things/", Moves = "casualgame/tessolin/moves/";

    /// <summary>A picture that several riddles use.</summary>
    public static string Thing(string name) => $"{Things}{name}.png";

    /// <summary>One of the common places (<see cref="Backdrops"/>), or a picture of the riddle's own by its path.</summary>
    public static string Backdrop(string place, string color = "#ffffff") => $"""
        <object name="backdrop"><SpriteRenderer sprite="{(place.Contains('/') ? place : Thing("backdrop-" + place))}" color="{color}" sortingLayer="Background" sortingOrder="1"/></object>
        """;

    /// <summary>Something that only stands there.</summary>
    public static string Still(string name, string place, string picture, int order, string more = "", string color = "#ffffff") => $"""
        <object name="{name}" position="{place}"><SpriteRenderer sprite="{picture}" color="{color}" sortingOrder="{order}"/>{more}</object>
        """;

    /// <summary>Something that lives: it breathes or hovers while it waits.</summary>
    /// <param name="size">Of the picture; the object itself keeps a size of 1.</param>
    public static string Living(string name, string place, string picture, int order, string more = "", float size = 1, string moves = "breathing") =>
        FormattableString.Invariant($"""
        <object name="{name}" position="{place}">{more}{Figure(picture, order, size, moves)}</object>
        """);

    /// <summary>Something to click, which lives. The place's z decides which of two that overlap is meant: the smaller one.</summary>
    /// <param name="collider">Such as <c>BoxCollider2D size="3 2"</c>.</param>
    public static string Touchable(string name, string place, string collider, string picture, int order, string more = "", float size = 1,
        string moves = "breathing") =>
        Living(name, place, picture, order, $"<ClickBehavior/><TouchSound/><{collider}/>{more}", size, moves);

    /// <summary>Something to click that stands on the ground at a place. Marks, and what is added, lie about its middle.</summary>
    public static string Standing(string name, float x, float y, float width, float height, string picture, int order, string more = "",
        float size = 1, string moves = "breathing", int z = 0, string rules = "ClickBehavior") => FormattableString.Invariant($"""
        <object name="{name}" position="{x} {y + height / 2} {z}"><{rules}/><TouchSound/><BoxCollider2D size="{width} {height}"/>{more}
          <object name="feet" position="0 {-height / 2}">{Figure(picture, order, size, moves)}</object></object>
        """);

    /// <summary>The living picture of a thing.</summary>
    public static string Figure(string picture, int order, float size = 1, string moves = "breathing") => FormattableString.Invariant($"""
        <object name="figure"><Animator controller="{Moves}{moves}.xml"/><object name="picture" scale="{size} {MathF.Abs(size)} 1"><SpriteRenderer sprite="{picture}" sortingOrder="{order}"/></object></object>
        """);

    /// <summary>For the right thing of a riddle that is touched: dragging it away is as good.</summary>
    /// <param name="rules">The riddle's component.</param>
    public static string Pulled(string name, string rules) => $"""
        <DragBehavior/><PointerEvents><entry kind="Up" calls="#/ {rules}.OnMainItemClick #{name}"/></PointerEvents>
        """;

    /// <summary>A place for something to go to. Nothing is seen there.</summary>
    public static string Place(string name, string place) => $"""<object name="{name}" position="{place}"/>""";

    /// <summary>A hand shows what to do. Each of the things that it is about has to say <see cref="EndsHand"/>.</summary>
    public static string Hand(string from, string to) => $"""
        <object name="hand" position="{from}"><SpriteRenderer sprite="casualgame/tessolin/art/hand.png" sortingOrder="14"/><HandBehavior targetPos="#{to} Transform" isLoop="true" isMoving="true" moveSpeed="3"/></object>
        """;

    public const string EndsHand = """<StopHandBehavior hand="#hand"/>""";

    /// <summary>Help for who is stuck: it is seen after a while.</summary>
    public static string Late(string help) => $"""
        <object name="help"><Animator controller="{Moves}late.xml"/><object name="late" active="false">{help}</object></object>
        """;

    /// <summary>Letters in the riddle's own picture.</summary>
    public static string Label(string text, string place, float size, string color = "#3a2a4d", int order = 3, int turned = 0) =>
        FormattableString.Invariant($"""
        <object name="text" position="{place}" rotation="0 0 {turned}"><TextMesh text="{text}" fontSize="{size}" style="Bold" color="{color}" alignment="MiddleCenter" sortingOrder="{order}"/></object>
        """);

    /// <summary>A canvas in the riddle's own picture, 100 to a unit, for texts and buttons.</summary>
    public static string Canvas(string name, string place, string size, string inside) => $"""
        <object name="{name}" position="{place}" scale="0.01 0.01 1" size="{size}"><Canvas mode="World" sortingOrder="12"/><CanvasRayCaster/>{inside}</object>
        """;

    /// <summary>One of several answers, on such a canvas.</summary>
    /// <param name="call">Such as <c>#/ ButtonsLevelBehavior0.OnButtonClick 2</c>.</param>
    public static string Answer(string name, string place, string size, string text, string call, int letters = 92) => $"""
        <object name="{name}" position="{place}" size="{size}">
          <Image sprite="resources/startup/panel.png" type="Sliced" color="#fff4e0"/>
          <Button hoveredColor="#fff3d0" pressedColor="#e0d0b0" onClick="{call}"/>
          <object name="text" stretch="true"><Text text="{text}" fontSize="{letters}" style="Bold" color="#3a2a4d" alignment="MiddleCenter" pointerTarget="false"/></object>
        </object>
        """;

    /// <summary>A row of numbers or short words at the bottom, of which one is right, and their rules.</summary>
    public static string Answers(int right, params string[] texts)
    {
        int width = texts.Length > 3 ? 165 : 200;
        return $"""
            <ButtonsLevelBehavior0 MatchIndex="{right}" buttons="{string.Join("; ", texts.Select(static (_, i) => $"#answers/answer{i}"))}"/>
            {Canvas("answers", "0 -4.5 -2", "700 160", string.Concat(texts.Select((text, i) => Answer($"answer{i}",
                FormattableString.Invariant($"{(i - (texts.Length - 1) / 2f) * width * 1.08f} 0"), $"{width - 10} 150", text,
                $"#/ ButtonsLevelBehavior0.OnButtonClick {i}"))))}
            """;
    }
}
