namespace ryxTessolin.Scripts.Level;

/// <summary>
/// As <see cref="FindLevelBehavior1"/>; besides, the children "Done" mark in both pictures what has been found. After a hint those that are
/// still missing blink in the second one.
/// </summary>
public class FindLevelBehavior0 : FindLevelBehavior1
{
    const float Blink = 0.2f, HintTime = 3;

    /// <summary>Since the last blink and since the hint began.</summary>
    [Runtime] public float timer, timer2;

    protected override void Found(int i)
    {
        ShowChild(Item!.Child(i).SceneObject, "Done", true);
        ShowChild(Target!.Child(i).SceneObject, "Done", true);
    }

    protected override void OnUpdate()
    {
        if (!showHint) return;
        timer += Clock.Delta;
        timer2 += Clock.Delta;
        if (timer < 2 * Blink) ShowMissing(timer < Blink);
        else timer = 0;
        if (timer2 < HintTime) return;
        ShowMissing(false);
        (showHint, timer2) = (false, 0);
    }

    void ShowMissing(bool shown)
    {
        for (int i = 0; i < Targets.Count; i++)
            if (Targets[i] is { Alive: true, Enabled: false } missing) ShowChild(missing.SceneObject, "Done", shown);
    }
}
