namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;

/// <summary>A riddle in which something fills before the player's choice is judged.</summary>
public abstract class TimedLevelBehavior : LevelBehavior
{
    /// <summary>Seconds until the judgement.</summary>
    public float LoadTime = 2;

    /// <summary>What fills.</summary>
    [Runtime] public Image? Handle;
    /// <summary>From 0 to 1.</summary>
    [Runtime] public float timer;

    /// <summary>Time runs.</summary>
    protected abstract bool Filling { get; }

    /// <summary>Asks for the picture that fills. It comes from the host: perhaps late, perhaps when the riddle is gone.</summary>
    protected void Bring(string name, Action<Image> arrived) => UIManager.Instance.Create(name, UILayer.top, made =>
    {
        if (made is not { Alive: true }) return;
        if (!Alive || made.Get<Image>() is not { Alive: true } picture)
        {
            DestroyNow(made);
            return;
        }
        Handle = made.Transform.Find("Handle") is { Alive: true } part ? part.SceneObject.Get<Image>() : null;
        made.Active = Filling;
        arrived(picture);
    });

    /// <summary>Tells when the time is over.</summary>
    protected bool Fill()
    {
        timer += Clock.Delta / LoadTime;
        ShowFilled(timer);
        if (timer < 1) return false;
        timer = 0;
        return true;
    }

    protected void ShowFilled(float share)
    {
        if (Handle is { Alive: true } handle) handle.FillAmount = share;
    }
}
