/*
 * Loads the bundle of Lua scripts once the asset loader is ready, moves a progress bar meanwhile,
 * and then starts the scripts. OnStart launches LoadScripts as a routine; Store fills
 * m_ScriptTextBytes when the bundle arrives, and HasScripts polls that table, which is thus the
 * signal between the two. The bar follows the clock, not the load.
 */
using System.Collections;
using Ostra.Base;

namespace Ostra.Script;

// From the ready asset loader to the first script, with the beginning of the start-up screen's progress bar.
public partial class LuaManager
{
    const float BarWidth = 458, BarHeight = 19; // full
    const float BarShare = 0.2f; // the scripts move it on from there
    const float decryptorDuration = 4; // seconds to that point, however long the load takes

    [Runtime] public LayoutRect? progressTrans;
    [Runtime] public Text? progressTxt;

    float decryptorStartTime;
    /// <summary>
    /// Stays at -1 until LoadScripts starts the clock.
    /// </summary>
    float decryptorPercent = -1;

    /// <summary>How far the bar has come, from 0 to 1.</summary>
    public float GetDecryptorPercent() => decryptorPercent;

    protected override void OnStart()
    {
        if (luaEnv == null) StartRoutine(LoadScripts());
    }

    IEnumerator LoadScripts()
    {
        yield return Wait.Until(() => AssetLoader.IsReady);
        AssetBundleManager.TrackEvent("luascript_load", new() { ["log_begin"] = 1 }, JsonModule.Indented);
        Log.Warning("cost time, 开始加载文本:" + Clock.RealTime);
        decryptorStartTime = Clock.RealTime;
        decryptorPercent = 0;
        PrepareBar();
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync(LuaScriptAssetBundleName, assets => Store(assets as EngineObject[]));
        while (!HasScripts()) yield return null;

        AssetBundleManager.TrackEvent("luascript_load", new() { ["log_begin"] = 0 }, JsonModule.Indented);
        Log.Warning("cost time, 文本加载完成" + Clock.RealTime);
        // The scripts' bytes are in m_ScriptTextBytes by now, so the bundle is no longer needed.
        AssetBundleManager.UnloadAssetBundle(LuaScriptAssetBundleName, false);
        try
        {
            // Keep any yield out of this block: C# forbids one in a try that has a catch.
            RunScripts();
        }
        catch
        {
            AssetBundleManager.ShowConfirm(true); // the log tells the rest
            throw;
        }
    }

    void Store(EngineObject[]? assets)
    {
        if (assets == null)
        {
            Log.Error("文本加载失败");
            return;
        }
        // Keyed by asset name, so of two scripts with the same name the later one stays.
        foreach (TextAsset script in assets.OfType<TextAsset>()) m_ScriptTextBytes![script.Name] = script.Bytes;
        if (m_ScriptTextBytes!.Count == 0) Log.Error("文本资源错误");
    }

    /// <summary>Asked once a frame, and moves the bar.</summary>
    bool HasScripts()
    {
        // After 2 seconds this is 2 / 4 * 0.2 = 0.1, shown as 10% with a fill 45.8 wide; from 4
        // seconds on it stays at 0.2.
        float percent = Math.Clamp((Clock.RealTime - decryptorStartTime) / decryptorDuration, 0, 1) * BarShare;
        // Once the value stands still, the text and sizes aren't set again.
        if (percent != decryptorPercent) ShowPercent(decryptorPercent = percent);
        return m_ScriptTextBytes!.Count > 0;
    }

    // ---- the bar; a scene without one is fine ----

    void PrepareBar()
    {
        progressTrans = Element("Tips/content/progressBg/progressFill") as LayoutRect;
        if (progressTrans == null || progressTrans.Parent is not LayoutRect background) return;
        // The canvas surely exists here, since the fill was just found under it.
        float width = ((LayoutRect)Element("")!).LocalRect.Width;
        background.SetSize(0, width * 0.9777778f);
        progressTrans.SetSize(0, width * 0.9513889f);
        background.SceneObject.Active = true;
    }

    void ShowPercent(float percent)
    {
        if (progressTxt == null && Element("Tips/content/percent") is Transform label) progressTxt = label.SceneObject.Get<Text>();
        // Without a label the fill isn't moved either.
        if (progressTxt == null) return;
        percent = Math.Clamp(percent, 0, 1);
        if (progressTrans != null)
        {
            progressTrans.SetSize(0, percent * BarWidth);
            progressTrans.SetSize(1, BarHeight);
        }
        progressTxt.text = $"{(int)(percent * 100)}%";
    }

    static Transform? Element(string path)
    {
        SceneObject? screen = SceneObject.Find("StartupCanvas");
        return screen == null ? null : screen.Transform.Find(path);
    }
}
