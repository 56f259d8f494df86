using MiniGames.Tests.BrainTeaser.Players;
using ryxTessolin.Scripts.Common;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>Each riddle, tried in the tempting way, then solved. <c>--filter "DisplayName~level: 12"</c> plays one.</summary>
public sealed class RiddlePlayTests : RiddleTable
{
    public static TheoryData<int> Levels => [.. Enumerable.Range(1, LevelMgr.maxLevel)];

    [Theory, MemberData(nameof(Levels))]
    public void The_first_idea_is_wrong_and_the_right_one_wins(int level)
    {
        Open(level);
        string title = GameMgr.Instance!.Title is { Alive: true } text ? text.text : "";
        RiddlePlayer.Tempt(this);
        Run(3);
        Assert.True(GameDataMgr.Instance.PassedIndex < level, $"'{title}' is won by the first idea");
        RiddlePlayer.Solve(this);
        Until(static () => Result is { ActiveAndEnabled: true });
        Assert.Equal(level, GameDataMgr.Instance.PassedIndex);
    }
}
