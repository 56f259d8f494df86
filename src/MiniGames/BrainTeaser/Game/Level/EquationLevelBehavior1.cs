namespace ryxTessolin.Scripts.Level;

/// <summary>
/// Scales. After each weight that lands they show which side is heavier. They have to show nothing at all: both sides weigh 0.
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
    }

    bool Lies(int item, int pan) => Items[item].Bounds.Intersects(Targets[pan].Bounds);

    public void Check()
    {
        int left = 0, right = 0;
        for (int i = 0; i < Items.Count; i++)
        {
            if (Lies(i, 0)) left += ItemWeight[i];
            if (Lies(i, 1)) right += ItemWeight[i];
        }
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
