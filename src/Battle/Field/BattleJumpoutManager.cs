namespace Ostra.Battle;

/// <summary>Where heroes leap out of their cells to, and what carries them meanwhile.</summary>
public class BattleJumpoutManager : BattleComponent
{
    public Bounds upper, lower;
    /// <summary>Idle ones, the one given back last at the end.</summary>
    [Runtime] public List<SceneObject> jumpoutNodeCache = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (Transform child in Transform.Children) jumpoutNodeCache.Add(child.SceneObject);
    }

    /// <summary>In the world, for the side on which a node stands.</summary>
    public Bounds GetJumpBounds(BattleActorNode node)
    {
        Bounds side = node.Position > 5 ? upper : lower;
        return Bounds.FromCorners(Transform.TransformPoint(side.Min), Transform.TransformPoint(side.Max));
    }

    public Transform AllocJumpoutNode()
    {
        if (jumpoutNodeCache.Count == 0) return new SceneObject("JumpNode", Transform).Transform;
        Transform last = jumpoutNodeCache[^1].Transform;
        jumpoutNodeCache.RemoveAt(jumpoutNodeCache.Count - 1);
        return last;
    }

    public void ReleaseJumpoutNode(Transform t) => jumpoutNodeCache.Add(t.SceneObject);
}
