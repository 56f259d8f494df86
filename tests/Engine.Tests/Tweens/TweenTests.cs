/*
 * Runs tweens, sequences, eases, shakes and splines in a stepped world and checks the values they
 * reach and the callbacks they make. Most tests start tweens on the object star, let Run step the
 * world by a number of frames and then read the star's transform. Callbacks made by Say add words
 * to the list said, which shows who called, how often and in which order. The last test needs no
 * steps, as it samples a Spline directly.
 */
namespace Engine.Tests.Tweens;

public sealed class TweenTests : IDisposable
{
    readonly World world = new();
    readonly SceneObject star = new("star");
    readonly List<string> said = [];
    public void Dispose() => world.Dispose();

    void Run(double seconds, double frame = 0.05)
    {
        for (int i = 0, frames = (int)Math.Round(seconds / frame); i < frames; i++) world.Step(frame);
    }

    /// <summary>
    /// Returns an action that adds the word when it is called; nothing is said at the time of
    /// asking.
    /// </summary>
    Action Say(string word) => () => said.Add(word);
    float X => star.Transform.LocalPosition.X;

    [Fact]
    public void Every_ease_runs_from_one_end_to_the_other_and_its_kind_says_where_it_is_slow()
    {
        // Pins the number of this member, so that a change to the enum's numbering shows here.
        Assert.Equal(22, (int)Ease.InOutCirc);
        foreach (Ease ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (Easing.At(ease, 0), Easing.At(ease, 1)));
            float last = 0, longest = 0;
            for (int i = 1; i <= 1000; i++)
            {
                float now = Easing.At(ease, i / 1000f);
                longest = Math.Max(longest, Math.Abs(now - last));
                last = now;
            }
            // The way from 0 to 1 in 1000 steps needs at least one step of 0.001, so a longest
            // step below 0.0009 would mean that the values do not get there. The lower bound
            // leaves a little room for rounding.
            Assert.InRange(longest, 0.0009f, 0.06f); // no jumps on the way
            float half = Easing.At(ease, 0.5f);
            // "InOut" has to be tested first, since those names start with "In" too. The others
            // are told apart at half time: what begins slowly is still below 0.5, what ends slowly
            // is already above it.
            if (ease.ToString().StartsWith("InOut")) Assert.Equal(0.5f, half, 4);
            else if (ease != Ease.Linear) Assert.Equal(ease.ToString().StartsWith("In"), half < 0.5f);
        }
        // 1 - (1 - 0.5)² = 0.75.
        Assert.Equal(0.75f, Easing.At(Ease.OutQuad, 0.5f));
    }

    /// <summary>
    /// A row holds a name, a way to start the tween and the X expected at each tenth of a second.
    /// "slows down" names no ease and follows OutQuad: a quarter of the time gives 8 * (1 - 0.75²)
    /// = 3.5. "way" begins at the star's own place, so its legs measure 1, 3 and 4, and each tenth
    /// covers 2 of these 8 units: X is 1, 1, 3, 5. "full turns" reads 0 at 360 degrees, and "short
    /// way" goes to 280 backwards through 340. A new run begins at its start value, so "again"
    /// shows 0 at 0.2, but the last one stays at its end.
    /// </summary>
    public static TheoryData<string, Func<SceneObject, Tween>, string> Ways => new()
    {
        // after 0, 0.1, 0.2, 0.3, 0.4 and 0.5 seconds
        { "slows down", o => Tween.Field(o, "position.x", 8, 0.4f), "0 3.5 6 7.5 8 8" },
        { "straight", o => Tween.MoveLocal(o, new(8, 0, 0), 0.4f).Eased(Ease.Linear), "0 2 4 6 8 8" },
        { "own curve", o => Tween.Move(o, new(8, 0, 0), 0.4f).Eased(new Curve(new(0, 0), new(0.5f, 2), new(1, 0))), "0 8 16 8 0 0" },
        { "waits", o => Tween.MoveLocal(o, new(8, 0, 0), 0.2f).Eased(Ease.Linear).Delay(0.2f), "0 0 0 4 8 8" },
        { "again", o => Tween.MoveLocal(o, new(8, 0, 0), 0.2f).Eased(Ease.Linear).Repeat(2), "0 4 0 4 8 8" },
        { "and back", o => Tween.MoveLocal(o, new(8, 0, 0), 0.2f).Eased(Ease.Linear).Repeat(2, backAndForth: true), "0 4 8 4 0 0" },
        { "for ever", o => Tween.MoveLocal(o, new(8, 0, 0), 0.2f).Eased(Ease.Linear).Repeat(-1), "0 4 0 4 0 4" },
        { "way", o => Tween.MoveAlong(o, [new(1, 0, 0), new(1, 3, 0), new(5, 3, 0)], 0.4f, curved: false).Eased(Ease.Linear),
            "0 1 1 3 5 5" },
        { "numbers", o => Tween.Number(2, 6, 0.4f, v => o.Transform.LocalPosition = new(v, 0, 0)).Eased(Ease.Linear), "0 3 4 5 6 6" },
        { "full turns",
            o => Tween.Spin(o, new(0, 0, 720), 0.4f).Eased(Ease.Linear)
                .OnStep(() => o.Transform.LocalPosition = new(o.Transform.LocalAngles.Z, 0, 0)), "0 180 0 180 0 0" },
        { "short way",
            o => Tween.Turn(o, new(0, 0, 280), 0.4f).Eased(Ease.Linear)
                .OnStep(() => o.Transform.LocalPosition = new(MathF.Round(o.Transform.LocalAngles.Z), 0, 0)), "0 340 320 300 280 280" },
        { "sequence",
            o => Tween.Sequence().Then(Tween.Field(o, "position.x", 4, 0.1f)).Wait(0.1f)
                .Then(Tween.Field(o, "position.x", 0, 0.2f).Eased(Ease.Linear)), "0 4 4 2 0 0" },
        { "swings",
            o => Tween.Sequence().Then(Tween.Field(o, "position.x", 4, 0.1f)).Then(Tween.Field(o, "position.x", -4, 0.1f)).Repeat(-1),
                "0 4 0 4 0 4" },
        { "swings back",
            o => Tween.Sequence().Then(Tween.Field(o, "position.x", 4, 0.1f)).Then(Tween.Field(o, "position.x", 9, 0.1f))
                .Repeat(2, backAndForth: true), "0 4 9 4 0 0" },
    };

    [Theory, MemberData(nameof(Ways))]
    public void Values_take_their_way_and_end_exactly(string what, Func<SceneObject, Tween> start, string expected)
    {
        foreach (double frame in (double[])[0.1, 0.05, 0.01])
        {
            // The star is used again for each frame length, and tweens begin from where it stands.
            star.Transform.LocalPosition = star.Transform.LocalAngles = default;
            Tween tween = start(star).OnDone(Say("done"));
            List<string> seen = ["0"];
            for (int i = 0; i < 5; i++)
            {
                Run(0.1, frame);
                seen.Add(MathF.Round(X, 3).ToString());
            }
            Assert.Equal((frame, expected), (frame, string.Join(' ', seen)));
            // The callback is due once for a tween that has ended and not at all for one still
            // alive, such as the endless rows.
            Assert.Equal((what, tween.Alive ? 0 : 1), (what, said.Count));
            // Endless tweens would otherwise go on moving the star in the next pass.
            tween.Kill();
            said.Clear();
        }
    }

    [Fact]
    public void A_sequence_calls_once_in_each_run_however_it_swings()
    {
        // An elastic ease swings beyond both ends, so the sequence crosses the places of its two
        // calls several times, yet each is called once.
        Tween.Sequence().Call(Say("early")).Wait(0.4f).Call(Say("late")).Eased(Ease.InOutElastic);
        // Three runs go forth, back and forth again, and "start" is expected twice, not three
        // times.
        Tween.Sequence().Call(Say("start")).Wait(0.2f).Repeat(3, backAndForth: true);
        Tween? killed = null;
        // The variable is declared beforehand because the lambda uses it; the call comes in a
        // later step, when it is assigned. Killed from its own call, the sequence must not report
        // that step.
        killed = Tween.Sequence().Call(() => killed!.Kill()).Wait(0.2f).OnStep(Say("a step after its end"));
        Run(1);
        // Sorted, because the sequences run side by side and just the number of calls matters
        // here.
        Assert.Equal(["early", "late", "start", "start"], said.Order());
    }

    [Fact]
    public void Who_is_killed_or_loses_its_target_calls_nobody()
    {
        SceneObject other = new("other"), third = new("third");
        Tween.MoveLocal(star, Vector3.One, 0.2f).OnDone(Say("killed with its target's others"));
        Tween.Sequence().Then(Tween.MoveLocal(star, Vector3.One, 0.2f)).OnDone(Say("a sequence of it"));
        // Loses its first step when the star's tweens are killed, but still has the one on third,
        // so it goes on and ends properly. The sequence above has nothing left and stays silent.
        Tween.Sequence().Then(Tween.MoveLocal(star, Vector3.One, 0.1f)).Then(Tween.Scale(third, 2, 0.1f))
            .OnDone(Say("without its first step"));
        Tween.MoveLocal(other, Vector3.One, 0.2f).OnDone(Say("target destroyed"));
        // A number has no target of its own; For ties it to other, and it ends with that object.
        Tween.Number(0, 1, 0.2f, _ => { }).For(other).OnDone(Say("owner destroyed"));
        Tween failing = Tween.Number(0, 1, 0.2f, _ => throw new InvalidOperationException("on purpose")).OnDone(Say("failed"));
        Tween done = Tween.MoveLocal(third, Vector3.One, 9).OnDone(Say("completed"));
        // The test compares with the count from before, as the one expected error comes from the
        // failing tween.
        int errors = Log.ErrorCount;
        Run(0.1);
        Tween.KillAll(star);
        EngineObject.DestroyNow(other);
        done.Complete();
        // The second call does nothing: "completed" is said once.
        done.Complete();
        Assert.Equal((Vector3.One, "completed"), (third.Transform.LocalPosition, string.Join(", ", said)));
        Run(0.3);
        Assert.Equal(["completed", "without its first step"], said);
        Assert.Equal((errors + 1, false), (Log.ErrorCount, failing.Alive));
        // The star has nothing here that could fade; a sprite renderer, as added in the test of
        // fading below, makes the same call work.
        Assert.Throws<ArgumentException>(() => Tween.Fade(star, 0, 1));
    }

    [Fact]
    public void Only_real_time_goes_on_in_a_game_that_stands_still()
    {
        Clock.Scale = 0;
        Tween window = Tween.Scale(star, 2, 0.2f).RealTime(), coin = Tween.MoveLocal(star, Vector3.One, 0.2f);
        Tween.After(0.2f, Say("later")).RealTime();
        // Real time does not override a pause: the scale is still 1 after 0.3 seconds, while
        // "later" has been called.
        window.Pause();
        Run(0.3);
        Assert.Equal((0, 1, "later"), (X, star.Transform.LocalScale.X, said[0]));
        window.Resume();
        Clock.Scale = 0.5f;
        // At half speed 0.3 seconds count as 0.15 for the coin, which needs 0.2 and is still
        // alive. The window counts them in full and ends.
        Run(0.3);
        Assert.Equal((false, true, 2), (window.Alive, coin.Alive, star.Transform.LocalScale.X));
    }

    [Fact]
    public void Interface_and_sprites_fade_by_what_they_have()
    {
        SceneObject button = new("button", layout: true), panel = new("panel", layout: true);
        button.Add<Image>();
        panel.Add<Image>();
        // With a group present, the fade changes the group's alpha and leaves the panel's image
        // alone, which therefore ends as exactly Color.Red.
        panel.Add<ElementGroup>();
        star.Add<SpriteRenderer>();
        foreach (SceneObject o in (SceneObject[])[button, panel, star]) Tween.Fade(o, 0.5f, 0.1f);
        Tween.Tint(panel, Color.Red, 0.1f);
        Tween.Fill(button, 0.25f, 0.1f);
        Tween.MoveAnchored(button, new(3, 4), 0.1f);
        Run(0.1);
        Assert.Equal((0.5f, 0.5f, 0.5f),
            (button.Get<Image>()!.Color.A, panel.Get<ElementGroup>()!.Alpha, star.Get<SpriteRenderer>()!.Color.A));
        Assert.Equal((Color.Red, 0.25f, new Vector2(3, 4)),
            (panel.Get<Image>()!.Color, button.Get<Image>()!.FillAmount, button.Layout!.AnchoredPosition));
    }

    [Fact]
    public void A_shake_stays_within_its_strength_and_ends_where_it_began()
    {
        star.Transform.LocalPosition = new(5, 5, 5);
        Tween.Shake(star, new(0, 2, 0), 1);
        float low = 5, high = 5;
        for (int i = 0; i < 50; i++)
        {
            Run(0.02, 0.02);
            Vector3 now = star.Transform.LocalPosition;
            Assert.Equal((5, 5), (now.X, now.Z));
            (low, high) = (Math.Min(low, now.Y), Math.Max(high, now.Y));
        }
        // Y must stay within 2 of its place and also come at least 0.8 away from it on both sides,
        // so a shake that hardly moves fails too.
        Assert.InRange(low, 3, 4.2f);
        Assert.InRange(high, 5.8f, 7);
        Assert.Equal(new(5, 5, 5), star.Transform.LocalPosition);
    }

    [Fact]
    public void A_spline_runs_through_its_points_and_is_measured_by_length()
    {
        Spline road = star.Add<Spline>();
        road.SetPoints([new(0, 0, 0), new(0, 0, 10), new(0, 0, 40)]); // straight, though unevenly
        Assert.Equal(40, road.Length, 3);
        // Sample takes a distance, not a share of the points: 25 lies at z = 25 although the
        // second point is at 10. Distances outside the road give its ends.
        Assert.Equal(25, road.Sample(25).Position.Z, 0.01f);
        Assert.Equal((new(0, 0, 40), new(0, 0, 0)), (road.Sample(99).Position, road.Sample(-1).Position));

        Vector3[] bend = [new(0, 0, 0), new(0, 0, 10), new(10, 0, 20), new(20, 5, 20)];
        road.SetPoints(bend);
        star.Transform.LocalAngles = new(0, 90, 0); // what lay ahead lies to the right now
        star.Transform.LocalScale = new(2);
        star.Transform.LocalPosition = new(100, 0, 0);
        // Read after the transform is set, as length and samples are compared in world units, with
        // the doubled scale included.
        float length = road.Length, way = 0, step = length / 400, nearest = float.MaxValue;
        Vector3 corner = star.Transform.TransformPoint(bend[2]), last = road.Sample(0).Position;
        for (int i = 1; i <= 400; i++)
        {
            SplinePoint p = road.Sample(i * step);
            Assert.InRange(Vector3.Distance(last, p.Position), step * 0.97f, step * 1.03f); // even steps
            // The product is near 1 just if the tangent has unit length and points along the way
            // travelled.
            Assert.InRange(Vector3.Dot(Vector3.Normalize(p.Position - last), p.Tangent), 0.99f, 1.01f);
            Assert.True(p.Up.Y > 0.8f && Math.Abs(Vector3.Dot(p.Up, p.Tangent)) < 0.001f);
            way += Vector3.Distance(last, p.Position);
            nearest = Math.Min(nearest, Vector3.Distance(corner, p.Position));
            last = p.Position;
        }
        Assert.InRange(way, length * 0.995f, length * 1.005f);
        // Samples lie one step apart, so a curve through the corner must have one within a step of
        // it.
        Assert.InRange(nearest, 0, step);
        Assert.Equal(Rounded(star.Transform.TransformPoint(bend[3])), Rounded(last));
        Assert.Equal(new(100, 0, 0), Rounded(road.Sample(0).Position));

        static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));
    }
}
