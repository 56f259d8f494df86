/*
 * Keeps the shape of the legs in totalLength, the length of one leg, and curRot, the angle between
 * them; SetCenter and SetWheel derive the middle and the feet from these. The finger only sets
 * targetRot, and OnFixedUpdate eases curRot towards it, lowers a dropping middle, looks for ground
 * and wears off booked length. Changes of length end in CheckRot, which keeps the feet within
 * maxWidth. Init must run before all else and Spawn after it; Reset hands the cubes back before
 * the stick is used again.
 */
namespace VelkorEnter;

/// <summary>
/// In Move the middle is tied to the length and angle of the legs; in Drop it sinks to that height
/// step by step; in Dead the physics bodies have it.
/// </summary>
public enum StickMoveState { Dead, Move, Drop }

/// <summary>
/// Two legs of cubes that hang from a middle and roll on a wheel each. Lengths of cubes count in cubes, all else in units of the world.
/// </summary>
public class RollerStickProxy : Component
{
    const int LongestStart = 200; // cubes

    /// <summary>For development: H lengthens, R shortens, G cuts a cube.</summary>
    public static bool testKeys;

    [Runtime] public Transform center = null!, stickL = null!, stickR = null!, wheelL = null!, wheelR = null!;
    [Runtime] public List<StickCubeProxy> stickCubeList = [];
    [Runtime] public float curRot;
    [Runtime] public float maxRot = 90;
    public float baseMaxRot = 90;
    [Runtime] public float targetRot;
    public float smoothTime = 0.1f;
    [Runtime] public float velocity;
    public string stickCubeName = "StickCube";
    public float stickCubeModelScaleY = 1.8f, wheelScaleY = 1.4f, wheelOffsetX = 0.6f;
    [Runtime] public float totalLength, centerHeight, stickWidth;
    public float maxWidth = 2.5f, dropSpeed = 9.8f;
    [Runtime] public StickMoveState moveState = StickMoveState.Move;
    [Runtime] public int layerMask;
    [Runtime] public Action<TriggerState, string, SceneObject>? triggerAction;
    [Runtime] public TriggerProxy wheelTriggrer = null!;
    [Runtime] public TrailRenderer? trailL, trailR;
    [Runtime] public SceneObject? fxAddL, fxAddR;
    [Runtime] public RollerStickWheelFxProxy fxAdd = null!;
    [Runtime] public float groundOffsetY;
    [Runtime] public Body3D? centerRig, wheelRig;
    /// <summary>
    /// Seconds of wear still to come; ReduceLength adds to it and OnFixedUpdate spends it.
    /// </summary>
    [Runtime] public float reduceTime;
    public float reduceSpeed = 4;
    [Runtime] public string curRayGround = "";
    [Runtime] public bool inGround = true;
    Turning[] discs = [];
    Vector3 lastPlace;

    public void Init()
    {
        center = Transform.Find("Center")!;
        (stickL, stickR) = (center.Find("stickL")!, center.Find("stickR")!);
        (wheelL, wheelR) = (Transform.Find("Wheel/wheelL")!, Transform.Find("Wheel/wheelR")!);
        trailL = Util.GetChildControl<TrailRenderer>(wheelL.SceneObject, "trail");
        trailR = Util.GetChildControl<TrailRenderer>(wheelR.SceneObject, "trail");
        (fxAddL, fxAddR) = (Effect(wheelL), Effect(wheelR));
        fxAdd = new();
        fxAdd.Add(fxAddL);
        fxAdd.Add(fxAddR);
        fxAdd.SetActive(false, 0);
        SceneObject wheels = wheelL.Parent!.SceneObject;
        discs = wheels.GetAllInChildren<Turning>(true);
        wheelTriggrer = wheels.GetOrAdd<TriggerProxy>();
        // Init runs again when the pool hands out the same stick, and ??= keeps the wheels from
        // reporting twice.
        wheelTriggrer.triggerAction ??= TriggerAction;
        (centerRig, wheelRig) = (center.SceneObject.Get<Body3D>(), wheels.Get<Body3D>());
        layerMask = 1; // what lies on the layer "Default"

        static SceneObject? Effect(Transform wheel) => wheel.Find("fxAddRack") is { Alive: true } found ? found.SceneObject : null;
    }

    void TriggerAction(TriggerState state, string name, SceneObject touched) => triggerAction?.Invoke(state, name, touched);

    // ---- a run begins and ends ----

    public void Spawn()
    {
        // Must be set before the cubes are added, because SetCenter does nothing in any other
        // state.
        moveState = StickMoveState.Move;
        // Counts down to 0 inclusive, so there is one cube more than the level: level 1 gives 2
        // cubes, legs of 3.6 units.
        for (int i = Math.Min(QuenlarMgr.Instance.GetLv(QuenlarUpgrade.Stick), LongestStart); i >= 0; i--) AddStickCube(1);
        SetCenter();
        SetWheel();
        SceneObject.Active = true;
        ShowTrails(true);
        // Cleared once the wheels are in place, or a trail could stretch from where they were
        // before.
        ClearTrails();
    }

    public void Reset()
    {
        (targetRot, totalLength, curRot, velocity, maxRot) = (0, 0, 0, 0, baseMaxRot);
        SetStickRot(0);
        // The list is cleared only after the loop, since a List throws if it is changed while
        // foreach goes through it. Remove must therefore leave the list alone.
        foreach (StickCubeProxy cube in stickCubeList) cube.Remove(false);
        stickCubeList.Clear();
        (groundOffsetY, reduceTime, inGround) = (0, 0, true);
        SetFree(centerRig, false);
        SetFree(wheelRig, false);
    }

    /// <summary>All falls apart.</summary>
    public void Dead()
    {
        moveState = StickMoveState.Dead;
        SetFree(centerRig, true);
        SetFree(wheelRig, true);
        foreach (StickCubeProxy cube in stickCubeList) cube.Remove(true);
        stickCubeList.Clear();
        ShowTrails(false);
    }

    /// <summary>Its solid shapes count only while it falls; the others are what notices things on the road.</summary>
    static void SetFree(Body3D? rig, bool free)
    {
        if (rig is not { Alive: true } body) return;
        foreach (Collider3D shape in body.GetAllInChildren<Collider3D>(includeInactive: true))
            if (!shape.Trigger) shape.Enabled = free;
        body.Kind = free ? BodyKind.Dynamic : BodyKind.Kinematic;
        // Falling has moved the body away from its parent, so it is put back. That also zeroes the
        // middle's height, which Spawn sets anew.
        if (!free) (body.Transform.LocalPosition, body.Transform.LocalRotation) = (default, Quaternion.Identity);
    }

    // ---- its shape ----

    float GetCenterHeight() => totalLength * MathF.Cos(curRot / 2 * Angles.ToRadians) + wheelScaleY / 2;

    public void SetCenter()
    {
        // While dropping, OnFixedUpdate moves the middle, and placing it here would end the fall
        // at once.
        if (moveState != StickMoveState.Move) return;
        centerHeight = GetCenterHeight();
        center.LocalPosition = new(0, centerHeight + groundOffsetY, 0);
    }

    public void SetWheel()
    {
        centerHeight = GetCenterHeight();
        stickWidth = totalLength * MathF.Sin(curRot / 2 * Angles.ToRadians);
        // Hangs the wheels below wherever the middle now is, so SetCenter has to come first. In a
        // drop they hang as much too high as the middle does.
        float y = center.LocalPosition.Y - centerHeight + wheelScaleY / 2;
        wheelL.LocalPosition = new(-stickWidth - wheelOffsetX, y, 0);
        wheelR.LocalPosition = new(stickWidth + wheelOffsetX, y, 0);
    }

    public void SetStickRot(float rot)
    {
        curRot = rot;
        (stickL.LocalAngles, stickR.LocalAngles) = (new(0, 0, -rot / 2), new(0, 0, rot / 2));
        SetCenter();
        SetWheel();
    }

    /// <summary>Long legs must not spread wider than the road.</summary>
    public void CheckRot()
    {
        // At 90 degrees legs longer than about 3.54 would pass a maxWidth of 2.5. Legs of 5 get 2
        // * asin(2.5 / 5) = 60 degrees.
        maxRot = totalLength * MathF.Sin(baseMaxRot / 2 * Angles.ToRadians) > maxWidth ? Spread(maxWidth, totalLength) : baseMaxRot;
        targetRot = MathF.Min(targetRot, maxRot);
        if (curRot >= maxRot) SetStickRot(maxRot);
        if (totalLength <= 0) curRot = 0;
    }

    /// <summary>The angle at which feet of such legs stand so far from the middle.</summary>
    static float Spread(float width, float length) => length > 0 ? 2 * MathF.Asin(MathF.Min(width / length, 1)) * Angles.ToDegrees : 0;

    /// <summary>
    /// Scaled by maxRot, so a quarter of the screen covers the whole range however long the legs
    /// are: 360 * 0.25 = 90, or 240 * 0.25 = 60 when maxRot is 60.
    /// </summary>
    public void CtrlRot(float dir) => targetRot = Math.Clamp(targetRot + maxRot / baseMaxRot * 360 * dir, 0, maxRot);

    public float GetTotalLength()
    {
        float sum = 0;
        foreach (StickCubeProxy cube in stickCubeList) sum += cube.curLength * stickCubeModelScaleY;
        return sum;
    }

    // ---- longer and shorter ----

    public void AddStickCube(float length)
    {
        // A cube is a pair, one piece on each leg, so it is made only if the pool gives both.
        if (Cube(stickL) is not { Alive: true } left || Cube(stickR) is not { Alive: true } right) return;
        StickCubeProxy cube = new(this, stickCubeList.Count, left, right);
        cube.SetLength(length);
        stickCubeList.Add(cube);
        totalLength = GetTotalLength();
        SetCenter();
        SetWheel();
        CheckRot();

        SceneObject? Cube(Transform leg)
        {
            if (ObjectPool.Instance.GetObj("Quenlar/" + stickCubeName) is not { Alive: true } made) return null;
            made.Transform.SetParent(leg, false);
            StickCubeProxy.SetFree(made, false);
            made.Active = true;
            return made;
        }
    }

    /// <summary>
    /// Shortens only the list; totalLength and the shape stay as they are until the caller reckons
    /// them again.
    /// </summary>
    public void RemoveLastStickCube()
    {
        if (stickCubeList.Count > 0) stickCubeList.RemoveAt(stickCubeList.Count - 1);
    }

    /// <param name="value">In cubes; less than 0 shortens.</param>
    public void AddStickLength(float value, bool mayAddCube, bool showEffect)
    {
        if (value > 0 && showEffect) fxAdd.SetActive(true, 0.25f);
        if (stickCubeList.Count == 0)
        {
            if (value <= 0) return;
            // Growing from nothing starts with an empty cube that the value then fills. The pool
            // may give none, hence the second look at the count.
            AddStickCube(0);
            if (stickCubeList.Count == 0) return;
        }
        // Taken before the length changes, so that the finger's wish is kept as a width and turned
        // back into an angle afterwards.
        float aimed = totalLength * MathF.Sin(targetRot / 2 * Angles.ToRadians); // where the finger wants the feet
        stickCubeList[^1].AddLength(value, mayAddCube, false);
        totalLength = GetTotalLength();
        if (totalLength >= stickWidth)
        {
            targetRot = Spread(aimed, totalLength);
            // Feet 1.8 from the middle on legs of 3.6 mean 60 degrees; grown to 4, the legs close
            // to about 53.5 and the middle rises by about 0.45.
            SetStickRot(Spread(stickWidth, totalLength)); // the feet stay, the middle rises
        }
        else
        {
            // Legs shorter than the width can't hold the feet where they are, so the angle stays
            // and the feet come in.
            SetCenter();
            SetWheel();
        }
        CheckRot();
    }

    public void ReduceLength(float value)
    {
        foreach ((Transform wheel, SceneObject? place) in ((Transform, SceneObject?)[])[(wheelL, fxAddL), (wheelR, fxAddR)])
        {
            if (ObjectPool.Instance.GetObjAuto("Particle/fxReduceRack") is not { Alive: true } fx) continue;
            fx.Transform.SetParent(wheel, false);
            fx.Transform.LocalPosition = place is { Alive: true } known ? known.Transform.LocalPosition : default;
            fx.Active = true;
            ObjectPool.Instance.AddDelay(fx, 0.5f);
        }
        // Only books the loss: 0.5 cubes at a speed of 4 are 0.125 s, in which OnFixedUpdate
        // shortens the legs. Several hits add up.
        reduceTime += value / reduceSpeed;
    }

    /// <param name="drop">The rider falls the height that was lost.</param>
    public void RemoveStackHeight(float height, bool drop, bool flying)
    {
        float removed = 0;
        while (height > 0 && stickCubeList.Count > 0)
        {
            float length = stickCubeList[^1].curLength;
            stickCubeList[^1].RemoveHieght(height, flying);
            // A stub under 0.25 goes without paying for the height, so after a stub of 0.2 a whole
            // cube still goes. The loop relies on RemoveHieght to take the cube from the list, or
            // a stub would never let it end.
            if (length < 0.25f) continue;
            height -= length;
            removed += length;
        }
        totalLength = GetTotalLength();
        // The height to sink to. The middle itself stays up here, and OnFixedUpdate lowers it by
        // dropSpeed: straight legs that lose a cube sink 1.8 units in about 0.18 s.
        centerHeight = GetCenterHeight();
        if (removed > 0 && drop)
        {
            ClearTrails();
            moveState = StickMoveState.Drop;
        }
        else
        {
            SetCenter();
            SetWheel();
        }
        CheckRot();
    }

    // ---- in each physics step ----

    protected override void OnFixedUpdate()
    {
        foreach (Turning disc in discs) disc.Enabled = Transform.Position != lastPlace; // wheels turn while they roll
        lastPlace = Transform.Position;
        if (moveState == StickMoveState.Dead) return;
        float dt = Clock.FixedStep;
        if (curRot != targetRot) SetStickRot(Damping.Follow(curRot, targetRot, ref velocity, smoothTime, dt));
        if (moveState == StickMoveState.Drop)
        {
            // Reckoned without the ground's offset and stopped at centerHeight, so the middle
            // can't sink too far. A ground that rises lifts it in one step, while one that falls
            // away lets it sink.
            float height = MathF.Max(center.LocalPosition.Y - groundOffsetY - dt * dropSpeed, centerHeight);
            center.LocalPosition = new(0, height + groundOffsetY, 0);
            SetWheel();
            if (height - centerHeight <= 0.01f) moveState = StickMoveState.Move;
        }
        ShowTrails(moveState == StickMoveState.Move);
        if (testKeys) TestKeys(dt);
        // Comes after the drop, so a new offset is acted on in the next step.
        FindGround();
        fxAdd.m_Update();
        if (reduceTime <= 0) return;
        SettingsMgr.Instance.Vibrate(VibrateType.Continuous);
        reduceTime = MathF.Max(reduceTime - dt, 0);
        // Goes through the same path as growing, so the feet stay where they are as long as the
        // legs reach.
        AddStickLength(-dt * reduceSpeed, true, true);
    }

    void TestKeys(float dt)
    {
        if (Input.KeyHeld(KeyCode.H)) AddStickLength(2 * dt, true, true);
        if (Input.KeyHeld(KeyCode.R)) AddStickLength(-2 * dt, true, true);
        if (Input.KeyPressed(KeyCode.G)) RemoveStackHeight(1, true, false);
    }

    void FindGround()
    {
        // Looks only below the left wheel, starting 1 above it so that ground level with the
        // wheel's middle is still met. QuenlarPlayer.Move reads the result to time how long the
        // rider is off the ground.
        bool met = World.Current.Physics3D.RayCast(wheelL.Position + Vector3.UnitY, -Vector3.UnitY, out Hit3D hit, 10, layerMask);
        curRayGround = met ? hit.Collider.SceneObject.Tag : "";
        inGround = met;
        if (!met) ClearTrails();
        float offset = curRayGround == "Obstacle2" ? 0.6f : 0;
        // Only a change of offset starts a drop; setting the state in every step would keep the
        // middle from being tied to the legs again.
        if (groundOffsetY != offset) (groundOffsetY, moveState) = (offset, StickMoveState.Drop);
    }

    void ShowTrails(bool shown)
    {
        if (trailL is { Alive: true } left) left.SceneObject.Active = shown;
        if (trailR is { Alive: true } right) right.SceneObject.Active = shown;
    }

    void ClearTrails()
    {
        if (trailL is { Alive: true } left) left.Clear();
        if (trailR is { Alive: true } right) right.Clear();
    }
}
