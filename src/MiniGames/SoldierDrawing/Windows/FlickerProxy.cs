/*
 * Sets a text's alpha to the absolute sine of a growing timer, which OnEnabled resets, so the text
 * starts out transparent.
 */
namespace TraxenEnter;

/// <summary>Lets a text fade in and out.</summary>
public class FlickerProxy : Component
{
    /// <summary>
    /// The absolute sine repeats every pi, so one pulse takes pi / 1.5, about 2.1 units of
    /// Clock.Delta.
    /// </summary>
    public const float SHAKE_RATE = 1.5f;

    Text? txt;
    float timer;

    protected override void OnEnabled()
    {
        (txt, timer) = (Get<Text>(), 0);
    }

    protected override void OnUpdate()
    {
        timer += SHAKE_RATE * Clock.Delta;
        if (txt is { Alive: true } text) text.Color = text.Color with { A = MathF.Abs(MathF.Sin(timer)) };
    }
}
