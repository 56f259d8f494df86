/*
 * Plays animations frame by frame and compares what they set off, written as one line of words.
 * Walker notes the calls that clip events make, and Noted writes the entering and leaving of a
 * state into the same list, so the order between the two kinds can be tested. The fixture makes
 * the world first, then the hero with a Walker and an Animator. A test gives the animator a
 * controller through Control, moves time on with Run, and reads walker.All or the animator's
 * state.
 */
using System.Globalization;
using ContentBuilder;

namespace Engine.Tests.Animation;

/// <summary>Writes down what animations call on it.</summary>
public class Walker : Component
{
    public readonly List<string> Heard = [];
    public string All => string.Join(" ", Heard);

    [Runtime] public float Stamina;
    [Runtime] public Action? OnStep;

    /// <summary>
    /// Events find these private methods by name. Two are called Step, and the event's text or
    /// number decides which one is called. The foot is noted before OnStep runs, so a step whose
    /// handler hides the object still stands in the list.
    /// </summary>
    void Step(string foot)
    {
        Heard.Add(foot);
        OnStep?.Invoke();
    }

    void Step(int count) => Heard.Add(count.ToString());
    void Land() => Heard.Add("land");
    void Throw(AnimationClip what) => Heard.Add(what.Name);
    /// <summary>
    /// The invariant culture keeps 0.2 written with a point on a machine that uses a comma.
    /// </summary>
    void Look(AnimationEvent e) => Heard.Add($"{e.text}@{e.time.ToString(CultureInfo.InvariantCulture)}");
}

/// <summary>
/// Needs a Walker on the animator's own object. The word comes from the markup: with word="!" the
/// state Hit is noted as "+Hit!" and "-Hit!".
/// </summary>
public sealed class Noted : StateBehaviour
{
    public string word = "";
    public override void OnEnter(Animator animator, string state, int layer) => animator.Get<Walker>()!.Heard.Add($"+{state}{word}");
    public override void OnLeave(Animator animator, string state, int layer) => animator.Get<Walker>()!.Heard.Add($"-{state}{word}");
}

public sealed class AnimatorTests : IDisposable
{
    readonly World world = new();
    readonly SceneObject hero = new("hero");
    readonly Walker walker;
    readonly Animator animator;

    public AnimatorTests()
    {
        walker = hero.Add<Walker>();
        animator = hero.Add<Animator>();
    }

    public void Dispose() => world.Dispose();

    void Run(double seconds, double frame = 0.05)
    {
        // Rounded because 0.3 / 0.05 comes out just under 6 in doubles, and a bare cast would run
        // 5 frames. Zero seconds run none.
        for (int i = 0, frames = (int)Math.Round(seconds / frame); i < frames; i++) world.Step(frame);
    }

    /// <summary>
    /// The text begins inside the opening tag, so callers write the attributes, if any, and the
    /// closing '&gt;' themselves. The assignment's value is returned, which lets a test go on
    /// changing the controller that the animator now holds.
    /// </summary>
    AnimatorController Control(string states) =>
        animator.Controller = Markup.Make<AnimatorController>($"<AnimatorController {states}</AnimatorController>");

    // "L", "R" at 0 and 0.5; the end of one run and the beginning of the next are both heard.
    const string Walk =
        """<AnimationClip {0}><event time="0" method="Step" text="L"/><event time="0.5" method="Step" text="R"/><event time="1" method="Land"/></AnimationClip>""";

    /// <summary>
    /// 2.6 and 1.6 seconds end 0.1 after the last expected event. Backwards in a loop, the clip
    /// leaves 0 for its end: land at 1, R at 0.5, L at 0, then land and R again, which is 1.5
    /// seconds of the 1.6.
    /// </summary>
    [Theory]
    [InlineData("loop='true'", 1, 2.6, "L R land L R land L R")]
    [InlineData("loop='true'", 3, 1, "L R land L R land L R land L")]
    [InlineData("", 1, 2.6, "L R land")]
    [InlineData("", -1, 1.6, "L")] // begins at its start and runs away from it
    [InlineData("loop='true'", -1, 1.6, "land R L land R")]
    public void Events_come_once_and_in_order_whatever_the_frame_rate(string loop, float speed, double seconds, string expected)
    {
        // At speed 3 a frame of 0.2 covers 0.6 seconds of the clip, so a single step can pass
        // several events and still has to call them in order.
        foreach (double frame in (double[])[0.01, 0.05, 0.1, 0.2])
        {
            walker.Heard.Clear();
            animator.Speed = speed;
            Control($"><state name='Walk'><clip>{string.Format(Walk, loop)}</clip></state>");
            world.Step(frame); // the first frame shows the beginning
            Run(seconds, frame);
            // The frame length is compared along with the words only so that a failure shows which
            // length it was.
            Assert.Equal((frame, expected), (frame, walker.All));
        }
    }

    [Fact]
    public void An_event_reaches_the_method_that_takes_what_it_carries()
    {
        AnimationClip clip = Markup.Make<AnimationClip>("""
            <AnimationClip name="stone">
              <event time="0.1" method="Step" text="L"/> <event time="0.1" method="Step" number="7"/> <event time="0.1" method="Land" text="unused"/>
              <event time="0.2" method="Look" text="up"/> <event time="0.2" method="Nobody"/>
            </AnimationClip>
            """);
        clip.AddEvent(new(0.1f, "Throw") { @object = clip });
        clip.AddEvent(new(0.1f, "NobodyHere"));
        Control("><state name='A'/>").states[0].clip = clip;
        List<string> warnings = [];
        // Kept in a variable because the same delegate has to be taken off again; left on, it
        // would go on hearing messages after this test.
        Action<LogMessage> listen = m => warnings.Add(m.Text);
        Log.Message += listen;
        walker.Enabled = false; // a component that is off is called all the same
        Run(0.3);
        animator.Play("A");
        Run(0.3);
        Log.Message -= listen;
        string once = "L 7 land stone up@0.2";
        Assert.Equal($"{once} {once}", walker.All);
        // Two events name methods that Walker lacks, and both are passed in each of the two runs,
        // yet one message is expected in all. The closing quote matters: 'NobodyHere' would not
        // match.
        Assert.Contains("'Nobody'", Assert.Single(warnings));

        walker.OnStep = () => hero.Active = false; // nothing more is heard once the object is hidden
        walker.Heard.Clear();
        animator.Play("A");
        Run(0.3);
        // The object is hidden from within Step("L"), so the other events of the same moment, 0.1,
        // are dropped as well, not just those at 0.2.
        Assert.Equal("L", walker.All);
    }

    /// <summary>
    /// Meant for Control, so it starts with attributes and closes the tag itself. Both ways out of
    /// Hit are due at its end, and the one to Dead has to stand first: it wins when lives is -1,
    /// otherwise the one to Idle is taken. The transition without "from" leads to Hit from other
    /// states and from Hit itself.
    /// </summary>
    const string Fighter = """
        bools="walking" triggers="hit" ints="lives" floats="speed 1">
        <state name="Idle"/>
        <state name="Walk" speedBy="speed"><clip><AnimationClip loop="true" length="1"/></clip></state>
        <state name="Hit"><clip><AnimationClip length="0.4"/></clip><Noted word="!"/></state>
        <state name="Dead"/>
        <transition from="Idle" to="Walk" when="walking; speed > 0.5" fade="0.2"/>
        <transition from="Walk" to="Idle" when="!walking" after="0.5"/>
        <transition from="Hit" to="Dead" after="1" when="lives = -1"/>
        <transition from="Hit" to="Idle" after="1"/>
        <transition to="Hit" when="hit"/>
        """;

    [Fact]
    public void A_crowd_begins_at_different_points()
    {
        // Gives one controller to five animators and returns their starting points in order of
        // size. No frame is run, so the point has to be settled as soon as the state can be read.
        float[] Begin(string scattered)
        {
            AnimatorController waiting = Markup.Make<AnimatorController>($"""
                <AnimatorController scattered="{scattered}"><state name="Wait"><clip><AnimationClip loop="true" length="2"/></clip></state></AnimatorController>
                """);
            return [.. Enumerable.Range(0, 5).Select(i =>
            {
                Animator one = new SceneObject($"{i}").Add<Animator>();
                one.Controller = waiting;
                return one.GetState().NormalizedTime;
            }).Order()];
        }

        Assert.All(Begin("false"), t => Assert.Equal(0, t));
        float[] own = Begin("true");
        Assert.InRange(own[0], 0, 1);
        // Evenly spread, five points would be 0.2 apart. At least 0.08 between neighbours allows
        // some disorder, but independent random points would mostly fail it.
        for (int i = 1; i < own.Length; i++) Assert.InRange(own[i] - own[i - 1], 0.08f, 1);
    }

    /// <summary>
    /// A story is a list of acts, each with the frames of 0.05 that follow it. "hit 10": Hit lasts
    /// 0.4, which is 8 frames, and the other 2 bring Idle to 0.1. "bool 12, bool off 17": Walk is
    /// at 0.6 when walking ends, past its middle, so it goes on to 1.5; after 29 frames it is at
    /// 1.45, shown as 0.45.
    /// </summary>
    [Theory]
    [InlineData("wait 18", "Idle 0.9")]
    [InlineData("bool 3", "Idle>Walk 0.15")] // still fading
    [InlineData("bool 4", "Walk 0.2")]
    [InlineData("float, bool 4", "Idle 0.2")] // only one of the conditions holds
    [InlineData("bool 4, bool off 5", "Walk 0.45")] // waits for the middle of the loop
    [InlineData("bool 4, bool off 8", "Idle 0.1")]
    [InlineData("bool 12, bool off 17", "Walk 0.45")]
    [InlineData("hit 2", "Hit 0.25 +Hit!")]
    [InlineData("hit 10", "Idle 0.1 +Hit! -Hit!")] // back by itself, and the trigger is used up
    [InlineData("hit 4, hit 2", "Hit 0.25 +Hit! -Hit! +Hit!")] // a trigger begins it anew
    [InlineData("int -1, hit 10", "Dead 0.1 +Hit! -Hit!")]
    [InlineData("hit, unhit 2", "Idle 0.1")]
    [InlineData("bool 4, hide, show 2", "Idle 0.05")] // begins anew, with all parameters as written
    [InlineData("hide, hit, show 2", "Idle 0.05")] // a trigger on a hidden object is lost
    [InlineData("off 4, hit, on 2", "Hit 0.25 +Hit!")] // halted only
    [InlineData("play Walk 2", "Walk 0.05")]
    [InlineData("fade Dead 2", "Idle>Dead 0.05")]
    public void States_follow_the_controller(string story, string expected)
    {
        Control(Fighter);
        Run(0.1, 0.1); // stands at the first state's beginning
        foreach (string act in story.Split(", "))
        {
            string[] words = act.Split(' ');
            // Only a positive last word counts as frames. "bool off" and "int -1" give 0, so such
            // an act takes effect in the same frame as the act after it.
            int frames = int.TryParse(words[^1], out int n) && n > 0 ? n : 0;
            switch (words[0])
            {
                case "bool": animator.SetBool("walking", words is not [_, "off", ..]); break;
                case "float": animator.SetFloat("speed", 0.5f); break;
                case "int": animator.SetInt("lives", -1); frames = 0; break;
                case "hit": animator.SetTrigger("hit"); break;
                case "unhit": animator.ResetTrigger("hit"); break;
                case "hide": hero.Active = false; break;
                case "show": hero.Active = true; break;
                case "off": animator.Enabled = false; break;
                case "on": animator.Enabled = true; break;
                case "play": animator.Play(words[1]); break;
                case "fade": animator.CrossFade(words[1], 1); break;
            }
            Run(frames * 0.05);
        }
        AnimatorStateInfo now = animator.GetState(), next = animator.GetNextState();
        string state = next.Name.Length > 0 ? $"{now.Name}>{next.Name}" : now.Name;
        // During a fade the time shown is that of the state being entered. The remainder drops
        // finished loops.
        float time = (next.Name.Length > 0 ? next : now).NormalizedTime % 1;
        Assert.Equal(expected, $"{state} {time.ToString("0.##", CultureInfo.InvariantCulture)} {walker.All}".TrimEnd());
    }
}
