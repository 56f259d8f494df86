/*
 * Checks four small scripts apart from each other: the choice of a hero lineup, a move along a
 * curve, a paged list of children and the height of the keyboard. The lineup needs no scene; the
 * other tests build a World and step it by hand, so a result is looked at after a known amount of
 * time. The keyboard test also sets the device's profile and opens a text entry, which are static,
 * and closes and replaces them at its end.
 */
using System.Numerics;
using Engine;
using Ostra.Script;
using VirtualKeyboardArea;

namespace Framework.Tests;

public sealed class SmallComponentTests
{
    const int Faction = 1, Class = 2, Stars = 3;

    // Heroes: faction, class, stars; their ids are their places.
    [Theory]
    [InlineData(1, "3 0 4; 2 0 5; 3 0 5", "2", "")] // one meets both
    [InlineData(2, "3 0 4; 2 0 5; 3 0 5", "1 0", "")] // the first one that helps is tried first
    [InlineData(3, "3 0 4; 2 0 5; 3 0 5", "1 0 2", "")] // filled up
    [InlineData(1, "3 0 4; 2 0 5", null, "0")]
    [InlineData(0, "3 0 5", null, "0 1")]
    [InlineData(2, "1 0 1", null, "0 1")]
    public void A_lineup_meets_every_condition(int most, string heroes, string? expected, string unmet)
    {
        // Condition 0 wants faction 3 and condition 1 wants five stars. Of "3 0 4; 2 0 5; 3 0 5"
        // hero 2 has both and is enough alone; with two places heroes 0 and 1 share the conditions
        // between them.
        HeroLineupResolve lineup = new();
        lineup.AddCondition(Faction, 3);
        lineup.AddCondition(Stars, 5);
        foreach ((int id, string hero) in heroes.Split("; ").Index())
        {
            int[] values = [.. hero.Split(' ').Select(int.Parse)];
            lineup.AddHero(id, values[0], values[1], values[2]);
        }
        // Ids are joined in the order they come, so "1 0" and "0 1" would differ. No lineup is
        // null, which an empty list, joined to an empty text, would not equal.
        Assert.Equal(expected, lineup.Resolve(most) is { } ids ? string.Join(' ', ids) : null);
        // Unmet conditions are named by the order of their adding: one place for "3 0 4; 2 0 5"
        // leaves faction 3, number 0.
        Assert.Equal(unmet, string.Join(' ', lineup.GetFinalConditionResult()));
    }

    [Fact]
    public void Without_conditions_the_first_heroes_will_do()
    {
        HeroLineupResolve lineup = new();
        // Ids start at 7 here, so that an answer made of places instead of ids would show.
        for (int id = 7; id < 12; id++) lineup.AddHero(id, 1, Class, 1);
        Assert.Equal([7, 8, 9], lineup.Resolve(3));
        // More places than heroes is no failure: the five there are come back.
        Assert.Equal(5, lineup.Resolve(20)!.Count);
    }

    [Fact]
    public void A_move_takes_its_time_and_its_height_from_the_curve()
    {
        using World world = new();
        SimpleMove move = new SceneObject("ball").Add<SimpleMove>();
        move.heightCurve = new(new(0, 0), new(0.5f, 2), new(1, 1));
        int arrived = 0;
        // Adds 100 where the second move adds 1, so a late call of the first would make 101.
        move.MoveTo(new(-100, 0, 0), 1, () => arrived += 100);
        world.Step(0.1);
        move.Transform.Position = new(0, 3, 0);
        move.MoveTo(new(10, 99, 0), 1, () => arrived++); // the first one is forgotten
        Clock.Scale = 0; // and time goes on
        // Five steps of 0.1 are half of the move's one second: X has gone from 0 to 5 of 10.
        for (int i = 0; i < 5; i++) world.Step(0.1);
        Assert.Equal(5, move.Transform.Position.X, 3);
        Assert.InRange(move.Transform.Position.Y, 3.5f, 4.5f);
        for (int i = 0; i < 20; i++) world.Step(0.1);
        Assert.Equal((10, 1), (move.Transform.Position.X, arrived));
        // The start was at 3 and the curve ends at 1, so Y ends near 4; the target's own 99 plays
        // no part.
        Assert.InRange(move.Transform.Position.Y, 3.9f, 4.3f);
    }

    [Fact]
    public void Children_come_in_pages_and_their_panel_hides_while_there_is_one()
    {
        using World world = new();
        SceneObject panel = new("panel");
        // Added while its object is inactive, so that both fields are set before it becomes
        // active.
        ChildrenManager manager = new SceneObject("children") { Active = false }.Add<ChildrenManager>();
        (manager.parentTrans, manager.autoHide) = (panel.Transform, true);
        manager.SceneObject.Active = true;
        List<bool> seen = [panel.Active];
        SceneObject[] children = [.. Enumerable.Range(0, 20).Select(i => new SceneObject(i.ToString()))];
        foreach (SceneObject child in children[..2])
        {
            manager.Add(child);
            seen.Add(panel.Active);
        }
        manager.Remove(children[0]);
        seen.Add(panel.Active);
        // Hidden with no child and with one, shown with two, hidden again when one is left.
        Assert.Equal([false, false, true, false], seen);
        Assert.Null(children[0].Transform.Parent);

        manager.Clear();
        foreach (SceneObject child in children) manager.Add(child);
        manager.ShowPage(2);
        // A page holds nine and pages count from 1, so page 2 shows places 9 to 17 of the twenty.
        Assert.Equal(Enumerable.Range(9, 9), children.Index().Where(pair => pair.Item.Active).Select(pair => pair.Index));
    }

    [Fact]
    public void The_keyboard_covers_what_the_device_says()
    {
        using World world = new();
        world.Drawing.ScreenSize = new(540, 960);
        Device.Profile = new() { KeyboardHeight = 0.25f };
        // Without an open text entry there is no keyboard and the height is 0, whatever the
        // profile says.
        Assert.Equal(0, VirtualKeyboard.GetHeight(out _, false, null, 1));
        TextEntry.Open(default);
        // A quarter of 960 is 240, which leaves 720 visible. The last argument divides: 240 / 0.5
        // is the 480 below.
        Assert.Equal(240, VirtualKeyboard.GetHeight(out KeyboardInfo info, true, "dialog", 1));
        Assert.Equal((960, 720, KeyboardError.NoDecor), (info.screenHeight, info.visibleDisplayHeight, info.error));
        Assert.Equal(480, VirtualKeyboard.GetHeight(out _, false, null, 0.5f));
        TextEntry.Close();
        Device.Profile = new();
    }
}
