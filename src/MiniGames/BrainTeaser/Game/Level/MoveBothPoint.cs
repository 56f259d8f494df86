namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Components;
using ryxTessolin.Scripts.Common;

/// <summary>
/// Swings between two points until a touch of the screen drops it, or sends it to its child "Target". What it then meets first decides:
/// something solid stops it there, a trigger is a trap.
/// </summary>
public class MoveBothPoint : Component, IColliderPress, IContactBegin, ITriggerBegin
{
    [Runtime] public ComponentMgr? CM;
    /// <summary>In the world.</summary>
    public Vector3[] Poses = new Vector3[2];
    [Runtime] public Action? CollisionCallBack;
    public float Speed = 1;
    /// <summary>How much it weighs once it is dropped.</summary>
    public float DownScale = 2.5f;
    public float ToLeftSpeed = 1;
    public bool IsListenClick, toLeft;
    [Runtime] public Body2D? rb2;
    MoveToTarget? flight;
    bool decided;

    protected override void OnStart()
    {
        CM = SceneObject.Add<ComponentMgr>();
        rb2 = Get<Body2D>();
        CM.AddData(new MoveableData(1)).Speed = Speed;
        if (rb2 is { Alive: true } body) CM.AddComponent(new MoveOnPanthPhyComp(CM, body) { Path = [.. Poses] });
        flight = SceneObject.Add<MoveToTarget>();
        flight.Enabled = false;
        flight.Target = Transform.Find("Target");
    }

    protected override void OnUpdate()
    {
        // Not over buttons; colliders may lie under the pointer, too.
        if (Input.ButtonPressed(0) && World.Current.Pointers.Over().Canvas is not { Alive: true }) Drop(DownScale);
    }

    public void OnColliderPress()
    {
        if (Enabled) Drop(2);
    }

    void Drop(float weight)
    {
        if (!IsListenClick || decided || CM is not { Alive: true } behaviours) return;
        if (Get<TouchSound>() is { Alive: true } sound) sound.OnColliderPress(); // wherever the touch was
        behaviours.SetActive<MoveOnPanthPhyComp>(false);
        if (!toLeft)
        {
            if (rb2 is { Alive: true } body) body.GravityScale = weight;
            return;
        }
        if (flight is not { Alive: true, Target: { Alive: true } target }) return;
        flight.Speed = ToLeftSpeed;
        // It mustn't fly along, but go with the riddle.
        target.SetParent(LevelMgr.Instance.curLevel is { Alive: true } level ? level.Transform : Transform.Parent);
        flight.StartMove();
    }

    public void OnContactBegin(Contact contact)
    {
        if (decided) return;
        decided = true;
        if (rb2 is { Alive: true } body)
        {
            body.Sleep();
            body.Kind = BodyKind.Kinematic;
        }
        if (CM is { Alive: true } behaviours) behaviours.SetActive<MoveOnPanthPhyComp>(false);
        if (flight is { Alive: true } way) way.StopMove();
        CollisionCallBack?.Invoke();
    }

    public void OnTriggerBegin(Collider other)
    {
        if (decided) return;
        decided = true;
        SceneObject.Active = false;
        if (GameMgr.Instance is { Alive: true } game)
            game.PlayErrorX(false, Vector3.Zero, 1, true, () =>
            {
                if (LevelMgr.Instance.Holds(this)) LevelMgr.Instance.AsyncOpen(GameDataMgr.Instance.LevelIndex);
            });
    }
}
