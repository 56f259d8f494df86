/*
 * Decides when the pieces a player places complete the equation. OnStart gives each item a
 * TargetController and one shared list of free blanks, then two events drive the rest. ONTARGET
 * takes a blank out of that list and checks the whole answer; RESTART_TARGET_MOVE puts it back.
 * Once each blank holds its own piece, the pieces are disabled and Passed ends the riddle.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Pieces fill the blanks. Each belongs in the blank of its number; what has none is there to tempt.</summary>
public class EquationLevelBehavior0 : LevelBehavior
{
    /// <summary>The blanks.</summary>
    public List<Transform> poses = [];
    /// <summary>
    /// Order counts: item i belongs in poses[i], and those past the last blank are the decoys.
    /// There must be at least as many items as blanks, since OnTarget reads pieces by the index of
    /// a blank.
    /// </summary>
    public List<SceneObject> items = [];
    /// <summary>Appears at the end.</summary>
    public SceneObject? LocalCanvas;

    /// <summary>The free blanks. All pieces know this list.</summary>
    [Runtime] public List<Transform> tempPoses = [];

    readonly List<TargetController> pieces = [];

    protected override void OnStart()
    {
        base.OnStart();
        tempPoses.AddRange(poses);
        foreach (SceneObject item in items)
        {
            TargetController piece = item.Get<TargetController>() is { Alive: true } own ? own : item.Add<TargetController>();
            piece.targetPoses = tempPoses;
            pieces.Add(piece);
        }
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, OnTargetLeave);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, OnTargetLeave);
        base.OnDestroyed();
    }

    public void OnTarget(TargetController.TargetInfo info)
    {
        if (info.targetPos is { Alive: true } blank) tempPoses.Remove(blank);
        for (int i = 0; i < poses.Count; i++)
            if (!pieces[i].onTarget || pieces[i].Info.targetPos != poses[i]) return; // lifted ones still remember theirs
        foreach (TargetController piece in pieces) piece.Enabled = false;
        Passed();
    }

    public void OnTargetLeave(TargetController.TargetInfo info)
    {
        // Remove takes out a single entry, so a blank listed twice would still count as free after
        // a piece lands on it.
        if (info.targetPos is { Alive: true } blank && !tempPoses.Contains(blank)) tempPoses.Add(blank);
    }

    public void Passed()
    {
        if (LocalCanvas is { Alive: true } last) last.Active = true;
        Win();
    }
}
