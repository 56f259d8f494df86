namespace DovrikEnter;

/// <summary>An object that is shown again leaves no streak from where it was.</summary>
public class ClearTrail : Component
{
    public TrailRenderer? trailRenderer;

    protected override void OnEnabled()
    {
        if (trailRenderer == null) trailRenderer = Get<TrailRenderer>();
        if (trailRenderer is { Alive: true } trail) trail.Clear();
    }
}
