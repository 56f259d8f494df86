/*
 * Solves riddles by dragging pieces. Bring is the one way a thing is moved, and TryInVain wraps it
 * to prove that a piece was really picked up and then flew home. Dragger supplies a Tempt and
 * Solve for riddles with one piece and its target; Dragger4 and Stretcher replace both but reuse
 * the helpers. The pieces are looked up in the current level when they are needed, so nothing is
 * kept between the two steps.
 */
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser.Players;

/// <summary>Brings what belongs nowhere to where something belongs, and then the right piece.</summary>
public abstract class Dragger<T> : RiddlePlayer<T> where T : Component
{
    protected static SceneObject Riddle => LevelMgr.Instance.curLevel!;

    /// <summary>Takes a thing at the middle of what can be touched of it.</summary>
    protected static void Bring(RiddleTable table, Component thing, Vector3 to)
    {
        Vector3 from = thing.Transform.Position;
        if (thing.Get<BoxCollider2D>() is { Alive: true } box) from += new Vector3(box.Offset, 0);
        // The collider's offset is kept at both ends. A thing at (1, 0) with offset (0, 0.5) going
        // to (3, 0) is dragged from (1, 0.5) to (3, 0.5), and so its own position lands on the
        // goal.
        table.Drag(from, from + to - thing.Transform.Position);
    }

    /// <summary>All that helps nowhere flies home.</summary>
    protected static void TryDecoys(RiddleTable table, Vector3 at)
    {
        // A piece with a TargetController has a place to go to, so it is no decoy.
        foreach (FliesHome decoy in Riddle.GetAllInChildren<FliesHome>())
            if (decoy.Get<TargetController>() == null) TryInVain(table, decoy, at);
    }

    protected static void TryInVain(RiddleTable table, Component thing, Vector3 at)
    {
        Vector3 home = thing.Transform.Position;
        Bring(table, thing, at);
        // Checked before time passes: without it, a drag that missed the thing would look like one
        // that flew home.
        Assert.NotEqual(home, thing.Transform.Position);
        table.Run(1);
        Assert.Equal(home, thing.Transform.Position);
    }

    protected override void Tempt(RiddleTable table, T rules)
    {
        TargetController piece = Riddle.GetInChildren<TargetController>()!;
        TryDecoys(table, piece.targetPoses[0].Position);
        TryInVain(table, piece, piece.Transform.Position + new Vector3(0.2f, 0.3f, 0)); // that is far from where it belongs
    }

    protected override void Solve(RiddleTable table, T rules)
    {
        TargetController piece = Riddle.GetInChildren<TargetController>()!;
        // A StuckController only has to leave its spot and is lifted by its own height. Other
        // pieces are dropped slightly beside the target, by (0.2, -0.1), so the rules have to
        // accept a near miss.
        Bring(table, piece, piece is StuckController // that goes anywhere
            ? piece.Transform.Position + new Vector3(0, piece.size.Y, 0) : piece.targetPoses[0].Position + new Vector3(0.2f, -0.1f, 0));
    }
}

sealed class Dragger0 : Dragger<DragLevelBehavior0>;
sealed class Dragger1 : Dragger<DragLevelBehavior1>;
sealed class Dragger3 : Dragger<DragLevelBehavior3>;

/// <summary>All pieces but the last one, and those that don't belong; then the last one.</summary>
sealed class Dragger4 : Dragger<DragLevelBehavior4>
{
    protected override void Tempt(RiddleTable table, DragLevelBehavior4 rules)
    {
        int count = rules.TargetPoses.Count;
        // Fills all places but the last, so that one piece is missing when decoys and guest are
        // tried.
        for (int i = 0; i < count - 1; i++) Place(table, rules, i);
        TryDecoys(table, rules.TargetPoses[^1].Position);
        if (Guest is { } guest) TryInVain(table, rules.DragBehaviors[count - 1], guest.Transform.Position);
    }

    /// <summary>Who is where the last piece belongs.</summary>
    static StuckController? Guest => Riddle.GetInChildren<StuckController>();

    protected override void Solve(RiddleTable table, DragLevelBehavior4 rules)
    {
        // Moves the guest aside by its own width, which frees the place before the last piece
        // comes.
        if (Guest is { } guest) Bring(table, guest, guest.Transform.Position + new Vector3(guest.size.X, 0, 0));
        table.Run(1);
        Place(table, rules, rules.TargetPoses.Count - 1);
    }

    static void Place(RiddleTable table, DragLevelBehavior4 rules, int id)
    {
        int before = rules.matchCount;
        // The first try may only take away what covers the piece, leaving matchCount as it was;
        // then a second follows. A match on the first try ends the loop, and after both the count
        // must be up by exactly one.
        for (int i = 0; i < 2 && rules.matchCount == before; i++) // what sits on it comes first
        {
            if (rules.DragBehaviors[id].Get<PointerEvents>() is not null) table.Touch(rules.DragBehaviors[id]);
            else Bring(table, rules.DragBehaviors[id], rules.TargetPoses[id].Position);
            table.Run(1);
        }
        Assert.Equal(before + 1, rules.matchCount);
    }
}

/// <summary>Pulls halfway, then all the way.</summary>
sealed class Stretcher : Dragger<DragToStrech>
{
    protected override void Tempt(RiddleTable table, DragToStrech rules)
    {
        TryDecoys(table, rules.Transform.Position + new Vector3(0, rules.initSize.Y / 2, 0));
        // Half of maxStrech falls short, while the 1.2 in Solve goes past the limit. With a limit
        // of 5 the pulls are 2.5 and 6 units long.
        Pull(table, rules, 0.5f);
    }

    protected override void Solve(RiddleTable table, DragToStrech rules) => Pull(table, rules, 1.2f);

    static void Pull(RiddleTable table, DragToStrech rules, float share)
    {
        // Read anew for each pull, so the second one takes hold where the collider is after the
        // first.
        Vector3 hold = rules.Transform.Position + new Vector3(rules.boxCollider!.Offset, 0);
        table.Drag(hold, hold + new Vector3(0, rules.maxStrech * share, 0));
    }
}
