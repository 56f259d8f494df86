/*
 * Writes two sounds for the panels, a short tick and a rising run of five bells with shakers, each
 * built from times counted in seconds from its start.
 */
namespace Olmeth.Art;

/// <summary>What the gold miner's panels sound like.</summary>
sealed class PanelSounds : Generator
{
    const string Folder = "casualgame/olmeth/audios/";

    public override void Run(GeneratorOutput output)
    {
        output.Sound(Folder + "tick.mp3", 0.05, static s => // the wheel's pointer against a pin
        {
            s.Noise(0, 0.02, 0.5, 0, 0.3, static t => Math.Exp(-t * 260));
            // After 0.05 seconds the decay is down to 0.4 percent, so little is cut off.
            s.Play(0, 0.05, 0.5, 0, static t => Math.Sin(880 * t * Math.Tau) * Math.Exp(-t * 110));
        }, Loudness.Click);
        output.Sound(Folder + "get_gift.mp3", 1.6, static s =>
        {
            int[] notes = [72, 76, 79, 84, 88];
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.08, notes[i], 0.45, (i - 2) * 0.25, 1.2);
            for (int i = 0; i < 6; i++) s.Shaker(0.3 + i * 0.06, 0.2, 0);
        }, Loudness.Fanfare);
    }
}
