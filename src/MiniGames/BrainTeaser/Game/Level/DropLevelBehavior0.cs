namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>
/// A thing rests on obstacles, which a touch takes away. On the goal it has won; a hazard makes it burst, and the riddle begins anew.
/// </summary>
public class DropLevelBehavior0 : LevelBehavior
{
    const int Goal = 12, Hazard = 11; // layers of what it may fall on
    const float LongestBurst = 4; // seconds

    public PhysicsCB? MainItem;
    /// <summary>Each object directly below it is an obstacle.</summary>
    public Transform? OtherItem;
    /// <summary>Shows the failure.</summary>
    public AniCallBack? Ani;
    [Runtime] public List<MouseCB> items = [];
    public Texture? MainSpriteWin;
    bool lost;

    protected override void OnCreated()
    {
        if (MainItem is { Alive: true } main) main.CEnter += OnItemCollision;
        if (OtherItem is not { Alive: true } obstacles) return;
        foreach (Transform obstacle in obstacles.Children)
        {
            MouseCB touched = obstacle.SceneObject.Add<MouseCB>();
            touched.Up += OnOtherItemMouseUp;
            items.Add(touched);
        }
    }

    public void OnOtherItemMouseUp(SceneObject obstacle)
    {
        if (!obstacle.Active) return;
        obstacle.Active = false;
        ParticleMgr.Instance.Play(ParticleDefine.PS_BaoZa, obstacle.Transform.Position);
    }

    public void OnItemCollision(SceneObject item, Contact contact)
    {
        int layer = contact.Other.SceneObject.Layer;
        if (lost || layer is not (Goal or Hazard) || MainItem is not { Alive: true } main) return;
        if (layer == Hazard)
        {
            lost = true;
            ParticleMgr.Instance.Play(ParticleDefine.PS_BaoZa, item.Transform.Position, effect =>
            {
                if (effect.Get<AutoRecover>() is { Alive: true } end) end.Callback += RePlay;
            });
            StartRoutine(ReplayAnyway());
            item.Active = false;
            return;
        }
        main.CEnter -= OnItemCollision;
        foreach (MouseCB touched in items)
            if (touched) touched.Up -= OnOtherItemMouseUp;
        if (MainSpriteWin is { Alive: true } picture && main.Get<SpriteRenderer>() is { Alive: true } shown)
        {
            shown.Sprite = new(picture);
            main.Transform.Rotation = Quaternion.Identity;
        }
        Win();
    }

    /// <summary>The burst has ended.</summary>
    public void RePlay(Particles effect)
    {
        if (effect.Get<AutoRecover>() is { Alive: true } end) end.Callback -= RePlay;
        Replay();
    }

    IEnumerator ReplayAnyway()
    {
        yield return Wait.Seconds(LongestBurst); // it may never have come
        Replay();
    }

    void Replay()
    {
        if (!lost) return;
        lost = false;
        Restart(Ani);
    }
}
