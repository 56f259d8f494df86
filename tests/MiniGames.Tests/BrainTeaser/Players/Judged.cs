/*
 * Plays riddles in which things are dragged, shaken, turned over or weighed, with one player class
 * for one class of rules. A player is used twice on the same table: Tempt makes wrong moves and
 * checks what becomes of the pieces, then Solve goes on from the state that Tempt left. The moves
 * go through Take and the checks of places through IsAt. Whoever changes what Tempt leaves lying
 * must look at Solve, too.
 */
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser.Players;

/// <summary>Takes things where they can be touched, and lets them go where they lie well.</summary>
static class Pieces
{
    public static void Take(this RiddleTable table, Component piece, Vector3 to)
    {
        // The hand holds the collider's centre, so the end is shifted by the same offset and the
        // piece's own position lands on the goal. A piece at (1, 1) with its collider's centre at
        // (1, 2), taken to (5, 5), is let go at (5, 6).
        Vector3 held = piece.Get<BoxCollider2D>()!.Bounds.Center with { Z = 0 };
        table.Drag(held, to + held - piece.Transform.Position);
        table.Run(0.8f); // it glides
    }

    public static void IsAt(this RiddleTable _, Component piece, Vector3 place) =>
        Assert.InRange(Vector3.Distance(place, piece.Transform.Position), 0, 0.01f);
}

sealed class Chooser : RiddlePlayer<DragLevelBehavior2>
{
    protected override void Tempt(RiddleTable table, DragLevelBehavior2 rules)
    {
        // The right answer is left alone in its turn and must still lie at its reset place; a
        // wrong one must have gone back there before the next is taken.
        for (int i = 0; i < rules.Flags.Count; i++)
        {
            if (i != rules.PassIndex) table.Take(rules.Flags[i].Transform, rules.TargetPos!.Position);
            table.Run(rules.LoadTime + 2);
            table.IsAt(rules.Flags[i].Transform, rules.ResetPos[i].Position);
        }
    }

    protected override void Solve(RiddleTable table, DragLevelBehavior2 rules) =>
        table.Take(rules.Flags[rules.PassIndex].Transform, rules.TargetPos!.Position);
}

sealed class Shaker : RiddlePlayer<ShakeLevelBehavior1>
{
    protected override void Tempt(RiddleTable table, ShakeLevelBehavior1 rules)
    {
        for (int i = 0; i < rules.Items.Count; i++)
        {
            table.Take(rules.Items[i].Transform, rules.TargetPos!.Position);
            table.Run(rules.LoadTime + 2);
            table.IsAt(rules.Items[i].Transform, rules.ResetPos[i].Position);
        }
    }

    protected override void Solve(RiddleTable table, ShakeLevelBehavior1 rules)
    {
        table.Take(rules.Items[^1].Transform, rules.TargetPos!.Position);
        // The shake begins when the item already lies on the target and is held for LoadTime;
        // without the closing event it would go on.
        Input.Post(InputEvent.Shake(true));
        table.Run(rules.LoadTime);
        Input.Post(InputEvent.Shake(false));
    }
}

sealed class CardPlayer : RiddlePlayer<MatchLevelBehavior0>
{
    static void Choose(RiddleTable table, MatchLevelBehavior0 rules)
    {
        table.Touch(rules.GetInChildren<Button>()!);
        table.Run(rules.LoadTime + 0.3f);
    }

    static void Turn(RiddleTable table, MatchLevelBehavior0 rules)
    {
        table.Touch(RiddleTable.OnScreen(rules.Get<BoxCollider2D>()!.Bounds.Center));
        table.Run(0.6f);
    }

    protected override void Tempt(RiddleTable table, MatchLevelBehavior0 rules)
    {
        for (int i = 0; i < rules.Cards.Count; i++)
        {
            // Cards come up in list order, beginning with the first. A wrong choice must not
            // change that, or the next round finds another card on top.
            Assert.Equal(rules.Cards.Max(static card => card.SortingOrder), rules.Cards[i].SortingOrder);
            if (i != rules.MatchIndex) Choose(table, rules);
            Turn(table, rules);
        }
    }

    protected override void Solve(RiddleTable table, MatchLevelBehavior0 rules)
    {
        while (rules.TopIndex != rules.MatchIndex) Turn(table, rules);
        Choose(table, rules);
    }
}

sealed class Pairer : RiddlePlayer<MatchLevelBehavior1>
{
    static void Bring(RiddleTable table, MatchLevelBehavior1 rules, int item, int target) =>
        table.Take(rules.Items[item], rules.Targets[target].Bounds.Center with { Z = 0 });

    protected override void Tempt(RiddleTable table, MatchLevelBehavior1 rules)
    {
        for (int i = 0; i < rules.Items.Count; i++)
        {
            // With three items and three targets, 0 goes to 1, 1 to 2 and 2 to 0, so none meets
            // its own. The next loop makes the right pairs except pair 0, which is left for Solve.
            Bring(table, rules, i, (i + 1) % rules.Targets.Count);
            table.IsAt(rules.Items[i], rules.tempPoses[i].Transform.Position);
        }
        for (int i = 1; i < rules.Items.Count; i++) Bring(table, rules, i, i);
        Assert.Equal(rules.Items.Count - 1, rules.matchCount);
    }

    protected override void Solve(RiddleTable table, MatchLevelBehavior1 rules) => Bring(table, rules, 0, 0);
}

sealed class Calculator : RiddlePlayer<EquationLevelBehavior0>
{
    protected override void Tempt(RiddleTable table, EquationLevelBehavior0 rules)
    {
        // An item belongs to the place of the same index, and the first item beyond the places is
        // the decoy. With three places, items 0 and 1 are laid right, item 3 is tried on place 2
        // and taken home, and item 2 is left for Solve.
        int decoy = rules.poses.Count, last = decoy - 1;
        for (int i = 0; i < last; i++) table.Take(rules.items[i].Transform, rules.poses[i].Position);
        Vector3 home = rules.items[decoy].Transform.Position;
        table.Take(rules.items[decoy].Transform, rules.poses[last].Position);
        table.IsAt(rules.items[decoy].Transform, rules.poses[last].Position);
        table.Take(rules.items[decoy].Transform, home);
        table.IsAt(rules.items[decoy].Transform, home);
    }

    protected override void Solve(RiddleTable table, EquationLevelBehavior0 rules) =>
        table.Take(rules.items[rules.poses.Count - 1].Transform, rules.poses[^1].Position);
}

/// <summary>
/// Bit i stands for item i. Weights 3, -1, -2 and 5 give 7, as bits 0 to 2 add up to nothing. The
/// search starts at 1 to leave out the empty choice, and Single throws unless exactly one choice
/// balances.
/// </summary>
sealed class Weigher : RiddlePlayer<EquationLevelBehavior1>
{
    /// <summary>What weighs nothing together, as bits.</summary>
    static int Solution(EquationLevelBehavior1 rules) => Enumerable.Range(1, (1 << rules.Items.Count) - 1)
        .Single(chosen => rules.ItemWeight.Where((_, i) => (chosen >> i & 1) == 1).Sum() == 0);

    protected override void Tempt(RiddleTable table, EquationLevelBehavior1 rules)
    {
        int solution = Solution(rules);
        for (int i = 0; i < rules.Items.Count; i++)
        {
            if ((solution >> i & 1) == 1) continue;
            table.Take(rules.Items[i], rules.Targets[1].Transform.Position);
            Assert.NotEqual(1, rules.State);
            table.Take(rules.Items[i], rules.tempPoses[i].Transform.Position);
        }
    }

    protected override void Solve(RiddleTable table, EquationLevelBehavior1 rules)
    {
        int solution = Solution(rules), wrong = Enumerable.Range(0, rules.Items.Count).First(i => (solution >> i & 1) == 0);
        // The wrong item goes on first and comes off last. As the solution is the one choice that
        // weighs nothing, no load in between balances, and the last move wins.
        table.Take(rules.Items[wrong], rules.Targets[0].Transform.Position);
        for (int i = 0; i < rules.Items.Count; i++)
            if ((solution >> i & 1) == 1) table.Take(rules.Items[i], rules.Targets[0].Transform.Position);
        table.Take(rules.Items[wrong], rules.tempPoses[wrong].Transform.Position); // and then all is right
    }
}
