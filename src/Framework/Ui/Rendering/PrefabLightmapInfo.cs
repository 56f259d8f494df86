/*
 * Adds a prefab's baked lightmaps to the scene's list and points its renderers and lights at them.
 * Enabling and each scene load lead through InitPrefabLightmap to ApplyLightmapData, which first
 * gives each baked entry a place in the list and then lets ApplyRendererInfo hand those places to
 * the renderers. Static fields shared by all instances hold the scene's own list and the number of
 * instances applied. Disabling counts down, and the last instance puts the saved list back; an
 * unloaded scene resets this shared state instead.
 */
using System.Numerics;

/// <summary>
/// Carries baked light with a template, so that its copies are lit in any scene as they were where that was baked. While any of them is
/// enabled their lightmaps stand behind the scene's own; with the last one the scene gets its own list back.
/// </summary>
public class PrefabLightmapInfo : Component
{
    [Authored]
    public class RendererInfo
    {
        public Renderer? renderer;
        public int lightmapIndex;
        /// <summary>Size and place in the lightmap.</summary>
        public Vector4 lightmapOffsetScale = new(1, 1, 0, 0);
    }

    [Authored]
    public class LightmapDataBaked
    {
        public Texture? lightmapColor, lightmapDir, shadowMask;
        /// <summary>Its place among the scene's lightmaps; -1 before it has one.</summary>
        [Runtime] public int runtimeLightmapIdx = -1;
    }

    [Authored]
    public class LightBakingOutputBaked
    {
        public Light? light;
        public BakeType lightmapBaketype;
        public MixedLighting mixedLightingMode;
    }

    public List<RendererInfo> rendererSet = [];
    public List<LightmapDataBaked> lightmapBakingSet = [];
    public List<LightBakingOutputBaked> lightBakingSet = [];
    [Runtime] public bool hasApplyLightmapData;

    /// <summary>The scene's own list, while copies add to it.</summary>
    public static IReadOnlyList<Lightmap>? orgSceneLightmapDatas;
    public static LightmapMode orgSceneLightmapsMode;
    public static bool hasInitSceneLightmap;

    /// <summary>
    /// Counts the instances whose light is applied, not those merely enabled: ApplyLightmapData
    /// raises it only at its end, in step with hasApplyLightmapData.
    /// </summary>
    static int users;

    static (IReadOnlyList<Lightmap> All, LightmapMode Mode) SceneLight
    {
        get => (World.Current.Drawing.Lightmaps, World.Current.Drawing.LightmapMode);
        set => (World.Current.Drawing.Lightmaps, World.Current.Drawing.LightmapMode) = value;
    }

    protected override void OnEnabled()
    {
        InitPrefabLightmap();
        World.Current.Scenes.Unloaded += Forget;
        World.Current.Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDisabled()
    {
        World.Current.Scenes.Unloaded -= Forget;
        World.Current.Scenes.Loaded -= OnSceneLoaded;
        RemoveLightmapData();
    }

    /// <summary>The list of a scene that has gone belongs to no other; who survives it begins anew in the next.</summary>
    void Forget(Scene _)
    {
        // Each surviving instance gets this call, but only the first finds the flag set and
        // empties the list. Clearing hasApplyLightmapData lets OnSceneLoaded apply the light
        // again.
        if (hasInitSceneLightmap) SceneLight = ([], default);
        (orgSceneLightmapDatas, hasInitSceneLightmap, users) = (null, false, 0);
        hasApplyLightmapData = false;
    }

    public void OnSceneLoaded(Scene _) => InitPrefabLightmap();

    public void InitPrefabLightmap()
    {
        Log.Warning($"PrefabLightmapInfo enabled:{Enabled},hasApplyLightmapData:{hasApplyLightmapData}");
        if (Enabled) ApplyLightmapData();
        else RemoveLightmapData();
    }

    public void ApplyLightmapData()
    {
        if (hasApplyLightmapData) return;
        if (rendererSet.Count == 0)
        {
            Log.Warning("未生成烘焙数据，请点击 [烘焙 Prefab] 进行烘焙");
            return;
        }
        List<Lightmap> all = [.. SceneLight.All];
        // One entry without a direction texture turns this false, and the whole list is then shown
        // as non-directional.
        bool directional = true;
        foreach (LightmapDataBaked baked in lightmapBakingSet)
        {
            if (!baked.lightmapColor)
            {
                Log.Error("PrefabLightmapInfo lightmapColor is null");
                continue;
            }
            directional &= baked.lightmapDir;
            // Copies of one prefab share their textures. If the scene has 3 lightmaps, the first
            // copy adds its own at index 3; a second copy finds it there and adds nothing.
            baked.runtimeLightmapIdx = all.FindIndex(l => l.color == baked.lightmapColor);
            if (baked.runtimeLightmapIdx >= 0) continue;
            Log.Warning("PrefabLightmapInfo lightmapColor:" + baked.lightmapColor);
            baked.runtimeLightmapIdx = all.Count;
            all.Add(new() { color = baked.lightmapColor, direction = baked.lightmapDir, shadowMask = baked.shadowMask });
        }
        if (all.Count == 0)
        {
            Log.Error("PrefabLightmapInfo lightmaps is empty, baked lightmap is empty");
            return;
        }
        // Only the first instance saves the list. A later one would save a list that already holds
        // added lightmaps, and these would then stay after the last instance is gone.
        if (!hasInitSceneLightmap) ((orgSceneLightmapDatas, orgSceneLightmapsMode), hasInitSceneLightmap) = (SceneLight, true);
        SceneLight = (all, directional ? LightmapMode.CombinedDirectional : LightmapMode.NonDirectional);
        // Has to follow the loop above, which sets the runtimeLightmapIdx that is read here.
        ApplyRendererInfo(rendererSet, lightmapBakingSet, lightBakingSet);
        hasApplyLightmapData = true;
        users++;
    }

    public static void ApplyRendererInfo(
        List<RendererInfo> rendererInfoSet, List<LightmapDataBaked> lightmapBakingSet, List<LightBakingOutputBaked> lightsInfo)
    {
        Log.Warning("PrefabLightmapInfo ApplyRendererInfo lightmap");
        foreach (RendererInfo info in rendererInfoSet)
        {
            if (!info.renderer) continue;
            if (info.lightmapIndex < 0 || info.lightmapIndex >= lightmapBakingSet.Count)
            {
                Log.Error($"{info.renderer.SceneObject} lightmapIndex:{info.lightmapIndex} 越界, max count;{lightmapBakingSet.Count}");
                continue;
            }
            // The authored index counts within the baked set; this turns it into a place in the
            // scene's list. An entry that never got a place is still -1, and its renderer is left
            // as it was.
            int place = lightmapBakingSet[info.lightmapIndex].runtimeLightmapIdx;
            if (place >= 0) (info.renderer.LightmapIndex, info.renderer.LightmapArea) = (place, info.lightmapOffsetScale);
        }
        foreach (LightBakingOutputBaked info in lightsInfo)
            if (info.light) info.light.Baking = new(true, info.lightmapBaketype, info.mixedLightingMode);
    }

    public void RemoveLightmapData()
    {
        Log.Warning($"PrefabLightmapInfo remove lightmap:{Enabled},hasApplyLightmapData:{hasApplyLightmapData}");
        if (!hasApplyLightmapData) return;
        hasApplyLightmapData = false;
        // With two copies applied, the first to go brings the count to 1 and leaves the list
        // alone; the second brings it to 0 and restores it.
        if (--users > 0 || !hasInitSceneLightmap) return;
        SceneLight = (orgSceneLightmapDatas ?? [], orgSceneLightmapsMode);
        (orgSceneLightmapDatas, hasInitSceneLightmap) = (null, false);
    }
}
