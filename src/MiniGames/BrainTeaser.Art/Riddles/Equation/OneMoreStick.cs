namespace ryxTessolin.Art;

/// <summary>No other sign makes the sum right. But a plus and one stick are a four.</summary>
static class OneMoreStick
{
    const string Pictures = "casualgame/tessolin/riddles/stick/";

    public static readonly Riddle Riddle = new(87, "stick",
        new("让等式成立！", "Make the sum right!", "¡Corrige la suma!", "Corrija a conta!"),
        new("加号再添一笔，会变成什么？", "What does a plus become with one more line?", "¿En qué se convierte un más con una raya más?", "O que vira o sinal de mais com um traço a mais?"),
        new("345 + 7 = 352，加号变成了 4！", "345 + 7 = 352: the plus is now a 4!", "345 + 7 = 352: ¡el más ya es un 4!", "345 + 7 = 352: o mais virou um 4!"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior0 poses="#sign Transform" items="#stick; #minus; #times; #divided"/>
          {Stage.Backdrop("classroom")}
          {Stage.Label("3", "-2.75 1.4 0", 0.78f, "#fff4e0")}
          <object name="sign" position="-1.95 1.4 0"><SpriteRenderer sprite="{Pictures}plus.png" sortingOrder="3"/></object>
          {Stage.Label("5", "-1.15 1.4 0", 0.78f, "#fff4e0")}
          {Stage.Still("plus", "-0.35 1.4 0", Pictures + "plus.png", 3)}
          {Stage.Label("7 = 352", "1.45 1.4 0", 0.78f, "#fff4e0")}
          <object name="ring" position="-1.95 1.4 0"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="casualgame/tessolin/art/slot.png" color="#ffc84a" sortingOrder="2"/></object>
          {Sign("minus", "-2.6 -3.8 0")}{Sign("stick", "-0.9 -3.8 0")}{Sign("times", "0.8 -3.8 0")}{Sign("divided", "2.5 -3.8 0")}
        </object>
        """,
        static painter =>
        {
            Save("plus", "M65 22 V108 M22 70 H108");
            Save("stick", "M62 24 L26 68");
            Save("minus", "M22 65 H108");
            Save("times", "M32 32 L98 98 M98 32 L32 98");
            Save("divided", "M22 65 H108 M65 26 v1 M65 104 v1");

            void Save(string name, string sticks) =>
                painter.Save(name, 130, 130, c => Outlined(c, 3.6f, c => Limb(c, Palette.Wood, 14, sticks)));
        });

    static string Sign(string name, string place) => Pieces.Term(name, place, $"{Pictures}{name}.png");
}
