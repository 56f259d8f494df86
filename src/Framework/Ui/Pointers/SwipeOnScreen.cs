using System.Numerics;

namespace Ostra.UI;

/// <summary>One finger that moves anywhere on the screen, but began neither on an interface nor near the left edge.</summary>
public class SwipeOnScreen : Component
{
    public class OnMoveHandler : SceneEvent<Vector2>;
    public class OnMoveEndHandler : SceneEvent<Vector2>;

    /// <summary>How far the finger went, in widths of the screen, times <see cref="sensitive"/>.</summary>
    public OnMoveHandler onMove = new();
    public OnMoveEndHandler onMoveEnd = new();
    public float sensitive = 10;
    /// <summary>The share of the screen at its left where no swipe begins.</summary>
    public float rangeForbidden = 0.3f;
    /// <summary>The finger that is followed; -1 for none.</summary>
    [Runtime] public int m_FingerId = -1;
    [Runtime] public bool m_CanMove;

    protected override void OnUpdate() => MobileInput();

    public void MobileInput()
    {
        if (ProcessFingers()) return;
        m_FingerId = -1; // it left unseen; another may begin in this very frame
        ProcessFingers();
    }

    /// <summary>Whether the finger that is followed, or a new one, is there.</summary>
    public bool ProcessFingers()
    {
        bool seen = false;
        foreach (Touch touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began)
            {
                if (m_FingerId != -1 || World.Current.Pointers.IsOver(touch.Id) || !MayBegin(touch.Position)) continue;
                m_FingerId = touch.Id;
                seen = true;
            }
            else if (touch.Id == m_FingerId)
            {
                seen = true;
                if (touch.Phase == TouchPhase.Moved) Move(touch.Delta);
                else if (touch.Phase != TouchPhase.Stationary)
                {
                    m_FingerId = -1;
                    onMoveEnd.Invoke(default);
                }
            }
        return seen;
    }

    /// <summary>The same for the mouse alone.</summary>
    public void DeskopInput()
    {
        if (Input.ButtonPressed(0))
        {
            if (World.Current.Pointers.IsOver()) return;
            m_CanMove = MayBegin(Input.MousePosition);
        }
        if (Input.ButtonReleased(0))
        {
            m_CanMove = false;
            onMoveEnd.Invoke(default);
        }
        Vector2 way = new(Input.Axis("Mouse X"), Input.Axis("Mouse Y"));
        if (way != default && m_CanMove && Input.ButtonHeld(0)) Move(way);
    }

    bool MayBegin(Vector2 place) => place.X > rangeForbidden * Screen.Size.X;
    void Move(Vector2 way) => onMove.Invoke(sensitive * way / Screen.Size.X);
}
