/*
 * Waits for ONTARGET, then slides blank to moveTargetOfBlank frame by frame and wins on arrival.
 * OnTarget only sets the direction and moveBlank; OnUpdate does the moving while that flag is set.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.Utils;
using ryxTessolin.Scripts.Common;

/// <summary>Any piece that arrives on its slot lets something slide away, and then the riddle is solved.</summary>
public class DragLevelBehavior0 : LevelBehavior
{
    /// <summary>What slides, one unit in a second, and where to.</summary>
    public Transform? blank, moveTargetOfBlank;
    [Runtime] public bool moveBlank;
    [Runtime] public Vector3 moveDirOfBlank;

    protected override void OnStart()
    {
        base.OnStart();
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
    }

    protected override void OnDestroyed()
    {
        // Takes back what OnStart added, so that the event no longer calls a destroyed riddle.
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
        base.OnDestroyed();
    }

    public void OnTarget(TargetController.TargetInfo piece)
    {
        piece.Keep();
        moveBlank = blank is { Alive: true } && moveTargetOfBlank is { Alive: true };
        if (moveBlank) moveDirOfBlank = Utilities.Direction(moveTargetOfBlank!.Position - blank!.Position);
    }

    protected override void OnUpdate()
    {
        if (!moveBlank || blank is not { Alive: true } slides || moveTargetOfBlank is not { Alive: true } goal) return;
        // The distance that would remain after this frame's step. With 0.5 to go and a frame of
        // 0.02, 0.48 remains and it steps on; with 0.025 to go, 0.005 remains and it is put
        // exactly on the goal.
        float left = Vector3.Distance(slides.Position, goal.Position) - Clock.Delta;
        if (left > 0.01f)
        {
            slides.Position += Vector3.Transform(moveDirOfBlank * Clock.Delta, slides.Rotation);
            return;
        }
        slides.Position = goal.Position;
        // Cleared before the win, or the next frame would win again.
        moveBlank = false;
        Win();
    }
}
