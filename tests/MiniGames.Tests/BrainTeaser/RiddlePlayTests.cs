/*
 * Plays riddles from opening to win through the pointer. Play is the common path: it opens a
 * level, lets its player try the wrong idea, checks that the level isn't passed, then solves it
 * and waits for the result. The other tests aim at single matters, such as few pictures a second,
 * taps in place of drags, and the written answers that are accepted. A case has a table of its
 * own, so PassedIndex tells of its level alone.
 */
using MiniGames.Tests.BrainTeaser.Players;
using ryxTessolin.Art;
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
    [Theory]
    [InlineData(17, 20), InlineData(21, 20), InlineData(39, 20), InlineData(51, 20), InlineData(62, 20)]
    [InlineData(44, 8), InlineData(15, 5)]
    public void So_it_is_in_a_small_window_that_is_slow(int level, int pictures)
    {
        // Half of the usual 540 by 960, set before the level opens, so Scale becomes 0.5.
        World.Current.Drawing.ScreenSize = new(270, 480);
        Play(level, pictures);
    }

    [Theory, InlineData(12), InlineData(31), InlineData(57), InlineData(79)]
    public void A_line_ends_where_it_is_let_go_also_between_two_pictures(int level)
    {
        Open(level);
        rate = 7;
        ConnectLevelBehavior0 rules = SceneObject.FindFirst<ConnectLevelBehavior0>()!;
        foreach (Vector2 pair in rules.winTable)
        {
            Vector2 from = OnScreen(Connector.Find(rules, false, pair.X)), to = OnScreen(Connector.Find(rules, true, pair.Y));
            Input.Post(InputEvent.Press(from));
            Step();
            // The press has had its picture, but half the way, the release and a move back fall
            // between two. The line must end at the release, not where the pointer was last.
            Input.Post(InputEvent.Move(Vector2.Lerp(from, to, 0.5f)));
            Input.Post(InputEvent.Release(to));
            Input.Post(InputEvent.Move(from));
            Step();
        }
        Until(static () => Result is { ActiveAndEnabled: true });
    }

    void Play(int level, int pictures = 30)
    {
        Open(level);
        // Set after Open, so the level loads at the usual rate whatever the case asks for.
        rate = pictures;
        string title = GameMgr.Instance!.Title is { Alive: true } text ? text.text : "";
        RiddlePlayer.Tempt(this);
        // A win shows itself in PassedIndex, and three seconds give a late one time to appear
        // before the check.
        Run(3);
        Assert.True(GameDataMgr.Instance.PassedIndex < level, $"'{title}' is won by the first idea");
        RiddlePlayer.Solve(this);
        Until(static () => Result is { ActiveAndEnabled: true });
        Assert.Equal(level, GameDataMgr.Instance.PassedIndex);
    }

    [Theory, InlineData(43), InlineData(61), InlineData(70), InlineData(88)]
    public void Who_taps_an_answer_has_chosen_it(int level)
    {
        Open(level);
        DragLevelBehavior2 rules = SceneObject.FindFirst<DragLevelBehavior2>()!;
        // An index that is surely wrong: 0, or 1 where 0 is right.
        int wrong = rules.PassIndex == 0 ? 1 : 0;
        Touch(rules.Flags[wrong].Transform);
        Run(1);
        Assert.Equal(wrong, rules.mInfo!.id);
        // Waits as long as Chooser does for a wrong answer to go back, then taps the right one.
        Run(rules.LoadTime + 2);
        Touch(rules.Flags[rules.PassIndex].Transform);
        Until(static () => Result is { ActiveAndEnabled: true });
    }

    [Fact]
    public void The_sun_may_also_be_pulled_behind_the_hill()
    {
        Open(48);
        Drag(new(-1.7f, 1.7f, 0), new(-1.5f, -0.8f, 0));
        Until(static () => Result is { ActiveAndEnabled: true });
    }

    [Theory]
    [InlineData(2, "两", "two", "dos", "duas")]
    [InlineData(17, "十七", "seventeen", "diez y siete", "dezessete")]
    [InlineData(21, "廿一", "twenty-one", "veintiuno", "vinte e um")]
    [InlineData(40, "四十", "forty", "cuarenta", "quarenta")]
    [InlineData(92, "九十二", "ninety two", "noventa y dos", "noventa e duas")]
    [InlineData(365, "365", "365", "365", "365")]
    public void Every_number_can_be_an_answer(int number, string chinese, string english, string spanish, string portuguese)
    {
        // A language's ways to write the number are parted by a bar and must include the digits,
        // so 21 is found both as twenty-one and as 21. For 365 the digits are what is looked for
        // in all four languages.
        Words known = Numerals.Of(number);
        Assert.All([(known.Chinese, chinese), (known.English, english), (known.Spanish, spanish), (known.Portuguese, portuguese)],
            pair => Assert.True(pair.Item1.Split('|') is var ways && ways.Contains(pair.Item2) && ways.Contains($"{number}")));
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
        // The longest accepted answer has to fit into the input field, or nobody could type it.
        Assert.InRange(rules.Answer!.Max(static answer => answer.Length), 1, rules.inputField!.Limit);
    }
}
