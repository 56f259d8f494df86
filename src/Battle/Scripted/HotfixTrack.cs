/*
 * Gives skill timelines tracks, clips and behaviours whose doings scripts supply. A track adds a
 * plain mixer to the graph; a clip adds its template and hands the resulting node's behaviour to
 * AppendLogic. The numbered classes at the end pair up, so that clip 3 carries behaviour 3.
 * BattleTracksBinding looks a handler up by a track's exact type, so each numbered track can be
 * bound in its own way.
 */
namespace Ostra.Hotfix;

/// <summary>A track whose clips scripts give their behaviour.</summary>
public abstract class HotfixTrack : TimelineTrack
{
    public override Type BindsTo => typeof(BattleActorNode);

    /// <summary>
    /// Each call makes a new mixer, so tracks share none; inputs is passed on to the graph with it.
    /// </summary>
    public override TimelineNode? CreateMixer(TimelineGraph graph, SceneObject owner, int inputs) =>
        graph.Add(new DefaultMixerBehaviour(), inputs);
}

/// <summary>A clip that tells scripts of every playing.</summary>
public abstract class HotfixClip<T> : TimelineClip where T : HotfixPlayableBehaviour, new()
{
    /// <summary>
    /// Made by new(), so a clip has a behaviour to give the graph even before anything is filled
    /// in.
    /// </summary>
    [Runtime] public T template = new();
    public Animator? animator { get; set; }

    /// <param name="clone">The behaviour of the playing that begins, for scripts to fill.</param>
    public void AppendLogic(T clone) { }

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode node = graph.Add(template);
        // Taken from the node, not from template, because scripts are to fill the behaviour of
        // this playing. The cast needs the node to hold a T.
        AppendLogic((T)node.Behaviour);
        return node;
    }
}

/// <summary>Does nothing until scripts replace its calls.</summary>
public abstract class HotfixPlayableBehaviour : TimelineBehaviour
{
    public Curve? curve1, curve2, curve3;
    public List<float>? floatList;
    public List<bool>? boolList;
    public List<BattleActorNode>? nodeList;
    public Animator? animator;

    /// <summary>
    /// These are empty rather than abstract, so that the numbered classes need no bodies.
    /// </summary>
    public override void OnGraphStart(TimelineNode node) { }
    public override void OnGraphStop(TimelineNode node) { }
    public override void OnCreated(TimelineNode node) { }
    public override void OnDestroyed(TimelineNode node) { }
    public override void OnWait(TimelineNode node, TimelineFrame frame) { }
    public override void OnEnter(TimelineNode node, TimelineFrame frame) { }
    public override void OnLeave(TimelineNode node, TimelineFrame frame) { }
    public override void OnPrepareData(TimelineNode node, TimelineFrame frame) { }
    public override void OnPrepare(TimelineNode node, TimelineFrame frame) { }
    public override void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound) { }

    public void SetAnimator(Animator a) => animator = a;

    /// <summary>
    /// True sets the trigger named str, false takes back one that is still pending. The animator
    /// must have been set before.
    /// </summary>
    public void TriggerAnimator(bool boolean, string str)
    {
        if (boolean) animator!.SetTrigger(str);
        else animator!.ResetTrigger(str);
    }
}

// They are many and differ by name only, because saved skills tell them apart by it.
public class HotfixTrack1 : HotfixTrack;
/// <summary>
/// A handler registered for HotfixTrack itself isn't found for these, as the lookup takes no
/// account of base classes.
/// </summary>
public class HotfixTrack2 : HotfixTrack;
public class HotfixTrack3 : HotfixTrack;
public class HotfixTrack4 : HotfixTrack;
public class HotfixTrack5 : HotfixTrack;
public class HotfixTrack6 : HotfixTrack;
/// <summary>
/// The type argument decides what the template is made of, so the numbers of clip and behaviour
/// must stay in step.
/// </summary>
public class HotfixClip1 : HotfixClip<HotfixPlayableBehaviour1>;
public class HotfixClip2 : HotfixClip<HotfixPlayableBehaviour2>;
public class HotfixClip3 : HotfixClip<HotfixPlayableBehaviour3>;
public class HotfixClip4 : HotfixClip<HotfixPlayableBehaviour4>;
public class HotfixClip5 : HotfixClip<HotfixPlayableBehaviour5>;
public class HotfixClip6 : HotfixClip<HotfixPlayableBehaviour6>;
public class HotfixPlayableBehaviour1 : HotfixPlayableBehaviour;
public class HotfixPlayableBehaviour2 : HotfixPlayableBehaviour;
public class HotfixPlayableBehaviour3 : HotfixPlayableBehaviour;
public class HotfixPlayableBehaviour4 : HotfixPlayableBehaviour;
public class HotfixPlayableBehaviour5 : HotfixPlayableBehaviour;
public class HotfixPlayableBehaviour6 : HotfixPlayableBehaviour;
