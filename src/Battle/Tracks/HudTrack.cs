#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Fades a hero's bars while he does something great.</summary>
public class HudTrack : NodeTrack;

public class HudClip : NodeClip<HudBehaviour>;

[Authored]
public class HudBehaviour : NodeBehaviour
{
    public Curve alpha = Curve.Ease(0, 1, 1, 0);

    /// <summary>Buffs and warnings go for good.</summary>
    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        if (node != null && node.Hud != null) node.Hud.Clear();
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound) => Fade(alpha.Evaluate(clip.Part));

    public override void OnLeave(TimelineNode clip, TimelineFrame frame) { } // for scripts to replace
    public override void OnGraphStop(TimelineNode clip) => Fade(1);

    void Fade(float to)
    {
        if (node != null && node.Hud != null) node.Hud.SetAlpha(to);
    }
}
