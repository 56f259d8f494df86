/*
 * Solves riddles by touching things. Clicker holds the common pattern: Tempt touches the wrong
 * items one by one, and Solve touches the main item. Clicker0 and Thinker replace only Solve, and
 * the classes that derive directly from RiddlePlayer bring both steps themselves. What is right or
 * wrong is read from the riddle's rules, so the players hold no positions of their own.
 */
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;
using ryxTessolin.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser.Players;

/// <summary>Touches all that is wrong, and then the right thing.</summary>
public abstract class Clicker<T> : RiddlePlayer<T> where T : ClickLevelBehavior0
{
    protected override void Tempt(RiddleTable table, T rules) => rules.OtherItems!.ForEach(item =>
    {
        table.Touch(item);
        table.Run(1.5f); // a cross is shown
    });

    protected override void Solve(RiddleTable table, T rules) => table.Touch(rules.MainItem!);
}

sealed class Clicker0 : Clicker<ClickLevelBehavior0>
{
    protected override void Solve(RiddleTable table, ClickLevelBehavior0 rules)
    {
        foreach (PointerEvents helper in SceneObject.FindAll<PointerEvents>()) // what lies in the way, or in the dark
        {
            // Asked at each helper's turn, because an earlier touch may have switched it off.
            if (!helper.ActiveAndEnabled) continue;
            table.Touch(helper);
            table.Run(1);
        }
        base.Solve(table, rules);
    }
}

sealed class Clicker3 : Clicker<ClickLevelBehavior3>;

/// <summary>Where nothing helps, asks for a hint.</summary>
sealed class Thinker : Clicker<IdeaLevelBehavior>
{
    protected override void Solve(RiddleTable table, IdeaLevelBehavior rules)
    {
        Button bulb = UIManager.Instance.GetPanel<GamePanel>(UIDefine.GamePanel)!.GetUIComponent<Button>("Btn_Hint")!;
        // Goes from the interface camera's world to screen pixels, since the button isn't placed
        // by the riddle's camera. The scaled offset of (-30, 30) then moves the touch off the
        // button's own position.
        Vector2 corner = UIManager.Instance.UICamera!.WorldToScreen(bulb.Transform.Position).AsVector2();
        table.Touch(corner + new Vector2(-30, 30) * RiddleTable.Scale);
    }
}

sealed class Clicker1 : RiddlePlayer<ClickLevelBehavior1>
{
    /// <summary>
    /// Touching right items in part must not be enough: with three of them, the first two are
    /// touched here and the third is left to Solve.
    /// </summary>
    protected override void Tempt(RiddleTable table, ClickLevelBehavior1 rules) => rules.RightItem[..^1].ForEach(table.Touch);
    protected override void Solve(RiddleTable table, ClickLevelBehavior1 rules) => table.Touch(rules.RightItem[^1]);
}

sealed class Clicker2 : RiddlePlayer<ClickLevelBehavior2>
{
    protected override void Tempt(RiddleTable table, ClickLevelBehavior2 rules)
    {
        table.Touch(SceneObject.Find("Paper")!.Transform);
        foreach (Decoy decoy in SceneObject.FindAll<Decoy>()) table.Touch(decoy);
    }

    protected override void Solve(RiddleTable table, ClickLevelBehavior2 rules) => table.Touch(rules.MainItem!);
}

sealed class Answerer : RiddlePlayer<ButtonsLevelBehavior0>
{
    protected override void Tempt(RiddleTable table, ButtonsLevelBehavior0 rules)
    {
        for (int i = 0; i < rules.buttons.Count; i++)
        {
            // The right button is left out, as it would end the riddle before Solve. The pause
            // after each wrong one lets its reaction pass.
            if (i == rules.MatchIndex) continue;
            table.Touch(rules.buttons[i]);
            table.Run(1.5f);
        }
    }

    protected override void Solve(RiddleTable table, ButtonsLevelBehavior0 rules) => table.Touch(rules.buttons[rules.MatchIndex]);
}
