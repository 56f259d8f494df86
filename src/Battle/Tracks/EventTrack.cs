#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Tells the battle what a skill does and when: "OnHit", "OnDie", "OnNext", "OnRevive", "OnLuaCallback".</summary>
#if GAME_TRACKS
public class EventTrack : HitTrack
#else
public class EventTrack : EffectTrack
#endif
{
    [Runtime] public Episode? bindEpisode;

    protected override void HandDown(TimelineGraph graph)
    {
        if (bindEpisode is null) return;
        foreach (EventClip clip in clips.OfType<EventClip>()) clip.bindEvent = bindEpisode;
    }
}

public class EventClip : TimelineClip, ISkillEvent
{
    public EventBehaviour template = new();
    string ISkillEvent.EventName => template.eventName;
    public Episode? bindEvent { get; set; }

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ((EventBehaviour)made.Behaviour).bindEvent = bindEvent;
        return made;
    }
}

/// <summary>
/// Once in every playing: when the clip begins or, if that never comes, when the timeline stops. So no hit is lost with a skill that is cut
/// short.
/// </summary>
[Authored]
public class EventBehaviour : TimelineBehaviour, iEditClip
{
    public string eventName = "", param = "";
    [Runtime] public Episode? bindEvent;
    [Runtime] public bool excuted; // scripts spell it so

    public string configId { get => eventName; set => eventName = value; }

    public override void OnEnter(TimelineNode clip, TimelineFrame frame) => Execute();
    public override void OnGraphStop(TimelineNode clip) => Execute();

    void Execute()
    {
        if (excuted) return;
        excuted = true; // first: what follows may stop this timeline
        ExeEvent();
    }

    public void ExeEvent()
    {
        if (bindEvent?.player != null) bindEvent.player.OnEventEpisode(eventName, param, bindEvent);
    }
}

/// <summary>An event in a file of its own.</summary>
public class EventAsset : TimelineConfig<EventBehaviour>;
