/*
 * Marksman plays every level with up to three random seeds, and the levels that none of them wins
 * are gathered so that one failure names them all.
 */
using BrylloEnter;
using Stage = BrylloEnter.GameState;
using Xunit.Abstractions;

namespace MiniGames.Tests.BubbleShooter;

public sealed class PlayTests(ITestOutputHelper output) : IDisposable
{
    readonly Table table = new();

    public void Dispose() => table.Dispose();

    /// <summary>By fair shots, with the moves that the level gives. Luck may need a second try.</summary>
    [Fact]
    public void Every_level_can_be_won()
    {
        List<int> lost = [];
        for (int level = 1; level <= table.Game.levelcount; level++)
        {
            bool won = false;
            // The loop stops at the first win; otherwise seeds 1, 2 and 3 are played.
            for (uint seed = 1; seed <= 3 && !won; seed++)
            {
                RandomSource.Shared.Seed(seed);
                table.Host.Messages.Clear();
                table.Begin(level);
                Assert.InRange(LevelData.GetTotalTargetCount(), 1, 12);
                float moves = LevelData.LimitAmount;
                int shots = Marksman.Play(table);
                // Only this one message counts as a win, so the list is emptied before each try.
                won = table.Host.Messages is ["Finish 0 True 0"];
                output.WriteLine($"{level}: {(won ? "won" : "lost")} by {shots} of {moves} shots, score {mainscript.Score}");
            }
            if (!won) lost.Add(level);
        }
        Assert.Equal([], lost);
    }
}
