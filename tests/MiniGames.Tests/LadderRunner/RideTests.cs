/*
 * Plays whole levels of the ladder game, from opening to result, and checks their ends, the effect
 * of window size and frame rate, and that the editor writes a level as it was read. Tests that
 * play hand Play a function which gives the next move, or null for none, and compare the text it
 * returns. The game's state sits in singletons such as BattleCtrl.Instance and Ride.Player, so a
 * level has to be opened before they are read.
 */
using VelkorEnter;
using Xunit.Abstractions;

namespace MiniGames.Tests.LadderRunner;

public sealed class RideTests(ITestOutputHelper output) : IDisposable
{
    readonly Ride ride = new();

    public void Dispose() => ride.Dispose();

    /// <summary>Made by hand up to 21, then by rule.</summary>
    [Fact]
    public void Who_looks_ahead_wins_every_level()
    {
        // Lost levels are gathered instead of asserted in the loop, so a failure names them all
        // and the output still has a line for each of the 40.
        List<int> lost = [];
        for (int level = 1; level <= 40; level++)
        {
            ride.Open(level);
            string end = ride.Play(ride.Best);
            output.WriteLine($"{level}: {end}, × {BattleCtrl.Instance.rewardMul}, {BattleCtrl.Instance.getCoin} coins, {Ride.Player.totalDis:0} long");
            if (end != "Finish True True 100") lost.Add(level);
            ride.Game.Close();
        }
        Assert.Equal([], lost);
    }

    [Theory, InlineData(270, 480, 20), InlineData(432, 960, 60), InlineData(1920, 1080, 30)]
    public void Window_and_pace_change_nothing(int width, int height, double rate)
    {
        // Both rides would work on the same singletons, so the field's own goes first. The class
        // disposes of it again after the test, which Ride.Dispose has to bear.
        ride.Dispose();
        using Ride other = new((width, height), rate);
        foreach (int level in (int[])[3, 12, 25])
        {
            other.Open(level);
            float highest = 0; // place of the rider's head in the picture
            string end = other.Play(() =>
            {
                if (Ride.Player.playerState == PlayerState.Move && Ride.Player.curTotalDis > 0)
                    highest = MathF.Max(highest, Camera.Main!.WorldToViewport(Ride.Player.human.Position + Vector3.UnitY).Y);
                return other.Best();
            });
            Assert.Equal((level, "Finish True True 100"), (level, end));
            // The lower bound also fails when no place was ever measured, as highest then stays 0.
            Assert.InRange(highest, 0.4f, 0.97f);
        }
    }

    /// <summary>The first level waits for beginners; later on, luck doesn't help.</summary>
    [Fact]
    public void Who_does_not_look_gets_over_the_first_level_only()
    {
        ride.Open(1);
        Assert.Equal("Finish True True 100", ride.Play(() => null));
        RandomSource random = new(3);
        int still = 0, blind = 0;
        // Levels 2, 4 up to 40 make the 20 of the output line; at most 4 of them may be won either
        // way.
        for (int level = 2; level <= 40; level += 2)
        {
            ride.Open(level);
            if (ride.Play(() => null).StartsWith("Finish True", StringComparison.Ordinal)) still++;
            ride.Open(level);
            int frame = 0;
            float wheels = 0.6f;
            // A new value is drawn at calls 0, 40, 80 and so on; in between the last one, kept in
            // wheels, is given again.
            if (ride.Play(() => frame++ % 40 == 0 ? wheels = random.Range(0.6f, 3.1f) : wheels).StartsWith("Finish True",
                StringComparison.Ordinal)) blind++;
        }
        output.WriteLine($"of 20 levels {still} are won without a move, {blind} by moves at random");
        Assert.InRange(still, 0, 4);
        Assert.InRange(blind, 0, 4);
    }

    [Fact]
    public void Who_goes_on_while_the_rider_cheers_has_won_and_begins_the_next_level()
    {
        ride.Open(3);
        // Level 3 is opened only for its length, by which the level after 2 is recognised below.
        float next = Ride.Player.totalDis;
        foreach (Action leave in (Action[])[ride.Game.Reset, ride.Game.Fail, ride.Game.Close])
        {
            ride.Open(2);
            string end = ride.Play(() =>
            {
                // Leaves between the win and its message; once the host has heard the result,
                // leave isn't called again.
                if (BattleCtrl.Instance.battleSuccess && ride.Host.Messages.Count == 0) leave();
                return ride.Game.State() == ryx.GAME_STATE.NONE ? null : ride.Best();
            });
            Assert.Equal("Finish True True 100", end);
            // After Close there is no open game to reset, so the step to the next level is checked
            // for Reset and Fail alone.
            if (ride.Game.State() == ryx.GAME_STATE.NONE) continue;
            ride.Game.Reset();
            Assert.Equal(next, Ride.Player.totalDis, 0.01f);
        }
    }

    [Fact]
    public void A_level_is_written_as_it_was_read()
    {
        ContentFolders folders = ContentFolders.Current;
        string own = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        // SaveRoad writes below the persistent folder, so that is moved to a new temporary place
        // and put back in the finally block.
        ContentFolders.Current = ContentFolders.Below(own);
        try
        {
            ride.Open(4);
            RoadLoad editor = RoadLoad.Instance;
            editor.level = "7";
            editor.LoadRoad();
            int pieces = editor.roadList.Count;
            // A piece added and removed again must leave the road, and so the saved text,
            // unchanged.
            editor.AddRoadLine(editor.roadList[0].SceneObject, false);
            editor.RemoveRoadLine();
            editor.SaveRoad();
            Assert.Equal((pieces, editor.levelList.Count), (editor.roadList.Count, pieces));
            foreach (string kind in (string[])["Level", "Item"])
                Assert.Equal(ride.Game.poolGO!.Transform.Find(kind + "/Quenlar/Level_7")!.SceneObject.Get<DataProxy>()!.textAsset!.Text,
                    File.ReadAllText($"{ContentFolders.Current.Persistent}/Resources/{kind}/Quenlar/Level_7.txt"));
        }
        finally
        {
            ContentFolders.Current = folders;
            if (Directory.Exists(own)) Directory.Delete(own, true);
        }
    }
}
