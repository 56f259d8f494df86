/*
 * Plays riddles about falling, catching, eating, typing and resizing. Each player has a Tempt,
 * whose moves must not solve the riddle, and a Solve, whose moves do. Both act through the table's
 * touches, drags and posted input, and read the rules component only to learn where and when.
 * Fingers holds the two-finger gesture that Framer and Grower share.
 */
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser.Players;

/// <summary>Obstacles that have to go are called by their turn; whatever has another name stays.</summary>
sealed class Dropper : RiddlePlayer<DropLevelBehavior0>
{
    /// <summary>
    /// Sorted by name as text, so single digits keep their order but "10" would come before "2".
    /// Sorting collects the obstacles before the first is handed out, so items that vanish during
    /// the touches don't disturb it.
    /// </summary>
    static IEnumerable<MouseCB> InTurn(DropLevelBehavior0 rules) =>
        rules.items.Where(static item => char.IsDigit(item.Name[0])).OrderBy(static item => item.Name);

    protected override void Tempt(RiddleTable table, DropLevelBehavior0 rules)
    {
        table.Run(1); // it rests
        // An obstacle without a digit is the wrong one to take, so it goes first. Where there is
        // none, the reversed order serves as the mistake.
        MouseCB? other = rules.items.Find(static item => !char.IsDigit(item.Name[0]));
        Clear(table, other != null ? InTurn(rules).Prepend(other) : InTurn(rules).Reverse());
        table.Run(6); // it falls, and lies there again
    }

    protected override void Solve(RiddleTable table, DropLevelBehavior0 rules) => Clear(table, InTurn(rules));

    static void Clear(RiddleTable table, IEnumerable<MouseCB> obstacles)
    {
        foreach (MouseCB obstacle in obstacles)
        {
            // A destroyed object counts as false here; touching the rest would hit a riddle that
            // has just restarted.
            if (!obstacle) return; // the riddle began anew
            table.Touch(RiddleTable.OnScreen(obstacle.Transform.Position));
            table.Run(2);
        }
    }
}

/// <summary>Knows how long the thing takes to get there, and where the other one will be by then.</summary>
sealed class Catcher : RiddlePlayer<ItemMoveLevelBehavior>
{
    protected override void Tempt(RiddleTable table, ItemMoveLevelBehavior rules)
    {
        // Lets go when the miss would be more than 1.5 units; Solve waits for less than 0.12.
        Watch(table, rules, static off => off > 1.5f);
        table.Run(5);
    }

    protected override void Solve(RiddleTable table, ItemMoveLevelBehavior rules) => Watch(table, rules, static off => off < 0.12f);

    static void Watch(RiddleTable table, ItemMoveLevelBehavior rules, Predicate<float> now)
    {
        MoveBothPoint item = rules.Item1!, goal = rules.Item2!;
        Vector3 before = goal.Transform.Position;
        table.Until(() =>
        {
            // The way since the last look times the steps in a second gives units per second. It
            // is right only if the condition is asked once a step.
            Vector3 place = goal.Transform.Position, speed = (place - before) * table.rate;
            Vector3 way = place + rules.offset2 - item.Transform.Position;
            before = place;
            // Time to fall a height h from rest is the root of 2h / g. With h = 4.905 and
            // DownScale 1 that is the root of 9.81 / 9.81, or 1 second.
            float time = MathF.Sqrt(2 * MathF.Abs(way.Y) / (9.81f * item.DownScale));
            // For a vertical fall, the miss is the sideways distance after the goal has moved on
            // for that time. Otherwise only the present difference in height counts, without
            // looking ahead.
            return now(MathF.Abs(rules.vertical ? way.X + speed.X * time : way.Y));
        });
        table.Touch(new Vector2(270, 40) * RiddleTable.Scale);
    }
}

sealed class Eater : RiddlePlayer<EatLevelBehavior0>
{
    /// <summary>
    /// Fails at once if there is no food or more than one, so the touches can't go to the wrong
    /// piece.
    /// </summary>
    static ClickChange Food => Assert.Single(SceneObject.FindAll<ClickChange>());

    protected override void Tempt(RiddleTable table, EatLevelBehavior0 rules)
    {
        foreach (TouchSound thing in SceneObject.FindAll<TouchSound>())
            if (thing.Get<ClickChange>() is null) table.Touch(thing);
    }

    protected override void Solve(RiddleTable table, EatLevelBehavior0 rules)
    {
        ClickChange food = Food;
        // The box is measured once, before the first bite. Touches land 0.4 of its width left of
        // the centre, still inside since the edge is at 0.5: for a width of 2, 0.8 out of 1.
        Bounds box = food.Get<Collider2D>()!.Bounds;
        while (food && food.ActiveAndEnabled) table.Touch(RiddleTable.OnScreen(box.Center - new Vector3(box.Size.X * 0.4f, 0, 0)));
    }
}

sealed class Typist : RiddlePlayer<InputLevelBehavior>
{
    protected override void Tempt(RiddleTable table, InputLevelBehavior rules) => Type(table, rules, "7");

    protected override void Solve(RiddleTable table, InputLevelBehavior rules)
    {
        // The wrong answer must have been cleared, or the right one would be typed behind it. The
        // last of the accepted answers is used.
        Assert.Equal("", rules.inputField!.Text);
        Type(table, rules, rules.Answer![^1]);
    }

    static void Type(RiddleTable table, InputLevelBehavior rules, string text)
    {
        // The touch gives the field the input, and the step lets the text arrive before the button
        // is pressed.
        table.Touch(rules.inputField!);
        Input.Post(InputEvent.Type(text));
        table.Step();
        table.Touch(rules.Btn_Submit!);
    }
}

sealed class Framer : RiddlePlayer<ScaleLevelBehavior>
{
    protected override void Tempt(RiddleTable table, ScaleLevelBehavior rules) => Hang(table, rules);

    protected override void Solve(RiddleTable table, ScaleLevelBehavior rules)
    {
        // The container has to be widened first; the same drag without it is what Tempt tries in
        // vain.
        Fingers.Spread(table, rules.Container!);
        Hang(table, rules);
    }

    static void Hang(RiddleTable table, ScaleLevelBehavior rules) =>
        table.Drag(rules.Target!.Transform.Position, rules.Container!.Transform.Position);
}

sealed class Grower : RiddlePlayer<ScaleLevelBehavior1>
{
    protected override void Tempt(RiddleTable table, ScaleLevelBehavior1 rules) =>
        table.Drag(rules.Target!.Transform.Position, new Vector3(1, -2, 0));

    protected override void Solve(RiddleTable table, ScaleLevelBehavior1 rules) => Fingers.Spread(table, rules.Target!);
}

static class Fingers
{
    /// <summary>One finger rests, the other one moves away from it.</summary>
    public static void Spread(RiddleTable table, Component thing)
    {
        // The moving finger goes down 280 scaled pixels in 20 steps of 14, so the gap grows
        // gradually from 0. Finger 1 is pressed first and released last, which keeps two fingers
        // down during the whole way.
        Vector2 at = RiddleTable.OnScreen(thing.Transform.Position), way = new Vector2(0, -280) * RiddleTable.Scale;
        Input.Post(InputEvent.Press(at, finger: 1));
        Input.Post(InputEvent.Press(at));
        table.Step();
        for (int i = 1; i <= 20; i++)
        {
            Input.Post(InputEvent.Move(at + way * (i / 20f)));
            table.Step();
        }
        Input.Post(InputEvent.Release(at + way));
        Input.Post(InputEvent.Release(at, finger: 1));
        table.Step();
    }
}
