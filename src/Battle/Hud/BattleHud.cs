/*
 * Keeps the shown health, energy and shield of one hero and turns them into lengths or fills of
 * bars. ResetHud sets everything at once from the data; after that the Animate methods change a
 * value and its target size, and OnUpdate moves the bars towards the targets frame by frame. The
 * manager is found and told of this bar in OnCreated, and its style gives speed and direction. The
 * shield is drawn through ImageFillHelp when bars are filled pictures, because its place depends
 * on the health.
 */
using System.Globalization;
using Direction = Ostra.Battle.BattleHudStyle.Direction;

namespace Ostra.Battle;

/// <summary>
/// The bars of one hero. Health jumps to its new length, and a trailing bar follows behind it; the others move there. All of them can
/// grow in width or in height, or be filled pictures.
/// </summary>
public partial class BattleHud : Component
{
    const float sliver = 0.01f; // of the health bar, as long as the hero lives

    [Runtime] public BattleHudManager? manager;
    [Runtime] public BattleHudData? data;
    /// <summary>In place of the style's, if it isn't <see cref="Direction.Default"/>.</summary>
    public Direction directionOverride;

    /// <summary>Where the bars are going: in units of their rectangles, or as a part of the picture.</summary>
    [Runtime] public float hp_size, mp_size, sp_size;
    [Runtime] public double hp;
    [Runtime] public float mp, sp;

    /// <summary>Effects hang here.</summary>
    public Transform? root;
    /// <summary>A row for the icons of buffs.</summary>
    public Transform? buffList;
    /// <summary>The backgrounds are as long as a full bar. What is called "di" trails behind the health.</summary>
    public Image hp_bg = null!, hp_di = null!, hp_bar = null!, mp_bg = null!, mp_bar = null!;
    /// <summary>The shield.</summary>
    public Image? sp_bg, sp_bar;
    public Text? level;
    [Runtime] public ImageFillHelp spFillHelp = null!;
    /// <summary>
    /// While set, the manager's Reset leaves the bars as they are and refreshes only the shield and
    /// the effects. Clear takes it back.
    /// </summary>
    [Runtime] public bool isSkipResetHud;

    /// <summary>
    /// The manager places the bar anew from here for each screen, so offsets don't add up.
    /// </summary>
    internal Vector3 home; // as authored

    /// <summary>
    /// One buffer for all bars, filled and emptied again within a single call.
    /// </summary>
    static readonly List<Graphic> graphics = [];

    protected override void OnCreated()
    {
        home = Transform.LocalPosition;
        manager = GetInParents<BattleHudManager>(includeInactive: true);
        // Made before the manager is checked, so that the helper exists even on a bar without one.
        spFillHelp = new(sp_bar);
        if (manager == null) return;
        manager.RegisterHud(this);
        if (manager.style == null) return;
        (spFillHelp.animateSpeed, spFillHelp.animateMaxLimit) = (manager.style.animatSpeed, manager.style.spAnimateMaxLimit);
    }

    /// <summary>
    /// An override works by itself; without one, manager and style must be there.
    /// </summary>
    public Direction direction => directionOverride != Direction.Default ? directionOverride : manager!.style!.direction;

    public void SetIsSkipResetHud(bool skip) => isSkipResetHud = skip;
    public bool GetIsSkipResetHud() => isSkipResetHud;
    public void SetData(BattleHudData? data) => this.data = data;
    public bool HasData() => data != null;

    // ---- as the battle begins ----

    /// <summary>All bars at once where the hero's data say.</summary>
    public virtual void ResetHud()
    {
        if (data == null) return;
        // With 50 of 200 health and a background 300 long, the part is 0.25 and the bar becomes 75
        // long.
        float health = (float)(data.hp / data.hp_max), energy = data.mp / data.mp_max;
        switch (direction)
        {
            case Direction.Horizontal or Direction.Vertical:
                SetLength(mp_bar, mp_size = energy * Length(mp_bg));
                SetLength(hp_bar, hp_size = health * Length(hp_bg));
                SetLength(hp_di, hp_size);
                if (sp_bar != null) SetLength(sp_bar, sp_size = data.sp / data.sp_max * Length(sp_bg!));
                (mp, hp, sp) = (data.mp, data.hp, data.sp);
                break;
            case Direction.Fill:
                mp_bar.FillAmount = energy;
                // Read back from the picture, so that OnUpdate compares the target with what the
                // picture really holds and sees nothing to do.
                mp_size = mp_bar.FillAmount;
                hp_bar.FillAmount = hp_di.FillAmount = hp_size = health;
                (mp, hp) = (data.mp, data.hp);
                // Comes after hp_size is set, as the shield's fill starts where the health ends.
                ResetSp();
                break;
        }
        UpdateLevel(data.level);
        // The effects read mp and hp, so they are refreshed after both have their new values.
        RefreshMpEffect();
        RefreshHpEffect();
    }

    public void ResetSp()
    {
        if (sp_bar == null || data == null) return;
        sp = data.sp;
        // A hero without a shield maximum gets an empty shield here instead of a division by zero.
        sp_size = TargetFor(data.sp_max > 0 ? sp / data.sp_max : 0, sp_bg, sp_size);
        if (direction == Direction.Fill)
        {
            spFillHelp.SetFillTarget(sp_size + hp_size);
            spFillHelp.SetHorizontalChangeOriginLimit(hp_size);
            spFillHelp.Show(sp_size + hp_size);
        }
        UpdateSpActive();
    }

    public void UpdateLevel(int value) { if (level != null) level.text = value.ToString(); }
    public void UpdateFaction(string? faction) { }

    // ---- what the report changes ----

    /// <param name="from">Who caused it; for bars of bosses and scripts.</param>
    public virtual void AnimateHp(int deltaHp, uint from, uint caster, int dmg)
    {
        // Changes only the shown health; data.hp is written by ModifyHp and ModifyMaxHp. The
        // trailing bar isn't touched either and catches up in OnUpdate.
        hp = Clamp(hp + Scaled(deltaHp), 0, data!.hp_max);
        float part = (float)(hp / data.hp_max);
        // With 3 of 1000 health the part is 0.003 and is raised to 0.01, so a living hero's bar
        // never looks empty. At exactly 0 it does.
        if (part < sliver && hp > 0) part = sliver;
        switch (direction)
        {
            case Direction.Horizontal or Direction.Vertical:
                SetLength(hp_bar, hp_size = MathF.Ceiling(part * Length(hp_bg)));
                break;
            case Direction.Fill:
                hp_bar.FillAmount = hp_size = part;
                // The shield sits on the end of the health, so its target moves with every change
                // of health even if the shield itself stays the same.
                spFillHelp.SetFillTarget(hp_size + sp_size);
                spFillHelp.SetHorizontalChangeOriginLimit(hp_size);
                break;
        }
        RefreshHpEffect();
    }

    public void ModifyMaxHp(uint caster, double maxhp)
    {
        // At least 1, because the health is divided by it.
        double max = Math.Max(1, Scaled(maxhp));
        if (data!.hp_max == max) return;
        data.Note();
        data.hp_max = max;
        // Health above the new maximum is cut down to it; lower health keeps its value and only
        // its part of the bar changes.
        if (max < hp) hp = data.hp = max;
        // A change of 0 redraws the bar from the values just set, through the override where a
        // derived bar has one.
        AnimateHp(0, 0, caster, 0);
    }

    public void ModifyHp(uint caster, double hp)
    {
        double value = Clamp(Scaled(hp), 0, data!.hp_max);
        // The parameter hides the field, hence the explicit this. An unchanged value ends here,
        // before data is written.
        if (value == this.hp) return;
        data.Note();
        this.hp = data.hp = value;
        AnimateHp(0, 0, caster, 0);
    }

    /// <summary>
    /// For heroes with large health the data count in thousands while the report counts in ones: a
    /// change of 2500 becomes 2.5.
    /// </summary>
    protected double Scaled(double health) => data!.isLargeHp ? health * 0.001 : health;

    public virtual void AnimateMp(int deltaMp)
    {
        // There is no upper limit on the value, only on the bar: 120 of 100 energy is kept as 120
        // and drawn full.
        mp += deltaMp;
        if (mp < 0)
        {
            Log.Error($"异常扣除能量，能量为负:{mp.ToString(CultureInfo.InvariantCulture)}");
            mp = 0;
        }
        mp_size = TargetFor(mp / data!.mp_max, mp_bg, mp_size);
        RefreshMpEffect();
    }

    public virtual void AnimateSp(int deltaSp)
    {
        if (data!.sp_max == 0)
        {
            Log.Error("Invalid sp max value");
            return;
        }
        if (sp <= 0 && direction == Direction.Fill) spFillHelp.Show(hp_size); // a new shield grows from nothing
        // The shield can't go below 0 or above its maximum, and it is tracked even if there is no
        // bar to show it.
        sp = Math.Clamp(sp + deltaSp, 0, data.sp_max);
        if (sp_bar == null) return;
        sp_size = TargetFor(sp / data.sp_max, sp_bg, sp_size);
        if (direction == Direction.Fill) spFillHelp.SetFillTarget(sp_size + hp_size);
        UpdateSpActive();
    }

    /// <summary>
    /// Lengths are rounded up to whole units: a third of a background 200 long gives 67. A
    /// direction that is none of the three keeps the former target. The background may be null only
    /// when bars are filled.
    /// </summary>
    float TargetFor(float part, Image? full, float otherwise) => direction switch
    {
        Direction.Horizontal or Direction.Vertical => MathF.Ceiling(Math.Clamp(part, 0, 1) * Length(full!)),
        Direction.Fill => Math.Clamp(part, 0, 1),
        _ => otherwise,
    };

    /// <summary>The shield's background stands in for an empty shield.</summary>
    public void UpdateSpActive()
    {
        if (sp_bar != null) sp_bar.SceneObject.Active = sp > 0;
        if (sp_bg != null) sp_bg.SceneObject.Active = sp <= 0;
    }

    // ---- frame by frame ----

    protected override void OnUpdate()
    {
        switch (direction)
        {
            case Direction.Horizontal or Direction.Vertical:
                Follow(hp_di, hp_bg, hp_size);
                Follow(mp_bar, mp_bg, mp_size);
                if (sp_bar != null) Follow(sp_bar, sp_bg!, sp_size);
                break;
            case Direction.Fill:
                if (hp_di.FillAmount != hp_size) AnimateFill(hp_di, hp_size);
                if (mp_bar.FillAmount != mp_size) AnimateFill(mp_bar, mp_size);
                UpdateSpFill();
                break;
        }
    }

    void Follow(Image bar, Image full, float target)
    {
        // An exact comparison is enough, since MoveTowards lands on the target itself.
        if (Length(bar) == target) return;
        if (direction == Direction.Vertical) AnimateHeight(bar.Layout, Length(full), target);
        else AnimateWidth(bar.Layout, Length(full), target);
    }

    public void UpdateSpFill() { if (sp_bar != null) spFillHelp.UpdateFill(); }

    /// <summary>
    /// Doesn't overshoot: from 10 towards 4 by 7 gives 4, not 3. The step must not be negative, or
    /// the value moves away from the target.
    /// </summary>
    public static float MoveTowards(float current, float target, float step) =>
        current > target ? MathF.Max(current - step, target) : MathF.Min(current + step, target);

    /// <summary>
    /// A part of a full bar, not a length. At a speed of 0.5 and a delta of 0.02 it is 0.01, which
    /// on a bar 300 long makes 3 units, so long and short bars take the same time for the same
    /// part.
    /// </summary>
    float Step => manager!.style!.animatSpeed * Clock.Delta;
    public void AnimateWidth(LayoutRect bar, float full, float target) => SetWidth(bar, MoveTowards(bar.Size.X, target, Step * full));
    public void AnimateHeight(LayoutRect bar, float full, float target) => SetHeight(bar, MoveTowards(bar.Size.Y, target, Step * full));
    public void AnimateFill(Image bar, float target) => bar.FillAmount = MoveTowards(bar.FillAmount, target, Step);

    public static void SetWidth(LayoutRect bar, float width) => bar.SetSize(0, width);
    public static void SetHeight(LayoutRect bar, float height) => bar.SetSize(1, height);

    int Axis => direction == Direction.Vertical ? 1 : 0;
    float Length(Image bar) => bar.Layout.Size[Axis];
    void SetLength(Image bar, float length) => bar.Layout.SetSize(Axis, length);

    /// <summary>
    /// Unlike Math.Clamp it doesn't throw when max is below min.
    /// </summary>
    public static double Clamp(double value, double min, double max) => value < min ? min : value > max ? max : value;

    // ---- as a whole ----

    public void SetBarColor(Color color)
    {
        // Replaces the whole colour, alpha included; SetAlpha keeps each picture's own colour.
        SceneObject.GetAllInChildren(graphics);
        foreach (Graphic graphic in graphics) graphic.Color = color;
        graphics.Clear();
    }

    public void SetAlpha(float alpha)
    {
        SceneObject.GetAllInChildren(graphics);
        foreach (Graphic graphic in graphics) graphic.Color = graphic.Color.WithAlpha(alpha);
        graphics.Clear();
    }

    public virtual void SetScale(Vector3 scale) => Transform.LocalScale = scale;
    /// <summary>
    /// The effects stay until Clear.
    /// </summary>
    public void NotifyDead() => ClearAllBuff();

    public void Clear()
    {
        ClearAllBuff();
        ClearEffects();
        isSkipResetHud = false;
    }

    /// <summary>
    /// Lays the shield over the health bar: behind the health as long as both fit into the bar, else from its right end over the health.
    /// </summary>
    public class ImageFillHelp(Image? image)
    {
        /// <summary>From here on the picture is shown full.</summary>
        public float animateMaxLimit = 2;
        /// <summary>The health's part of the value.</summary>
        public float horizontalChangeOriginLimit = 1;
        /// <summary>
        /// The first two are sums of the health's and the shield's parts and can exceed 1;
        /// fillAmount is what the picture gets, from 0 to 1.
        /// </summary>
        public float fillTarget, curFillAmount, fillAmount;
        public float animateSpeed = 1;
        public Image? image = image;

        public void SetFillTarget(float target) => fillTarget = target;
        public void SetHorizontalChangeOriginLimit(float limit) => horizontalChangeOriginLimit = limit;
        public static float UpdateFillAmount(float current, float target, float step) => MoveTowards(current, target, step);

        public void UpdateFill()
        {
            if (curFillAmount != fillTarget) Show(UpdateFillAmount(curFillAmount, fillTarget, animateSpeed * Clock.Delta));
        }

        /// <summary>At once.</summary>
        internal void Show(float amount)
        {
            // Stored before the checks, so the value reaches its target even if there is no
            // picture to draw it on.
            curFillAmount = amount;
            if (image == null) return;
            if (image.FillMethod != FillMethod.Horizontal)
            {
                Log.Error($"sp do not supported fill method:{image.FillMethod}");
                return;
            }
            // Health 0.6 and shield 0.3 make 0.9: filled from the left to 0.9, with the last 0.3
            // showing past the health. Health 0.8 and shield 0.5 make 1.3: filled from the right
            // by 1.3 - 0.8 = 0.5.
            bool over = curFillAmount > 1;
            image.FillOrigin = over ? FillOrigin.Right : FillOrigin.Left;
            // Later siblings are drawn over earlier ones, which puts the shield over or behind the
            // health.
            if (over) image.Transform.MoveToEnd();
            else image.Transform.MoveToFront();
            fillAmount = !over ? curFillAmount
                : curFillAmount > animateMaxLimit ? 1
                : Math.Clamp(curFillAmount - horizontalChangeOriginLimit, 0, 1);
            image.FillAmount = fillAmount;
        }
    }
}
