namespace ryxTessolin.Scripts.Level;

/// <summary>One piece is right.</summary>
public class DragLevelBehavior2 : SlotLevelBehavior
{
    public List<SceneObject> Flags = [];
    /// <summary>The right one.</summary>
    public int PassIndex;
    /// <summary>Where the tick appears. It goes with the judgement.</summary>
    public SceneObject? True;

    protected override List<SceneObject> Pieces => Flags;

    protected override bool IsRight() => mInfo!.id == PassIndex;

    protected override void Approve()
    {
        if (True is { Alive: true } place) Tick(place, JudgePass);
        else JudgePass();
    }

    public override void JudgePass()
    {
        if (True is { Alive: true } place) place.Active = false;
        base.JudgePass();
    }
}
