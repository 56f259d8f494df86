using System.Numerics;

namespace Ostra.UI;

/// <summary>
/// A stick on the screen. Inside its ring it walks, pushed out of it upwards it runs; held there long enough, it goes on running by
/// itself until it is touched again. While it is held it tells its direction in every frame.
/// </summary>
public class Joystick : Component, IBeginDrag, IDrag, IEndDrag, IPointerDown, IPointerUp
{
    public class BeginMoveEvent : SceneEvent;
    public class MoveEvent : SceneEvent<Vector2>;
    public class EndMoveEvent : SceneEvent;
    public class WalkEvent : SceneEvent<Vector2>;
    public class RunEvent : SceneEvent<Vector2>;
    public class FireEvent : SceneEvent;

    const float Charged = 0.99f;

    /// <summary>Directions come in steps of this.</summary>
    public float sensitive = 0.15f;
    [Authored] BeginMoveEvent m_OnBeginMove = new();
    [Authored] MoveEvent m_OnMove = new();
    [Authored] EndMoveEvent m_OnEndMove = new();
    [Authored] WalkEvent m_OnWalk = new();
    [Authored] RunEvent m_OnRun = new();
    [Authored] FireEvent m_onFire = new();
    public Image? walkImage;
    public Image? thumbImage;
    /// <summary>Shows how soon the stick stays by itself.</summary>
    public Image? progressImage;
    /// <summary>Seconds of running after which it does.</summary>
    public float lockTime = 1;
    public bool lockSupport = true;
    [Runtime] public float m_LockedTime;
    /// <summary>How many degrees from straight up still count as running.</summary>
    public float angleToShowLock = 60;
    public LayoutRect? parentTransform;
    /// <summary>Of drags that scripts make up.</summary>
    public float speed = 5;
    /// <summary>How far the thumb goes, in widths of the ring.</summary>
    public float walkRadiusBase = 0.5f;
    [Runtime] public float m_WalkRadius = 10;
    public float runRadiusBase = 0.75f;
    [Runtime] public float m_RunRadius = 20;
    [Runtime] public float m_Radius;
    [Runtime] public LayoutRect? m_WalkTransform;
    [Runtime] public LayoutRect? m_ThumbTransform;
    [Runtime] public Vector3 m_OriginalPos;
    [Runtime] public bool m_Lock;
    [Runtime] public bool m_IsDrag;
    /// <summary>The direction, one long or zero.</summary>
    [Runtime] public Vector2 m_DrageOffset;
    [Runtime] public Vector2 m_Delta, m_TotalDelta;

    public BeginMoveEvent onBeginMove { get => m_OnBeginMove; set => m_OnBeginMove = value; }
    /// <summary>With each step of the drag, in inches.</summary>
    public MoveEvent onDrag { get => m_OnMove; set => m_OnMove = value; }
    public EndMoveEvent onEndMove { get => m_OnEndMove; set => m_OnEndMove = value; }
    public WalkEvent onWalk { get => m_OnWalk; set => m_OnWalk = value; }
    public RunEvent onRun { get => m_OnRun; set => m_OnRun = value; }
    /// <summary>For the scripts to raise.</summary>
    public FireEvent onFireEvent { get => m_onFire; set => m_onFire = value; }

    bool InRing => IsOverRectTransform(m_ThumbTransform!.Position, m_WalkTransform!);

    protected override void OnStart()
    {
        m_WalkTransform = walkImage!.Layout;
        m_ThumbTransform = thumbImage!.Layout;
        float width = m_WalkTransform.Size.X;
        (m_WalkRadius, m_RunRadius) = (walkRadiusBase * width, runRadiusBase * width);
        m_OriginalPos = parentTransform ? parentTransform.Position : Transform.Position;
        m_Radius = m_WalkRadius;
        m_LockedTime = 0;
        m_Lock = false;
    }

    protected override void OnUpdate()
    {
        if (!m_ThumbTransform || !m_WalkTransform) return;
        Vector2 thumb = new(m_ThumbTransform.LocalPosition.X, m_ThumbTransform.LocalPosition.Y);
        bool up = lockSupport && thumb.Y > 0 && MathF.Acos(Math.Clamp(thumb.Y / thumb.Length(), -1, 1)) * 180 / MathF.PI < angleToShowLock;
        m_Radius = up ? m_RunRadius : m_WalkRadius;
        bool walks = InRing;
        m_LockedTime = up && !walks ? m_LockedTime + Clock.Delta : 0;
        if (progressImage) progressImage.FillAmount = lockTime > 0 ? m_LockedTime / lockTime : up && !walks ? 1 : 0;
        if (!m_IsDrag) return;
        if (walks) m_OnWalk.Invoke(m_DrageOffset);
        else m_OnRun.Invoke(m_DrageOffset);
    }

    public void OnPointerDown(PointerEvent e) { } // who wants the release has to take the press

    public void OnPointerUp(PointerEvent e)
    {
        if (!m_Lock) return;
        Centre();
        m_Lock = false;
        OnEndDragEvent();
    }

    public void OnBeginDrag(PointerEvent e) => OnBeginDragEvent();
    public void OnDrag(PointerEvent e) => OnDragEvent(e.Delta, e.PressPosition, e.Position);
    public void OnEndDrag(PointerEvent e) => OnEndDragEvent();

    public void OnBeginDragEvent()
    {
        m_OnBeginMove.Invoke();
        m_IsDrag = true;
    }

    /// <summary>All in pixels of the screen.</summary>
    public void OnDragEvent(Vector2 delta, Vector2 startPos, Vector2 nowPos)
    {
        m_OnMove.Invoke(delta / MathF.Max(1, Screen.Dpi));
        if (m_ThumbTransform is not { Alive: true, Parent: LayoutRect parent }) return;
        Camera? camera = GetInParents<Canvas>() is { Alive: true } canvas ? canvas.EventCamera : null;
        Vector2 thumb = ScreenWays.Limit(ScreenWays.ToLocal(parent, startPos, nowPos, camera), m_Radius);
        m_ThumbTransform.LocalPosition = new(thumb, 0);

        float length = thumb.Length(), share = MathF.Min(1, length / m_WalkRadius);
        Vector2 steps = length > 0 ? thumb / length * share / sensitive : default;
        steps = new(MathF.Truncate(steps.X), MathF.Truncate(steps.Y));
        m_DrageOffset = steps == default ? default : Vector2.Normalize(steps);
    }

    public void OnEndDragEvent()
    {
        if (lockSupport && progressImage && progressImage.FillAmount > Charged && m_ThumbTransform && !InRing)
        {
            m_Lock = true;
            return;
        }
        Rest();
        m_OnEndMove.Invoke();
    }

    /// <summary>Ends whatever it does.</summary>
    public void ForceEnd()
    {
        m_Lock = false;
        Rest();
        m_OnEndMove.Invoke();
    }

    /// <summary>Ends a run that goes on by itself.</summary>
    public void ForceEndDragEvent()
    {
        if (m_Lock) ForceEnd();
    }

    public void SimulateDragBegin() => OnBeginDragEvent();

    public void SimulateDrag(float x, float y, float delta)
    {
        Vector2 start = new(m_OriginalPos.X, m_OriginalPos.Y);
        m_Delta = m_TotalDelta = new Vector2(x, y) * delta * speed;
        OnDragEvent(m_Delta, start, start + m_Delta);
    }

    public void SimulateDragEnd() => ForceEndDragEvent();

    public bool IsOverRectTransform(Vector3 pos, LayoutRect rectTransform)
    {
        Vector3 place = rectTransform.InverseTransformPoint(pos);
        return rectTransform.LocalRect.Contains(new Vector2(place.X, place.Y));
    }

    void Rest()
    {
        m_LockedTime = 0;
        m_IsDrag = false;
        m_DrageOffset = default;
        Centre();
    }

    void Centre()
    {
        if (m_ThumbTransform) m_ThumbTransform.LocalPosition = default;
    }
}
