namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>Lets its object tremble now and then, as soon as <see cref="Shaked"/> was called.</summary>
public class ShakedComp(ComponentMgr owner, bool isLocal) : BaseComponent(owner)
{
    /// <summary>Seconds of rest before it trembles, and of trembling.</summary>
    public float delayTime = 2, ShakedTime = 0.5f;
    /// <summary>At most so far to the right and up, in each of so many frames; then it is back at its place for one.</summary>
    public float strength = 10, frequency = 1;
    public bool loop = true;
    float timer;
    bool isShaked, isInitPos;
    Vector3 defaultPos;
    int count;

    Vector3 Place
    {
        get => isLocal ? Owner.Transform.LocalPosition : Owner.Transform.Position;
        set
        {
            if (isLocal) Owner.Transform.LocalPosition = value;
            else Owner.Transform.Position = value;
        }
    }

    public void Shaked() => isShaked = true;

    /// <summary>Leaves the object where it is.</summary>
    public void Stop() => isShaked = false;

    public override void Update()
    {
        if (!enable || !isShaked) return;
        if (timer <= delayTime)
        {
            timer += Clock.Delta;
            return;
        }
        if (!isInitPos) (defaultPos, isInitPos) = (Place, true);
        if (timer > delayTime + ShakedTime)
        {
            if (loop) timer = 0;
            return;
        }
        if (count == frequency) (Place, count) = (defaultPos, 0);
        else
        {
            Place += new Vector3(RandomSource.Shared.Range(0, strength), RandomSource.Shared.Range(0, strength), 0);
            count++;
        }
        timer += Clock.Delta;
    }
}
