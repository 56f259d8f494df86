/*
 * Maps a boss's health to a layer and a part of that layer, and shows it with two sets of bars.
 * The target layer is where the health is and jumps there; the current layer is the trail, which
 * OnUpdate drains towards it across layer borders. For a boss in stages the value is the damage
 * taken, which climbs, and both sets move together without a trail. Changes of layers only mark
 * the drawing order as stale, and OnUpdate sorts once per frame. ResetHud has to run first, as it
 * sets the health per layer.
 */
namespace Ostra.Battle;

/// <summary>
/// The large bar of a boss. It has layers, each a bar of its own, and drains one after the other. A boss that is fought in stages shows the
/// damage that it took instead.
/// </summary>
public class BattleHudBoss : BattleHud
{
    static readonly Color below = new(0.37f, 0.37f, 0.37f);
    static readonly Vector3 stageBuffs = new(-111, -173, 0);

    /// <summary>The bars of the layers, and what trails behind them; higher layers begin anew with the first.</summary>
    public List<Image> bar = [], bar_di = [];
    /// <summary>Ride on the ends of the bars, along these curves.</summary>
    public Image? hp_indicator, mp_indicator;
    public Text? layerText;
    public Curve hp_indicator_height_curve = new(), hp_indicator_posy_curve = new(), mp_indicator_height_curve = new(),
        mp_indicator_posy_curve = new(), indicator_posx_curve = new();

    /// <summary>Where the trailing bars are, and where the health is.</summary>
    [Runtime] public float currentPercent, targetPercent;
    /// <summary>
    /// Counted from 0. Layer 0 drains last, while in stages it is filled first.
    /// </summary>
    [Runtime] public int currentLayer, targetLayer;
    [Runtime] public double hpPerLayer, totalDamage;
    [Runtime] public List<KeyValuePair<float, Image?>> sortinglist = [];
    [Runtime] public bool needSort;
    [Runtime] public float hpSpeed = 1, mpSpeed = 1;

    Vector3? buffHome;

    bool InStages => data!.bossHpData.IsBoss();

    public override void ResetHud()
    {
        if (data is null) return;
        ResetMp();
        ResetHp();
        UpdateLevel(data.level);
        if (buffList != null)
        {
            buffHome ??= buffList.LocalPosition; // the next battle on this field may have a boss of the other kind
            // The special place is used only for a boss in stages on a field with no more than one
            // separate buff row.
            buffList.LocalPosition = InStages && manager!.buffListDict is not { Count: > 1 } ? stageBuffs : buffHome.Value;
        }
        if (level != null && level.Transform.Parent is { Alive: true } frame) frame.SceneObject.Active = !InStages;
    }

    public void ResetMp()
    {
        mp = data!.mp;
        SetMp(mp_size = mp / data.mp_max);
    }

    public void ResetHp()
    {
        // Set before the layer is looked up, because GetLayerAndPercent divides by it. A layer
        // count of 0 counts as one layer.
        hpPerLayer = data!.hp_max / Math.Max(1, data.layerCount);
        (hp, totalDamage) = (InStages ? 0 : data.hp, 0);
        int layer;
        float percent;
        if (InStages) GetBossLayerAndPercent(0, out layer, out percent);
        else GetLayerAndPercent(hp, out layer, out percent);
        // Trail and health start at the same place, so nothing moves until the first change.
        SetCurrentLayer(layer, percent);
        SetTargetLayer(layer, percent);
        hp_size = currentPercent;
    }

    // ---- where a value lies ----

    public void GetLayerAndPercent(double hp, out int layer, out float percent)
    {
        // With 100 per layer, 250 lies in layer 2 at 0.5. 200 would be layer 2 at 0 and becomes
        // layer 1 at 1, while 0 stays layer 0 at 0.
        layer = (int)(hp / hpPerLayer);
        percent = (float)((hp - hpPerLayer * layer) / hpPerLayer);
        if (percent == 0 && layer > 0) (layer, percent) = (layer - 1, 1); // a full layer, not an empty one above it
    }

    public void GetBossLayerAndPercent(double damage, out int layer, out float percent)
    {
        List<BossHpData> stages = data!.bossHpData.data;
        // A stage holds its start but not its end. With stages 0 to 100, 100 to 300 and a last
        // one, a damage of 150 gives layer 1 at 0.25. The last stage isn't searched: damage that
        // no earlier one holds leaves the loop with its index and is shown full. Without stages
        // the result is layer 0 at 0.
        for (layer = 0; layer < stages.Count - 1; layer++)
        {
            BossHpData stage = stages[layer];
            if (damage < stage.hpStart || damage >= stage.hpEnd) continue;
            percent = (float)((damage - stage.hpStart) / (stage.hpEnd - stage.hpStart));
            return;
        }
        percent = stages.Count > 0 ? 1 : 0;
    }

    public Image? GetHpBar(int layer) => Of(bar, layer);
    public Image? GetDiBar(int layer) => Of(bar_di, layer);
    /// <summary>
    /// Layers share the pictures in turn: with two pictures, layer 4 uses the first again. Below
    /// layer 0 there is none.
    /// </summary>
    static Image? Of(List<Image> images, int layer) => layer < 0 || images.Count == 0 ? null : images[layer % images.Count];

    // ---- showing ----

    public void SetCurrentLayer(int layer, float percent)
    {
        (currentLayer, currentPercent) = (layer, percent);
        ShowLayer(bar_di, layer, percent);
    }

    public void SetTargetLayer(int layer, float percent)
    {
        (targetLayer, targetPercent) = (layer, percent);
        ShowLayer(bar, layer, percent);
        if (hp_indicator != null) UpdateIndicator(hp_indicator.Layout!, hp_indicator_height_curve, hp_indicator_posy_curve, percent);
        // The number of layers left, the present one included: layer 2 reads x3. In stages it is
        // the number of stages passed, and nothing in the first.
        if (layerText != null) layerText.text = !InStages ? $"x{layer + 1}" : layer != 0 ? $"x{layer}" : "";
    }

    /// <summary>Behind a layer that drains, the next one is seen full.</summary>
    void ShowLayer(List<Image> images, int layer, float percent)
    {
        // A full layer hides the one below, so that one is left out.
        Image? top = Of(images, layer), next = percent == 1 ? null : Of(images, layer - 1);
        foreach (Image image in images) image.SceneObject.Active = image == top || image == next;
        if (next != null) next.FillAmount = 1;
        // Comes after the fill of the next layer: with a single picture both are the same, and the
        // real part has to win.
        if (top != null) top.FillAmount = percent;
        needSort = true;
    }

    public void SetMp(float percent)
    {
        mp_bar.FillAmount = percent;
        if (mp_indicator != null) UpdateIndicator(mp_indicator.Layout!, mp_indicator_height_curve, mp_indicator_posy_curve, percent);
    }

    public void UpdateIndicator(LayoutRect rect, Curve height, Curve y, float percent)
    {
        rect.SetSize(1, height.Evaluate(percent));
        rect.AnchoredPosition = new(indicator_posx_curve.Evaluate(percent), y.Evaluate(percent));
    }

    // ---- changes ----

    public override void AnimateHp(int deltaHp, uint from, uint caster, int dmg)
    {
        if (data is null) return;
        if (InStages)
        {
            // Damage arrives as a negative change, so subtracting it makes the value climb from 0
            // up to hp_max.
            hp = Clamp(hp - deltaHp, 0, data.hp_max);
            totalDamage += Math.Abs((double)deltaHp);
            GetBossLayerAndPercent(totalDamage, out int stage, out float part);
            SetCurrentLayer(stage, part);
            SetTargetLayer(stage, part);
            BattleEvent.Tell(BattleEvent.OnBattleBossHpChange, tell => tell(deltaHp, hp, data.hp_max));
            return;
        }
        hp = Clamp(hp + Scaled(deltaHp), 0, data.hp_max);
        GetLayerAndPercent(hp, out int layer, out float percent);
        // Healing takes the trail along at once, so the trail isn't left below the health and
        // OnUpdate only has to drain downwards.
        if (deltaHp >= 0) SetCurrentLayer(layer, percent);
        else hpSpeed = Speed(GetDistance(currentLayer, currentPercent, layer, percent), manager!.style!.bossHpAnimSpeed,
            manager.style.bossHpAnimMaxTime);
        SetTargetLayer(layer, percent);
    }

    public override void AnimateMp(int deltaMp)
    {
        if (data is null) return;
        mp = Math.Clamp(mp + deltaMp, 0, data.mp_max);
        mp_size = mp / data.mp_max;
        mpSpeed = Speed(mp_size - mp_bar.FillAmount, manager!.style!.bossMpAnimSpeed, manager.style.bossMpAnimMaxTime);
    }

    /// <summary>The style's, or faster, so that the way takes no longer than the style allows.</summary>
    static float Speed(float way, float speed, float longest) => longest > 0 ? Math.Max(speed, Math.Abs(way) / longest) : speed;

    public override void AnimateSp(int deltaSp) { }
    public override void SetScale(Vector3 scale) { }

    /// <summary>
    /// In layers, negative when going down: from layer 2 at 0.5 to layer 0 at 0.75 is -1.75.
    /// </summary>
    public float GetDistance(int startLayer, float startPercent, int endLayer, float endPercent) =>
        endLayer - startLayer + endPercent - startPercent;

    protected override void OnUpdate()
    {
        if (data is null) return;
        float step = hpSpeed * Clock.Delta;
        if (targetLayer == currentLayer)
        {
            if (targetPercent != currentPercent) SetCurrentLayer(currentLayer, MoveTowards(currentPercent, targetPercent, step));
        }
        else
        {
            // The trail is in a higher layer than the health, so it first empties its own. On
            // reaching 0 it goes on as the full layer below, and the rest of this frame's step is
            // dropped.
            float percent = MoveTowards(currentPercent, 0, step);
            if (percent != 0) SetCurrentLayer(currentLayer, percent);
            else SetCurrentLayer(currentLayer - 1, 1);
        }
        if (mp_bar.FillAmount != mp_size) SetMp(MoveTowards(mp_bar.FillAmount, mp_size, mpSpeed * Clock.Delta));
        if (needSort) Sort();
    }

    /// <summary>Each layer's health over its trailing bar, and both over the layer below, which is dimmed.</summary>
    public void Sort()
    {
        needSort = false;
        Image? top = GetHpBar(targetLayer), next = GetHpBar(targetLayer - 1);
        if (top != null) top.Color = Color.White.WithAlpha(top.Color.A);
        if (next != null) next.Color = below.WithAlpha(next.Color.A);
        sortinglist.Clear();
        // The halves interleave the two sets. With target and trail both in layer 2 the keys put
        // the trail of layer 1 at 1, its bar at 1.5, the trail of layer 2 at 2 and its bar at 2.5.
        sortinglist.Add(new(targetLayer + 0.5f, top));
        sortinglist.Add(new(targetLayer - 0.5f, next));
        sortinglist.Add(new(currentLayer, GetDiBar(currentLayer)));
        sortinglist.Add(new(currentLayer - 1, GetDiBar(currentLayer - 1)));
        sortinglist.Sort(static (a, b) => a.Key.CompareTo(b.Key));
        // Each one moved to the end covers those before it, so going through rising keys leaves
        // the highest on top.
        foreach ((_, Image? image) in sortinglist)
            if (image != null) image.Transform.MoveToEnd();
        // Moved after the bars, or the bars would cover the text and the indicators.
        foreach (Graphic? above in (Graphic?[])[layerText, hp_indicator, mp_indicator])
            if (above != null) above.Transform.MoveToEnd();
    }
}
