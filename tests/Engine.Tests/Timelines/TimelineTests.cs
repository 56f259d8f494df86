/*
 * Plays timelines built from markup through a Director and checks which calls their clips get, in
 * which order and at what times. NoteTrack hands the bound object to its clips, NoteClip passes it
 * on to the behaviour of a new node, and Note writes what it hears into the static list Heard. A
 * test steps the world, then takes the list as one string and compares it. Through Answers a test
 * can also act from inside a call, for instance stop the director while a clip is entered. Both
 * statics are shared by the tests, so the constructor of TimelineTests empties them.
 */
using System.Globalization;
using ContentBuilder;

namespace Engine.Tests.Timelines;

/// <summary>Hands its bound object down to its clips, as the tracks of battles do.</summary>
public sealed class NoteTrack : TimelineTrack
{
    /// <summary>
    /// A scene object can be bound as well: the test with two directors binds ann and finds
    /// ann.Transform in Actor.
    /// </summary>
    public override Type BindsTo => typeof(Transform);

    public override TimelineNode? CreateMixer(TimelineGraph graph, SceneObject owner, int inputs)
    {
        // The binding belongs to the director but the clips belong to the asset, so this
        // overwrites what the start of another director left in Actor. It has to run before
        // CreateNode of the same clips, which reads the field.
        foreach (TimelineClip clip in clips) ((NoteClip)clip).Actor = owner.Get<Director>()!.BindingOf(this);
        return graph.Add(new Note { word = "mixer", mixes = true }, inputs);
    }
}

public sealed class NoteClip : TimelineClip
{
    public Note template = new();
    [Runtime] public EngineObject? Actor;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        // The actor goes to the behaviour of this node and not to the template. Two directors
        // playing one asset so keep their own actors, although the clip's field holds just the
        // latest.
        TimelineNode node = graph.Add(template);
        ((Note)node.Behaviour).Actor = Actor;
        return node;
    }
}

/// <summary>Writes down what it is told, and does what the test wants at one of these moments.</summary>
public sealed class Note : TimelineBehaviour
{
    public static readonly List<string> Heard = [];
    public static readonly Dictionary<string, Action<TimelineNode>> Answers = [];

    public string word = "";
    public bool mixes;
    /// <summary>Notes frames with their time; else only what begins and ends.</summary>
    public bool frames;
    [Runtime] public EngineObject? Actor;
    /// <summary>
    /// Set when the clip is entered and not reset, so that the stop can tell a clip that was played
    /// from one that never came.
    /// </summary>
    bool sent;

    void Hear(TimelineNode node, string what)
    {
        // The mixer is a Note too. It leaves here, so its calls neither show up in the lists nor
        // set off an answer.
        if (mixes) return;
        // Written before the answer runs, so that whatever the answer causes stands after its
        // cause: stopping at "a+" gives "a+, a!".
        Heard.Add(word + what);
        if (Answers.TryGetValue(word + what, out Action<TimelineNode>? answer)) answer(node);
    }

    public override void OnGraphStart(TimelineNode node) => Hear(node, " start");
    public override void OnEnter(TimelineNode node, TimelineFrame frame) { sent = true; Hear(node, "+"); }
    /// <summary>
    /// The sign tells why the clip was left: "-" while the director runs on past its end, "~" when
    /// an evaluation at another time left it out, as after a jump, and "!" for the rest, such as a
    /// stop or a pause in its midst.
    /// </summary>
    public override void OnLeave(TimelineNode node, TimelineFrame frame) =>
        Hear(node, frame.Running ? "-" : frame.Kind == FrameKind.Evaluation ? "~" : "!");
    public override void OnGraphStop(TimelineNode node) => Hear(node, sent ? " stop" : " stop, unsent");

    public override void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound)
    {
        if (frames) Hear(node, $"@{node.Time.ToString("0.##", CultureInfo.InvariantCulture)}/{node.Duration}{(bound == Actor ? "" : "?")}");
    }
}

public sealed class TimelineTests : IDisposable
{
    readonly World world = new();
    readonly Director director = new SceneObject("stage").Add<Director>();

    public TimelineTests()
    {
        // xUnit makes a new instance for each test case, so this runs before each of them and no
        // notes or answers of an earlier case are left.
        Note.Heard.Clear();
        Note.Answers.Clear();
    }

    public void Dispose() => world.Dispose();

    static Timeline Make(string tracks, string settings = "") => Markup.Make<Timeline>($"<Timeline {settings}>{tracks}</Timeline>");
    static string Clip(string word, double start, double duration, string more = "") =>
        $"""<NoteClip start="{start}" duration="{duration}"><template word="{word}" {more}/></NoteClip>""";

    /// <summary>
    /// Empties the list as well, so the next call returns just what was heard since this one. Tests
    /// also call it to throw away the notes of the start.
    /// </summary>
    static string Take()
    {
        string all = string.Join(", ", Note.Heard);
        Note.Heard.Clear();
        return all;
    }

    void Run(double seconds, double frame = 0.05)
    {
        // Rounded because the quotient may fall just short: 0.3 / 0.1 is slightly less than 3 in
        // doubles and a bare cast would give 2 frames.
        for (int i = 0, frames = (int)Math.Round(seconds / frame); i < frames; i++) world.Step(frame);
    }

    [Fact]
    public void Starts_and_ends_come_in_the_order_of_their_times_whatever_the_frame_rate()
    {
        Timeline t = Make($"""
            <NoteTrack>{Clip("long", 0.1, 0.7)}{Clip("last", 0.8, 0.2)}</NoteTrack>
            <NoteTrack muted="true">{Clip("muted", 0, 1)}</NoteTrack>
            <NoteTrack>{Clip("early", 0, 0.1)}{Clip("blink", 0.41, 0.01)}{Clip("event", 0.43, 0)}{Clip("late", 1, 0)}</NoteTrack>
            """);
        // With frames of 0.25 one step goes from 0.25 to 0.5 and passes all of "blink" (0.41 to
        // 0.42) and the event at 0.43. Both must still be entered and left, in that order.
        foreach (double frame in (double[])[0.01, 0.1, 0.25, 0.33])
        {
            director.Play(t);
            // The starts are heard from Play itself, before any step, track by track and not by
            // time. The muted track is not heard at all.
            Assert.Equal(("long start, last start, early start, blink start, event start, late start", true), (Take(), director.Playing));
            for (int i = 0; director.Playing; i++)
            {
                // Keeps a director that fails to end from looping for ever; one second in frames
                // of 0.01 takes about 100 steps.
                Assert.True(i < 110);
                world.Step(frame);
            }
            // Where times meet, the end comes before the start: "early-" before "long+" at 0.1,
            // "long-" before "last+" at 0.8. The text is cut at the first stop, since stops follow
            // the order of the tracks. The frame length is compared along with it so that a
            // failure names it.
            Assert.Equal((frame, "early+, early-, long+, blink+, blink-, event+, event-, long-, last+, last-, late+, late-"),
                (frame, Take().Split(", long stop")[0]));
            Assert.Same(t, director.Timeline);
        }
    }

    [Theory]
    // What is done, with the seconds that pass before it; "a" lies from 0.2 to 0.4, "b" from 0.6 to 1, an event "c" at 0.8.
    [InlineData("0.3 stop", "a+, a!, a stop, b stop, unsent, c stop, unsent")] // what never came is the clip's own business at the stop
    [InlineData("0.5 stop, 0.1 play, 0.3 stop",
    "a+, a-, a stop, b stop, unsent, c stop, unsent, a+, a!, a stop, b stop, unsent, c stop, unsent")]
    [InlineData("0.3 pause, 0.5 resume, 0.05 stop", "a+, a!, a+, a!, a stop, b stop, unsent, c stop, unsent")]
    // a jump plays nothing between
    [InlineData("0.3 to 0.7, 0.05 to 0.3, 0.05 stop", "a+, a~, b+, b~, a+, a!, a stop, b stop, c stop, unsent")]
    [InlineData("0.3 to 0.9, 0.5 stop", "a+, a~, b+, b-, a stop, b stop, c stop, unsent")]
    [InlineData("0.3 hide", "a+, a!, a stop, b stop, unsent, c stop, unsent")]
    [InlineData("0.3 replace, 0.5 stop", "a+, a!, a stop, b stop, unsent, c stop, unsent")]
    [InlineData("0.3 destroy", "a+, a!, a stop, b stop, unsent, c stop, unsent")]
    // moved by hand while it is halted
    [InlineData("0.3 evaluate 0.6, 0.1 evaluate 0.1, 0.1 stop", "a+, a!, b+, b~, a stop, b stop, c stop, unsent")]
    [InlineData("loop 1.5 stop", "a+, a-, b+, c+, c-, b-, a+, a-, a stop, b stop, c stop")]
    [InlineData("hold 1.5 stop", "a+, a-, b+, c+, c-, b!, a stop, b stop, c stop")]
    public void A_director_can_be_stopped_halted_and_moved(string story, string expected)
    {
        Timeline t = Make($"<NoteTrack>{Clip("a", 0.2, 0.2)}{Clip("b", 0.6, 0.4)}{Clip("c", 0.8, 0)}</NoteTrack>");
        director.Play(t);
        world.Step(0.05); // stands at the start
        // Drops the three starts, which the expected strings leave out.
        Take();
        foreach (string act in story.Split(", "))
        {
            string[] words = act.Split(' ');
            // The leading word sets the wrap and is cut off, so that words[0] is the time again.
            // "loop 1.5 stop" ends at 0.5 in the second round: "a" is heard twice, "b" once, and
            // the stops come once. With "hold" the director stands at 1 and "b" is not left until
            // the stop, hence "b!".
            if (words[0] is "loop" or "hold")
                (director.wrap, words) = (words[0] == "loop" ? TimelineWrap.Loop : TimelineWrap.Hold, words[1..]);
            Run(double.Parse(words[0], CultureInfo.InvariantCulture));
            switch (words[1])
            {
                case "stop": director.Stop(); break;
                // A new playing needs its own step to stand at the start, like the one above. Its
                // starts are removed one by one instead of by Take, because the notes of the first
                // playing are still to be compared.
                case "play": director.Play(); world.Step(0.05); Note.Heard.RemoveAll(h => h.EndsWith("start")); break;
                case "pause": director.Pause(); break;
                case "resume": director.Resume(); break;
                case "to": director.Time = double.Parse(words[2], CultureInfo.InvariantCulture); break;
                // The time is set on a halted director, so nothing is heard until Evaluate. In the
                // story, the pause at 0.3 gives "a!", evaluating 0.6 gives "b+", and evaluating
                // 0.1 gives "b~".
                case "evaluate": director.Pause(); director.Time = double.Parse(words[2], CultureInfo.InvariantCulture);
                    director.Evaluate(); break;
                case "hide": director.SceneObject.Active = false; break;
                case "replace": director.Timeline = null; break;
                case "destroy": EngineObject.DestroyNow(director); break;
            }
        }
        Assert.Equal(expected, Take());
        Assert.False(director.Playing);
    }

    [Fact]
    public void A_clip_is_processed_at_its_times_and_once_at_exactly_its_end()
    {
        // Steps of 0.1 do not meet the end of "a" at 0.35: the step to 0.4 gives it a last frame
        // at exactly 0.25 before "a-". The second clip lasts 0.2 at double speed, so its own
        // length is 0.4 and it moves on by 0.2 a step.
        director.Play(
            Make(
            $"""<NoteTrack>{Clip("a", 0.1, 0.25, "frames='true'")}<NoteClip start="0.4" duration="0.2" speed="2"><template word="fast" frames="true"/></NoteClip></NoteTrack>"""));
        Take();
        Run(0.8, 0.1);
        Assert.Equal(
            "a+, a@0/0.25, a@0.1/0.25, a@0.2/0.25, a@0.25/0.25, a-, fast+, fast@0/0.4, fast@0.2/0.4, fast@0.4/0.4, fast-, a stop, fast stop",
            Take());
    }

    [Fact]
    public void Two_directors_play_one_asset_each_on_what_was_bound_at_its_start()
    {
        Timeline t = Make($"""<NoteTrack name="actor">{Clip("a", 0, 0.2, "frames='true'")}</NoteTrack>""");
        SceneObject ann = new("ann"), bob = new("bob");
        Director second = new SceneObject("second").Add<Director>();
        second.SetReference("hat", bob);
        foreach ((Director d, SceneObject actor) in ((Director, SceneObject)[])[(director, ann), (second, bob)])
        {
            d.Timeline = t;
            d.Bind(t.tracks[0], actor);
            d.Play();
            t.tracks[0].muted = d == second; // for a third one: these two have begun
        }
        List<EngineObject?> actors = [];
        // Called for the nodes of both directors. The first one has no reference "hat" and falls
        // back to ann; the second resolves it to bob.
        Note.Answers["a+"] = n =>
        {
            actors.Add(((Note)n.Behaviour).Actor);
            actors.Add(n.Graph.Resolve(new() { name = "hat", otherwise = ann }));
        };
        Take();
        Run(0.2, 0.1);
        Assert.Equal([ann.Transform, ann, bob.Transform, bob], actors);
        Assert.Equal("a+, a@0/0.2, a+, a@0/0.2, a@0.1/0.2, a@0.1/0.2", Take()); // each frame got the object that its own track is bound to
        // A destroyed actor does not end its director: the clip bound to ann still gets its last
        // frame, its end and its stop, just like bob's.
        EngineObject.DestroyNow(ann);
        Run(0.1, 0.1);
        Assert.Equal("a@0.2/0.2, a-, a stop, a@0.2/0.2, a-, a stop", Take());
    }

    [Theory]
    [InlineData("a start", "stop", "a start, b start, a stop, unsent, b stop, unsent")] // all the same everybody hears of both
    [InlineData("a+", "stop", "a start, b start, a+, a!, a stop, b stop, unsent")]
    [InlineData("a+", "play once", "a start, b start, a+, a!, a stop, b stop, unsent, a start, b start, a+, b+, a-, b-, a stop, b stop")]
    [InlineData("a stop", "play once",
        "a start, b start, a+, b+, a-, b-, a stop, a start, b start, b stop, a+, b+, a-, b-, a stop, b stop")]
    [InlineData("a+", "destroy", "a start, b start, a+, a!, a stop, b stop, unsent")]
    [InlineData("a+", "stop other", "a start, b start, other start, a+, other stop, unsent, b+, a-, b-, a stop, b stop")]
    [InlineData("b+", "play other", "a start, b start, a+, b+, other start, other+, a-, b-, a stop, b stop, other-, other stop")]
    [InlineData("a+", "pause", "a start, b start, a+, a!, b+, b!")] // nothing goes on in a director that stands still
    [InlineData("a start", "evaluate", "a start, b start, a+, b+, a-, b-, a stop, b stop")]
    [InlineData("a+", "fail", "a start, b start, a+, b+, a-, b-, a stop, b stop")]
    public void Calls_may_start_and_stop_any_director(string moment, string act, string expected)
    {
        Director other = new SceneObject("other").Add<Director>();
        other.Timeline = Make($"<NoteTrack>{Clip("other", 0, 0.4)}</NoteTrack>");
        Note.Answers[moment] = _ =>
        {
            // Cleared first so that the act happens once. With "play once" the new playing comes
            // to the same moment again and would restart without end.
            Note.Answers.Clear();
            switch (act)
            {
                case "stop": director.Stop(); break;
                // Played from "a stop", the new starts are heard in the midst of the old stops: "a
                // stop, a start, b start, b stop".
                case "play once": director.Play(); break;
                case "destroy": EngineObject.DestroyNow(director.SceneObject); break;
                case "pause": director.Pause(); break;
                case "evaluate": director.Evaluate(); break;
                case "stop other": other.Stop(); break;
                case "play other": other.Play(); break;
                // The exception does not get out of the world's step, and "b" as well as the rest
                // of "a" are played as if nothing had happened.
                case "fail": throw new InvalidOperationException("on purpose");
            }
        };
        director.Play(Make($"<NoteTrack>{Clip("a", 0, 0.2)}</NoteTrack><NoteTrack>{Clip("b", 0, 0.3)}</NoteTrack>"));
        // Started second, so it has not been entered when "a+" stops it; that is why its stop is
        // "unsent".
        if (act == "stop other") other.Play();
        Run(1);
        Assert.Equal(expected, Take());
    }

    [Fact]
    public void Replacing_a_timeline_that_restarts_itself_ends_all_the_same()
    {
        // No step is run, so the clip at 0.5 never comes and its stop reads "unsent". As the
        // answer plays again at each stop, setting the timeline to null cannot finish and throws.
        Note.Answers["a stop, unsent"] = _ => director.Play();
        director.Play(Make($"<NoteTrack>{Clip("a", 0.5, 1)}</NoteTrack>"));
        Assert.Throws<InvalidOperationException>(() => director.Timeline = null);
        Note.Answers.Clear();
        director.Timeline = null;
        Assert.False(director.Playing);
        director.Play();
        Assert.False(director.Playing); // nothing to play
    }

    [Fact]
    public void Actors_bound_in_content_play_animations_and_return_to_their_places()
    {
        SceneObject stage = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object>
              <Director playWhenShown="true"><binding name="actor" target="#hero"/></Director>
              <object name="hero" position="1 0 0"><Hopper/></object>
            </object>
            """));
        Director play = stage.Get<Director>()!;
        Hopper hero = stage.GetInChildren<Hopper>()!;
        // The track finds the hero by name: "actor" is also the name of the director's binding.
        play.Timeline = Make("""
            <AnimationTrack name="actor">
              <AnimationPart start="0.1"><clip><AnimationClip>
                <curve field="position.y" keys="0 0; 0.2 4"/> <event time="0" method="Hop" text="up"/> <event time="0.2" method="Hop" text="there"/>
              </AnimationClip></clip></AnimationPart>
              <AnimationPart start="0.5" duration="0.2"><clip><AnimationClip><curve field="position.x" keys="0 7"/></AnimationClip></clip></AnimationPart>
            </AnimationTrack>
            """);
        List<Vector3> seen = [];
        for (int i = 0; i < 9; i++)
        {
            Run(0.1, 0.1);
            seen.Add(hero.Transform.LocalPosition);
        }
        // The first value stands at time 0. The height is 2 halfway through the first part and
        // stays at 4 after it, through the gap and the second part. When the timeline ends at 0.7,
        // both x and y go back to where the hero stood.
        Assert.Equal([new(1, 0, 0), new(1, 0, 0), new(1, 2, 0), new(1, 4, 0), new(1, 4, 0), new(7, 4, 0), new(7, 4, 0), new(1, 0, 0),
            new(1, 0, 0)], seen);
        Assert.Equal(["up", "there"], hero.Heard);
        // The timeline has ended by now; showing the stage again plays it anew because of
        // playWhenShown.
        stage.Active = false;
        stage.Active = true;
        Run(0.1);
        Assert.True(play.Playing);
    }

    public sealed class Hopper : Component
    {
        public readonly List<string> Heard = [];
        /// <summary>
        /// Called by its name from the animation's events, so renaming it means changing the markup
        /// too.
        /// </summary>
        void Hop(string how) => Heard.Add(how);
    }

    [Fact]
    public void Frames_need_no_memory()
    {
        // Looping keeps the short timeline playing through both runs, as the endless repeat does
        // for the tween.
        director.wrap = TimelineWrap.Loop;
        SceneObject hero = new("hero");
        Timeline t =
            Make(
                """<AnimationTrack name="a"><AnimationPart><clip><AnimationClip><curve field="position.y" keys="0 0; 0.2 4"/></AnimationClip></clip></AnimationPart></AnimationTrack>""");
        director.Bind(t.tracks[0], hero);
        director.Play(t);
        Tween.Move(new SceneObject("other"), Vector3.One, 1).Repeat(-1);
        // A first run goes unmeasured, so that memory taken once at the beginning does not count.
        Run(2);
        Assert.Equal(0, Garbage.Of(() => Run(2)));
    }
}
