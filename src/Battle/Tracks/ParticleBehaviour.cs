#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Shows copies of an effect while its clip plays. They are made, and stand still, when the timeline begins.</summary>
[Authored]
public abstract class ParticleBehaviour : TimelineBehaviour
{
    public SceneObject? templateObject;
    [Runtime] public Transform? parent;
    [Runtime] public List<ParticleSystemDriver> drivers = [];

    protected ParticleSystemDriver Add(TimelineNode clip)
    {
        ParticleSystemDriver driver = new(templateObject);
        driver.PrepareParticleSystem((float)clip.Duration);
        drivers.Add(driver);
        return driver;
    }

    /// <summary>Each time the clip begins.</summary>
    protected virtual void Place(ParticleSystemDriver driver, int index) { }

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        for (int i = 0; i < drivers.Count; i++)
        {
            Place(drivers[i], i);
            drivers[i].Play();
        }
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        foreach (ParticleSystemDriver driver in drivers) driver.Simulate((float)clip.Time, (float)clip.Duration);
    }

    public override void OnLeave(TimelineNode clip, TimelineFrame frame)
    {
        foreach (ParticleSystemDriver driver in drivers) driver.Clear();
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        foreach (ParticleSystemDriver driver in drivers) driver.Destroy();
        drivers.Clear();
    }
}
