/*
 * Keeps a ring of arm images around this object and moves them each frame. CreateImgs builds the
 * arms and DestroyImgs removes them; Show and Hide switch the drawing, while SpreadChange and
 * OnWeaponFire report what the weapon does. OnUpdate eases spread, alpha and shot distance towards
 * their targets, and SetPosOfImg turns the sum of the distances into a place for each arm.
 */
using System.Numerics;

namespace Ostra.UI;

/// <summary>Marks the aim: arms around a middle that spread with the weapon and with each shot, and come together again.</summary>
public class Crosshair : Component
{
    public static Crosshair? Instance { get; private set; }

    public Image? middleImage;
    /// <summary>
    /// Limits the speed at which the distance from shots shrinks, not the distance itself.
    /// </summary>
    public float maxSpace = 50;
    /// <summary>Of each arm.</summary>
    public Vector2 pivot = new(0.5f);
    public float spaceMultiplierPerShot = 0.2f;
    public float spaceDecreaseSpeedMultiplier = 0.3f;
    public float fadeInSpeed = 0.5f;
    public float fadeOutSpeed = 0.5f;
    public float maxFadeInAlpha = 1;
    public float crosshairScaleWidth = 15;
    public float crosshairScaleHeight = 4;
    /// <summary>How far from the middle the arms rest.</summary>
    public float crosshairStartSpace = 5;
    /// <summary>The way for a degree that the weapon spreads. All ways here are in units of the canvas.</summary>
    [Runtime] public float immutedSpaceMultiplier = 1;
    public Sprite? m_CrosshairSprite;
    [Runtime] public float m_AlphaTarget;
    [Runtime] public float m_Alpha;
    [Runtime] public bool m_bEnabled;
    [Runtime] public List<Image> images = [];
    public int m_CrosshairCount = 4;
    [Runtime] public float m_AdditionalFireSpace;
    /// <summary>
    /// The spread in degrees that m_NowSpead moves towards.
    /// </summary>
    [Runtime] public float m_ImmutedSpread = 0.5f;
    [Runtime] public float m_NowSpead;
    public float m_GunRecoverSpeed = 0.5f;
    [Runtime] public float targetCrosshairStartSpace;
    public bool isPistol;
    public float crossHairChangeRate = 10;

    protected override void OnCreated()
    {
        Instance = this;
        targetCrosshairStartSpace = crosshairStartSpace;
        SetAlphaColor(0);
    }

    protected override void OnDestroyed()
    {
        // A newer crosshair may have taken the place, and must keep it.
        if (Instance == this) Instance = null;
    }

    /// <summary>
    /// Adds to the arms already in the list, so call DestroyImgs before building again.
    /// </summary>
    public void CreateImgs()
    {
        if (!m_CrosshairSprite) return;
        for (int i = 0; i < m_CrosshairCount; i++)
        {
            Image arm = new SceneObject("Crosshair:" + i, Transform, layout: true).Add<Image>();
            (arm.Sprite, arm.PointerTarget) = (m_CrosshairSprite, false);
            images.Add(arm);
            SetPivot(arm.SceneObject, i, isPistol);
            SetPosOfImg(arm.Transform, i);
            arm.SetNativeSize();
        }
        if (!middleImage) return;
        middleImage.SetNativeSize();
        middleImage.SceneObject.Active = true;
    }

    public void DestroyImgs()
    {
        foreach (Image arm in images)
            if (arm) Destroy(arm.SceneObject);
        images.Clear();
        if (middleImage) middleImage.SceneObject.Active = false;
    }

    public void SetPivot(SceneObject go, int i, bool isPistol)
    {
        // For a pistol each arm hangs by its inner end. Arm 0 is turned a quarter further in
        // SetPosOfImg, so that end is its left edge, not its lower one.
        if (go.Layout is { Alive: true } arm) arm.Pivot = !isPistol ? pivot : i == 0 ? new(0, 0.5f) : new(0.5f, 0);
    }

    public void SetPosOfAllImages()
    {
        // Both limits count: the list is empty until CreateImgs, and m_CrosshairCount may change
        // after it.
        for (int i = 0; i < m_CrosshairCount && i < images.Count; i++) SetPosOfImg(images[i].Transform, i);
    }

    public void SetPosOfImg(Transform imgTransform, int i)
    {
        // Whole degrees: 4 arms get 90, 180, 270 and 360, so the last stands straight up. Max
        // keeps a count of 0 from dividing by zero.
        Quaternion turn = About(i * 360 / Math.Max(1, m_CrosshairCount) + 90);
        imgTransform.LocalRotation = isPistol && i == 0 ? turn * About(90) : turn;
        // With a rest of 5, a spread of 0.5 degrees, 12 units a degree and no shots: 5 + 0.5 * 12
        // = 11.
        float distance = crosshairStartSpace + m_NowSpead * immutedSpaceMultiplier + m_AdditionalFireSpace;
        imgTransform.Position = Transform.TransformPoint(Vector3.Transform(Vector3.UnitY, turn) * distance);

        static Quaternion About(int degrees) => Angles.ToRotation(new(0, 0, degrees));
    }

    public void SetAlphaColor(float alpha)
    {
        foreach (Image arm in images) arm.Color = arm.Color.WithAlpha(alpha);
        if (middleImage) middleImage.Color = middleImage.Color.WithAlpha(alpha);
    }

    /// <summary>
    /// A shot adds half the multiplier, 0.1 by default. A single arm has nothing to part from and
    /// stays at 0.
    /// </summary>
    public void OnWeaponFire() =>
        m_AdditionalFireSpace = m_CrosshairCount > 1 ? m_AdditionalFireSpace + spaceMultiplierPerShot * 0.5f : 0;

    public void OnWeaponAim()
    {
        m_AdditionalFireSpace = 0;
        Show();
    }

    public void SpreadChange(float spread) => m_ImmutedSpread = spread;
    public void Show() => (m_bEnabled, m_AlphaTarget) = (true, 1);
    /// <summary>
    /// Takes effect at the next update without a fade, because OnUpdate sets the alpha to 0 as soon
    /// as m_bEnabled is false.
    /// </summary>
    public void Hide() => (m_bEnabled, m_AdditionalFireSpace, m_AlphaTarget) = (false, 0, 0);

    /// <summary>
    /// Pixels over the canvas scale: 1080 at a scale of 1.5 gives 720 units, and with a field of
    /// view of 60 degrees 12 units a degree.
    /// </summary>
    float Height => Screen.Size.Y / (GetInParents<Canvas>() is { Alive: true } canvas ? canvas.Root.ScaleFactor : 1);

    protected override void OnUpdate()
    {
        if (Camera.Main is { Alive: true } camera) immutedSpaceMultiplier = Height / camera.FieldOfView;
        if (!m_CrosshairSprite || !m_bEnabled)
        {
            SetAlphaColor(0);
            return;
        }
        if (m_Alpha < 0.01f && m_AlphaTarget == 0)
        {
            m_bEnabled = false;
            return;
        }
        m_NowSpead = Toward(m_NowSpead, m_ImmutedSpread, crossHairChangeRate);
        m_Alpha = Toward(m_Alpha, m_AlphaTarget, m_AlphaTarget > 0.5f ? fadeInSpeed : fadeOutSpeed);
        m_AdditionalFireSpace = Toward(m_AdditionalFireSpace, 0, MathF.Min(m_GunRecoverSpeed * spaceDecreaseSpeedMultiplier, maxSpace));
        // The easing only nears its target, so from above 0.99 it is drawn as 1. The upper limit
        // applies to the drawn alpha; m_Alpha itself goes on.
        SetAlphaColor(m_Alpha > maxFadeInAlpha ? maxFadeInAlpha : m_Alpha > 0.99f ? 1 : m_Alpha);
        SetPosOfAllImages();

        // Speed is the share of the remaining gap closed per second. The clamp stops a long frame
        // from overshooting: 10 * 0.2 s = 2 becomes 1, which just arrives.
        static float Toward(float from, float to, float speed) => float.Lerp(from, to, Math.Clamp(speed * Clock.Delta, 0, 1));
    }
}
