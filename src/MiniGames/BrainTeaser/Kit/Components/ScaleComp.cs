namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>Grows its object from one size to another, and back as often as it is told.</summary>
public class ScaleComp(ComponentMgr owner) : BaseComponent(owner)
{
    public bool isLoop;
    Vector3 oriScale = Vector3.One, toScale = Vector3.One, fromScale = Vector3.One, curScale;
    float timer, scaleTime = 1;
    Action? callBack;
    int maxCount = 1, curCount;

    /// <summary>Seconds of one way.</summary>
    public float ScaleTime { get => scaleTime; set => scaleTime = value > 0 ? value : 1; }

    public void SetFromScale(Vector3 scale) => Owner.Transform.LocalScale = fromScale = oriScale = scale;
    public void SetToScale(Vector3 scale) => toScale = scale;

    /// <summary>At the end; of one that loops, after each way.</summary>
    public void SetCallBack(Action? call) => callBack = call;

    /// <summary>How many ways follow the first.</summary>
    public void SetCount(int count) => maxCount = count;

    public void Stop()
    {
        Owner.Transform.LocalScale = oriScale;
        isLoop = false;
        timer = scaleTime;
    }

    public void Scale() => Owner.Transform.LocalScale = curScale = fromScale + (toScale - fromScale) * (timer / scaleTime);

    public override void Update()
    {
        if (!enable || timer == scaleTime) return;
        timer += Clock.Delta;
        if (timer >= scaleTime)
        {
            if (isLoop || curCount < maxCount)
            {
                (fromScale, toScale, timer) = (toScale, fromScale, 0);
                if (isLoop) callBack?.Invoke();
                else curCount++;
            }
            else
            {
                timer = scaleTime;
                callBack?.Invoke();
            }
        }
        if (Owner.Alive) Scale();
    }
}
