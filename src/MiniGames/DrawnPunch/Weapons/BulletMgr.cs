/*
 * Turns the messages that ask for shots into flying bullets, and keeps them in three lists by who
 * shot them: enemies, the hero, traps. Init registers the handlers; each shot handler lets Take
 * find a resting bullet or make one, then SetData launches it. OnUpdate ages those in use, and a
 * restart puts them to rest, where Take can find them again.
 */
namespace DovrikEnter;

/// <summary>All that was shot.</summary>
public class BulletMgr : Singleton<BulletMgr>
{
    public List<BulletItemView> bulletList = [];
    public List<BulletTrapItemView> bulletTrapList = [];
    public List<BulletPlayerItemView> bulletPlayerList = [];

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.RestartGame, OnRestartGame), (SendType.TryCreateBullet, OnTryCreateBullet),
        (SendType.TryCreatePlayerBullet, OnTryCreatePlayerBullet), (SendType.CreateTrapCannonBullet, OnCreateTrapCannonBullet),
    ];

    public void Init() => Send.RegisterMsg(Heard);

    public void Clear()
    {
        bulletList.Clear();
        bulletTrapList.Clear();
        bulletPlayerList.Clear();
        // Heard builds a new array here, but delegates to the same method of the same object
        // compare as equal, so these match the ones from Init.
        Send.UnregisterMsg(Heard);
    }

    void Each(Action<BulletView> call)
    {
        // The lists are joined into a new array, so a bullet added to one of them during a call
        // can't upset the loop.
        foreach (BulletView bullet in (BulletView[])[.. bulletList, .. bulletPlayerList, .. bulletTrapList])
            if (bullet.State == ItemState.Use) call(bullet);
    }

    public void OnUpdate() => Each(static bullet => bullet.OnUpdate());
    void OnRestartGame(object[] _objs) => Each(static bullet => bullet.ClearData());

    /// <summary>One that has come to rest, or a new one.</summary>
    static T? Take<T>(List<T> list, BulletType type, string name, Func<SceneObject, T> make) where T : BulletView
    {
        T? bullet = list.Find(each => each.State == ItemState.None && each.Type == type);
        if (bullet == null && ObjectPool.Instance.Get("Bullet", name, false) is { Alive: true } made) list.Add(bullet = make(made));
        return bullet;
    }

    void OnTryCreateBullet(object[] _objs)
    {
        // The message holds type, direction, muzzle and shooter, in that order; with a dead muzzle
        // nothing is shot.
        BulletType type = (BulletType)_objs[0];
        if (_objs[2] is Transform { Alive: true } muzzle)
            Take(bulletList, type, $"bullet_{type}", item => new BulletItemView(item, type))
                ?.SetData(muzzle, (Vector3)_objs[1], (EnemyItemView)_objs[3]);
    }

    void OnTryCreatePlayerBullet(object[] _objs)
    {
        BulletType type = (BulletType)_objs[0];
        if (_objs[2] is Transform { Alive: true } muzzle)
            Take(bulletPlayerList, type, $"bullet_{type}_Player", item => new BulletPlayerItemView(item, type))
                ?.SetData(muzzle, (Vector3)_objs[1], (PlayerItemView)_objs[3]);
    }

    void OnCreateTrapCannonBullet(object[] _objs)
    {
        BulletType type = (BulletType)_objs[0];
        if (_objs[1] is Transform { Alive: true } barrel)
            Take(bulletTrapList, type, "bulletTrap", item => new BulletTrapItemView(item, type))?.SetData(barrel, (int)_objs[2]);
    }
}
