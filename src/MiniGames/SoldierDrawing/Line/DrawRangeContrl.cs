/*
 * Measures the current phase's drawing field, turns shares from 0 to 1 into points on it, and
 * draws its four edges. Refresh and ToNextPhase measure and redraw it. EnemyClear starts the final
 * stage: the field is hung under a parent that is stretched, the edges follow, and new points are
 * asked for once the boss has been called. Tweens and the routine run through LevelTime, so
 * LevelTime.End has to come before Refresh, not after it.
 */
namespace TraxenEnter;

/// <summary>The field in which the player draws. When the last enemies have fallen it grows, for the drawing against the boss.</summary>
public class DrawRangeContrl : Singleton<DrawRangeContrl>
{
    const float WIDENS_BY = 9.6f, EDGE_SPEED = 12.5f;
    static readonly Vector2 narrow = new(6.66f, 23.3f), wide = new(12.5f, 23.3f); // how often the field's pattern repeats

    SceneObject? drawRangeGO, drawRangeParent, L_Line, B_Line, R_Line, U_Line;
    LineRenderer? l_ren, r_ren, u_ren;
    Vector3 ltarget, rtarget, utarget1, utarget2, curltarget, currtarget, curutarget1, curutarget2, startPoint;
    Material? mtrline;
    float rangeHight, rangeWidth;
    /// <summary>
    /// Taken off the collider's whole width and depth, so points keep 1 away from each side when
    /// the collider is centred on its object.
    /// </summary>
    readonly float offset = 2;

    /// <summary>The last field has no enemies left.</summary>
    public bool IsFinal { get; private set; }

    /// <summary>The boss has still to be called.</summary>
    public bool IsBoss { get; set; }

    public void Init()
    {
        if (!mtrline) mtrline = LocalAssetMgr.Instance.Load_Material("Line");
        Tile(narrow, 0.05f);
        SetData();
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard => [(SendType.EnemyClear, OnEnemyClear), (SendType.ToNextPhase, OnToNextPhase)];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    public void Refresh()
    {
        IsFinal = IsBoss = false;
        Tile(narrow, 0.05f);
        SetData();
        DrawRangeLine();
    }

    /// <summary>A point in the field by chance.</summary>
    public Vector3 GetRandomPos() => PlaceAt(RandomSource.Shared.Range(0f, 1f), RandomSource.Shared.Range(0f, 1f));

    /// <summary>A point in the field: 0 0 is near and on the left, 1 1 far and on the right.</summary>
    public Vector3 PlaceAt(float x, float z)
    {
        // Lifts points 0.2 above the field's object; without a living one the height is 0.
        float y = drawRangeGO is { Alive: true } range ? range.Transform.Position.Y + 0.2f : 0;
        return new(startPoint.X + x * rangeWidth, y, startPoint.Z + z * rangeHight);
    }

    /// <summary>
    /// Reads SoldierMgr's curPhase, which has to be up to date before the call. A collider 12 wide
    /// and 22 deep around 0 0 gives a range of 10 by 20 starting at -5 -10, so PlaceAt(1, 1) is 5
    /// 10.
    /// </summary>
    void SetData()
    {
        if (LevelMgr.Instance.CurLevelInfo is not { } level) return;
        // Phase 0 uses the first field as well.
        int phase = Math.Max(SoldierMgr.Instance.curPhase, 1);
        drawRangeGO = TransformHelper.FindChildByRecursion(level.ItemGO.Transform, "DrawRange" + phase)!.SceneObject;
        drawRangeParent = level.Child("DrawRangeParent").SceneObject;
        Vector3 size = drawRangeGO.Get<Collider>()!.Bounds.Size, middle = drawRangeGO.Transform.Position;
        (rangeHight, rangeWidth) = (size.Z - offset, size.X - offset);
        startPoint = new(middle.X - rangeWidth * 0.5f, 0, middle.Z - rangeHight * 0.5f);
    }

    void DrawRangeLine()
    {
        foreach (SceneObject? old in (ReadOnlySpan<SceneObject?>)[L_Line, B_Line, R_Line, U_Line]) EngineObject.DestroyNow(old);
        Vector3 s = startPoint with { Y = startPoint.Y + 0.3f };
        L_Line = StrokePaint.Instance.CreateRangeLineVerticle(s);
        B_Line = StrokePaint.Instance.CreateRangeLineHorizontal(s with { Z = s.Z + 0.1f });
        R_Line = StrokePaint.Instance.CreateRangeLineVerticle(s with { X = s.X + rangeWidth + offset });
        U_Line = StrokePaint.Instance.CreateRangeLineHorizontal(s with { Z = s.Z + rangeHight + 0.1f + offset });
        (l_ren, r_ren, u_ren) = (LineOf(L_Line), LineOf(R_Line), LineOf(U_Line));

        static LineRenderer? LineOf(SceneObject? line) => line is { Alive: true } shown ? shown.Get<LineRenderer>() : null;
    }

    /// <summary>
    /// Starts from the material's present tiling, so the same call widens the pattern or brings it
    /// back after a final stage.
    /// </summary>
    void Tile(Vector2 to, float seconds)
    {
        if (mtrline is not { Alive: true } pattern) return;
        Vector4 tiling = pattern.GetVector("_MainTex_ST");
        Vector2 from = new(tiling.X, tiling.Y);
        LevelTime.Keep(Tween.Number(0, 1, seconds, share => pattern.SetTiling("_MainTex", Vector2.Lerp(from, to, share), default))
            .Eased(Ease.Linear));
    }

    public void OnToNextPhase(object[] _objs)
    {
        SetData();
        DrawRangeLine();
    }

    public void OnEnemyClear(object[] _objs)
    {
        // IsFinal stays set until Refresh, so a repeated EnemyClear can't start a second widening.
        if (IsFinal || drawRangeGO is not { Alive: true } range || drawRangeParent is not { Alive: true } parent) return;
        IsFinal = IsBoss = true;
        // Scaling the parent now stretches the field and its collider too. SetData still finds the
        // field, since it searches the level recursively.
        range.Transform.SetParent(parent.Transform);
        Send.SendMsg(SendType.ClearLineImmediately);
        // The targets are fixed here, before the growth begins a second later. The left and right
        // edges move only their far ends, while the far edge moves both.
        if (l_ren is { Alive: true } left && r_ren is { Alive: true } right && u_ren is { Alive: true } far)
        {
            (curltarget, currtarget, curutarget1, curutarget2) = (left.GetPoint(1), right.GetPoint(1), far.GetPoint(0), far.GetPoint(1));
            Vector3 away = new(0, 0, WIDENS_BY);
            (ltarget, rtarget, utarget1, utarget2) = (curltarget + away, currtarget + away, curutarget1 + away, curutarget2 + away);
        }
        LevelTime.Run(Widen(parent.Transform));
    }

    /// <summary>The last drawing is laid out when nobody is left of the earlier ones and the boss stands.</summary>
    IEnumerator Widen(Transform parent)
    {
        yield return Wait.Seconds(1);
        Tile(wide, 0.5f);
        Tween growth = LevelTime.Keep(Tween.Scale(parent, new Vector3(1, 1, 2), 1).Eased(Ease.Linear).OnStep(MoveEdges));
        yield return Wait.While(() => growth.Alive);
        yield return Wait.While(() => StrokePaint.Instance.IsLineLeft);
        Send.SendMsg(SendType.ClearSoldier);
        // Measured only after the growth, because the collider's bounds have changed: a depth of
        // 22 has become 44, which leaves a range of 42.
        SetData();
        // Holds the points back until IsBoss is set to false from outside this class.
        yield return Wait.While(() => IsBoss);
        Send.SendMsg(SendType.CreatePoint);
    }

    /// <summary>
    /// Runs on each step of the growth. At 12.5 a second the 9.6 takes about 0.77 seconds, which
    /// fits into the growth's one second.
    /// </summary>
    void MoveEdges()
    {
        if (l_ren is not { Alive: true } left || r_ren is not { Alive: true } right || u_ren is not { Alive: true } far) return;
        float step = EDGE_SPEED * Clock.Delta;
        left.SetPoint(1, curltarget = FighterView.Nearer(curltarget, ltarget, step));
        right.SetPoint(1, currtarget = FighterView.Nearer(currtarget, rtarget, step));
        far.SetPoint(0, curutarget1 = FighterView.Nearer(curutarget1, utarget1, step));
        far.SetPoint(1, curutarget2 = FighterView.Nearer(curutarget2, utarget2, step));
    }
}
