using System.Threading;

namespace DovrikEnter;

// From the finger to the line, the dashes and the shape.
public partial class PlayerMgr
{
    public const float RAY_DIS = 100, LIMIT_DRAW = 15;
    const int LongestLine = 1000;
    const float Pixel = 10 / 1920f; // of a picture that is 1920 high, in the board's units: it shows ten of them from top to bottom
    const float Stride = 60 * Pixel; // so much drawn way is worth a push: he flies about as far as the line is long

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

    float due; // how far from the last push the next one is; the first comes at once
    readonly Queue<Vector2> pushes = []; // what the way drawn so far is still worth; one is given in each step of the physics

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
        (lastHitPos, due) = (hit, LIMIT_DRAW * Pixel);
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
        PointerEvent pointer = (PointerEvent)_objs[0];
        List<Vector2> way = [];
        foreach (ref readonly InputEvent e in Input.Events) // where it passed since the last picture, which may be long ago
        {
            if (e.Finger != Math.Max(pointer.Id, 0)) continue;
            if (e.Kind == InputKind.Release) break;
            if (e.Kind == InputKind.Press) way.Clear();
            else if (e.Kind == InputKind.Move) way.Add(e.Position);
        }
        way.Add(pointer.Position);
        way.ForEach(Follow);
    }

    void Follow(Vector2 screen)
    {
        if (CheckHit(screen) is not { } hit) return;
        if (!ctrlDown)
        {
            CheckDown(screen);
            return;
        }
        while (Vector3.Distance(lastHitPos, hit) > due)
        {
            lastMovePos = Sides.Way(lastHitPos, hit);
            (lastHitPos, due) = (lastHitPos + lastMovePos * due, Stride);
            if (CanMove) pushes.Enqueue(lastMovePos.AsVector2());
        }
        if (Vector3.Distance(lastPos, hit) <= LIMIT_DRAW * Pixel) return;
        lastInputPos = screen;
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
        pushes.Clear();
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
        Thread worker = Background.Start("Shape", () => result = judge.Recognize(drawn, true)); // after an error it was no shape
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
