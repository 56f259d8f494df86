namespace ryxTessolin.Scripts.Level;

/// <summary>Any piece is right, if the device is being shaken when the sand has run out: what lay in bed then sleeps.</summary>
public class ShakeLevelBehavior1 : SlotLevelBehavior
{
    public List<SceneObject> Items = [];
    /// <summary>In units of gravity, what one axis has to exceed.</summary>
    public float strength;

    protected override List<SceneObject> Pieces => Items;

    protected override bool IsRight()
    {
        Vector3 felt = Input.Acceleration;
        return felt.X > strength || felt.Y > strength || felt.Z > strength;
    }

    protected override void Approve()
    {
        Move("Target", false);
        Move("SleepingBaby", true);
        JudgePass();

        static void Move(string name, bool moves)
        {
            if (SceneObject.Find(name) is { Alive: true } found && found.Get<Animator>() is { Alive: true } animator)
                animator.Enabled = moves;
        }
    }
}
