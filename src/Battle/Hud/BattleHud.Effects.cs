/*
 * Turns the state of energy and health into effects: pooled objects under the root, and materials
 * that blink. The refresh methods compare what should be seen with what is seen and act only on a
 * change, so they can be called after every change of a value. They read the fields mp and hp,
 * which must be updated first. ClearEffects undoes all of it and returns or destroys what was
 * taken.
 */
namespace Ostra.Battle;

// What catches the eye: a shine while the hero's energy is full, a warning while he is in danger.
public partial class BattleHud
{
    const float effectScale = 100; // effects are made in units of the world
    const string blinkUniform = "_UseUIBlink", blinkKeyword = "UI_BLINK";

    public enum ShowModel { Unknown, Always, Trigger }

    /// <summary>A picture that blinks while the hero is in danger; one to be triggered is seen only then.</summary>
    [Authored]
    public struct GraphicShowType
    {
        public ShowModel showModel;
        public Graphic? graphic;
        /// <summary>
        /// The picture's material before its first blink, put back when the danger is over.
        /// </summary>
        [Runtime] public Material? defMaterial;
        /// <summary>In place of a copy of the picture's own one.</summary>
        public Material? material;
    }

    [Runtime] public SceneObject? effect, hpWarningEffect;
    [Runtime] public bool isHpBlinking;
    public List<GraphicShowType> hpBlinkGraphics = [];
    /// <summary>Those that have blinked, and their materials.</summary>
    [Runtime] public Dictionary<Graphic, GraphicShowType> hpBlinkDefSetting = [];

    public void RefreshMpEffect()
    {
        if (manager == null || manager.style == null || data == null) return;
        Show(mp >= data.mp_max, ref effect, manager.style.mpEffect, PoolType.MpEffect, manager.style.mpEffectOffset);
    }

    public void RefreshHpEffect()
    {
        if (manager == null || manager.style == null || data is not { hp_max: > 0 }) return;
        RefreshHPWarningEffect();
        RefreshHPWarningBlink();
    }

    /// <summary>
    /// Needs data, manager and style, and an hp_max above 0; RefreshHpEffect checks these before it
    /// comes here. With a limit of 0.3, 29 of 100 is danger and 30 of 100 isn't.
    /// </summary>
    bool InDanger => hp / data!.hp_max < manager!.style!.hpWarningMinLimit;

    public void RefreshHPWarningEffect()
    {
        BattleHudStyle style = manager!.style!;
        Show(InDanger, ref hpWarningEffect, style.hpWarningEffect, PoolType.HudEffect, style.hpWarningEffectOffset);
    }

    void Show(bool wanted, ref SceneObject? shown, SceneObject? template, PoolType pool, Vector3 place)
    {
        // Whether something is shown is told by the reference alone, so a repeated call neither
        // takes a second object nor releases one twice.
        if (wanted == (shown != null)) return;
        if (!wanted)
        {
            GameObjectPool.ReleasePrefabPoolGameObject(pool, shown);
            shown = null;
            return;
        }
        // If there is no template or the pool gives nothing, the reference stays null and the next
        // refresh tries again.
        shown = template == null ? null : GameObjectPool.GetPrefabPoolGameObject(template, pool, root);
        if (shown == null) return;
        Transform at = shown.Transform;
        (at.LocalPosition, at.LocalScale, at.LocalRotation) = (place, new(effectScale), Quaternion.Identity);
    }

    public void RefreshHPWarningBlink()
    {
        // Goes on only when the state flips, so materials are swapped once on entering danger and
        // once on leaving it.
        if (!manager!.style!.enableHpWarningBlink || InDanger == isHpBlinking) return;
        isHpBlinking = !isHpBlinking;
        foreach (GraphicShowType each in hpBlinkGraphics)
        {
            if (each.graphic == null) continue;
            if (each.showModel == ShowModel.Trigger) each.graphic.SceneObject.Active = isHpBlinking;
            if (isHpBlinking) StartBlinking(each);
            else if (hpBlinkDefSetting.TryGetValue(each.graphic, out GraphicShowType own)) each.graphic.Material = own.defMaterial;
        }
    }

    void StartBlinking(GraphicShowType each)
    {
        Graphic graphic = each.graphic!;
        // A material without the blink property can't blink, so its picture is left alone and gets
        // no entry.
        if (graphic.Material is not { Alive: true } now || !now.HasProperty(blinkUniform)) return;
        // An existing entry is kept, since its defMaterial was taken before the first blink; the
        // picture's present material may be the blinking one.
        if (!hpBlinkDefSetting.TryGetValue(graphic, out GraphicShowType own)) own = each with { defMaterial = now };
        // The copy is made once and used again for later blinks. It keeps the uniform and keyword
        // set below from touching the picture's own material.
        if (own.material == null) own.material = new(own.defMaterial!);
        // The entry is a struct, so the changed copy has to be written back.
        hpBlinkDefSetting[graphic] = own;
        graphic.Material = own.material;
        own.material.SetFloat(blinkUniform, 1);
        own.material.EnableKeyword(blinkKeyword);
    }

    void ClearEffects()
    {
        foreach (GraphicShowType each in hpBlinkGraphics)
        {
            if (each.graphic == null || !hpBlinkDefSetting.Remove(each.graphic, out GraphicShowType own)) continue;
            each.graphic.Material = own.defMaterial;
            if (own.material != each.material) Destroy(own.material); // the template's belongs to the content
        }
        // Has to run before the flag is reset, as the flag tells whether triggered pictures are
        // showing.
        if (isHpBlinking)
            foreach (GraphicShowType each in hpBlinkGraphics)
                if (each.showModel == ShowModel.Trigger && each.graphic != null) each.graphic.SceneObject.Active = false;
        isHpBlinking = false;
        if (effect != null) GameObjectPool.ReleasePrefabPoolGameObject(PoolType.MpEffect, effect);
        if (hpWarningEffect != null) GameObjectPool.ReleasePrefabPoolGameObject(PoolType.HudEffect, hpWarningEffect);
        (effect, hpWarningEffect) = (null, null);
    }
}
