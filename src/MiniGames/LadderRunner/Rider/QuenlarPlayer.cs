/*
 * Runs a rider through road, steps and final stretch. PlayerCtrl calls m_Update in each physics
 * step, which hands over to Move, Climb or Reward by playerState and then seats the figure on the
 * stick. Behind the road his place is finalPos plus curDis along his forward direction. The stick
 * reports touches to HitAction, which lengthens or shortens it or kills the rider. Reset unhooks
 * the pose callback and Spawn hooks it again through ChangeSkin, which also fetches a fresh stick,
 * so a run needs both in that order.
 */
namespace VelkorEnter;

/// <summary>Sits on two long legs with wheels, which the finger spreads. Behind the road he climbs steps, and each costs a cube.</summary>
public class QuenlarPlayer : PlayerProxy, ITriggerBegin
{
    const float StepHeight = 1.12f;

    [Runtime] public RollerStickProxy? rollerStickProxy;
    [Runtime] public Animator? m_anim;
    [Runtime] public AnimIKProxy? animIK;
    [Runtime] public Vector3 boneEulerL, boneEulerR;
    [Runtime] public Vector3 finalPos;
    public float finalLenght = 6.3f, finalRemoveOffset = 0.5f;
    /// <summary>
    /// False from the moment a step has taken its cube until the next step begins, so each step
    /// costs one.
    /// </summary>
    [Runtime] public bool canRemove = true;
    [Runtime] public int rewardLevel = 1;
    public int maxRewardLevel = 14;
    public float rewardDis = 57.5f;
    [Runtime] public Vector3 targetPos;
    [Runtime] public float curOutGroundTime;
    public float canOutGroundTime = 0.25f;
    /// <summary>
    /// False for maxCoolTime after an obstacle, so that two wheels striking two obstacles together
    /// pay once. Coins and saws don't ask for it.
    /// </summary>
    [Runtime] public bool canHit = true;
    [Runtime] public float curCoolTime;
    public float maxCoolTime = 0.05f;
    [Runtime] public RagdollProxy? ragdollProxy;
    [Runtime] public SceneObject? lastHitItem;
    bool grown; // in this physics step

    public override void Spawn()
    {
        base.Spawn();
        ChangeSkin();
        SetModelPos();
    }

    public override void Reset()
    {
        base.Reset();
        if (rollerStickProxy is { Alive: true } stick) stick.Reset();
        if (animIK is { Alive: true } ik) ik.action -= AnimatorIKAction;
        (lastHitItem, curOutGroundTime, rewardLevel, canRemove, canHit, curCoolTime) = (null, 0, 1, true, true, 0);
    }

    public override void Ctrl(float dir)
    {
        if (playerState is not (PlayerState.Move or PlayerState.RewardTime)) return;
        float spread = 0;
        if (rollerStickProxy is { Alive: true } stick)
        {
            stick.CtrlRot(dir);
            // The share of the full angle, 0 to 1, drives the animation's blend.
            spread = stick.curRot / stick.baseMaxRot;
        }
        if (m_anim is { Alive: true } anim) anim.SetFloat("Blend", spread);
    }

    public override void SwitchState(PlayerState state)
    {
        // Has to be read before the base call overwrites playerState. Only the first change to
        // Dead ends the game; Move may ask for it twice in one step.
        bool dies = state == PlayerState.Dead && playerState != PlayerState.Dead;
        base.SwitchState(state);
        if (!dies) return;
        if (m_anim is { Alive: true } anim) anim.Enabled = false;
        if (ragdollProxy is { Alive: true } doll)
        {
            // The bodies must be dynamic before they are thrown, and the animator is off by now so
            // that it no longer poses them. At speed 20 the throw is 9 forward and 4 up.
            doll.SetRig(false);
            doll.Throw(Transform.Forward * speed * 0.45f + new Vector3(0, 4, 0));
        }
        if (rollerStickProxy is { Alive: true } stick) stick.Dead();
        BattleCtrl.Instance.GameOver(false, 1);
    }

    public override void m_Update()
    {
        grown = false;
        if (!canHit)
        {
            curCoolTime += Clock.FixedStep;
            // With steps of 0.02 s the pause of 0.05 s ends in the third step.
            if (curCoolTime >= maxCoolTime) (curCoolTime, canHit) = (0, true);
        }
        switch (playerState)
        {
            case PlayerState.RewardTime: Reward(); break;
            case PlayerState.Complete:
                // When the climb has ended in a win, the figure is not seated again in this step.
                if (!Climb()) return;
                break;
            case PlayerState.Move: Move(); break;
        }
        SetModelPos();
    }

    void Reward()
    {
        // Goes on from the finalPos and the remaining curDis that Climb left, so there is no jump
        // between the two.
        curDis = Math.Clamp(curDis + Clock.FixedStep * speed, 0, rewardDis);
        Transform.Position = finalPos + Transform.Forward * curDis;
        SetCameraPos();
        if (curDis >= rewardDis) Win(20);
    }

    /// <summary>A step of physics on the way up; false if the run ends in it.</summary>
    bool Climb()
    {
        curDis += Clock.FixedStep * speed;
        // The cube goes shortly before the step's end, at 6.3 - 0.5 = 5.8, so that the rider is
        // already raised when he reaches the next one.
        if (curDis >= finalLenght - finalRemoveOffset && canRemove)
        {
            canRemove = false;
            // One cube must remain to ride on, so with fewer than two the run is won here. The
            // factor is the number of steps already paid: 0 if it happens on the first.
            if (rollerStickProxy is not { Alive: true, stickCubeList.Count: >= 2 } stick)
            {
                Win(rewardLevel - 1);
                return false;
            }
            stick.RemoveStackHeight(1, false, true);
            SoundMgr.Instance.PlaySound("step" + rewardLevel);
            // The lift is set from the level, not added up: level 3 gives 3.36. SetCameraPos sends
            // it on, so the camera rises too.
            targetPos.Y = rewardLevel * StepHeight;
            ctrlParent.LocalPosition = targetPos;
        }
        Transform.Position = finalPos + Transform.Forward * curDis;
        SetCameraPos();
        if (curDis >= finalLenght)
        {
            // The origin moves one step ahead and what went beyond it is kept: 6.4 becomes 0.1 on
            // the next step.
            finalPos += Transform.Forward * finalLenght;
            (curDis, canRemove) = (curDis - finalLenght, true);
            rewardLevel++;
        }
        // The level starts at 1, so the last stretch begins after 13 steps when maxRewardLevel is
        // 14.
        if (rewardLevel >= maxRewardLevel) SwitchState(PlayerState.RewardTime);
        return true;
    }

    void Win(float mul)
    {
        // SetModelPos and the camera don't use curDis, so clearing it leaves the rider where he
        // won. The position sent below is the centre of the camera's circle.
        curDis = 0;
        SwitchState(PlayerState.Idle);
        if (m_anim is { Alive: true } anim) anim.SetBool("Win", true);
        BattleCtrl.Instance.GameOver(true, mul);
        Send.SendMsg(SendType.SetRotCamera, Transform.Position);
    }

    public override void Move()
    {
        base.Move();
        // Without a stick there is nothing to lose contact or length, so neither death below
        // applies.
        if (rollerStickProxy is not { Alive: true } stick)
        {
            curOutGroundTime = 0;
            return;
        }
        if (stick.totalLength <= 0) SwitchState(PlayerState.Dead);
        curOutGroundTime = stick.inGround ? 0 : curOutGroundTime + Clock.FixedStep;
        // A gap may be crossed if it takes less than canOutGroundTime; with steps of 0.02 s the
        // 13th step off the ground kills. Any contact starts the count anew.
        if (curOutGroundTime >= canOutGroundTime) SwitchState(PlayerState.Dead);
    }

    public override void Complete()
    {
        base.Complete();
        // Taken while the rider stands on the road's end. The base Move adds the rest afterwards
        // and keeps it in curDis, so it isn't counted twice.
        finalPos = Transform.Position;
    }

    /// <summary>The rider sits where the legs meet.</summary>
    public void SetModelPos()
    {
        if (playerState == PlayerState.Dead || rollerStickProxy is not { Alive: true } stick) return;
        // Only the height follows the middle of the stick, measured in the space of ctrlParent so
        // that the lift of the steps isn't counted twice. A dead rider is left to his fall.
        human.LocalPosition = new(0, ctrlParent.InverseTransformPoint(stick.center.Position).Y, 0);
    }

    public void AddStick(int count)
    {
        if (rollerStickProxy is not { Alive: true } stick) return;
        for (int i = 0; i < count; i++) stick.AddStickCube(1);
        // Seats him at once, since an upgrade can be bought while no run is stepping him.
        SetModelPos();
    }

    /// <summary>
    /// The source is "Wheel" for touches reported by the stick and "Player" for the rider's own
    /// body. Untagged things are ignored, and so is everything while the rider is idle or dead.
    /// </summary>
    public void HitAction(TriggerState state, string source, SceneObject? touched)
    {
        if (playerState is PlayerState.Idle or PlayerState.Dead || touched is not { Alive: true } item || item.Tag == "Untagged") return;
        if (state == TriggerState.Stay && source == "Wheel" && item.Tag == "Add" && !grown)
        {
            grown = true; // however many wheels and pads touch
            SettingsMgr.Instance.Vibrate(VibrateType.Continuous);
            // A step's time is the length in cubes, so standing on a pad adds one cube per second.
            if (rollerStickProxy is { Alive: true } longer) longer.AddStickLength(Clock.FixedStep, true, true);
        }
        // Both wheels can enter the same thing, which must count once. Only the latest thing is
        // remembered, so another touch in between makes it count again.
        if (state != TriggerState.Enter || item == lastHitItem) return;
        lastHitItem = item;
        if (item.Tag == "Saw")
        {
            SettingsMgr.Instance.Vibrate(VibrateType.Medium);
            SwitchState(PlayerState.Dead);
        }
        else if (source == "Wheel") Touch(item);
    }

    void Touch(SceneObject item)
    {
        switch (item.Tag)
        {
            // A coin is switched off when taken, and one that is off already pays nothing.
            case "Coin" when item.Active:
                SoundMgr.Instance.PlaySound("getCoin");
                SettingsMgr.Instance.Vibrate(VibrateType.Little);
                item.Active = false;
                BattleCtrl.Instance.GetCoin();
                BattleCtrl.Instance.ShowEffect(item.Transform.Position, "Particle/fxGetCoin", 1, null);
                break;
            case "Obstacle" when canHit:
                canHit = false;
                if (rollerStickProxy is { Alive: true } worn) worn.ReduceLength(0.5f);
                break;
            case "Obstacle2" when canHit:
                SettingsMgr.Instance.Vibrate(VibrateType.Medium);
                canHit = false;
                if (rollerStickProxy is { Alive: true } cut) cut.RemoveStackHeight(1, true, true);
                break;
        }
    }

    public void OnTriggerBegin(Collider other)
    {
        if (other.SceneObject.Tag == "Saw") HitAction(TriggerState.Enter, "Player", other.SceneObject);
    }

    public override void ChangeSkin()
    {
        // Zero marks the bones as not yet measured, so AnimatorIKAction measures the new figure's
        // own.
        boneEulerL = boneEulerR = default;
        // The same figure may be chosen again, and without this its callback would be hooked
        // twice.
        if (animIK is { Alive: true } old) old.action -= AnimatorIKAction;
        string skin = SkinMgr.Instance.GetCurUseSkin(GameType.Quenlar, SkinType.Player).ToString();
        foreach (Transform child in human.Children.ToArray())
        {
            child.SceneObject.Active = child.Name == skin;
            if (child.Name != skin) continue;
            m_anim = child.SceneObject.Get<Animator>();
            animIK = child.SceneObject.GetOrAdd<AnimIKProxy>();
            animIK.action += AnimatorIKAction;
            ragdollProxy = child.SceneObject.GetOrAdd<RagdollProxy>();
            // Undoes a death: the bodies follow the animation again, and the animator is enabled
            // and put back to its start below.
            ragdollProxy.SetRig(true);
            if (m_anim is not { Alive: true } anim) continue;
            anim.Enabled = true;
            anim.Rebind();
            anim.SetBool("Win", false);
            anim.SetFloat("Blend", 0);
        }
        human.SceneObject.Active = SkinMgr.Instance.GetCurUseSkin(GameType.Quenlar, SkinType.Item) != SkinMgr.HidesRider;
        SetStick();
    }

    public void SetStick()
    {
        if (rollerStickProxy is { Alive: true } old)
        {
            // Unhooked before it goes back to the pool, or ??= below would leave the old handler
            // on a stick that is used again.
            old.triggerAction -= HitAction;
            old.Reset();
            ObjectPool.Instance.Reclaim(old.SceneObject, false);
        }
        rollerStickProxy = null;
        int id = SkinMgr.Instance.GetCurUseSkin(BattleCtrl.Instance.curGameType, SkinType.Item);
        if (ObjectPool.Instance.GetObj("Quenlar/RollerStick" + id) is not { Alive: true } made) return;
        RollerStickProxy stick = rollerStickProxy = made.GetOrAdd<RollerStickProxy>();
        made.Transform.SetParent(itemParent, false);
        (made.Transform.LocalPosition, made.Transform.LocalRotation) = (default, Quaternion.Identity);
        // Init finds the parts that Spawn places, so it has to come first.
        stick.Init();
        stick.triggerAction ??= HitAction;
        stick.Spawn();
    }

    /// <summary>The rider's legs spread with the stick.</summary>
    void AnimatorIKAction(int layer)
    {
        if (m_anim is not { Alive: true } anim) return;
        if (anim.GetBone(BodyPart.LeftUpperLeg) is not { Alive: true } left) return;
        if (anim.GetBone(BodyPart.RightUpperLeg) is not { Alive: true } right) return;
        // Measured once per figure. The spread is added to these stored angles, not to the current
        // ones, so it can't pile up from pose to pose.
        if (boneEulerL == default) (boneEulerL, boneEulerR) = (left.LocalAngles, right.LocalAngles);
        // curRot is the angle between both legs, so each takes half: 60 turns each by 30.
        Vector3 spread = new((rollerStickProxy is { Alive: true } stick ? stick.curRot : 0) * 0.5f, 0, 0);
        (left.LocalAngles, right.LocalAngles) = (boneEulerL + spread, boneEulerR + spread);
    }
}
