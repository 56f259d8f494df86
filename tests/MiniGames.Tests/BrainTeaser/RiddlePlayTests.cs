using MiniGames.Tests.BrainTeaser.Players;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>Each riddle, tried in the tempting way, then solved. <c>--filter "DisplayName~level: 12"</c> plays one.</summary>
public sealed class RiddlePlayTests : RiddleTable
{
    public static TheoryData<int> Levels => [.. Enumerable.Range(1, Count)];

    [Theory, MemberData(nameof(Levels))]
    public void The_first_idea_is_wrong_and_the_right_one_wins(int level) => Play(level);

    /// <summary>Of each gesture one.</summary>
    [Theory, InlineData(17), InlineData(21), InlineData(39), InlineData(51), InlineData(62)]
    public void So_it_is_in_a_small_window_that_is_slow(int level)
    {
        World.Current.Drawing.ScreenSize = new(270, 480);
        rate = 20;
        Play(level);
    }

    void Play(int level)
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

    [Theory]
    [InlineData(13, "five", "Cinco", "5个", "五个孩子", "５")]
    [InlineData(33, "One pancake", "一张", "sólo una", "Solo 1", "UMA")]
    [InlineData(58, "two", "两个", "2 manzanas", "duas maçãs", "Duas macas")]
    [InlineData(80, "Day 29", "twenty-nine", "on the 29th", "第二十九天", "El día 29", "dia 29", "the day before")]
    public void What_people_write_is_right(int level, params string[] answers)
    {
        Open(level);
        InputLevelBehavior rules = SceneObject.FindFirst<InputLevelBehavior>()!;
        Assert.All(answers, answer => Assert.Contains(answer, rules.Answer!));
        Assert.InRange(rules.Answer!.Max(static answer => answer.Length), 1, rules.inputField!.Limit);
    }
}
