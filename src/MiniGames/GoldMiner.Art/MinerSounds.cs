namespace Olmeth.Art;

/// <summary>What the gold miner sounds like. The files are called as the game asks for them, whatever is in them.</summary>
sealed class MinerSounds : Generator
{
    const string Folder = "casualgame/olmeth/audios/";

    public override void Run(GeneratorOutput output)
    {
        Save("bgm", 64 * 0.24, Music, Loudness.Music);
        Save("catch", 0.35, static s => // metal bites, and the rope takes the weight
        {
            s.Noise(0, 0.05, 0.7, 0, 0.2, static t => Math.Exp(-t * 90));
            foreach ((double pitch, double part) in ((double, double)[])[(1240, 0.5), (1870, 0.35), (2810, 0.2)])
                s.Play(0, 0.3, part, 0, t => Math.Sin(pitch * t * Math.Tau) * Math.Exp(-t * 22));
            s.Play(0.04, 0.3, 0.8, 0, static t => Math.Sin((150 - 180 * t) * t * Math.Tau) * Math.Exp(-t * 13));
        });
        Save("getcoin", 0.8, static s =>
        {
            int[] notes = [84, 88, 91, 96];
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.06, notes[i], 0.5, (i - 1.5) * 0.3, 0.55);
            for (int i = 0; i < 5; i++) s.Noise(i * 0.05, 0.04, 0.3, 0, 0.1, static t => Math.Exp(-t * 120));
        });
        Save("flycoin", 0.4, static s =>
        {
            s.Mallet(0, 91, 0.5);
            s.Mallet(0.07, 96, 0.6);
        });
        Save("button", 0.08, static s => s.Mallet(0, 79, 0.6), Loudness.Click);
        Save("boom", 1.1, static s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 0.9, 1.1, 0, 0.88, static t => Math.Exp(-t * 6));
            s.Play(0, 1, 0.9, 0, static t => Math.Sin(70 * (1 - Math.Exp(-t * 6)) / 6 * Math.Tau * 2) * Math.Exp(-t * 4));
            for (int i = 0; i < 6; i++) s.Noise(0.3 + i * 0.09, 0.06, 0.4, i % 2 - 0.5, 0.5, static t => Math.Exp(-t * 60)); // clods fall
        });

        // The game begins with its volumes at 0.8, two decibels less.
        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"{Folder}{name}.mp3", seconds, play, loudness + 2);
    }

    /// <summary>Eight bars that trot along and begin anew where they end.</summary>
    static void Music(Synth s)
    {
        const double half = 0.24; // of a beat, in seconds
        int[][] chords = [[60, 64, 67], [60, 64, 67], [65, 69, 72], [60, 64, 67], [57, 60, 64], [65, 69, 72], [67, 71, 74], [60, 64, 67]];
        int[] tune = [67, 0, 72, 74, 76, 0, 74, 72, 67, 0, 64, 0, 67, 0, 0, 0, 69, 0, 72, 74, 77, 0, 76, 74, 72, 0, 67, 0, 64, 0, 0, 0,
            76, 0, 76, 79, 81, 0, 79, 76, 77, 0, 74, 0, 72, 0, 69, 0, 71, 0, 74, 77, 79, 0, 77, 74, 72, 0, 76, 0, 72, 0, 0, 0];
        for (int i = 0; i < tune.Length; i++)
        {
            int[] chord = chords[i / 8];
            if (i % 4 == 0) s.Bass(i * half, chord[i % 8 == 0 ? 0 : 2] - 24, 0.4, 0.5);
            if (i % 4 == 2) s.Drum(i * half, 0.22);
            if (i % 2 == 1) s.Shaker(i * half, 0.16, 0.3);
            s.Mallet(i * half, chord[(i * 2 + i / 4) % 3], 0.13, -0.5); // plucked, all the time
            if (tune[i] > 0) s.Mallet(i * half, tune[i], 0.42, 0.15);
        }
    }
}
