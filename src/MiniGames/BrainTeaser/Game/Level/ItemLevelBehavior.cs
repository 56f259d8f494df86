namespace ryxTessolin.Scripts.Level;

/// <summary>Items can be dragged, and are judged one by one when they are let go. What flies can't be seized.</summary>
public abstract class ItemLevelBehavior : LevelBehavior
{
    public List<SpriteRenderer> Targets = [];
    public List<Transform> ItemPoses = [];
    public List<SpriteRenderer> Items = [];
    /// <summary>In units a second.</summary>
    public float ItemSpeed = 2;

    /// <summary>Marks where each item began.</summary>
    [Runtime] public List<SceneObject> tempPoses = [];

    protected override void OnStart()
    {
        base.OnStart();
        for (int i = 0; i < Items.Count; i++)
        {
            SceneObject home = new($"home {i}", Transform);
            home.Transform.Position = Items[i].Transform.Position;
            tempPoses.Add(home);
            MoveToTarget flight = Items[i].SceneObject.Add<MoveToTarget>();
            (flight.Target, flight.Speed) = (home.Transform, ItemSpeed);
            flight.StopMove();
            DragBehavior hold = Items[i].SceneObject.Add<DragBehavior>();
            (hold.id, hold.OnMouseUpCallBack_Int) = (i, Jugde);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (SceneObject home in tempPoses) Destroy(home);
        base.OnDestroyed();
    }

    /// <summary>An item was let go.</summary>
    public abstract void Jugde(int id);

    protected void Fly(int id, Transform? to, Action arrived)
    {
        Allow(id, false);
        MoveToTarget flight = Items[id].SceneObject.Get<MoveToTarget>()!;
        (flight.Target, flight.CallBack) = (to, arrived);
        flight.StartMove();
    }

    protected void Allow(int id, bool allowed)
    {
        if (Items[id].SceneObject.Get<DragBehavior>() is { Alive: true } hold) hold.Enabled = allowed;
    }
}
