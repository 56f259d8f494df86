/*
 * Carries one throw of the hook through its steps as states that replace one another: swinging,
 * shooting out, winding in, then swinging again. Each state starts its work in Init and hands over
 * through MachineCtrl.SetState, which ends the old state, builds and starts the new one, and only
 * then calls OnLeft on the old. What was caught travels as the constructor's second argument. Drop
 * stops a state from outside, with no successor and no OnLeft, so a level that is closed this way
 * pays and judges nothing.
 */
namespace Olmeth;

/// <summary>What the hook machine does at the moment.</summary>
public abstract class MachineStateBase(MachineCtrl ctrl)
{
    protected readonly MachineCtrl ctrl = ctrl;

    public virtual void Init() { }
    /// <summary>It ends in favour of another one.</summary>
    public virtual void OnDestory() { }
    /// <summary>A tap on the field.</summary>
    public virtual void OnPointerClick(PointerEvent e) { }

    /// <summary>The other one has begun. Whoever hears of it now may close the game or begin anew.</summary>
    internal virtual void OnLeft() { }
    /// <summary>It ends because the level does.</summary>
    internal virtual void Drop() { }

    /// <param name="load">The more there is, the slower the miner moves.</param>
    protected static void Animate(string trigger, float load = 0)
    {
        if (GameManager.Instance!.gameCanvas is not { Alive: true, minerAnimator: { Alive: true } miner }) return;
        miner.SetTrigger(trigger);
        // A load of 0 gives full speed, 3 gives half. Each call sets the speed anew, so the next
        // one without a load ends the slowness of a heavy catch.
        miner.Speed = 1 / MathF.Sqrt(1 + load);
    }
}

/// <summary>The hook swings and waits for a tap.</summary>
public class MachineState_Normal(MachineCtrl ctrl) : MachineStateBase(ctrl)
{
    public override void Init()
    {
        ctrl.line.AnchoredPosition = new(0, MachineCtrl.AtRest);
        Animate("stand");
        // A swing that still runs is left alone; starting another would kill it.
        if (ctrl.AnimIsPlaying()) return;
        if (GI.Data.Level == 1) ctrl.InitSequence(-1, null);
        else ctrl.PlayForwardSwingAnim();
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (GameManager.Instance!.levelManager is { Ended: true } or { Guides: true }) return;
        // Such a tap only gets the swing going and costs no hook.
        if (!ctrl.AnimIsPlaying() || GI.Data.CurState != CurState.Play)
        {
            ctrl.PlayForwardSwingAnim();
            return;
        }
        // Pausing keeps the pivot at its angle, and the line shoots out along it.
        ctrl.PauseSwingAnim();
        ctrl.SetState(typeof(MachineState_Extend));
        // The count may reach 0 here while the last hook is still out; it is judged only when that
        // hook is back in.
        GI.Data.HookCount--;
    }
}

/// <summary>The hook shoots out, until it meets something. Between two pictures it leaves nothing out.</summary>
public class MachineState_Extend(MachineCtrl ctrl) : MachineStateBase(ctrl)
{
    const float Seconds = 0.9f, LongestStep = 40;

    Tween? tween;
    /// <summary>
    /// The furthest y that has been searched so far.
    /// </summary>
    float reached = MachineCtrl.AtRest;

    public override void Init()
    {
        Animate("work");
        // Reaching the end without a catch passes no ore on, so the line comes in empty.
        tween = Tween.MoveAnchored(ctrl.line, new(0, MachineCtrl.FullyOut), Seconds).Eased(Ease.Linear)
            .OnStep(Sweep).OnDone(() => ctrl.SetState(typeof(MachineState_Shrink)));
    }

    void Sweep()
    {
        float now = ctrl.line.AnchoredPosition.Y;
        // The tween has already moved the line, so it is set back and searched in steps. From -190
        // to -290 it stops at -230 and -270, then goes on to -290.
        while (reached - now > LongestStep)
        {
            ctrl.line.AnchoredPosition = new(0, reached -= LongestStep);
            if (ctrl.Hook is { Alive: true } hook && hook.Meet()) return; // it stays there
        }
        ctrl.line.AnchoredPosition = new(0, reached = now);
    }

    public override void OnDestory() => tween?.Kill();
    internal override void Drop() => tween?.Kill();
}

/// <summary>The line comes in, the slower the heavier what hangs on it. Then the level may be over.</summary>
public class MachineState_Shrink(MachineCtrl ctrl, object? caught) : MachineStateBase(ctrl)
{
    const float BlastRadius = 400, EmptyEnd = -200, FlyBelow = 5;

    Tween? tween;
    OreCtrl? m_grabOre = caught as OreCtrl;

    /// <summary>
    /// SetState passes the machine alone when nothing was caught, and this constructor takes that
    /// call.
    /// </summary>
    public MachineState_Shrink(MachineCtrl ctrl) : this(ctrl, null) { }

    static GameCanvas Canvas => GameManager.Instance!.gameCanvas!;

    public override void Init()
    {
        // Taken off the field first, so that a blast doesn't find the explosive itself among its
        // victims.
        if (m_grabOre is not null) GameManager.Instance!.levelManager.oreList?.Remove(m_grabOre);
        if (m_grabOre is { data.Type: OreType.Explosive })
        {
            Explode(m_grabOre);
            // With nothing left to hold, the line comes in at full speed and no money is paid.
            m_grabOre = null;
        }
        // The way counts in hundreds of units: from -990 it is 8, which takes 8 / defaultSpeed
        // seconds, or twice that with a mass of 1.
        float way = Vector2.Distance(ctrl.line.AnchoredPosition, new(0, MachineCtrl.AtRest)) / 100, speed = GI.Data.defaultSpeed;
        if (m_grabOre is { view: { Alive: true } view } ore)
        {
            speed /= ore.data.Mass + 1;
            Animate("work", ore.data.Mass);
            GI.AudioMgr?.PlayEffect(AudioConfig.Catch);
            Visrator.Instance.SetVibrator(1);
            (ore as Squirrel)?.KillAnimation();
            // A squirrel's run must have ended by now, or its tween would go on moving the view.
            view.Transform.SetParent(ctrl.oreHookRoot, keepWorldPlacement: true); // as large as it was, and not turned
            view.Transform.LocalPosition = new(0, -100 * ore.data.Radius, 0);
        }
        tween = Tween.MoveAnchored(ctrl.line, new(0, m_grabOre is null ? EmptyEnd : MachineCtrl.AtRest), way / speed).Eased(Ease.Linear)
            .OnDone(EndShrinkLine);
    }

    static void Explode(OreCtrl explosive)
    {
        List<OreCtrl> left = GameManager.Instance!.levelManager.oreList ?? [];
        Vector2 middle = new(explosive.data.X, explosive.data.Y);
        // FindAll gives a list of its own, so ores can be removed from the field's list in the
        // loop. Distances are between middles; an explosive that is hit just vanishes.
        foreach (OreCtrl ore in left.FindAll(o => Vector2.Distance(PlaceOf(o), middle) <= BlastRadius))
        {
            left.Remove(ore);
            ore.ClearSelf();
        }
        GI.AudioMgr?.PlayEffect("boom.mp3");
        GI.Effect.Create(PrefabConfig.Boom11, explosive.view!.Transform.Position, Canvas.Transform);
        explosive.ClearSelf();

        // A running squirrel moves only its view, so its data doesn't tell where it is.
        static Vector2 PlaceOf(OreCtrl ore) =>
            ore is Squirrel { view: { Alive: true } running } ? running.rectTransform.AnchoredPosition : new(ore.data.X, ore.data.Y);
    }

    void EndShrinkLine()
    {
        // Pay before the change of state, which destroys the view whose position is needed here
        // and then compares the money with the target.
        if (m_grabOre is not null) Settlement(m_grabOre);
        ctrl.SetState(typeof(MachineState_Normal));
    }

    static void Settlement(OreCtrl ore)
    {
        GI.AudioMgr?.PlayEffect(AudioConfig.GetCoin);
        if (ore.data.Type == OreType.Squirrel) return;
        GI.Data.LevelMoney += ore.data.Value;
        Vector3 place = ore.view!.Transform.Position;
        GI.Effect.Create(PrefabConfig.GoldCoinBlast, place, Canvas.Transform);
        if (PrefabConfig.MoneyFlyPrefab == null) // which tells the counter when it arrives there
        {
            GI.EventCtrl?.SendEvent(new EventConfig.RefreshLevelEvent());
            return;
        }
        Vector3 below = place - Canvas.Transform.TransformVector(new(0, FlyBelow, 0));
        SceneObject money = EngineObject.Copy(PrefabConfig.MoneyFlyPrefab, below, Quaternion.Identity, Canvas.levelMoenyText.Transform);
        money.Get<MoneyFly>()!.data = ore.data;
    }

    public override void OnDestory() => Drop();

    /// <summary>
    /// The caught ore is no longer in the level's list, so it has to be cleared here.
    /// </summary>
    internal override void Drop()
    {
        tween?.Kill();
        m_grabOre?.ClearSelf();
    }

    internal override void OnLeft()
    {
        DataManager data = GI.Data;
        LevelGManager level = GameManager.Instance!.levelManager;
        // Money comes first: reaching the target with the last hook still wins.
        if (data.LevelMoney >= data.TargetMoney) level.End(won: true);
        else if (data.HookCount == 0) level.End(won: false);
    }
}
