/*
 * Checks that Lua scripts can read the bundle manager's records and replace its methods while
 * bundles load and unload. One Lua state lives through the whole test, so the globals M, story and
 * opened carry over from one script to the next. The test holds back one bundle to look at a
 * half-finished load, lets it open, and then hooks the opening, the closing and the saving in
 * turn. Each hook is removed again, because it changes a method that other tests use.
 */
using Engine;
using Ostra.Base;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>Scripts read the manager's records by the names they know, and stand in for its steps.</summary>
public sealed class BundleScriptTests
{
    [Fact]
    public void Scripts_read_what_is_on_its_way_and_take_part_in_it()
    {
        using BundleStage stage = new BundleStage(BundleStage.Parts("art", "font", "hero needs art and font", "rival needs art")).Start();
        using Lua lua = LuaEnvironment.Make(LuaEnvironment.Assemblies);
        lua.Run("""
            M, story = native.Ostra.Base.AssetBundleManager, {}
            function note(text) story[#story + 1] = text end
            """, "test");
        // While art is held, hero can't be opened: its initCount stays at 1 of 2, for font alone.
        stage.Hold("art");
        lua.Run("native.Ostra.Base.AssetLoader.LoadAssetAsync('hero', '', function(asset) note(asset ~= nil and 'served') end)", "test");
        stage.Step();
        Check("before",
            "M.abBundleDic.art ~= nil and M.abBundleDic.hero == nil",
            "M.LoadFromFileAsync(M.GetLoadState('art'), 'art', 0, 0) == M.abBundleDic.art", // not twice
            "M.m_Dependencies.hero.Length == 2",
            "M.m_DependencyToOwnerDic.art[0] == 'hero'",
            "M.m_abDependenciesStateDic.hero.initCount == 1",
            "M.m_abDependenciesStateDic.hero.dic.font",
            "M.m_abCallbackDic.hero[0].loadType == native.LoadConfig.SINGLE",
            "M.GetLoadState('hero').m_cachedAssetBundle.name == 'hero'",
            "M.GetLoadState('Android').m_IsLoadingAssetBundleManifest",
            "not M.GetLoadState('hero').IsDispose",
            "M.isManifestDone",
            "M.m_nCheckOpSize == 0",
            "M.SUGGEST_MAX_ASSETBUNDLE_COUNT == 8000",
            "native.Ostra.Base.BaseLoader.kAssetBundlesPath == '/AssetBundles/'");
        // With art open the count reaches 2, so hero itself is opened and its callback leaves the
        // dictionary.
        stage.Finish("art");
        stage.Step();
        Check("open",
            "story[1] == 'served'",
            "M.m_abCallbackDic.hero == nil",
            "M.m_abDependenciesStateDic.hero.initCount == 2",
            "M.GetLoadState('hero').m_LoadAssetRequest.Done",
            "M.GetLoadState('hero'):LoadAsset(native.LoadConfig(nil, native.LoadConfig.SINGLE))");

        // Steps are replaced and hear of each bundle that opens or closes; who needed the same closes as well.
        lua.Run("""
            opened = {}
            hotfix(M, 'LoadFromFileAsync', function(bundle, path, crc, offset)
                opened[#opened + 1] = bundle.Name
                hotfix(M, 'LoadFromFileAsync', nil)
                return M.LoadFromFileAsync(bundle, path, crc, offset)
            end)
            """, "test");
        // The hook removes itself before it calls the method, as it would otherwise call itself
        // without end. It therefore hears of one opening only, that of rival, whose art is already
        // open.
        AssetLoader.LoadAssetAsync("rival", "", null);
        stage.Step();
        AssetLoader.UnloadAssetBundle("rival", false);
        AssetLoader.UnloadAssetBundle("hero", false);
        // Both loads have been given back by now. With note as the hook, the names enter the story
        // in the order of closing.
        lua.Run("hotfix(M, 'TriggerUnLoaded', note) M.UnloadMainBundle(M.GetLoadState('hero')) hotfix(M, 'TriggerUnLoaded', nil)", "test");
        Check("closed", "table.concat(story, ' ') == 'served hero art font rival'", "table.concat(opened, ' ') == 'rival'");

        lua.Run("hotfix(native.AssetsSync, 'SaveFile', function(path) saved = path end)", "test");
        // The hook keeps the path in a global instead of writing, so the list reaches no disk.
        AssetsSync.Instance.UpdateFileTxt(new hashCheck { isDirty = true });
        lua.Run("hotfix(native.AssetsSync, 'SaveFile', nil)", "test");
        Check("saved", "saved:match('files.txt$') ~= nil");

        void Check(string when, params string[] facts)
        {
            // The pattern wants exactly one result, and it must be the boolean true. A mere object
            // or number fails, which is why facts about objects compare them with nil.
            foreach (string fact in facts) Assert.True(lua.Run("return " + fact, "test") is [true], $"{when}: {fact}");
        }
    }
}
