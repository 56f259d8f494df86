using System.Globalization;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>Writes the frame rate into the text on its object, each half second.</summary>
[Replaceable(false)]
public class FPSDisplay : Component
{
    public float updateInterval = 0.5f;
    /// <summary>Whether the text shows the running median in place of the last interval.</summary>
    public bool showMedian;
    /// <summary>How far the median moves with each interval, as a part of the average.</summary>
    public float medianLearnrate = 0.05f;

    float accum;
    int frames;
    float timeleft;
    float currentFPS;
    float median;
    float average;
    Text? labelText;

    public float CurrentFPS => currentFPS;
    public float FPSMedian => median;
    public float FPSAverage => average;

    protected override void OnStart()
    {
        labelText = Get<Text>();
        timeleft = updateInterval;
    }

    protected override void OnUpdate()
    {
        if (Clock.Delta == 0) return; // game time stands still, and so does this
        timeleft -= Clock.Delta;
        accum += Clock.Scale / Clock.Delta;
        frames++;
        if (timeleft > 0) return;

        currentFPS = accum / frames;
        average += (Math.Abs(currentFPS) - average) * 0.1f;
        median += Math.Sign(currentFPS - median) * Math.Min(average * medianLearnrate, Math.Abs(currentFPS - median));
        accum = 0;
        frames = 0;
        timeleft = updateInterval;
        float shown = showMedian ? median : currentFPS;
        if (labelText) labelText!.text = string.Format(CultureInfo.InvariantCulture, "{0:F2} FPS ({1:F1} ms)", shown, 1000 / shown);
    }

    public void ResetMedianAndAverage() => median = average = 0;
}
