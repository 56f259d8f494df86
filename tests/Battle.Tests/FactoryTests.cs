// The engine has one world at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Battle.Tests;

public class FactoryTests
{
    /// <summary>
    /// Destroyed episodes wait by type, the latest on top: second goes in before first, so first
    /// comes out first, and an EpisodeAction in between leaves it alone.
    /// </summary>
    [Fact]
    public void Episodes_come_back_as_they_were_given_away_the_last_one_first()
    {
        using World world = new();
        BattlePlayer player = new SceneObject("player").Add<BattlePlayer>();
        Factory factory = new();
        EpisodeContainer first = factory.CreateEpisode<EpisodeContainer>(player), second = factory.CreateEpisode<EpisodeContainer>(player);
        first.reportIndex = 7;
        factory.DestroyEpisode(second);
        factory.DestroyEpisode(first);
        Assert.Null(first.player);

        Assert.NotSame(first, (Episode)factory.CreateEpisode<EpisodeAction>(player));
        Assert.Same(first, factory.CreateEpisode<EpisodeContainer>(player));
        // Destroying clears player but not reportIndex: the 7 is still there, so whoever reuses an
        // episode must set such fields again.
        Assert.Equal((7, player), (first.reportIndex, first.player));
        Assert.Same(second, factory.CreateEpisode<EpisodeContainer>(player));
    }
}
