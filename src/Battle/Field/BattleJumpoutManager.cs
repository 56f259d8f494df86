namespace Ostra.Battle;

/// <summary>Where heroes leap out of their cells to, and what carries them meanwhile.</summary>
public class BattleJumpoutManager : BattleComponent
{
    public Bounds upper, lower;
    [Runtime] public List<SceneObject> jumpoutNodeCache = [];

    public Bounds GetJumpBounds(BattleActorNode node) => throw new NotImplementedException();
    public Transform AllocJumpoutNode() => throw new NotImplementedException();
    public void ReleaseJumpoutNode(Transform t) => throw new NotImplementedException();
}
