/*
 * Checks how prefabs that bring their own baked lightmaps share the world's lightmap list. Put
 * builds a prefab from picture numbers and returns a copy of it, Colors writes the list as those
 * numbers, and Place reads the index its renderer ended up with. The tests then disable, enable,
 * destroy or carry copies into another scene and compare list and index.
 */
using System.Numerics;
using Engine;

namespace Framework.Tests.Ui;

public sealed class LightmapTests : IDisposable
{
    readonly World world = new();
    readonly Texture[] pictures = [.. Enumerable.Range(0, 4).Select(i => new Texture(1, 1) { Name = $"{i}" })];

    public void Dispose() => world.Dispose();

    string Colors() => string.Join(' ', world.Drawing.Lightmaps.Select(l => l.color!.Name));

    PrefabLightmapInfo Put(params int[] baked)
    {
        SceneObject template = SceneObject.CreateTemplate("lit");
        SpriteRenderer renderer = template.Add<SpriteRenderer>();
        PrefabLightmapInfo info = template.Add<PrefabLightmapInfo>();
        info.lightmapBakingSet = [.. baked.Select(i => new PrefabLightmapInfo.LightmapDataBaked { lightmapColor = pictures[i] })];
        // The index counts within the prefab's own baked set and names its last picture; enabling
        // has to translate it into a place in the world's list.
        info.rendererSet = [new() { renderer = renderer, lightmapIndex = baked.Length - 1, lightmapOffsetScale = new(0.5f, 0.5f, 0, 0) }];
        return EngineObject.Copy(info)!;
    }

    static int Place(PrefabLightmapInfo info) => info.Get<SpriteRenderer>()!.LightmapIndex;

    [Fact]
    public void Copies_share_the_scenes_list_until_the_last_one_goes()
    {
        world.Drawing.Lightmaps = [new() { color = pictures[0] }, new() { color = pictures[1] }];
        PrefabLightmapInfo a = Put(1, 2), b = Put(3);
        // Picture 1 is already in the scene's list and is reused, 2 is appended at place 2 and 3
        // at place 3.
        Assert.Equal(("0 1 2 3", 2, 3), (Colors(), Place(a), Place(b)));
        a.Enabled = false;
        Assert.Equal("0 1 2 3", Colors()); // the other one still needs its place
        EngineObject.DestroyNow(b.SceneObject);
        Assert.Equal("0 1", Colors());
        a.Enabled = true;
        Assert.Equal(("0 1 2", 2), (Colors(), Place(a)));
    }

    [Fact]
    public void Directions_count_where_all_baked_light_has_them()
    {
        Light lamp = new SceneObject("lamp").Add<Light>();
        PrefabLightmapInfo info = Put(1, 2);
        Assert.Equal(LightmapMode.NonDirectional, world.Drawing.LightmapMode);
        info.Enabled = false;
        // The directions are added while the component is disabled, so enabling it again is what
        // has to bring them into the world's mode.
        info.lightmapBakingSet.ForEach(b => b.lightmapDir = pictures[0]);
        info.lightBakingSet = [new() { light = lamp, lightmapBaketype = BakeType.Mixed, mixedLightingMode = MixedLighting.ShadowMask }];
        info.Enabled = true;
        Assert.Equal((LightmapMode.CombinedDirectional, new(true, BakeType.Mixed, MixedLighting.ShadowMask)),
            (world.Drawing.LightmapMode, lamp.Baking));
        info.Enabled = false;
        Assert.Equal(LightmapMode.NonDirectional, world.Drawing.LightmapMode);
    }

    [Fact]
    public void The_next_scene_gets_no_light_of_the_last()
    {
        world.Drawing.Lightmaps = [new() { color = pictures[0] }];
        PrefabLightmapInfo kept = Put(3);
        kept.SceneObject.KeepAcrossScenes();
        world.Scenes.Load("next", () => []);
        world.Step(0.02);
        // Picture 3 stood behind the old scene's picture 0; with that gone it moves to place 0,
        // and the kept renderer's index must follow.
        Assert.Equal(("3", 0), (Colors(), Place(kept)));
        EngineObject.DestroyNow(kept.SceneObject);
        Assert.Equal("", Colors());
    }
}
