#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A hero dissolves.</summary>
public class CardDissolveTrack : NodeTrack;

public class CardDissolveClip : NodeClip<CardDissolveBehaviour>;

[Authored]
public class CardDissolveBehaviour : NodeBehaviour
{
    public Curve dissolve = Curve.Ease(0, 0, 1, 1);
    /// <summary>The hero is whole again when the skill ends; otherwise when his card is reset.</summary>
    public bool autoReset = true;

    bool HasCard => node != null && node.card != null;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        if (HasCard) node!.card!.MarkResetting(CardResetting.CardDisslove);
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (HasCard) node!.card!.SetDissolve(dissolve.Evaluate(clip.Part));
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        if (autoReset && HasCard) node!.card!.SetDissolve(0);
    }
}
