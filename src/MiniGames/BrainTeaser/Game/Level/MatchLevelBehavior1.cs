namespace ryxTessolin.Scripts.Level;

/// <summary>Each item belongs to the target of its number, where it then stays.</summary>
public class MatchLevelBehavior1 : ItemLevelBehavior
{
    /// <summary>How many lie where they belong.</summary>
    [Runtime] public int matchCount;

    public override void Jugde(int id)
    {
        if (!Items[id].Bounds.Intersects(Targets[id].Bounds))
        {
            Fly(id, tempPoses[id].Transform, () => Allow(id, true));
            return;
        }
        Fly(id, ItemPoses[id], AddMatchCount);
        if (Items[id].SceneObject.Get<BoxCollider2D>() is { Alive: true } collider) collider.Enabled = false;
    }

    public void AddMatchCount()
    {
        if (++matchCount == Targets.Count) Win();
    }
}
