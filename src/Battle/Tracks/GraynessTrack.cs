#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A hero turns grey, and stays so until his card is reset.</summary>
public class GraynessTrack : NodeTrack;

public class GraynessClip : TimelineClip
{
    public GraynessBehaviour template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

[Authored]
public class GraynessBehaviour : TimelineBehaviour
{
    public Curve curve = Curve.Ease(0, 0, 1, 1);
    /// <summary>For scripts.</summary>
    [Runtime] public bool flashed;
    [Runtime] public BattleActorNode? node;
    [Runtime] public float inverseDuration = 1;

    public override void OnGraphStart(TimelineNode clip) => inverseDuration = clip.Duration > 0 ? 1 / (float)clip.Duration : 1;

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (node == null) node = bound as BattleActorNode;
        UpdateGrayScale((float)(clip.Time * inverseDuration));
    }

    public override void OnLeave(TimelineNode clip, TimelineFrame frame)
    {
        if (frame.Running) UpdateGrayScale(1);
    }

    public override void OnGraphStop(TimelineNode clip) => UpdateGrayScale(1);

    /// <param name="time">Part of the clip's length.</param>
    public void UpdateGrayScale(float time)
    {
        if (node != null && node.card != null) node.card.SetGrayness(curve.Evaluate(time));
    }
}
