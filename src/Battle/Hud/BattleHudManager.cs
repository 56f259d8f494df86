using System.Collections;

namespace Ostra.Battle;

/// <summary>The half of the field in which a bar stands.</summary>
public enum AreaType { Area_Up, Area_Down }

/// <summary>All health bars of a field.</summary>
public class BattleHudManager : BattleComponent
{
    const float notchAllowance = 50;

    public BattleHudStyle? style;
    [Runtime] public List<BattleHud> huds = [];
    /// <summary>Rows for buff icons by position, where the field has them apart from the bars.</summary>
    [Runtime] public Dictionary<uint, Transform>? buffListDict;
    /// <summary>How far <see cref="FadeInBar"/> has come.</summary>
    public float alpha;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (hub != null && Get<CanvasScaler>() is { Alive: true } scaler) hub.scalers.Add(scaler);
        FindBuffRows();
    }

    /// <summary>They are the children of "CanvasBuff" whose names end in "_" and a position.</summary>
    void FindBuffRows()
    {
        if (Transform.Parent is not { Alive: true } field || field.Find("CanvasBuff") is not { Alive: true, ChildCount: > 0 } rows) return;
        buffListDict = new(rows.ChildCount);
        foreach (Transform row in rows.Children)
        {
            int mark = row.Name.LastIndexOf('_');
            if (mark < 0 || !int.TryParse(row.Name.AsSpan(mark + 1), out int position)) continue;
            if (!buffListDict.TryAdd((uint)position, row)) Log.Error($"two buff rows for position {position}: {row.Name} stays empty");
        }
    }

    public void RegisterHud(BattleHud hud) => huds.Add(hud);

    /// <summary>What the last battle left in the data of those who stay is what this one begins with.</summary>
    public override void InitializeAfterLoad()
    {
        foreach (BattleHud hud in huds) hud.data?.Keep();
        Reset();
    }

    public override void Reset()
    {
        foreach (BattleHud hud in huds)
        {
            hud.ClearAllBuff();
            if (hud.GetIsSkipResetHud())
            {
                hud.ResetSp();
                hud.RefreshMpEffect();
                hud.RefreshHpEffect();
                continue;
            }
            hud.SceneObject.Active = hud.HasData();
            hud.SetAlpha(1);
            hud.data?.Restore();
            if (hud.HasData()) hud.ResetHud();
        }
    }

    public override void Clear() { foreach (BattleHud hud in huds) hud.Clear(); }

    public override void NotifyDead(Role role)
    {
        if (HudOf(role) is not { Alive: true } hud) return;
        hud.SceneObject.Active = false;
        hud.NotifyDead();
    }

    public override void NotifyRevive(Role role)
    {
        if (HudOf(role) is not { Alive: true } hud) return;
        hud.SceneObject.Active = true;
        hud.AnimateHp(0, 0, role.id, 0);
    }

    BattleHud? HudOf(Role role) => huds.Find(hud => hud.data == role.hudData);

    public void SetBarColor(Color color) { foreach (BattleHud hud in huds) hud.SetBarColor(color); }
    public void SetAlpha(float alpha) { foreach (BattleHud hud in huds) hud.SetAlpha(alpha); }
    public void FadeInBar() => StartRoutine(FadeIn());

    IEnumerator FadeIn()
    {
        while (alpha < 1)
        {
            alpha = MathF.Min(1, alpha + style!.fadeSpeed * Clock.Delta);
            SetBarColor(Color.White.WithAlpha(alpha));
            yield return null;
        }
    }

    public AreaType GetAreaType(Transform bar) => bar.LocalPosition.Y > 0 ? AreaType.Area_Up : AreaType.Area_Down;

    internal static bool HasNotch
    {
        get
        {
            bool has = false;
            BattleEvent.Tell(UtilityTool.HasNotchScreen, ask => has = ask());
            return has;
        }
    }

    /// <summary>Moves the bars of both halves apart as far as the screen is higher than the design.</summary>
    /// <returns>How far that is, in units of the canvas.</returns>
    public float MatchingScreen()
    {
        if (Get<CanvasScaler>() is not { Alive: true } scaler || Layout is not { Alive: true } area)
        {
            Log.Error($"BattleHudManager需要绑定 {(Get<CanvasScaler>() == null ? nameof(CanvasScaler) : nameof(LayoutRect))} 组件");
            return 0;
        }
        float offset = (area.Size.Y - scaler.ReferenceSize.Y) * 0.5f;
        float notch = HasNotch ? notchAllowance : 0;
        foreach (BattleHud hud in huds)
        {
            hud.Transform.LocalPosition = hud.home; // the last screen was another one
            bool up = GetAreaType(hud.Transform) == AreaType.Area_Up;
            hud.Transform.LocalPosition = hud.home with { Y = up ? hud.home.Y + offset - notch : hud.home.Y - offset };
        }
        return offset;
    }
}
