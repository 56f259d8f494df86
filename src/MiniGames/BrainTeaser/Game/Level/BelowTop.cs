namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>Keeps a thing of the picture so far below the screen's upper edge, whatever the window's shape.</summary>
public class BelowTop : Component
{
    public float Distance;

    protected override void OnLateUpdate()
    {
        if (GameMgr.Instance is not { Alive: true, MainCamera: { Alive: true } camera }) return;
        Vector3 place = Transform.Position;
        Transform.Position = place with { Y = camera.Transform.Position.Y + camera.OrthographicSize - Distance };
    }
}
