/*
 * Animates its object's local position and scale between an original look and a selected one,
 * which is the original plus an offset and times a factor. Select and UnSelect first jump to the
 * end of the opposite move, then start a routine that places the object once a frame. Only one
 * routine is kept, and Begin stops it before starting the next.
 */
using System.Collections;
using System.Numerics;

namespace Ostra.UI;

/// <summary>Moves and scales its object to a selected look, and back.</summary>
public class ImageSelectAnimation : Component
{
    public enum Phase { NONE, SELECT, UNSELECT }

    public float m_FadeDuration = 0.1f;
    [Runtime] public Vector3 m_OriginalPos;
    public Vector3 m_PosOffset;
    [Runtime] public Vector3 m_OriginalScale = Vector3.One;
    public Vector3 m_ScaleFactor = Vector3.One;
    [Runtime] public Routine? m_Tween;
    [Runtime] public Phase m_Phase;

    Vector3 SelectedPos => m_OriginalPos + m_PosOffset;
    Vector3 SelectedScale => m_OriginalScale * m_ScaleFactor;

    protected override void OnStart()
    {
        // The original look is fixed at zero and one, replacing whatever was set on the object
        // before.
        Transform.LocalPosition = m_OriginalPos = Vector3.Zero;
        Transform.LocalScale = m_OriginalScale = Vector3.One;
    }

    public void Select()
    {
        if (m_Phase == Phase.UNSELECT) UnSelectImmediately();
        m_Phase = Phase.SELECT;
        Begin(m_OriginalPos, SelectedPos, m_OriginalScale, SelectedScale);
    }

    public void UnSelect()
    {
        if (m_Phase == Phase.SELECT) SelectImmediately();
        m_Phase = Phase.UNSELECT;
        Begin(SelectedPos, m_OriginalPos, SelectedScale, m_OriginalScale);
    }

    public void SelectImmediately()
    {
        m_Phase = Phase.SELECT;
        Place(SelectedPos, SelectedScale);
    }

    public void UnSelectImmediately()
    {
        m_Phase = Phase.UNSELECT;
        Place(m_OriginalPos, m_OriginalScale);
    }

    void Begin(Vector3 fromPos, Vector3 toPos, Vector3 fromScale, Vector3 toScale)
    {
        StopRoutine(m_Tween);
        m_Tween = StartRoutine(DoStateTransition(fromPos, toPos, fromScale, toScale));
    }

    public IEnumerator DoStateTransition(Vector3 fromPos, Vector3 toPos, Vector3 fromScale, Vector3 toScale)
    {
        float start = Clock.Now;
        // With 0.1 seconds and frames of 0.04, remaining goes 0.06, 0.02, -0.02, so the third pass
        // sets the exact target and ends the loop.
        for (float remaining = m_FadeDuration; remaining > 0;)
        {
            float share = (Clock.Now - start) / m_FadeDuration;
            Place(Between(fromPos, toPos, share), Between(fromScale, toScale, share));
            remaining -= Clock.Delta;
            if (remaining <= 0) Place(toPos, toScale);
            yield return null;
        }
    }

    void Place(Vector3 position, Vector3 scale)
    {
        Transform.LocalPosition = position;
        Transform.LocalScale = scale;
    }

    /// <summary>Turns and lengthens the one until it is the other.</summary>
    static Vector3 Between(Vector3 from, Vector3 to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        float a = from.Length(), b = to.Length();
        // A vector without length has no direction to turn from, so it is blended straight: (0, 0,
        // 0) to (0, 10, 0) is (0, 5, 0) halfway.
        if (a < 1e-6f || b < 1e-6f) return Vector3.Lerp(from, to, share);
        Vector3 start = from / a, end = to / b;
        // Rounding can push the product just past 1, where Acos would give NaN.
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(start, end), -1, 1));
        // The part of end at right angles to start; near zero it can't be normalised, and start is
        // used instead.
        Vector3 aside = end - start * MathF.Cos(angle);
        Vector3 direction = aside.LengthSquared() < 1e-12f
            ? start
            : start * MathF.Cos(angle * share) + Vector3.Normalize(aside) * MathF.Sin(angle * share);
        // From (2, 0, 0) to (0, 4, 0), halfway is turned by 45 degrees and 3 long, about (2.12,
        // 2.12, 0).
        return direction * float.Lerp(a, b, share);
    }
}
