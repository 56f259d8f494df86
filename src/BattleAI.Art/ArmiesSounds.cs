/*
 * Makes the battle's sounds from formulas over time. Run names each sound, its length and the
 * function that plays it on a synthesizer; Save adds the folder and a default loudness, which only
 * the crash replaces.
 */
namespace BattleAI.Art;

/// <summary>What the battle of two armies sounds like. Many of these are heard at once, so they are short and dull.</summary>
sealed class ArmiesSounds : Generator
{
    public override void Run(GeneratorOutput output)
    {
        for (int i = 0; i < 3; i++)
        {
            Save($"blow{i}", 0.25, s => Clash(s, 1500 + i * 260));
            // The phase is the integral of a falling pitch: for i = 0 it glides from about 190 Hz
            // towards 10. Multiplying t by a falling pitch directly would bend the glide.
            Save($"fall{i}", 0.35, s => s.Play(0, 0.35, 0.8, 0,
                t => Math.Sin((180 - i * 25) * (1 - Math.Exp(-t * 9)) / 9 * Math.Tau + t * 60) * Math.Exp(-t * 12)));
        }
        Save("shot", 0.2, static s => s.Noise(0, 0.2, 1, 0, 0.6, static t => Math.Exp(-t * 22)));
        Save("spell", 0.45, static s =>
        {
            s.Mallet(0, 84, 0.3);
            s.Mallet(0.06, 91, 0.3);
        });
        Save("crash", 1.4, static s =>
        {
            s.Drum(0, 1);
            s.Drum(0.22, 0.7);
            s.Noise(0, 1.4, 0.8, 0, 0.93, static t => Math.Exp(-t * 3.2));
        }, Loudness.Effect);

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Murmur - 2) =>
            output.Sound($"armies/sound/{name}.wav", seconds, play, loudness);
    }

    static void Clash(Synth s, double pitch)
    {
        s.Noise(0, 0.05, 0.7, 0, 0.2, static t => Math.Exp(-t * 90));
        // The overtones aren't whole multiples of the pitch, which sounds like metal; higher ones
        // are quieter and fade sooner.
        foreach ((double over, double part) in ((double, double)[])[(1, 1), (1.51, 0.6), (2.27, 0.4)])
            s.Play(0, 0.25, 0.4 * part, 0, t => Math.Sin(t * pitch * over * Math.Tau) * Math.Exp(-t * (20 + over * 6)));
    }
}
