namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>Something hidden is seen through a window that can be dragged. Its middle has to come to what is looked for.</summary>
public class SearchLevelBehavior1 : LevelBehavior
{
    public SpriteMask? Mask;
    public Transform? Target;
    /// <summary>How near, in units.</summary>
    public float limit = 0.1f;

    protected override void OnStart()
    {
        base.OnStart();
        if (Mask is { Alive: true } window) window.SceneObject.Add<DragBehavior>().OnMouseDragCallBack = Jugde;
    }

    public void Jugde()
    {
        if (Mask is not { Alive: true } window || Target is not { Alive: true } hidden) return;
        Bounds bounds = window.Bounds;
        if (!bounds.Contains(hidden.Position) || Utilities.CompareDistance(bounds.Center, hidden.Position, limit)) return;
        if (window.Get<DragBehavior>() is { Alive: true } drag) drag.Enabled = false;
        Win();
    }
}
