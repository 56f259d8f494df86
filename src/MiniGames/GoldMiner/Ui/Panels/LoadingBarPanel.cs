/*
 * Fills a loading bar by a chain of random waits. OnStart schedules the first step and then loads
 * the level and ore tables; each step adds to the progress and schedules the next, until the
 * progress reaches 1 and the callback given to SetLodingEndDelegate runs. That callback has to be
 * set before then, or the end passes unnoticed.
 */
using System.Collections;

namespace Olmeth;

/// <summary>A bar that fills in steps while the game's tables load. It keeps its own time, and doesn't wait for them.</summary>
public class LoadingBarPanel : BaseBehaviour
{
    public Image? sliderImage;
    [Runtime] public float curProgress;
    [Runtime] public bool isGetTime;
    Routine? delayCoroutine;
    Action? loadingEndCllback;

    public void SetLodingEndDelegate(Action? callback) => loadingEndCllback = callback;

    protected override void OnCreated()
    {
        if (sliderImage != null) sliderImage.FillAmount = 0;
    }

    protected override void OnStart()
    {
        // The first step is sooner and smaller than those that follow in DealyCallProgress.
        Next(0.2f, 0.6f, 0.1f, 0.2f);
        isGetTime = true;
        InitConfig();
    }

    public void InitConfig()
    {
        SummaryLevelConfig.LoadSummaryConfig();
        OreConfig.LoadOreConfig();
    }

    void Next(float soonest, float latest, float least, float most)
    {
        // The step is drawn now and travels boxed through the coroutine to DealyCallProgress,
        // which unboxes it as a float.
        float step = RandomSource.Shared.Range(least, most);
        delayCoroutine = StartCoroutine(Wait(RandomSource.Shared.Range(soonest, latest), DealyCallProgress, step));
    }

    public IEnumerator Wait(float seconds, Action<object> callback, object param)
    {
        yield return Engine.Wait.Seconds(seconds);
        callback(param);
    }

    public void DealyCallProgress(object param)
    {
        float step = (float)param;
        curProgress += step;
        // Steps of 0.15 and then 0.25 give 0.15, 0.40, 0.65, 0.90 and 1.15, which is cut to 1 and
        // ends the chain. With the ranges used here it takes 4 to 6 steps.
        if (curProgress >= 1 && isGetTime)
        {
            curProgress = 1;
            LoadSuccess();
            return;
        }
        Next(0.3f, 0.8f, 0.2f, 0.3f);
        // The step is also the length of the tween, so a bigger step fills for longer, yet ends
        // before the next one is due.
        if (sliderImage != null) Tween.Fill(sliderImage, curProgress, step);
    }

    public void LoadSuccess()
    {
        delayCoroutine?.Stop();
        // Stopped before the callback, which may take the bar away.
        Tween.KillAll(sliderImage);
        loadingEndCllback?.Invoke();
    }
}

/// <summary>A scene that only loads.</summary>
public class LoadingBar : UniformScene;
