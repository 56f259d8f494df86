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
        List<int> lost = [];
        for (int level = 1; level <= 40; level++)
        {
            LevelRewardMgr.Instance.KeyCount = 0; // no chests in between
            ride.Open(level);
            string end = ride.Play(ride.Best);
            output.WriteLine($"{level}: {end}, × {BattleCtrl.Instance.rewardMul}, {BattleCtrl.Instance.getCoin} coins, {Ride.Player.totalDis:0} long");
            if (end != "Finish True True 100") lost.Add(level);
            ride.Game.Close();
        }
        Assert.Equal([], lost);
    }
}
