using System.Collections;

namespace Ostra.Battle;

/// <summary>
/// The dark plane that comes between the field and those who are lit: their cards and effects stand on a layer above it meanwhile. Nothing
/// of it happens unless <see cref="Config.EnableDimEffect"/> is on.
/// </summary>
public class DimPlaneRenderer : Component
{
    /// <summary>Something that rises above the plane together with a role.</summary>
    public class DimRendererInfo
    {
        public uint roleId;
        public SceneObject? rootObj;
        public string dimSortingLayerName = "Default";
        public DimPlaneRenderer? dimPlaneRenderer;
        Renderer[]? renderers;
        string[] sortingLayerNameSet = []; // their own
        bool isLight;

        public void InitRendererData()
        {
            if (renderers is not null) return;
            renderers = rootObj!.GetAllInChildren<Renderer>();
            sortingLayerNameSet = [.. renderers.Select(static renderer => renderer.SortingLayer)];
        }

        /// <param name="forceDim">Back to the own layers, whoever is lit, also after the effect was switched off.</param>
        public void ResetSortingLayer(bool forceDim, BattlePlayer? player)
        {
            if (rootObj == null || dimPlaneRenderer == null || player == null || !Config.EnableDimEffect && !forceDim) return;
            InitRendererData();
            bool lit = player.lightTargetsSet.Contains(roleId) || isLight && dimPlaneRenderer.IsFading();
            if ((lit && !forceDim) == isLight) return;
            isLight = !isLight;
            for (int i = 0; i < renderers!.Length; i++)
                if (renderers[i] != null) renderers[i].SortingLayer = isLight ? dimSortingLayerName : sortingLayerNameSet[i];
        }
    }

    static DimPlaneInfo dimPlaneInfo = new();

    BattlePlayer? player;
    Renderer? dimPlaneRenderer;
    Action? animationCompleteAction;
    readonly Dictionary<SceneObject, DimRendererInfo> dimRendererSet = [];

    public void SetBattlePlayer(BattlePlayer player) => this.player = player;

    // ---- those who rise with a role ----

    public void AddDimObject(DimRendererInfo dimRendererInfo)
    {
        if (!Config.EnableDimEffect) return;
        if (dimRendererInfo.rootObj == null)
        {
            Log.Error("AddDimObject rootObj不能为空");
            return;
        }
        RemoveDimObject(dimRendererInfo.rootObj); // its own layers are known only while it isn't lit
        dimRendererSet.Add(dimRendererInfo.rootObj, dimRendererInfo);
        dimRendererInfo.ResetSortingLayer(false, player);
    }

    /// <summary>It goes back to its own layers, also while its role is lit: the pool gives it to others next.</summary>
    public void RemoveDimObject(SceneObject obj)
    {
        if (dimRendererSet.Remove(obj, out DimRendererInfo? info)) info.ResetSortingLayer(true, player);
    }

    public void ResetSortingLayer(bool foceDim)
    {
        if (!Config.EnableDimEffect) return;
        foreach (DimRendererInfo info in dimRendererSet.Values) info.ResetSortingLayer(foceDim, player);
    }

    // ---- the plane ----

    public Renderer? GetDimPlaneRenderer()
    {
        if (dimPlaneRenderer != null || player == null) return dimPlaneRenderer;
        Transform? plane = player.Transform.Find("DimPlane");
        if (plane == null) Log.Error("在子节点中未找到 DimPlane 节点，请手动创建");
        return dimPlaneRenderer = plane != null ? plane.Get<Renderer>() : null;
    }

    /// <summary>Darkens the field or clears it up. False if there is nothing to do that with.</summary>
    /// <param name="fadeCallback">Called once, when the next fade ends.</param>
    public bool SetDimPlaneActive(bool bEnabled, bool bImmediately, Action? fadeCallback)
    {
        if (!Config.EnableDimEffect) return false;
        AddAnimationCompleteAction(fadeCallback);
        if (dimPlaneInfo.bEnabled == bEnabled && IsFading())
        {
            dimPlaneInfo.costTime = 0;
            return true;
        }
        Renderer? renderer = GetDimPlaneRenderer();
        if (renderer == null) return false;
        SpriteRenderer? sprite = renderer as SpriteRenderer;
        if (sprite == null) Log.Error($"DimPlane 节点没有 {nameof(SpriteRenderer)} 组件");
        (dimPlaneInfo.bEnabled, dimPlaneInfo.costTime) = (bEnabled, 0);
        if (dimPlaneInfo.dimPlaneConfig == null) TakeConfig(renderer, sprite);
        DimPlaneConfig config = dimPlaneInfo.dimPlaneConfig!;
        dimPlaneInfo.targetAlpha = bEnabled ? config.maxAlpha : config.minAlpha;
        dimPlaneInfo.orgAlpha = sprite != null ? sprite.Color.A : 0;
        if (bImmediately)
        {
            dimPlaneInfo.fade?.Stop();
            SetAlpha(sprite, dimPlaneInfo.targetAlpha);
            Show(renderer, bEnabled);
            ResetSortingLayer(false);
        }
        else if (!IsFading() && dimPlaneInfo.orgAlpha != dimPlaneInfo.targetAlpha)
            dimPlaneInfo.fade = player!.StartRoutine(Fade(renderer, sprite));
        return true;
    }

    static void TakeConfig(Renderer renderer, SpriteRenderer? sprite)
    {
        DimPlaneConfig? config = renderer.Get<DimPlaneConfig>();
        if (config == null)
        {
            Log.Error("DimPlane节点未能找到 DimPlaneConfig 组件");
            config = renderer.SceneObject.Add<DimPlaneConfig>();
        }
        (dimPlaneInfo.dimPlaneConfig, dimPlaneInfo.duration, dimPlaneInfo.deltaTime) = (config, config.fadeDuration, config.deltaTime);
        if (sprite != null) sprite.Color = config.initColor;
    }

    static void Show(Renderer renderer, bool shown)
    {
        renderer.Enabled = shown;
        if (shown) renderer.SceneObject.Active = true;
    }

    static void SetAlpha(SpriteRenderer? sprite, float alpha)
    {
        if (sprite != null) sprite.Color = sprite.Color.WithAlpha(alpha);
    }

    /// <summary>Runs on the player. Whoever changes its aim in its midst leads it there from where it stands.</summary>
    IEnumerator Fade(Renderer renderer, SpriteRenderer? sprite)
    {
        yield return Wait.EndOfFrame;
        Show(renderer, true);
        if (dimPlaneInfo.bEnabled) ResetSortingLayer(false);
        while (true)
        {
            dimPlaneInfo.costTime += dimPlaneInfo.deltaTime * Clock.Scale;
            float part = dimPlaneInfo.duration > 0 ? Math.Min(1, dimPlaneInfo.costTime / dimPlaneInfo.duration) : 1;
            SetAlpha(sprite, dimPlaneInfo.orgAlpha + (dimPlaneInfo.targetAlpha - dimPlaneInfo.orgAlpha) * part);
            if (part == 1) break;
            yield return null;
        }
        dimPlaneInfo.fade = null;
        Show(renderer, dimPlaneInfo.bEnabled);
        Action? complete = animationCompleteAction;
        animationCompleteAction = null;
        BattleEvent.Tell(complete, static call => call());
        if (!dimPlaneInfo.bEnabled) ResetSortingLayer(false);
    }

    public void AddAnimationCompleteAction(Action? callback)
    {
        if (!Config.EnableDimEffect || callback is null) return;
        animationCompleteAction -= callback; // once
        animationCompleteAction += callback;
    }

    public void RemoveAnimationCompleteAction(Action? callback) => animationCompleteAction -= callback;

    /// <summary>Also false after its player stopped all that ran on it.</summary>
    public bool IsFading() => dimPlaneInfo.fade is { Running: true };

    public bool IsDim() => dimPlaneInfo.bEnabled;

    /// <summary>Whatever scripts have switched off since: the next battle begins bright.</summary>
    public void Clear()
    {
        dimPlaneInfo.fade?.Stop();
        if (dimPlaneRenderer != null) dimPlaneRenderer.SceneObject.Active = false;
        foreach (DimRendererInfo info in dimRendererSet.Values) info.ResetSortingLayer(true, player);
        dimRendererSet.Clear();
        (animationCompleteAction, player, dimPlaneRenderer, dimPlaneInfo) = (null, null, null, new());
    }
}
