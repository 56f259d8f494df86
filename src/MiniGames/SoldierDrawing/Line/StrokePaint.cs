namespace TraxenEnter;

/// <summary>
/// The line that the player draws from one point to the other. Soldiers come to be along it, and eat it from its start; an enemy who
/// steps on it cuts it off.
/// </summary>
public class StrokePaint : Singleton<StrokePaint>
{
    public const float DRAW_DIS = 0.05f, CREATE_DIS = 1;
    const int SAMPLES_BETWEEN = 20; // soldiers: CREATE_DIS / DRAW_DIS
    const int ERASED_AT_ONCE = 4;
    const float ERASE_TIME = 1 / 60f; // between two of these
    const int MOST_ERASURES = 60; // of a long line more goes at once
    const float REACH = 100;
    const float LIFT = 0.1f; // of what is seen of the line: it lies on the ground

    readonly List<Vector3> paintPos = [];
    readonly List<LinePointItemView> linePointList = [];
    readonly List<Hit3D> hits = [];
    int mask, prePointIndex;
    float paintSize = 0.4f;
    Vector3 lastPos;
    SceneObject? linePointPrefab, rangeLinePrefab, line;
    LineRenderer? ren;
    Material? mtr, mtrRangeLine;

    /// <summary>A stroke is being drawn.</summary>
    public bool isPressed;
    bool isJoined; // it has come to the other point
    public List<LinePointItemView> LinePointList => linePointList;

    /// <summary>What is left of the line vanishes.</summary>
    public bool IsErasing { get; private set; }

    /// <summary>The last line still turns into soldiers, or vanishes.</summary>
    public bool IsLineLeft => SoldierMgr.Instance.IsCreating || IsErasing;

    public void Init()
    {
        mask = World.Current.Drawing.Layers.Mask("L12");
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.ClearLine, OnClearLine), (SendType.ReDrawLine, OnReDrawLine), (SendType.ClearLineImmediately, OnClearLineImmediately),
        (SendType.AddLinePoint, OnAddLinePoint), (SendType.ClearLittleLine, OnClearLittleLine), (SendType.ToNextPhase, OnToNextPhase),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        (isPressed, IsErasing, ren, line) = (false, false, null, null);
        paintPos.Clear();
        linePointList.Clear();
        ClearMsg();
    }

    /// <summary>A level begins: nothing is left of the last one's lines.</summary>
    public void Refresh()
    {
        isPressed = IsErasing = false;
        paintPos.Clear();
        ShowLine();
        ClearLinePoint(0);
    }

    public void m_Update()
    {
        if (GameStateMgr.Instance.curState != GameState.Battle || LevelMgr.Instance.camera is not { Alive: true }) return;
        foreach (ref readonly InputEvent e in Input.Events) // where the finger went between two pictures counts, too
        {
            if (e.Finger != 0 || e.Button != 0) continue;
            if (e.Kind == InputKind.Press && !isPressed && TakePoint(e.Position)) Begin(e.Position);
            else if (e.Kind is InputKind.Move or InputKind.Release && isPressed) Draw(e.Position);
            if (e.Kind == InputKind.Release && isPressed) End();
        }
        if (!isPressed) return;
        Draw(Input.MousePosition); // also below a finger that rests while the camera moves
        ShowLine();
    }

    void Begin(Vector2 finger)
    {
        CreateLine();
        lastPos = OnSurface(finger);
        paintPos.Add(lastPos);
        (isPressed, isJoined) = (true, false);
    }

    void Draw(Vector2 finger)
    {
        Vector3 place = OnSurface(finger);
        if (place == Vector3.Zero)
        {
            End();
            return;
        }
        isJoined = isJoined || TakePoint(finger);
        float way = Vector3.Distance(lastPos, place);
        if (way < DRAW_DIS) return;
        Vector3 from = lastPos, step = (place - from) / way * DRAW_DIS;
        for (int k = 1; ; k++)
        {
            lastPos = from + step * k;
            paintPos.Add(lastPos);
            if (paintPos.Count % SAMPLES_BETWEEN == 0) Send.SendMsg(SendType.AddSoldierCreatePos, lastPos, paintPos.Count);
            if (k >= way / DRAW_DIS) break;
        }
    }

    /// <summary>The finger was lifted, or has left the field. Who went on behind the other point has joined them all the same.</summary>
    void End()
    {
        isPressed = false;
        ShowLine();
        if (isJoined) Send.SendMsg(SendType.CreateSoldier);
        else Reset();
    }

    void Reset()
    {
        isPressed = false;
        paintPos.Clear();
        ShowLine();
        ClearLinePoint(0);
        Send.SendMsg(SendType.RefreshPoint);
        Send.SendMsg(SendType.ClearCreatePos);
    }

    void ShowLine()
    {
        if (ren is { Alive: true } shown) shown.SetPoints(paintPos);
    }

    /// <summary>Where the finger is on the drawing surface; zero beside it.</summary>
    public Vector3 GetMousePosition() => OnSurface(Input.MousePosition);

    Vector3 OnSurface(Vector2 finger)
    {
        Ray ray = LevelMgr.Instance.camera!.ScreenToRay(finger);
        return World.Current.Physics3D.RayCast(ray.Origin, ray.Direction, out Hit3D hit, REACH, mask)
            ? hit.Point with { Z = hit.Point.Z - 0.01f } : default;
    }

    /// <summary>Takes the draw point below the finger, if it is free.</summary>
    public bool IsCanUsePoint() => TakePoint(Input.MousePosition);

    bool TakePoint(Vector2 finger)
    {
        Ray ray = LevelMgr.Instance.camera!.ScreenToRay(finger);
        World.Current.Physics3D.RayCastAll(ray.Origin, ray.Direction, hits, REACH, World.Current.Drawing.Layers.Mask("Default"));
        foreach (Hit3D hit in hits)
        {
            if (hit.Collider.SceneObject.Tag != "Point") continue;
            if (PointMgr.Instance.GetItemView(hit.Collider.SceneObject) is not { IsOnPoint: false } point) return false;
            Send.SendMsg(SendType.SetOnPoint, point.ItemGO, true);
            return true;
        }
        return false;
    }

    void CreateLine()
    {
        mtr = mtr is { Alive: true } known ? known : LocalAssetMgr.Instance.Load_Material("Trail");
        GameObjectPool.Instance.DestroyImmediate(line); // the last one has been eaten
        line = new("NewLine", GameObjectPool.Instance.poolTR);
        line.Transform.LocalPosition = new(0, LIFT, 0);
        ren = line.Add<LineRenderer>();
        ren.InWorld = false;
        ren.Style = new() { width = paintSize, capVertices = 2, cornerVertices = 2 };
        ren.SharedMaterial = mtr;
        prePointIndex = 0;
        paintPos.Clear();
    }

    // ---- markers, one for each soldier to be ----

    public void OnAddLinePoint(object[] _objs)
    {
        if (!linePointPrefab) linePointPrefab = LocalAssetMgr.Instance.Load_Prefab("LinePoint");
        if (linePointPrefab is not { Alive: true } template) return;
        SceneObject marker = GameObjectPool.Instance.CreateObject("LinePoint", template, (Vector3)_objs[0], Quaternion.Identity);
        linePointList.Add(new(marker, (int)_objs[1]));
    }

    void ClearLinePoint(int from)
    {
        if (from >= linePointList.Count) return;
        for (int i = from; i < linePointList.Count; i++) linePointList[i].Clear();
        linePointList.RemoveRange(from, linePointList.Count - from);
    }

    // ---- how the line goes ----

    /// <summary>A soldier has come: the line up to there is eaten.</summary>
    public void OnClearLittleLine(object[] _objs)
    {
        if (linePointList.Count > 0)
        {
            linePointList[0].Clear();
            linePointList.RemoveAt(0);
        }
        int upTo = (int)_objs[0], count = upTo - prePointIndex;
        if (count < 0 || paintPos.Count <= count) return;
        paintPos.RemoveRange(0, count);
        prePointIndex = upTo;
        ShowLine();
    }

    public void OnClearLine(object[] _objs)
    {
        ClearLinePoint(0);
        LevelTime.Run(Erase());
    }

    IEnumerator Erase()
    {
        IsErasing = true;
        Rhythm rhythm = new(ERASE_TIME);
        int atOnce = Math.Max(ERASED_AT_ONCE, paintPos.Count / MOST_ERASURES);
        while (paintPos.Count > 0 && !DrawRangeContrl.Instance.IsFinal)
        {
            paintPos.RemoveRange(0, Math.Min(atOnce, paintPos.Count));
            ShowLine();
            yield return rhythm.Next();
        }
        paintPos.Clear();
        ShowLine();
        IsErasing = false;
        Send.SendMsg(SendType.ClearCreatePos);
        Send.SendMsg(SendType.ClearPoint);
        if (!DrawRangeContrl.Instance.IsFinal && !CameraCtrl.Instance.IsOnWay) Send.SendMsg(SendType.CreatePoint);
    }

    /// <summary>An enemy stepped on a marker: what lies behind it is lost.</summary>
    public void OnReDrawLine(object[] _objs)
    {
        int ordinal = (int)_objs[0];
        if (linePointList.Count == 0 || paintPos.Count == 0) return;
        int from = Math.Max(SoldierMgr.Instance.GetLineIndex(ordinal) - prePointIndex, 0); // soldiers have eaten the beginning
        if (paintPos.Count >= from) paintPos.RemoveRange(from, paintPos.Count - from);
        ShowLine();
        Send.SendMsg(SendType.CreateTruncation, ordinal);
        int behind = linePointList.FindIndex(marker => marker.Index > ordinal);
        if (behind >= 0) ClearLinePoint(behind);
    }

    /// <summary>The last field is won. Who still draws began at its points: against the boss his line wouldn't count.</summary>
    public void OnClearLineImmediately(object[] _objs)
    {
        if (isPressed) Reset();
        ClearLinePoint(0);
        Send.SendMsg(SendType.ClearPoint);
    }

    /// <summary>The points at which a stroke began go, and it ends with them.</summary>
    void OnToNextPhase(object[] _objs)
    {
        if (isPressed) End();
    }

    // ---- the frame of the field ----

    public SceneObject? CreateRangeLineVerticle(Vector3 start) => CreateRangeLine(start, new(0, 0, 9.6f));

    public SceneObject? CreateRangeLineHorizontal(Vector3 start)
    {
        if (CreateRangeLine(start, new(8.3f, 0, 0)) is not { Alive: true } made) return null;
        if (!mtrRangeLine) mtrRangeLine = LocalAssetMgr.Instance.Load_Material("u_b_Line");
        made.Get<LineRenderer>()!.SharedMaterial = mtrRangeLine;
        return made;
    }

    SceneObject? CreateRangeLine(Vector3 start, Vector3 way)
    {
        if (!rangeLinePrefab) rangeLinePrefab = LocalAssetMgr.Instance.Load_Prefab("RangeLine");
        if (rangeLinePrefab is not { Alive: true } template) return null;
        SceneObject made = EngineObject.Copy(template, default, Quaternion.Identity, GameObjectPool.Instance.poolTR);
        LineRenderer shown = made.Get<LineRenderer>()!;
        shown.Style.width = 0.3f;
        Vector3 from = start + new Vector3(-1, 1.9f, -1.23f);
        shown.SetPoints([from, from + way]);
        return made;
    }

    public void OnPaint1(bool on) => paintSize = on ? 0.1f : paintSize;
    public void OnPaint2(bool on) => paintSize = on ? 0.2f : paintSize;
    public void OnPaint4(bool on) => paintSize = on ? 0.4f : paintSize;
}
