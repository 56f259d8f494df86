/*
 * Checks the language in which trees are written, from text to behaviour. A Vocabulary names the
 * methods of a type that a tree may call, a TreeReader turns text into Trees or Mistakes, and a
 * TreeTask runs one tree on one object through Tick, Fire and Reset. Most checks run on Walker,
 * which writes down each step so that the order can be compared as one line of text. The last test
 * runs the engine's own Test component and listens to the log instead.
 */
using BattleTrees;
using Ostra.Base;

namespace BattleAI.Tests;

public class TreeTests
{
    /// <summary>
    /// The gap before Angry makes the value differ from the position, so a reader that mixed them
    /// up would fail the comparison with GetMood.
    /// </summary>
    public enum Mood { Calm, Angry = 5 }

    /// <summary>Writes down what its tree does.</summary>
    public class Walker
    {
        public List<string> Done = [];
        public int Strength = 3;
        public TreeStatus Status = TreeStatus.Success;

        public void Do(string what) => Done.Add(what);
        public bool Try(string what, bool works)
        {
            Done.Add(what);
            return works;
        }
        public TreeStatus Work()
        {
            Done.Add("work");
            return Status;
        }
        public int GetStrength() => Strength;
        public Mood GetMood() => Mood.Angry;
        public float GetShare() => 0.25f;
        public void Take(uint sid, int level, Mood mood) => Done.Add($"{sid} {level} {mood}");

        /// <summary>
        /// Empties the list as well, so each check sees only the steps since the one before. In the
        /// tuples below Tick stands before Tell because they are evaluated from left to right.
        /// </summary>
        public string Tell()
        {
            string all = string.Join(" ", Done);
            Done.Clear();
            return all;
        }
    }

    /// <summary>
    /// Tell is left out on purpose of the names, so trees can't call it; suggestions for misspelt
    /// words are looked for among names such as these.
    /// </summary>
    static readonly Vocabulary words = new(typeof(Walker), "Do", "Try", "Work", "GetStrength", "GetMood", "GetShare", "Take");

    /// <summary>
    /// Fails the test at once if the text has a mistake or holds more or less than one tree, so the
    /// tests below can rely on a tree that runs.
    /// </summary>
    static (Walker, TreeTask) Begin(string text)
    {
        TreeReader reader = new(words, text);
        Assert.Empty(reader.Mistakes);
        Walker walker = new();
        return (walker, new(Assert.Single(reader.Trees), walker));
    }

    [Fact]
    public void Lines_run_in_order_and_a_running_one_is_gone_on_with()
    {
        (Walker walker, TreeTask task) = Begin("""
            # a comment
            tree Day
                once Do("wake")
                first
                    all
                        Try("a", true)
                        Try("b", false)     # ends its block, and the next one is tried
                        Do("never")
                    work:
                        not Try("c", false)
                        Work()
                        deeper: wait 100
                    Do("never")
                Do("end")
            """);
        walker.Status = TreeStatus.Running;
        Assert.Equal((TreeStatus.Running, "wake a b c work", "work"), (task.Tick(), walker.Tell(), task.Doing));
        // Only the running line is called again; a, b and c before it aren't repeated.
        Assert.Equal((TreeStatus.Running, "work"), (task.Tick(), walker.Tell()));
        walker.Status = TreeStatus.Success;
        // The wait counts from the time at which it is reached: begun at 1000 with a length of
        // 100, it still runs at 1099 and ends at 1100.
        task.Time = 1000;
        Assert.Equal((TreeStatus.Running, "work", "deeper"), (task.Tick(), walker.Tell(), task.Doing));
        task.Time = 1099;
        Assert.Equal((TreeStatus.Running, ""), (task.Tick(), walker.Tell()));
        task.Time = 1100;
        Assert.Equal((TreeStatus.Success, "end"), (task.Tick(), walker.Tell()));

        walker.Status = TreeStatus.Failure;
        // A new round: the line with once is left out, and as Work fails, so does its block, and
        // the last choice under first gets its turn.
        Assert.Equal((TreeStatus.Success, "a b c work never end"), (task.Tick(), walker.Tell()));
        Assert.Equal("deeper", task.Doing); // what failed doesn't count
        // Makes the tree forget what was done once, so wake is heard again.
        task.Reset();
        task.Tick();
        Assert.Equal("wake a b c work never end", walker.Tell());
    }

    [Fact]
    public void Values_are_compared_and_reach_events_with_what_happened()
    {
        (Walker walker, TreeTask task) = Begin("""
            tree T
              first
                all
                  GetStrength() > 2
                  GetStrength() != 4
                  GetMood() = Angry
                  GetShare() <= 0.25
                  Do("strong")
                Do("weak")
              on Hit
                event >= 10
                once Do("first hit")
                Take(event, -3, Calm)
              on Rest
                GetStrength() < 3
                Do("rest")
            """);
        // All four comparisons hold with a strength of 3, so the choice after them isn't tried.
        task.Tick();
        // 9 fails the first line of the handler, which ends it; 12 passes and uses up the line
        // with once.
        task.Fire("Hit", 9);
        task.Fire("Hit", 12);
        // The shift gives 2147483647, the largest int, which has to reach the uint parameter
        // unchanged.
        task.Fire("Hit", -1 >>> 1);
        task.Fire("Rest");
        // An event for which the tree has no handler is passed over without an error.
        task.Fire("Unknown");
        Assert.Equal("strong first hit 12 -3 Calm 2147483647 -3 Calm", walker.Tell());
        walker.Strength = 2;
        task.Tick();
        task.Fire("Rest");
        Assert.Equal("weak rest", walker.Tell());
    }

    [Fact]
    public void Each_mistake_is_told_with_its_place_and_what_was_expected()
    {
        (string Line, string Mistake)[] table =
        [
            ("Wrok()", "(2,3): expected a condition or something to do, found 'Wrok'; did you mean 'Work'?"),
            ("Work(", "(2,8): expected ')', found the end of the line"),
            ("Do(3)", "(2,6): expected what, a text in double quotes, found '3'"),
            ("Do(\"a)", "(2,9): expected '\"' at the end of the text"),
            ("Try(\"a\" true)", "(2,11): expected ',' and works, found 'true'"),
            ("Try(\"a\", yes)", "(2,12): expected works, true or false, found 'yes'"),
            ("Take(-1, 0, Calm)", "(2,8): expected a whole number from 0 to 4294967295, found -1"),
            ("Take(1, 0.5, Calm)", "(2,11): expected a whole number from -2147483648 to 2147483647, found 0.5"),
            ("Take(1, 0, Clam)", "(2,14): expected mood, one of Calm, Angry, found 'Clam'; did you mean 'Calm'?"),
            ("GetStrength()", "(2,16): expected a comparison, as GetStrength gives a value, found the end of the line"),
            ("GetStrength() =< 3", "(2,18): expected the value to compare with, a number, found '<'"),
            ("Work() Work()", "(2,10): expected the end of the line, found 'Work'"),
            ("wait 0", "(2,8): expected a whole number from 1 to 2147483647, found 0"),
            ("event = 1", "(2,3): expected a call: there is an event only in the lines of 'on'"),
            ("first", "(2,8): expected what is tried in the lines below, further to the right"),
            ("on\n    Work()", "(2,5): expected the event's name, found the end of the line"),
            ("on Hit\n    wait 5", "(3,5): expected something that ends at once: events don't wait"),
            ("first\n    Work()\n      Work()\n   Work()", "(4,7): expected the line to begin in column 5, as those above it"),
            ("\tWork()", "(2,3): expected spaces before the line, found a tab"),
        ];
        foreach ((string line, string mistake) in table)
        {
            TreeReader reader = new(words, $"tree A\n  {line}\ntree B\n  Work()");
            // Compares the first mistake alone, as one slip may lead to others.
            Assert.Equal(mistake, reader.Mistakes[0].ToString());
            Assert.Equal("B", Assert.Single(reader.Trees).Name); // the others can be used
        }
        // Nesting this deep must end in a mistake. A reader that followed it by recursion would
        // overflow the stack, which .NET can't catch and which would end the whole test run.
        string endless = string.Concat(Enumerable.Repeat("not ", 300_000));
        Assert.Contains("expected an end", new TreeReader(words, $"tree A\n  {endless}Work()").Mistakes[0].Text);
        TreeReader several = new(words, "Work()\ntree A\n  Wrk()\n  Do()\n\ntree A\n  Work()\ntree A\n  Work()\ntree");
        Assert.Equal([1, 3, 4, 8, 10], several.Mistakes.Select(m => m.Line));
    }

    /// <summary>
    /// The number is the state a task reports: 1 running, 2 succeeded, 3 failed. LVoid lets the
    /// tree go on in the same tick when running, while L counts that as not succeeded, which is why
    /// it stands behind a not.
    /// </summary>
    [Fact]
    public void Test_tasks_say_how_they_end()
    {
        using Engine.World world = new();
        Test test = new Engine.SceneObject("tasks").Add<Test>();
        TreeReader reader = new(new(typeof(Test), "L", "LVoid"), """
            tree T
              LVoid("goes on", 1)
              LVoid("succeeds", 2)
              L("succeeds", 2)
              not L("neither", 1)
              not LVoid("fails", 3)
              not L("fails", 3)
            """);
        List<string> said = [];
        // Keeps what follows the first colon; without one IndexOf gives -1 and the whole text
        // stays.
        void Hear(Engine.LogMessage message) => said.Add(message.Text[(message.Text.IndexOf(':') + 1)..].Replace('\t', ' '));
        Engine.Log.Message += Hear;
        Assert.Equal(TreeStatus.Success, new TreeTask(reader.Trees[0], test).Tick());
        // The event belongs to the whole process, so a handler left behind would go on hearing the
        // messages of other tests.
        Engine.Log.Message -= Hear;
        Assert.Equal(["goes on 1 Running", "succeeds 2 Succeeded", "succeeds 2 Succeeded", "neither 1 Running", "fails 3 Failed", "fails 3 Failed"],
            said);
    }
}
