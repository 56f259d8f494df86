/*
 * Composes the sounds and the music from notes placed by their start in seconds. Run passes the
 * effects through its local Save, which adds folder and ending, and sends the music straight to
 * the output, as it has another folder and format. Music fills its time bar by bar from two
 * tables.
 */
namespace ryxTessolin.Art;

/// <summary>What the brain-teaser sounds like.</summary>
sealed class RiddleSounds : Generator
{
    const string Folder = "casualgame/tessolin/res/audio/";

    public override void Run(GeneratorOutput output)
    {
        Save("click", 0.08, static s => s.Mallet(0, 84, 0.8), Loudness.Click);
        Save("coins", 0.5, static s =>
        {
            s.Bell(0, 96, 0.4, 0, 0.4);
            s.Bell(0.06, 100, 0.4, 0, 0.4);
        });
        Save("endlihua", 1.6, static s =>
        {
            // The bursts start 0.22 apart, and by then the curve has fallen to about 7 percent, so
            // they are heard as separate bangs.
            for (int i = 0; i < 5; i++) s.Noise(i * 0.22, 0.5, 0.4, (i % 3 - 1) * 0.5, 0.4, static t => Math.Exp(-t * 12));
            for (int i = 0; i < 6; i++) s.Bell(0.1 + i * 0.2, 84 + i % 3 * 4, 0.25, 0, 0.7);
        }, Loudness.Fanfare);
        Save("failure", 0.45, static s =>
        {
            s.Mallet(0, 60, 0.7);
            s.Mallet(0.12, 55, 0.8);
        });
        int[][] jingles = [[72, 76, 79, 84], [79, 76, 79, 88], [72, 79, 84, 91], [76, 79, 84, 79, 88], [84, 79, 84, 88, 91]];
        for (int i = 0; i < jingles.Length; i++)
            Save($"success0{i + 1}", 1.2, s =>
            {
                // The lambda reads the loop's i when it runs, so it has to be played before the
                // loop goes on. The bell repeats the last note one step later, at 0.36 for four
                // notes and 0.45 for five.
                for (int n = 0; n < jingles[i].Length; n++) s.Mallet(n * 0.09, jingles[i][n], 0.6);
                s.Bell(jingles[i].Length * 0.09, jingles[i][^1], 0.35, 0, 0.7);
            }, Loudness.Fanfare);
        Save("tips", 0.6, static s =>
        {
            s.Bell(0, 79, 0.4, 0, 0.5);
            s.Bell(0.1, 84, 0.4, 0, 0.5);
        });
        Save("win", 2, static s =>
        {
            int[] notes = [72, 76, 79, 84, 88, 91];
            // 2.5 is the middle of the indices 0 to 5, so the values spread evenly from -0.5 to
            // 0.5. Another number of notes needs another middle.
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.07, notes[i], 0.4, (i - 2.5) * 0.2, 1.3);
        }, Loudness.Fanfare);
        // The 16 seconds are the eight bars of Music at two seconds each; a change to one needs
        // the other.
        output.Sound("casualgame/tessolin/sound/music.wav", 16, Music, Loudness.Music);

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"{Folder}{name}.mp3", seconds, play, loudness);
    }

    /// <summary>Somebody thinks, and hums.</summary>
    static void Music(Synth s)
    {
        int[] roots = [48, 45, 53, 43, 48, 52, 53, 43];
        // One row for each root, as both are read by the same bar number. Four notes a row, half a
        // second apart, and 0 is a rest.
        int[][] tunes =
        [
            [72, 0, 76, 79], [76, 0, 72, 0], [77, 0, 81, 77], [74, 79, 0, 0], [72, 0, 79, 76], [71, 0, 76, 0],
            [77, 76, 74, 0], [79, 0, 74, 0],
        ];
        for (int bar = 0; bar < roots.Length; bar++)
        {
            s.Bass(bar * 2, roots[bar], 0.8, 0.4);
            s.Bass(bar * 2 + 1, roots[bar] + 7, 0.6, 0.3);
            for (int i = 0; i < 4; i++)
            {
                if (tunes[bar][i] > 0) s.Mallet(bar * 2 + i * 0.5, tunes[bar][i], 0.35, 0.2);
                s.Shaker(bar * 2 + i * 0.5 + 0.25, 0.06, -0.3);
            }
        }
    }
}
