namespace VelkorEnter;

/// <summary>How one part of a panel pops up.</summary>
[Authored]
public class UIAnimData
{
    public Transform target = null!;
    /// <summary>Seconds until it comes, and how long that takes.</summary>
    public float time, showTime = 0.25f;
    [Runtime] public Vector3 scale;
    [Runtime] public Tween? tweener;

    public void OnOpen(Vector3 scale)
    {
        this.scale = scale;
        tweener?.Kill();
        if (target is not { Alive: true } part) return;
        part.LocalScale = default;
        ToolMgr.Instance.DelayCallBack(Show, time);
    }

    public void Show()
    {
        if (target is { Alive: true } part) tweener = Tween.Scale(part, scale, showTime);
    }
}
