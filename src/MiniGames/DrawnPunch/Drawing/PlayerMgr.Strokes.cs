using System.Threading;

namespace DovrikEnter;

// From the finger to the line, the dashes and the shape.
public partial class PlayerMgr
{
    public const float RAY_DIS = 100, LIMIT_DRAW = 15;
    const int LongestLine = 1000;

    public Camera? camera; // before which the drawing board stands
    public LineProxy? line; // that is being drawn
    public Vector2 lastInputPos;
    public Vector3 lastPos, lastHitPos, lastMovePos;
    public bool ctrlDown, moveContinus;
    public List<LineProxy> lineProxyList = [];
    public List<Vector3> linePosList = [], LastPosList = [];
    public GestureRecognizer? recognizer;
    public float scoreToAccept = 0.75f;
    public GestureData data = new();

    Vector3? CheckHit(Vector2 screen)
    {
        if (camera is not { Alive: true })
        {
            if (SceneObject.FindWithTag("UICamera") is not { Alive: true } found) return null;
            camera = found.Get<Camera>();
        }
        return camera is { Alive: true } view ? ToolMgr.Instance.RayToPoint(screen, RAY_DIS, Sides.Neutral, view) : null;
    }

    void OnCtrlDown(object[] _objs) => CheckDown(((PointerEvent)_objs[0]).Position);

    void CheckDown(Vector2 screen)
    {
        lastInputPos = screen;
        if (CheckHit(screen) is not { } hit) return;
        lastHitPos = hit;
        if (line == null)
        {
            CreateLine();
            data.lines.Add(new());
        }
        lastPos = hit;
        AddLinePos(hit);
        ctrlDown = moveContinus = true;
    }

    void CreateLine()
    {
        line = lineProxyList.Find(static each => each.State == ItemState.None);
        if (line == null)
        {
            if (ObjectPool.Instance.Get("Env", "Line", false) is not { Alive: true } made) return;
            lineProxyList.Add(line = new(made));
        }
        line.SetData();
    }

    void OnCtrlDrag(object[] _objs)
    {
        Vector2 screen = ((PointerEvent)_objs[0]).Position;
        if (CheckHit(screen) is not { } hit) return;
        if (!ctrlDown)
        {
            CheckDown(screen);
            return;
        }
        if (Vector2.Distance(screen, lastInputPos) <= LIMIT_DRAW) return;
        lastMovePos = Sides.Way(lastHitPos, hit);
        if (CanMove) itemView?.MoveToTarget(lastMovePos.AsVector2());
        (lastInputPos, lastHitPos) = (screen, hit);
        AddLinePos(hit);
        IsPlayerMove = true;
    }

    void AddLinePos(Vector3 p)
    {
        if (data.lines.Count == 0) data.lines.Add(new());
        List<Vector2> stroke = data.LastLine.points;
        if (p == lastPos) Add(p);
        else
            foreach (Vector3 point in ToolMgr.Instance.Bezier(lastPos, (lastPos + p) / 2, p, 10)) Add(point);
        lastPos = p;
        line?.SetLine(linePosList);

        void Add(Vector3 point)
        {
            AddPos(point);
            stroke.Add(point.AsVector2());
        }
    }

    void AddPos(Vector3 p)
    {
        if (linePosList.Count >= LongestLine) linePosList.RemoveAt(0);
        linePosList.Add(p);
    }

    void OnCtrlUp(object[] _objs)
    {
        if (!ctrlDown) return;
        CoDelegator.Coroutine(RecognizeShape());
        line?.HideLine();
        ForgetStroke();
    }

    void ForgetStroke()
    {
        (ctrlDown, moveContinus, line) = (false, false, null);
        data.lines.Clear();
        linePosList.Clear();
    }

    void OnHideLine(object[] _objs)
    {
        foreach (LineProxy each in lineProxyList) each.ClearData();
        ForgetStroke();
    }

    /// <summary>The first dash of a stroke that goes on becomes a push.</summary>
    void OnPlayerMoveComplete(object[] _objs)
    {
        if (!ctrlDown || !moveContinus) return;
        itemView?.MoveContinus(lastMovePos.AsVector2());
        moveContinus = false;
    }

    /// <summary>Compares the stroke on a thread of its own, so that no frame waits for it.</summary>
    IEnumerator RecognizeShape()
    {
        if (recognizer is not { Alive: true } judge) yield break;
        GestureData drawn = new() { lines = [.. data.lines] };
        PlayerItemView? hero = itemView;
        SceneObject? body = hero?.ItemGO;
        RecognitionResult result = default;
        Thread worker = new(() =>
        {
            try { result = judge.Recognize(drawn, true); }
            catch (Exception e) { Log.Exception(e); } // it was no shape then
        }) { IsBackground = true };
        worker.Start();
        while (worker.IsAlive) yield return null;
        if (hero == null || hero != itemView || hero.ItemGO != body) yield break; // another battle began meanwhile
        RecognizeCallBack(result.gesture is { } shape && result.score >= scoreToAccept ? shape.id : "None", drawn.LastLine.points);
    }

    void RecognizeCallBack(string? id, List<Vector2> points)
    {
        switch (id)
        {
            case "Circle": itemView?.SkillCirecle(); break;
            case "Triangle": itemView?.SkillTriangle(); break;
            case "TriangleDown": itemView?.SkillTriangleDown(); break;
        }
    }
}
