/*
 * Builds the sounds of a run from struck notes, noise and plain formulas, and hands each to the
 * output under Kit.Folder. The exponential factors make noise and tones die away before they end.
 */
namespace VelkorEnter.Art;

sealed class RunnerSounds : Generator
{
    public override void Run(GeneratorOutput output)
    {
        output.Sound(Kit.Folder + "coin.wav", 0.35, s =>
        {
            s.Mallet(0, 88, 0.5);
            s.Mallet(0.05, 95, 0.4);
        }, Loudness.Effect - 3); // there are many
        // each of the last steps is a note higher
        int[] scale = [60, 62, 64, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81];
        // Files count from 1, so step1.wav has note 60 and step13.wav note 81. A for loop has a
        // single i for its rounds, so the callback has to run before the loop goes on.
        for (int i = 0; i < scale.Length; i++)
            output.Sound($"{Kit.Folder}step{i + 1}.wav", 0.9, s =>
            {
                s.Mallet(0, scale[i], 0.5);
                s.Bell(0.02, scale[i] + 12, 0.25, 0, 0.8);
            });
        // while the legs grow; it begins anew where it ends
        output.Sound(Kit.Folder + "grow.wav", 0.4, s =>
        {
            // Four chirps start at 660, 720, 780 and 840 Hz. Since t also stands inside the
            // frequency, the pitch glides up by 1400 Hz per second, or 140 within a chirp.
            for (int n = 0; n < 4; n++) s.Play(n * 0.1, 0.1, 0.25, 0, t => Math.Sin((660 + n * 60 + t * 700) * t * Math.Tau)
                * Math.Exp(-t * 14));
        }, Loudness.Murmur);
        output.Sound(Kit.Folder + "cut.wav", 0.4, s =>
        {
            s.Drum(0, 0.7);
            s.Noise(0, 0.2, 0.4, 0, 0.3, t => Math.Exp(-t * 20));
            s.Mallet(0.02, 55, 0.4);
        });
        output.Sound(Kit.Folder + "burn.wav", 0.35, s => s.Noise(0, 0.3, 0.5, 0, 0.15, t => Math.Exp(-t * 9)));
        output.Sound(Kit.Folder + "saw.wav", 0.5, s =>
        {
            s.Noise(0, 0.4, 0.4, 0, 0.05, t => Math.Exp(-t * 8));
            // The sign of a sine is a square wave, here at 180 Hz, which gives the rasp.
            s.Play(0, 0.4, 0.4, 0, t => Math.Sign(Math.Sin(180 * t * Math.Tau)) * 0.4 * Math.Exp(-t * 7));
        });
    }
}
