/*
 * Plays whole levels through simulated finger strokes and checks how they end, restart and
 * recover. Each test owns a Battlefield, which opens the level, advances the pictures and turns
 * world positions into input; the outcome is read from the game's static managers and from the
 * messages that the host received. A stroke needs Battlefield.Points, which is null unless two
 * points are free, so tests wait for it with Until or get there with Start or SkipToBoss. The game
 * instance is shared by all tests, and disposing the field closes it for the next one.
 */
using TraxenEnter;
using Game = TraxenEnter.TraxenEnter;

namespace MiniGames.Tests.SoldierDrawing;

/// <summary>Plays the levels that the program comes with, by drawing.</summary>
public sealed class PlayTests
{
    /// <summary>
    /// The rows vary window shape and picture rate along with the level. At 20 pictures a second
    /// the finger reports three times per picture, since it moves every 1/60 second.
    /// </summary>
    [Theory]
    [InlineData(3, 0, 1080, 1920, 60), InlineData(12, 112, 270, 480, 20), InlineData(1, 0, 432, 960, 20), InlineData(5, 0, 1920, 1080, 30)]
    public void A_level_is_won_by_long_lines(int level, int gameData, int width, int height, double rate)
    {
        using Battlefield field = new(level, seed: 2, gameData, (width, height), rate); // more than sixty are left when the boss falls
        Assert.Equal("Finish True 100", field.Play());
        field.Run(3);
        // Three seconds later there is still one message in all, so the end isn't told twice.
        Assert.Single(field.Host.Messages);
    }

    [Fact]
    public void Who_goes_on_when_the_boss_has_fallen_has_won()
    {
        using Battlefield field = new(2);
        // Between the boss's fall and the report of the win there is a gap, and leaving in it must
        // still count as won, even through Fail.
        foreach (Action leave in (Action[])[Game.Instance.Reset, Game.Instance.Fail, Game.Instance.Close])
        {
            // The round before may have closed or failed the game, so each one starts from a reset
            // level.
            Game.Instance.Reset();
            // End finds the first message that starts with Finish, so one from the round before
            // would be taken for this one's.
            field.Host.Messages.Clear();
            field.SkipToBoss();
            field.Draw(Battlefield.LongWay(Battlefield.Points!));
            Assert.True(field.Until(() => EnemyMgr.Instance.BossItem is null, 20));
            // Makes sure that the gap is really open: the win hasn't been reported before leave is
            // called.
            Assert.Null(field.End);
            leave();
            Assert.Equal("Finish True 100", field.End);
        }
    }

    /// <summary>Straight lines win everywhere but there.</summary>
    [Theory, InlineData(1080, 1920), InlineData(270, 600)]
    public void Before_the_boss_a_hand_draws_a_long_line_until_the_player_has_learned_it(int width, int height)
    {
        using Battlefield field = new(2, size: (width, height));
        // Whether the hand appears depends on how the last battle with the boss went, which may
        // have been in another test. Reaching the boss and resetting without a win makes it appear
        // next time.
        Meet(); // whatever became of the last one
        Game.Instance.Reset();
        SceneObject hand = Meet()!;
        Vector3[] points = Battlefield.Points!;
        List<Vector2> way = [];
        // Seen returns false each time, so Until runs its full seven seconds and serves to record
        // the hand's place at every picture.
        field.Until(Seen, 7);
        // The hand has to pass within a hundredth of the window's width of both points, which is
        // 10.8 pixels at 1080 and 2.7 at 270.
        Assert.All(points, point => Assert.Contains(way, place => Vector2.Distance(place, Battlefield.Pointer(point)) < width / 100f));
        // The sum of all small moves must exceed three times the distance between the ends, which
        // a single straight pass can't reach.
        Assert.True(way.Zip(way.Skip(1), Vector2.Distance).Sum() > 3 * Vector2.Distance(way[0], way[^1]));

        // Stops halfway, so the points aren't joined and the lesson stays on the screen.
        field.Draw([points[0], Vector3.Lerp(points[0], points[1], 0.5f)]);
        Assert.True(hand.Active); // it came to nothing
        Assert.Equal("19", SceneObject.Find("txtEnemyCount")!.Get<Text>()!.text); // so many soldiers it takes, with one for the door
        // A straight line joins the points and hides the hand, but brings too few soldiers to win.
        field.Draw(points);
        Assert.False(hand.Active);
        Assert.True(field.Until(() => field.End is not null, 40));
        Assert.Equal("Finish False 0", field.End);

        Game.Instance.Reset();
        // After a defeat the hand comes back; only the win below makes it stay away.
        Assert.NotNull(Meet());
        field.Draw(Battlefield.LongWay(Battlefield.Points!));
        Assert.True(field.Until(() => EnemyMgr.Instance.BossItem is null, 20));
        Game.Instance.Reset();
        Assert.Null(Meet());

        SceneObject? Meet()
        {
            // The hand isn't there at the moment when the points are, so a little time passes
            // before the search.
            field.SkipToBoss();
            field.Run(0.4);
            return SceneObject.Find("hand");
        }

        bool Seen()
        {
            // The hand belongs to a canvas with a camera of its own, so its place is turned into
            // pixels to compare it with Pointer, which uses the level's camera.
            way.Add(hand.GetInParents<Canvas>()!.Root.EventCamera!.WorldToScreen(hand.Transform.Position).AsVector2());
            return false;
        }
    }

    [Theory]
    [InlineData(1.5f)] // in the field
    [InlineData(20)] // far outside
    public void Who_goes_on_behind_the_second_point_has_drawn_his_line(float behind)
    {
        using Battlefield field = new(2);
        field.Start();
        Vector3[] points = Battlefield.Points!;
        // Adds a third place on the same straight line, the given number of units past the second
        // point.
        field.Draw([.. points, points[1] + Vector3.Normalize(points[1] - points[0]) * behind]);
        Assert.True(field.Until(() => SoldierMgr.Instance.ItemList.Count > 2, 1));
    }

    [Fact]
    public void Who_scribbles_soon_draws_again_also_in_the_next_field()
    {
        using Battlefield field = new(2);
        field.Start();
        Vector3[] points = Battlefield.Points!;
        // Even numbers give 0.2 of the way and odd ones 0.5, so the finger goes back and forth
        // between these two places.
        IEnumerable<Vector3> scribble = Enumerable.Range(0, 200).Select(i => Vector3.Lerp(points[0], points[1], 0.2f + i % 2 * 0.3f));
        field.Draw([points[0], .. scribble, points[1]]);
        // After the scribble both points must become free again.
        Assert.True(field.Until(() => Battlefield.Points is not null, 3));

        field.Draw(Battlefield.LongWay(Battlefield.Points!));
        // The king does the felling here because FellEnemies does nothing while no soldier has
        // come yet. The list is copied first, as enemies that fall may leave it during the loop.
        foreach (EnemyItemView enemy in EnemyMgr.Instance.ItemList.ToArray())
            Send.SendMsg(SendType.EnemyDown, enemy.ItemGO, SoldierMgr.Instance.KingItem!.ItemGO);
        Assert.True(field.Until(() => SoldierMgr.Instance.curPhase == 2, 5));
        Assert.True(field.Until(() => Battlefield.Points is not null, 10));
        Assert.False(StrokePaint.Instance.IsLineLeft);
        // The points on offer must be those of the next field, checked by where they lie along Z.
        Assert.All(Battlefield.Points!, static point => Assert.InRange(point.Z, -5, 12));
    }

    /// <summary>He is at the second point when the last enemy falls, and lets go sooner or later, at last among the next points.</summary>
    [Theory, InlineData(0), InlineData(0.1f), InlineData(1), InlineData(6)]
    public void Who_still_draws_when_a_field_is_won_has_lost_nothing(float late)
    {
        using Battlefield field = new(2, rate: 20);
        field.Start();
        while (!DrawRangeContrl.Instance.IsFinal)
        {
            // Taken before the drawing, since the phase can change while the finger is still down.
            int phase = SoldierMgr.Instance.curPhase;
            // This first line supplies the soldiers; without one, FellEnemies in the second line
            // would do nothing.
            Draw();
            Assert.True(field.Until(static () => Battlefield.Points is not null, 5));
            // The callback runs with the finger still pressed: the field is won, time goes by, and
            // only then is the finger released.
            Draw(() =>
            {
                Battlefield.FellEnemies();
                field.Run(late);
            });
            Assert.True(field.Until(() => DrawRangeContrl.Instance.IsFinal || SoldierMgr.Instance.curPhase > phase, 1));
            Assert.True(field.Until(static () => Battlefield.Points is not null, 10));
            Assert.False(StrokePaint.Instance.IsLineLeft);
        }
        field.Run(3);
        Assert.Null(field.End);
        // The late release must not have started the last battle, so the boss is unhurt after
        // three seconds.
        Assert.Equal(BossItemView.MAX_HP, EnemyMgr.Instance.BossItem!.HP);
        field.Draw(Battlefield.LongWay(Battlefield.Points!));
        Assert.True(field.Until(static () => EnemyMgr.Instance.BossItem is null, 20));

        void Draw(Action? atItsEnd = null) => field.Draw(Battlefield.Points!, atItsEnd);
    }

    [Theory, InlineData(20), InlineData(60)]
    public void Soldiers_come_at_the_same_pace_however_many_pictures_are_drawn(double rate)
    {
        using Battlefield field = new(2, rate: rate);
        field.Start();
        field.Draw(Battlefield.LongWay(Battlefield.Points!));
        (double start, int drawn) = (field.Now, StrokePaint.Instance.LinePointList.Count);
        Assert.True(field.Until(() => !SoldierMgr.Instance.IsCreating, 10));
        // The time must equal the number of points times CREATE_TIME at both rates. The tolerance
        // of 0.1 second is two pictures at 20 a second.
        Assert.InRange(field.Now - start, drawn * SoldierMgr.CREATE_TIME - 0.1, drawn * SoldierMgr.CREATE_TIME + 0.1);
    }

    [Fact]
    public void An_enemy_takes_those_who_would_come_behind_him()
    {
        using Battlefield field = new(2);
        field.Start();
        List<Vector3> way = Battlefield.LongWay(Battlefield.Points!);
        // Leaves the field sideways without reaching the second point, so nothing of the line may
        // remain.
        field.Draw([way[0], way[0] with { X = 9 }]); // off the field
        Assert.Empty(StrokePaint.Instance.LinePointList);

        field.Draw(way);
        // Counted before time passes, because the line is used up from its beginning as soldiers
        // come.
        int drawn = StrokePaint.Instance.LinePointList.Count;
        field.Run(0.5); // the line's beginning has been eaten
        // The first round cuts at the very end and so removes nothing; the second takes the last
        // five points away. Index is compared and not the count, since points at the front are
        // gone already.
        foreach (int last in (int[])[drawn, drawn - 5])
        {
            Send.SendMsg(SendType.ReDrawLine, last);
            Assert.Equal(last, StrokePaint.Instance.LinePointList[^1].Index);
        }
        Assert.True(field.Until(() => !SoldierMgr.Instance.IsCreating, 5));
        Assert.InRange(SoldierMgr.Instance.ItemList.Count, drawn - 5, 99); // gates may add some
    }

    [Fact]
    public void A_king_who_is_left_alone_falls()
    {
        using Battlefield field = new(2);
        field.Start();
        // No line is ever drawn, so the enemies meet the king alone.
        Assert.True(field.Until(() => field.End is not null, 60), $"the king still has {SoldierMgr.Instance.KingItem?.HP}");
        Assert.Equal("Finish False 0", field.End);

        Vector3[] places = Places();
        // After the defeat a second passes, and each enemy must stay within a thousandth of a unit
        // of its place.
        field.Run(1);
        Assert.All(places.Zip(Places()), static way => Assert.InRange(Vector3.Distance(way.First, way.Second), 0, 0.001f)); // they rest

        static Vector3[] Places() => [.. EnemyMgr.Instance.ItemList.Select(static enemy => enemy.ItemGO.Transform.Position)];
    }

    [Fact]
    public void Whoever_begins_again_finds_a_level_as_new()
    {
        using Battlefield field = new(2);
        (string When, Action Until)[] moments =
        [
            ("while a line turns into soldiers", () =>
            {
                field.Start();
                field.Draw(Battlefield.LongWay(Battlefield.Points!));
                field.Run(0.5);
                Assert.True(SoldierMgr.Instance.IsCreating);
            }),
            ("while the field grows", () =>
            {
                field.SkipToBoss();
                field.Run(0.2);
            }),
            ("while the boss strikes", () =>
            {
                field.SkipToBoss();
                field.Draw(Battlefield.Points!);
                field.Run(4);
            }),
        ];
        // Read before the first round, while the camera hasn't moved, to compare with after every
        // reset.
        Vector3 view = LevelMgr.Instance.camera!.Transform.Position;
        foreach ((string when, Action until) in moments)
        {
            until();
            Game.Instance.Reset();
            Check();
            // Four seconds give delayed actions of the abandoned level time to fire; the second
            // check would catch them changing the new one.
            field.Run(4); // what the last level left waiting would show by now
            Check();

            // The name of the moment is the assertion's message, so a failure tells which
            // interruption left something behind.
            void Check() => Assert.True(field.End is null && SoldierMgr.Instance is { CurSoldierCount: 0, curPhase: 1, ItemList.Count: 0 }
                && EnemyMgr.Instance is { BossItem: null, DoorItem.HP: DoorItemView.MAX_HP, ItemList.Count: 0, CurEnemyCount: 15 }
                && PointMgr.Instance.ItemList.Count == 0 && StrokePaint.Instance.LinePointList.Count == 0
                && !DrawRangeContrl.Instance.IsFinal && LevelMgr.Instance.camera!.Transform.Position == view, when);
        }
    }

    [Fact]
    public void Who_leaves_in_the_midst_of_a_fight_leaves_no_fighter_behind()
    {
        // Compares the listeners left after closing with and without a fight, so no fixed number
        // has to be known.
        Assert.Equal(Listeners(false), Listeners(true));

        static int Listeners(bool fight)
        {
            using Battlefield field = new(2);
            field.Start();
            Assert.True(field.Until(() => Battlefield.Points is not null, 5));
            if (fight) field.Draw(Battlefield.Points!);
            // Makes the comparison meaningful: soldiers must really have come in the one case and
            // none in the other.
            Assert.Equal(fight, field.Until(() => SoldierMgr.Instance.ItemList.Count > 0, 5));
            Game.Instance.Close();
            return Send.Instance.Listeners;
        }
    }

    [Fact]
    public void Without_soldiers_the_battle_with_the_boss_is_lost()
    {
        using Battlefield field = new(1);
        field.SkipToBoss();
        field.Draw(Battlefield.Points!);
        // Soldiers still to come would survive the subtraction, so the line has to be used up
        // first.
        Assert.True(field.Until(() => !SoldierMgr.Instance.IsCreating, 5));
        Send.SendMsg(SendType.Subtract, 1000);
        Assert.True(field.Until(() => field.End is not null, 20));
        Assert.Equal("Finish False 0", field.End);
    }
}
