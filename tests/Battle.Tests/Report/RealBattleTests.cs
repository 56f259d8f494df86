namespace Battle.Tests;

/// <summary>The battles that people play, from the home screen on.</summary>
[Collection(nameof(RealGame))]
public class RealBattleTests(RealGame game)
{
    [Fact]
    public void Fifty_battles_in_a_row_leave_nothing_behind()
    {
        game.Open("battle");
        long Memory(int battles)
        {
            for (int i = 0; i < battles; i++)
            {
                game.StepUntil(() => BattlePlayer.Instance is { Alive: true, playingAction: not null });
                for (int n = 0; n < 40; n++) game.World.Step(1 / 30.0);
                game.Run($"game.entry:Open({1 + i % 2}, nil, function() end)");
            }
            return GC.GetTotalMemory(forceFullCollection: true);
        }
        long before = Memory(10), after = Memory(50);
        Assert.Empty(game.Errors);
        Assert.InRange(after - before, long.MinValue, 300_000);
        Assert.Single(BattleEvent.OnRoundBegin!.GetInvocationList());
    }
}
