/*
 * Wraps one line object so that it can serve many strokes. SetData shows it, SetLine replaces its
 * points during drawing, HideLine starts the fade that OnUpdate carries out, and ClearData puts it
 * back to ItemState.None, the state in which PlayerMgr looks for a line to reuse.
 */
namespace DovrikEnter;

/// <summary>A stroke that the player sees, and that fades after it was drawn.</summary>
public class LineProxy
{
    public const float HIDE_TIME = 1;

    readonly Color lineColor;
    readonly LineRenderer lineRender;

    public SceneObject ItemGO { get; }
    public Transform Trans { get; }
    public ItemState State { get; private set; }
    public LineRenderer Lines => lineRender;
    public bool isHide;
    public float curTime;

    public LineProxy(SceneObject _itemGO)
    {
        (ItemGO, Trans, lineRender) = (_itemGO, _itemGO.Transform, _itemGO.Get<LineRenderer>()!);
        lineColor = lineRender.SharedMaterial is { Alive: true } material ? material.Color : Color.White;
    }

    public void SetData()
    {
        State = ItemState.Use;
        ItemGO.Active = true;
    }

    public void SetLine(List<Vector3> points) => lineRender.SetPoints(points);
    public void HideLine() => isHide = true;

    public void OnUpdate()
    {
        if (State != ItemState.Use || !isHide) return;
        curTime += Clock.Delta;
        // As HIDE_TIME is 1, seconds passed equal the share faded: after 0.25 s alpha is 0.75.
        // Another duration would break this match.
        SetAlpha(1 - curTime);
        if (curTime >= HIDE_TIME) ClearData();
    }

    public void SetAlpha(float alpha)
    {
        if (lineRender.Material is { Alive: true } material) material.SetColor("_Color", lineColor.WithAlpha(alpha));
    }

    public void ClearData()
    {
        // A line that is already hidden returns here, so all lines can be cleared repeatedly.
        if (!ItemGO.Alive || !ItemGO.Active) return;
        (curTime, isHide) = (0, false);
        SetAlpha(1);
        lineRender.PointCount = 0;
        State = ItemState.None;
        ItemGO.Active = false;
    }
}
