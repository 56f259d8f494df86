using System.Globalization;
using Ostra.Base;
using Scripting.Replacement;

namespace Ostra.HotUpdate;

/// <summary>
/// Tells, while the game's first bundles are fetched, how much is still to come and how fast it comes; also why nothing comes. The
/// scripts can't do that: they may be among the bundles.
/// </summary>
[Replaceable(false)]
public class BundleProgress : Component
{
    const float Interval = 0.5f, Smoothing = 0.3f;
    const int Least = 5243; // bytes; fewer would read as 0.00 MB

    public Text? text;

    /// <summary>What stands there otherwise, and what tells of trouble.</summary>
    public string idleKey = "load_configuration";
    public I18NText? trouble;

    float lastTime, speed;
    long lastGot;
    bool shown;

    /// <summary>What isn't to be found now may be in newer lists, which only a start reads. It goes by what the player has read.</summary>
    public void TryAgain()
    {
        if ((trouble != null ? trouble.i18nKey : AssetBundleManager.Trouble) == AssetBundleManager.NowhereToFind) World.Current.Restart();
        else AssetBundleManager.TryAgain();
    }

    /// <summary>
    /// The trouble is told in the frame in which its panel comes, and as long as that stands. Whoever shows the panel without any means
    /// that the game is broken.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (trouble == null) return;
        string? why = AssetBundleManager.Trouble;
        if (why == null && !trouble.SceneObject.ActiveInHierarchy) why = AssetBundleManager.NowhereToFind;
        if (why != null && trouble.i18nKey != why) trouble.i18nKey = why;
    }

    protected override void OnUpdate()
    {
        float seconds = Clock.RealTime - lastTime;
        if (text == null || seconds < Interval) return;
        lastTime = Clock.RealTime;

        string? why = trouble == null ? AssetBundleManager.Trouble : null; // nobody else tells it
        (long got, long all) = AssetBundleManager.GetDownloads();
        // Servers send in gusts; and when one bundle has ended and the next begun, less has come than before.
        if (got >= lastGot) speed += ((got - lastGot) / seconds / 1024 - speed) * Smoothing;
        lastGot = got;
        if (why != null) text.text = I18NManager.GetText(why);
        else if (all - got >= Least)
            text.text = string.Format(CultureInfo.InvariantCulture, I18NManager.GetText("download_bundles"), (all - got) / 1048576f, speed);
        else if (shown) text.text = I18NManager.GetText(idleKey);
        shown = why != null || all - got >= Least;
    }
}
