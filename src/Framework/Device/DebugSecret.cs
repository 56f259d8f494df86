namespace Ostra.Base;

/// <summary>
/// A row of taps into the left, middle and right third of the screen (1, 2, 3) by which a tester asks for something.
/// After the first tap each has to follow within a second; a wrong one changes nothing.
/// </summary>
public class DebugSecret(int[] code)
{
    const float PauseSeconds = 1;

    float lastTime;
    int rate;
    bool matched;

    /// <summary>Takes in this frame's input. True from the frame after the last tap until <see cref="Reset"/>.</summary>
    public bool Check()
    {
        if (rate >= code.Length) return matched = true;
        if (!Input.AnyPressed) return matched;
        float pause = Clock.RealTime - lastTime;
        if (rate > 0 && pause >= PauseSeconds)
        {
            if (pause > PauseSeconds) rate = 0;
            return matched;
        }
        if (code[rate] == (int)(Input.MousePosition.X * 3 / Screen.Width) + 1)
        {
            rate++;
            lastTime = Clock.RealTime;
        }
        return matched;
    }

    public void Reset()
    {
        matched = false;
        rate = 0;
    }

    public bool IsChecked() => matched;
}
