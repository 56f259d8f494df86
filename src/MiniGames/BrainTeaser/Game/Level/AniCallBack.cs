namespace ryxTessolin.Scripts.Level;

/// <summary>Tells that a clip has ended, if the clip's last event calls <see cref="DeadEnd"/>.</summary>
public class AniCallBack : Component
{
    [Runtime] public Action<Animator?>? DeadEndCallback;

    public void DeadEnd() => DeadEndCallback?.Invoke(Get<Animator>());
}
