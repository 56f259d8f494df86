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
            ride.Open(level);
            string end = ride.Play(ride.Best);
            output.WriteLine($"{level}: {end}, × {BattleCtrl.Instance.rewardMul}, {BattleCtrl.Instance.getCoin} coins, {Ride.Player.totalDis:0} long");
            if (end != "Finish True True 100") lost.Add(level);
            ride.Game.Close();
        }
        Assert.Equal([], lost);
    }

    /// <summary>The first level waits for beginners; later on, luck doesn't help.</summary>
    [Fact]
    public void Who_does_not_look_gets_over_the_first_level_only()
    {
        ride.Open(1);
        Assert.Equal("Finish True True 100", ride.Play(() => null));
        RandomSource random = new(3);
        int still = 0, blind = 0;
        for (int level = 2; level <= 40; level += 2)
        {
            ride.Open(level);
            if (ride.Play(() => null).StartsWith("Finish True", StringComparison.Ordinal)) still++;
            ride.Open(level);
            int frame = 0;
            float wheels = 0.6f;
            if (ride.Play(() => frame++ % 40 == 0 ? wheels = random.Range(0.6f, 3.1f) : wheels).StartsWith("Finish True",
                StringComparison.Ordinal)) blind++;
        }
        output.WriteLine($"of 20 levels {still} are won without a move, {blind} by moves at random");
        Assert.InRange(still, 0, 4);
        Assert.InRange(blind, 0, 4);
    }
}
