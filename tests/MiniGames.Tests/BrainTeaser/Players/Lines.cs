/*
 * Plays riddles that are solved by joining, cutting, rubbing and searching, with drags and touches
 * on the table. Tempt makes a false or partial move, and Solve starts from what it left, such as
 * lines already drawn, a mask rubbed in part, or finds of which one is still open. Things that are
 * dragged repeatedly have their position read again before the next drag, because they have moved.
 */
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser.Players;

sealed class Connector : RiddlePlayer<ConnectLevelBehavior0>
{
    /// <summary>
    /// The index is a float because it comes from the vectors in winTable: X names a place on the
    /// false side, Y one on the true side. Single throws unless exactly one place fits.
    /// </summary>
    internal static Vector3 Find(ConnectLevelBehavior0 rules, bool group, float index) =>
        rules.GetAllInChildren<ConnectBehavior>().Single(item => item.aOrb == group && item.index == (int)index).Transform.Position;

    /// <summary>What stands side by side, where that isn't right.</summary>
    protected override void Tempt(RiddleTable table, ConnectLevelBehavior0 rules)
    {
        for (int i = 0; i < rules.winTable.Count; i++) table.Drag(Find(rules, false, i), Find(rules, true, i));
        Assert.Contains(false, rules.CheckWin());
    }

    /// <summary>From either side. The first round sets free what is taken.</summary>
    protected override void Solve(RiddleTable table, ConnectLevelBehavior0 rules)
    {
        for (int n = 0; n < 2 * rules.winTable.Count; n++)
        {
            int i = n % rules.winTable.Count;
            Vector3 one = Find(rules, false, rules.winTable[i].X), other = Find(rules, true, rules.winTable[i].Y);
            if (i == 1) table.Drag(other, one);
            else table.Drag(one, other);
        }
    }
}

sealed class Divider : RiddlePlayer<DivideLevelBehavior0>
{
    static void Cut(RiddleTable table, DivideLevelBehavior0 rules, float share)
    {
        // rect holds the middle in X and Y and the size in Z and W. With X at 0 and a width of 4,
        // a share of 0.35 cuts at -0.6. The stroke begins and ends 0.4 outside the edges.
        float x = rules.rect.X + rules.rect.Z * (share - 0.5f), reach = rules.rect.W / 2 + 0.4f;
        table.Drag(new(x, rules.rect.Y + reach, 0), new(x, rules.rect.Y - reach, 0));
        table.Run(3);
    }

    protected override void Tempt(RiddleTable table, DivideLevelBehavior0 rules) => Cut(table, rules, 0.35f);
    protected override void Solve(RiddleTable table, DivideLevelBehavior0 rules) => Cut(table, rules, 0.5f);
}

sealed class Wiper : RiddlePlayer<DrawLevelBehavior0>
{
    /// <summary>Rows from above to below, over a part of the mask.</summary>
    static void Rub(RiddleTable table, SpriteMask mask, Transform eraser, Vector3 offset, float part)
    {
        Bounds area = mask.Bounds;
        List<Vector3> way = [eraser.Position];
        for (float y = area.Max.Y; y > area.Max.Y - area.Size.Y * part; y -= 0.5f)
        {
            // The way holds its start and two points a row, so the count before a row is 1, 3, 5,
            // 7. Rows that begin at 3 and 7 run back, and the eraser goes to and fro.
            bool back = way.Count % 4 == 3;
            way.Add(new Vector3(back ? area.Max.X : area.Min.X, y, 0) - offset);
            way.Add(new Vector3(back ? area.Min.X : area.Max.X, y, 0) - offset);
        }
        table.Drag([.. way]);
    }

    static void Wipe(RiddleTable table, DrawLevelBehavior0 rules, float part)
    {
        if (rules.drawMask is { } eraser) Rub(table, eraser.mask!, eraser.Transform, eraser.Offset, part);
        else if (rules.GetInChildren<ryxTessolin.RovoveRidor02.Scripts.Activity.DragToRotation>() is not null)
            table.Drag(new(-3, 3, 0), new(-3, 3 - 6 * part, 0)); // turns it by a part of a half circle
        else Rub(table, rules.drawMask2![0].mask!, rules.drawMask2[0].Transform, default, part);
    }

    protected override void Tempt(RiddleTable table, DrawLevelBehavior0 rules)
    {
        foreach (DragBehavior loose in rules.GetAllInChildren<DragBehavior>())
            if (loose.Get<DrawMask>() is null && loose.Get<DrawMask2>() is null)
                table.Drag(loose.Transform.Position, rules.GetInChildren<SpriteMask>()!.Bounds.Center, loose.Transform.Position);
        Wipe(table, rules, 0.4f);
    }

    /// <summary>
    /// A part of 1.2 goes on beyond the lower edge. Over a height of 4 it makes ten rows, the last
    /// 4.5 below the top, where Tempt's 0.4 makes four and stops at 1.5.
    /// </summary>
    protected override void Solve(RiddleTable table, DrawLevelBehavior0 rules) => Wipe(table, rules, 1.2f);
}

abstract class Finder<T> : RiddlePlayer<T> where T : FindLevelBehavior1
{
    /// <summary>All of the first picture, and all but one of the second.</summary>
    protected override void Tempt(RiddleTable table, T rules)
    {
        foreach (Transform first in rules.Item!.Children) table.Touch(first);
        for (int i = 1; i < rules.Targets.Count; i++)
        {
            table.Touch(rules.Targets[i]!);
            // The second touch must not count: findCount below allows one for a target, and target
            // 0 is left for Solve.
            table.Touch(rules.Targets[i]!);
        }
        Assert.Equal(rules.Targets.Count - 1, rules.findCount);
    }

    protected override void Solve(RiddleTable table, T rules) => table.Touch(rules.Targets[0]!);
}

/// <summary>
/// Players are chosen by the exact type of the rules, so these derived rules need a player of their
/// own although the play is the same.
/// </summary>
sealed class Finder0 : Finder<FindLevelBehavior0>;
sealed class Finder1 : Finder<FindLevelBehavior1>;

sealed class Seeker : RiddlePlayer<SearchLevelBehavior1>
{
    protected override void Tempt(RiddleTable table, SearchLevelBehavior1 rules)
    {
        // The mask visits what shows only inside it, but passes over what lies within 2 of the
        // target, where a visit would come too near the solution.
        foreach (SpriteRenderer lit in rules.GetAllInChildren<SpriteRenderer>())
            if (lit.MaskInteraction == MaskInteraction.VisibleInside && Vector3.Distance(lit.Bounds.Center, rules.Target!.Position) > 2)
                table.Drag(rules.Mask!.Transform.Position, lit.Bounds.Center);
    }

    protected override void Solve(RiddleTable table, SearchLevelBehavior1 rules) =>
        table.Drag(rules.Mask!.Transform.Position, rules.Target!.Position);
}

sealed class Magnifier : RiddlePlayer<SerachLevelBehavior0>
{
    static void Uncover(RiddleTable table, SerachLevelBehavior0 rules, SpriteRenderer arm)
    {
        table.Drag(rules.Find!.Transform.Position, arm.Transform.Position);
        table.Run(2);
    }

    protected override void Tempt(RiddleTable table, SerachLevelBehavior0 rules) =>
        rules.Arms[1..].ForEach(arm => Uncover(table, rules, arm));

    protected override void Solve(RiddleTable table, SerachLevelBehavior0 rules) => Uncover(table, rules, rules.Arms[0]);
}
