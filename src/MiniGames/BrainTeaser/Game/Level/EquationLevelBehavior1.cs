namespace ryxTessolin.Scripts.Level;

/// <summary>
/// Scales. After each weight that lands they show which side is heavier. What lies on them has to weigh nothing at all, on either side.
/// </summary>
public class EquationLevelBehavior1 : ItemLevelBehavior
{
    static readonly string[] poses = ["LeftWin", "Balance", "LeftLose"];

    /// <summary>What each item weighs; below 0 it lifts.</summary>
    public List<int> ItemWeight = [];
    /// <summary>The tilt: 0 the left side is lighter, 1 none, 2 it is heavier.</summary>
    [Runtime] public int State;

    public override void Jugde(int id)
    {
        foreach (SpriteRenderer pan in Targets)
        {
            if (!pan.Bounds.Intersects(Items[id].Bounds)) continue;
            Fly(id, pan.Transform, () =>
            {
                Allow(id, true);
                Check();
            });
            return;
        }
        // It may have been all that was wrong.
        if (Enumerable.Range(0, Items.Count).Any(i => Lies(i, 0) || Lies(i, 1)) && Weight(0) == 0 && Weight(1) == 0) Check();
    }

    bool Lies(int item, int pan) => Items[item].Bounds.Intersects(Targets[pan].Bounds);

    int Weight(int pan) => Enumerable.Range(0, Items.Count).Where(i => Lies(i, pan)).Sum(i => ItemWeight[i]);

    public void Check()
    {
        int left = Weight(0), right = Weight(1);
        State = Math.Sign(left - right) + 1;
        for (int i = 0; i < poses.Length; i++) ShowChild(SceneObject, poses[i], i == State);
        if (Transform.Find(poses[State]) is { Alive: true } pose)
            for (int i = 0; i < Items.Count; i++)
            {
                Sit(i, 0, pose.Find("Pos1"));
                Sit(i, 1, pose.Find("Pos2"));
            }
        if (left == 0 && right == 0) Win();
    }

    void Sit(int item, int pan, Transform? place)
    {
        if (place is { Alive: true } seat && Lies(item, pan)) Items[item].Transform.Position = seat.Position;
    }
}
