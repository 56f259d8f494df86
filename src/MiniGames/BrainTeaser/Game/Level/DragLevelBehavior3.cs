/*
 * Hooks one piece's OnTargetBack, and on arrival loads the lit texture asynchronously. Picture,
 * On, Off and the win all wait in the load's callback, so they change together.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>The piece on its slot lights a room: its picture changes, one thing appears and another one goes.</summary>
public class DragLevelBehavior3 : LevelBehavior
{
    public TargetController? targetController;
    public SceneObject? On, Off;
    public SpriteRenderer? Room;

    protected override void OnStart()
    {
        base.OnStart();
        if (targetController is { Alive: true } piece) piece.OnTargetBack = OnTarget;
    }

    public void OnTarget()
    {
        targetController!.Enabled = false;
        ResMgr.Instance.LoadAsync<Texture>("Texture/On_Room", lit =>
        {
            // The riddle may be gone by the time the load ends; then, or without a texture,
            // nothing changes and nothing is won.
            if (!Alive || lit is not { Alive: true }) return;
            // Keeps the area of the picture shown before; without one, the whole texture is used.
            if (Room is { Alive: true } room)
                room.Sprite = new(lit, room.Sprite is { Alive: true } dark ? dark.Area : new(default, lit.Size), new(0.5f));
            if (On is { Alive: true } on) on.Active = true;
            if (Off is { Alive: true } off) off.Active = false;
            Win();
        });
    }
}
