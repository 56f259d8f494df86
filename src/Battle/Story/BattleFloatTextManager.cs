namespace Ostra.Battle;

public class BattleFloatTextManager : BattleComponent
{
    /// <param name="style">Names of styles, with tabs between them; the colours likewise.</param>
    /// <returns>The text's number, as long as it is seen.</returns>
    public int FloatText(string? style, string? text, Transform space, float delay, bool revert, Vector2 offset, Role? caster,
        string? colors) => throw new NotImplementedException();
}
