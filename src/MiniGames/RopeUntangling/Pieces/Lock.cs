namespace SnarvelMiniGame;

/// <summary>What a rope says about locks: whether it is locked, or whose locks its key opens.</summary>
[Authored]
public sealed class RopeLock(bool isLocking, List<int>? indexs)
{
    public bool isLocking = isLocking;
    public List<int>? indexs = indexs;

    public RopeLock() : this(false, null) { }
}

/// <summary>The lock, in the colour of the rope that has its key.</summary>
public sealed class Lock : Component, IClickable
{
    [Runtime] public int ID;
    [Authored] MeshRenderer?[] LockRenderers = [];

    public MeshRenderer?[] lockRenderers => LockRenderers;

    public void Init(int ID, Vector3 pos)
    {
        this.ID = ID;
        Transform.LocalPosition = pos;
    }

    public void OnClicked() { }
}
