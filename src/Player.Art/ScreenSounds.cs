namespace Ostra.Player.Art;

/// <summary>The sounds of the screens, by the numbers that UISound gives them.</summary>
sealed class ScreenSounds : Generator
{
    public override void Run(GeneratorOutput output)
    {
        output.Sound("art/sound/ui/300001.mp3", 0.14, Click, Loudness.Click);
        output.Sound("art/sound/ui/300042.mp3", 0.3, Turn, Loudness.Click);
    }

    /// <summary>Something heavy that turns.</summary>
    static void Turn(Synth s) => s.Noise(0, 0.28, 0.6, 0, 0.85, static t => Math.Sin(Math.Min(1, t / 0.28) * Math.PI));

    /// <summary>A finger tip on wood.</summary>
    static void Click(Synth s)
    {
        s.Noise(0, 0.03, 0.5, 0, 0.5, static t => Math.Exp(-t * 160));
        s.Play(0, 0.13, 0.8, 0, static t => Math.Sin((740 * t - 2.2 * Math.Exp(-t * 90)) * Math.Tau) * Math.Exp(-t * 48));
    }
}
