
/*
 * Plays a group of sounds once and then many times at the same moment, each time through new
 * sources, and records what the world's sound puts out. Play returns the energy in decibels and
 * the highest sample. Comparing both runs shows whether equal sounds merge instead of adding up.
 */
namespace MiniGames.Tests;

/// <summary>The loudest moments of the games, with the sounds that the program comes with.</summary>
public class BurstTests
{
    [Theory]
    [InlineData("casualgame/traxen/shared", "coin", 30)] // soldiers rob the houses
    [InlineData("casualgame/traxen/shared", "pop", 11)] // they go through a gate
    [InlineData("casualgame/velkor/shared", "coin", 12)]
    [InlineData("art/effects/skill/slash.wav art/effects/skill/hit.wav art/effects/skill/dust.wav", "slash hit dust", 3)] // of three heroes
    [InlineData("casualgame/bryllo/shared", "note0 note1 note2 note3 note4 pop hit swish0 combo0", 2)] // balls burst
    [InlineData("casualgame/bryllo/shared", "", 1)] // all that there is
    [InlineData("casualgame/traxen/shared", "", 5)]
    public void Nothing_clips_and_equal_sounds_are_heard_as_one(string from, string names, int count)
    {
        using World world = new();
        List<float> heard = world.Sound.Heard = [];
        SoundClip[] clips = [.. from.Split(' ').SelectMany(path => Bundle.Open(Host.Bundles + path)!.LoadAll<SoundClip>())
            .Where(clip => names == "" || names.Split(' ').Contains(clip.Name))];
        // Every name must be found: "slash hit dust" has two spaces, so at least three clips are
        // needed.
        Assert.InRange(clips.Length, Math.Max(1, names.Count(static c => c == ' ') + (names == "" ? 0 : 1)), 100);
        (double one, _) = Play(1);
        (double many, double peak) = Play(count);
        Assert.InRange(peak, 0.05, 0.9);
        // Thirty equal sounds added up would be about 29.5 decibels louder than one; here they may
        // gain little more than a doubling of energy, which is 3.
        Assert.InRange(many - one, -6, 3.1);

        (double Decibels, double Peak) Play(int times)
        {
            heard.Clear();
            for (int i = 0; i < times; i++)
                foreach (SoundClip clip in clips) new SceneObject("source").Add<SoundSource>().PlayOnce(clip);
            // Three seconds of sound are gathered.
            for (int i = 0; i < 150; i++) world.Step(0.02);
            return (10 * Math.Log10(heard.Sum(static s => (double)s * s)), heard.Max(Math.Abs));
        }
    }
}
