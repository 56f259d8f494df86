/*
 * Keeps the door's strength and plays its destruction. HitDoor messages lower HP until DoorExplore
 * swaps the door for its pieces and sends the messages that move the level on. EnemyMgr creates
 * this object and answers DoorExplored with Clear, which destroys the door and stops its
 * listening.
 */
namespace TraxenEnter;

/// <summary>The door at the end of the level. Soldiers break it; then the way to the houses is free.</summary>
public class DoorItemView
{
    public const float MAX_HP = 8;
    const float BLAST = 50, BLAST_RADIUS = 10, PIECES_STAY = 1.5f;

    public float HP { get; private set; } = MAX_HP;
    public SceneObject ItemGO { get; }

    public DoorItemView(SceneObject itemGO)
    {
        ItemGO = itemGO;
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard => [(SendType.HitDoor, OnHitDoor), (SendType.ShowAttackDoorFX, OnShowAttackDoorFX)];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        EngineObject.Destroy(ItemGO);
        ClearMsg();
    }

    public void OnShowAttackDoorFX(object[] _objs) =>
        PlayFxProxy.Instance.PlayFx("FrostSmoke", ItemGO.Transform.Position + new Vector3(0, 1.5f, -2), 1);

    public void OnHitDoor(object[] _objs)
    {
        if (LevelMgr.Instance.IsOver) return;
        // The first argument is the damage, as any number that Convert accepts; blows of 1 take
        // eight to break the door.
        HP -= Convert.ToSingle(_objs[0]);
        if (HP > 0) return;
        Send.SendMsg(SendType.DoorBroke);
        DoorExplore();
    }

    /// <summary>Beside the door lies another in pieces, hidden until now.</summary>
    public void DoorExplore()
    {
        // Position and pieces are looked up while the door still exists. The pieces are a sibling,
        // such as Door_root for Door; without one the messages below go out all the same.
        Vector3 place = ItemGO.Transform.Position;
        SceneObject? broken = ItemGO.Transform.Parent!.Find(ItemGO.Name + "_root") is { Alive: true } found ? found.SceneObject : null;
        ItemGO.Active = false;
        PlayFxProxy.Instance.PlayFx("Fx_Exploresion", place, 1, 2);
        if (broken is { Alive: true } pieces)
        {
            pieces.Active = true;
            foreach (Transform piece in pieces.Transform.Children)
                if (piece.Get<Body3D>() is { Alive: true } body) body.AddExplosion(BLAST, place, BLAST_RADIUS);
            // The pieces hang beside the door and not under it, so they outlast it until this
            // hides them.
            LevelTime.After(PIECES_STAY, () => pieces.Active = false);
        }
        Send.SendMsg(SendType.DoorExplored);
        Send.SendMsg(SendType.KingExplored);
        Send.SendMsg(SendType.CameraMove);
        Send.SendMsg(SendType.HideUI);
    }
}
