/// <summary>
/// Shows the skill of the <see cref="SkillEditHelper"/> beside it again and again, as slowly as wanted, or any moment of it.
/// </summary>
public class SkillPreview : Component
{
    const float Frame = 1f / 60;

    /// <summary>To choose skills from. Only timelines count, and only those that act on heroes.</summary>
    public List<EngineObject> files = [];
    public List<SceneObject> heroes = [];
    /// <summary>Effects that last as long as buffs.</summary>
    public List<SceneObject> buffs = [];
    /// <summary>Seconds between two showings.</summary>
    public float rest = 0.7f;
    /// <summary>Where the skill is. Whoever drags it leads the skill there.</summary>
    public Slider? slider;

    SkillEditHelper helper = null!;
    Director director = null!;
    BattlePlayer player = null!;
    readonly EpisodeDim light = new() { operation = EpisodeDim.Operation.Light };
    float longestFrame, speed = 1, rested, scale = 1;
    bool halted, shown, following;
    int? steppedIn; // the frame in which somebody asked for one more

    public Timeline[] Skills =>
        [.. files.OfType<Timeline>().Where(static timeline => timeline.tracks.Exists(static track => track is EffectTrack))];
    public Timeline? Skill => director.Timeline;

    /// <summary>Time stands still, or goes on.</summary>
    [Runtime] public Action? OnHalt;

    /// <summary>It lies on the defender.</summary>
    public SceneObject? Buff { get; set { field = value; Begin(); } }

    /// <summary>The field is dark behind the two while the skill plays.</summary>
    public bool Lit { get; set { field = value; Begin(); } }

    /// <summary>Below 1 each frame shows only that part of its time. Bullet time still works then.</summary>
    public float Speed
    {
        get => speed;
        set
        {
            speed = value;
            Clock.LongestFrame = speed < 1 ? Frame * speed : longestFrame;
        }
    }

    public bool Halted
    {
        get => halted;
        set
        {
            if (halted == value) return;
            halted = value;
            if (halted) scale = Clock.Scale;
            Clock.Scale = halted ? 0 : scale;
            OnHalt?.Invoke();
            if (!halted && TimelinePreview.Active) Begin(); // what was moved by hand has no clock of its own any more
        }
    }

    protected override void OnCreated()
    {
        longestFrame = Clock.LongestFrame;
        if (GameObjectPool.GetPrefabPool() is null) GameObjectPool.Initialize(); // the page runs without the game, too
        (helper, director, player) = (Get<SkillEditHelper>()!, Get<Director>()!, GetInChildren<BattlePlayer>(true)!);
        if (slider != null) slider.OnChange.Add(Drag);
    }

    protected override void OnDestroyed()
    {
        End();
        (Clock.LongestFrame, Clock.Scale, TimelinePreview.Active) = (longestFrame, 1, false);
    }

    // ---- what is shown ----

    public void Show(Timeline skill)
    {
        End();
        director.Timeline = skill;
        Begin();
    }

    /// <summary>None leaves the one who is there.</summary>
    public void ShowHeroes(SceneObject? attacker, SceneObject? defender)
    {
        End();
        if (attacker != null) helper.attacker = attacker;
        if (defender != null) helper.defender = defender;
        helper.Load();
        Begin();
    }

    void Begin()
    {
        End();
        if (player.roles.Count == 0 || director.Timeline == null) return;
        TimelinePreview.Active = false;
        scale = 1; // it may have been halted in bullet time
        Clock.Scale = halted ? 0 : 1;
        if (Buff != null && player.hub != null && player.hub.fxManager != null)
            player.hub.fxManager.AddBuffFx(player.roles[2].node!, 1, 1, Buff);
        if (Lit && player.dimPlaneRenderer != null)
        {
            player.dimPlaneRenderer.SetBattlePlayer(player);
            (light.player, light.dimRenderer, light.targetIdList) = (player, player.dimPlaneRenderer, [.. player.roles.Keys]);
            light.Play(false);
        }
        helper.Bind();
        director.Time = 0;
        director.Play();
        (shown, rested) = (true, 0);
        Tell();
    }

    /// <summary>The two are as before.</summary>
    void End()
    {
        director.Stop();
        light.Stop();
        foreach (Role role in player.roles.Values)
        {
            if (role.IsDead()) role.NotifyRevive();
            if (player.hub != null && player.hub.fxManager != null) player.hub.fxManager.ClearBuffFx(role.node!);
            role.Reset();
        }
        shown = false;
    }

    protected override void OnUpdate()
    {
        if (director.State != DirectorState.Stopped) return;
        if (shown) light.Stop();
        shown = false;
        if ((rested += Clock.Delta) >= rest) Begin();
    }

    // ---- moment by moment ----

    /// <summary>Goes on by one frame and stands still.</summary>
    public void Step()
    {
        Halted = true;
        Clock.Scale = scale;
        steppedIn = Clock.Frame;
    }

    protected override void OnLateUpdate()
    {
        if (shown) Tell();
        if (steppedIn is not { } frame || Clock.Frame <= frame) return;
        steppedIn = null;
        scale = Clock.Scale; // the skill may have changed it
        Clock.Scale = 0;
    }

    void Tell()
    {
        if (slider == null) return;
        following = true;
        (slider.Max, slider.Value) = ((float)director.Length, (float)director.Time);
        following = false;
    }

    void Drag(float time)
    {
        if (!following) Seek(time);
    }

    /// <summary>Stands still at a moment of the skill. Particles and moves are as they would be then.</summary>
    public void Seek(float time)
    {
        Halted = true;
        Begin();
        TimelinePreview.Active = true;
        if (director.Timeline == null) return;
        // Effects are aimed as they begin, at where the heroes are then.
        foreach (double start in director.Timeline.tracks.OfType<ParticleAttackTrack>().SelectMany(static track => track.clips)
            .Select(static clip => clip.start).Where(start => start > 0 && start < time).Distinct().Order())
        {
            GoTo(start - 0.001);
            GoTo(start);
        }
        GoTo(time);
        Clock.Scale = 0; // whatever the skill does to it
        AnimationTriggerClip? move = director.Timeline.tracks.Where(static track => !track.muted).SelectMany(static track => track.clips)
            .OfType<AnimationTriggerClip>().Where(clip => clip.start <= time).MaxBy(static clip => clip.start);
        if (move is { animator: { Alive: true } animator }) Pose(animator, move.template.trigger, time - (float)move.start);
    }

    void GoTo(double time)
    {
        director.Time = time;
        director.Evaluate();
    }

    static void Pose(Animator animator, string trigger, float time)
    {
        animator.Rebind();
        animator.SetTrigger(trigger);
        animator.Evaluate();
        AnimatorStateInfo state = animator.GetNextState() is { Name.Length: > 0 } next ? next : animator.GetState();
        if (state.Length > 0) animator.Play(state.Name, 0, time / state.Length);
        animator.Evaluate();
    }
}
