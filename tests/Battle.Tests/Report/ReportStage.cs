/*
 * Runs a BattlePlayer in its own World and writes down, as one list of strings, what the battle
 * tells its field components, huds and event handlers, so that a test can compare the course of a
 * battle with a single line of text. The constructor links player and hub and subscribes to the
 * static events. Tests then add roles, build skills from short strings, and let time pass with
 * Step or Tell, which also empties the list. Signals in a skill go back to the player as episode
 * events. As the log, the battle events and the list of active players are static, a stage must be
 * disposed before the next test uses them.
 */
namespace Battle.Tests;

/// <summary>
/// A player on a field without figures that writes down what it is told to show. Skills are timelines of signals: what they tell the
/// player, and when.
/// </summary>
sealed class ReportStage : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so the world exists before the first
    /// SceneObject is made.
    /// </summary>
    public readonly World World = new();
    public readonly BattlePlayer Player;
    public readonly BattleComponentHub Hub;
    public readonly List<string> Story = [];
    public readonly List<string> Errors = [], Warnings = [];

    public ReportStage()
    {
        Log.Message += Listen;
        SceneObject o = new("player"), plane = new("DimPlane");
        plane.Transform.SetParent(o.Transform);
        plane.Add<DimPlaneRenderer>();
        Player = o.Add<BattlePlayer>();
        SceneObject field = new("field");
        Hub = Player.hub = field.Add<BattleComponentHub>();
        Hub.player = Player;
        Hub.Enabled = false; // there is no screen to fit to
        // The listener's story is null until this assignment, so it must be handed over before any
        // notice reaches the field.
        field.Add<Listener>().story = Story;
        BattleEvent.OnBattleEvent += Story.Add;
        BattleEvent.OnRoundBegin += TellRound;
        BattleEvent.OnRoundActionBind += Bind;
    }

    void Listen(LogMessage message)
    {
        // Errors keep only what stands before the first "||": "a||b" is stored as "a", which lets
        // tests compare whole messages. Levels below Warning are dropped.
        if (message.Level >= LogLevel.Error) Errors.Add(message.Text.Split("||")[0]); // without the scripts' stack
        else if (message.Level == LogLevel.Warning) Warnings.Add(message.Text);
    }

    void TellRound(int round) => Story.Add($"round {round}");

    /// <summary>
    /// Signals are built before their action exists, so each gets its episode here, when the action
    /// is bound to a director. Without this, SignalBehaviour.Tell would meet a null episode. Clips
    /// of other types are passed over.
    /// </summary>
    void Bind(Director director, Timeline timeline, EpisodeAction e)
    {
        Story.Add($"{e.caster} acts");
        foreach (Signal signal in timeline.tracks.SelectMany(track => track.clips).OfType<Signal>()) signal.template.episode = e;
    }

    /// <summary>Somebody who takes part, with bars, and ready.</summary>
    public Role Add(uint id, int position = 0)
    {
        SceneObject o = new($"node {id}");
        BattleActorNode node = o.Add<BattleActorNode>();
        TellingHud hud = o.Add<TellingHud>();
        (hud.story, hud.id, node.Hud, hud.Enabled) = (Story, id, hud, false);
        // The id chooses the table: 12 still goes to the roles, 13 is the first that goes to the
        // weapons.
        return (id < 13 ? Player.roles : Player.weapons)[id] = new(Player)
        {
            id = id, position = position, node = node, director = o.Add<Director>(), loadingState = LoadingState.Loaded,
        };
    }

    /// <param name="signals">Time, name and parameter: "0.5 OnHit 0".</param>
    public static Timeline Skill(double duration, params string[] signals)
    {
        // Each string is split at its spaces: "0.5 OnHit 0" starts at 0.5 with the parameter "0",
        // while "0.5 OnHit" leaves the parameter null. A string without a name throws.
        TimelineTrack track = new();
        foreach (string[] words in signals.Select(signal => signal.Split(' ')))
            track.clips.Add(new Signal
            {
                start = double.Parse(words[0]), duration = 0.01,
                template = new() { name = words[1], parameter = words.ElementAtOrDefault(2) },
            });
        return new() { duration = duration, tracks = [track] };
    }

    /// <summary>Begins a skill whose timeline is here already.</summary>
    public EpisodeAction Begin(uint caster, Timeline skill)
    {
        // The timeline is put in afterwards by hand, so this relies on the new action being the
        // current one as soon as BeginSkill returns.
        Player.BeginSkill(caster, null, 0);
        EpisodeAction action = (EpisodeAction)Player.CurrentAction!;
        action.skill = skill;
        return action;
    }

    public void Step(double seconds)
    {
        // Time goes in whole steps of 0.05, so 0.12 becomes three steps. The 1e-6 keeps rounding
        // in the sum from adding one step too many, and zero seconds do nothing.
        for (double t = 0; t < seconds - 1e-6; t += 0.05) World.Step(0.05);
    }

    /// <summary>What was shown since the last time.</summary>
    public string Tell(double seconds = 0)
    {
        // Time passes first, so what happens in these seconds is part of the answer. With zero it
        // only reads and empties the list.
        Step(seconds);
        string told = string.Join("; ", Story);
        Story.Clear();
        return told;
    }

    /// <summary>
    /// The log handler goes after the world, so errors logged while the world is torn down still
    /// reach Errors. OnBattleEvent is emptied whole, which also drops handlers that a test added to
    /// it.
    /// </summary>
    public void Dispose()
    {
        World.Dispose();
        Log.Message -= Listen;
        BattleEvent.OnBattleEvent = null;
        BattleEvent.OnRoundBegin -= TellRound;
        BattleEvent.OnRoundActionBind -= Bind;
        BattlePlayer.activeList.Clear();
    }

    class Listener : BattleComponent
    {
        public List<string> story = null!;

        public override void LayoutLoaded() => story.Add("field");
        public override void InitializeAfterLoad() => story.Add("all there");
        public override void Reset() => story.Add("reset");
        public override void Clear() => story.Add("clear");
        public override void NotifyDead(Role role) => story.Add($"{role.id} dies");
        public override void NotifyRevive(Role role) => story.Add($"{role.id} revives");
        public override void NotifyBattleEnd() => story.Add("end");
    }

    /// <summary>
    /// Stands in for the drawn bars: only the owner's id and the change are told, as "1 hp -5".
    /// </summary>
    class TellingHud : BattleHud
    {
        public List<string> story = null!;
        public uint id;

        public override void AnimateHp(int deltaHp, uint from, uint caster, int dmg) => story.Add($"{id} hp {deltaHp}");
        public override void AnimateMp(int deltaMp) => story.Add($"{id} mp {deltaMp}");
        public override void AnimateSp(int deltaSp) => story.Add($"{id} sp {deltaSp}");
    }

    class Signal : TimelineClip
    {
        public SignalBehaviour template = new();
        public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
    }

    /// <summary>Tells it at its time, or when the skill is cut short.</summary>
    class SignalBehaviour : TimelineBehaviour
    {
        public string name = "";
        public string? parameter;
        public EpisodeAction? episode;
        /// <summary>
        /// A signal that was passed in time meets OnEnter and later OnGraphStop too; the flag keeps
        /// the second call from reporting it again.
        /// </summary>
        bool told;

        public override void OnEnter(TimelineNode node, TimelineFrame frame) => Tell();
        public override void OnGraphStop(TimelineNode node) => Tell();

        void Tell()
        {
            if (told) return;
            told = true;
            episode!.player?.OnEventEpisode(name, parameter, episode);
        }
    }
}
