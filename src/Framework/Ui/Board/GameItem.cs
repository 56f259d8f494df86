/*
 * Animates a map building with two independent routines, one for the scale and one for the
 * transparency, and reports touches through onTouchItem. OnCreated takes the renderer and the
 * resting scale from m_ScaleTransform; without that part the effects do nothing. Each effect
 * stores its settings in fields that its routine reads at every step, and stops the previous run
 * before starting a new one.
 */
using System.Collections;
using System.Numerics;

namespace Ostra.Game;

public enum ItemType
{
    /// <summary>
    /// Handlers receive these as numbers, so inserting a name shifts those after it.
    /// MatchPlaceReward is 19, beyond MAX at 18.
    /// </summary>
    MainBattle = 1, TowerBattle, TrainingGround, WishTree, SummonCircle, CraftCircle, GemCircle, SkillCircle, ActivityCopy,
    TimeLimitActivity, RewardPool, MarketHouse, Tavern, MatchPlace, SkyIsland, Dungeon, Decompose, MAX, MatchPlaceReward,
}

/// <summary>A building on a map, which swells when it is touched and blinks while it is chosen.</summary>
public class GameItem : Component
{
    public delegate void OnTouchHander(int iType);

    public ItemType mType;
    [Runtime] public OnTouchHander? onTouchItem;
    [Runtime] public Routine? m_BlinkCoroutine;
    [Runtime] public float m_ScaleFactor, m_ScaleMax, m_ScaleDelay;
    [Runtime] public float m_ColorFactor, m_ColorMin, m_ColorDelay;
    [Runtime] public Vector3 m_LocalScale;
    [Runtime] public Routine? m_ScaleCoroutine;
    [Runtime] public SpriteRenderer? m_Renderer;
    /// <summary>The part that swells and blinks.</summary>
    public Transform? m_ScaleTransform;
    [Runtime] public Transform? m_Selected;

    public ItemType iType { get => mType; set => mType = value; }

    protected override void OnCreated()
    {
        // Swell multiplies this remembered scale, so a swell restarted halfway still ends at the
        // proper size.
        if (m_ScaleTransform) (m_Renderer, m_LocalScale) = (m_ScaleTransform.Get<SpriteRenderer>(), m_ScaleTransform.LocalScale);
        m_Selected = null;
    }

    protected override void OnDisabled() => Marker.GiveBack(ref m_Selected);

    public void SetColor(Color c)
    {
        if (m_Renderer) m_Renderer.Color = c;
    }

    public void OnTouched() => onTouchItem?.Invoke((int)mType);

    /// <summary>Swells once, in steps.</summary>
    public void StartScaleEffect(float factor, float max, float delay)
    {
        if (!m_ScaleTransform) return;
        (m_ScaleFactor, m_ScaleMax, m_ScaleDelay) = (factor, max, delay);
        StopRoutine(m_ScaleCoroutine);
        m_ScaleCoroutine = StartRoutine(Swell(m_ScaleTransform));
    }

    IEnumerator Swell(Transform part)
    {
        bool up = true;
        for (float size = 1; ;)
        {
            // With a factor of 0.1 and a max of 1.25 the sizes are 1.1, 1.2, 1.25, 1.15 and 1.05,
            // then the resting scale. The factor has to be above 0 for the routine to end.
            size += up ? m_ScaleFactor : -m_ScaleFactor;
            if (up && size > m_ScaleMax) (size, up) = (m_ScaleMax, false);
            if (!up && size < 1) break;
            part.LocalScale = m_LocalScale * size;
            yield return Wait.Seconds(m_ScaleDelay);
        }
        part.LocalScale = m_LocalScale;
    }

    /// <summary>Blinks in steps until it is no longer chosen.</summary>
    public void SetSelected(bool sel, float factor, float min, float delay)
    {
        if (!m_Renderer) return;
        (m_ColorFactor, m_ColorMin, m_ColorDelay) = (factor, min, delay);
        StopRoutine(m_BlinkCoroutine);
        // Deselecting sets plain white, which also removes a tint given by SetColor.
        if (sel) m_BlinkCoroutine = StartRoutine(Blink(m_Renderer));
        else m_Renderer.Color = Color.White;
    }

    IEnumerator Blink(SpriteRenderer part)
    {
        bool down = true;
        for (float light = 1; ;)
        {
            light += down ? -m_ColorFactor : m_ColorFactor;
            // With a factor of 0.3 and a min of 0.5 the light goes 0.7, 0.5, 0.8, 1, 0.7 and so
            // on.
            if (down && light < m_ColorMin) (light, down) = (m_ColorMin, false);
            else if (!down && light > 1) (light, down) = (1, true);
            int alpha = (int)MathF.Round(part.Color.A * 255);
            // The light replaces the upper four bits of the alpha and the lower four are kept:
            // alpha 255 at light 0.5 gives 16 * 7 + 15 = 127, and at light 1 it is 255 again.
            part.Color = part.Color.WithAlpha((16 * (int)(15 * light) + alpha % 16) / 255f);
            yield return Wait.Seconds(m_ColorDelay);
        }
    }
}
