/*
 * Checks the sounds of touched things, first in the loaded prefabs of all levels and then in
 * running ones. The first test only looks at components; the others open a level through the base
 * class, touch something, and ask the player of voices or measure the samples that came out.
 * Measuring needs silence around it, so music and earlier voices are stopped beforehand.
 */
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>What is heard when something is touched.</summary>
public sealed class VoiceTests : RiddleTable
{
    [Fact]
    public void Whatever_can_be_touched_answers_and_figures_by_their_own_voice()
    {
        // By the name of the object, over all levels. A name that comes again replaces the earlier
        // entry.
        Dictionary<string, string> voices = [];
        for (int level = 1; level <= Count; level++)
            Load($"casualgame/tessolin/res/level/level{level}.prefab", loaded =>
            {
                SceneObject riddle = Assert.IsType<SceneObject>(loaded);
                Assert.Empty(All<SoundSource>()); // the player's switch wouldn't reach it
                // Four kinds of components make a thing touchable, and things that are still
                // inactive count too, since a riddle may show them later.
                Component[] touched = [.. All<ClickBehavior>(), .. All<DragBehavior>(), .. All<TargetController>(), .. All<Button>()];
                foreach (Component thing in touched)
                    Assert.True(thing.Get<TouchSound>() is { Alive: true }, $"'{thing.Name}' of level {level} is silent");
                foreach (TouchSound sound in All<TouchSound>())
                    if (sound.Voice is { } voice)
                    {
                        Assert.InRange(voice.Length, 0.1f, 0.6f);
                        voices[sound.Name] = voice.Name;
                    }

                T[] All<T>() where T : class => riddle.GetAllInChildren<T>(includeInactive: true);
            });
        string[] figures = ["elephant", "mouse", "cat", "dog", "bear", "pig", "bird", "grandfather", "king", "boy"];
        // Ten figures need ten different voices: if two shared one, the count would be 9. A figure
        // without a voice throws at the lookup.
        Assert.Equal(figures.Length, figures.Select(figure => voices[figure]).Distinct().Count());
    }

    [Theory]
    [InlineData(35, "horse", true)]
    [InlineData(41, "baby-sad", true)]
    [InlineData(30, "bed", false)] // in the dark
    public void Who_only_stands_there_answers_too_if_one_sees_them(int level, string picture, bool answers)
    {
        Open(level);
        // Silences what the opening may have started, so that a playing voice can only come from
        // the touch.
        GameMgr.Instance!.Voices!.Stop();
        SpriteRenderer thing = SceneObject.FindAll<SpriteRenderer>().First(shown => shown.Sprite?.Texture.Name == picture);
        Touch(OnScreen(thing.Bounds.Center));
        Assert.Equal(answers, GameMgr.Instance.Voices.Playing);
    }

    [Fact]
    public void A_voice_goes_on_without_its_thing_and_never_doubles_nor_is_heard_when_sounds_are_off()
    {
        Open(1);
        GameMgr game = GameMgr.Instance!;
        game.StopMusic(true);
        List<float> heard = host.World.Sound.Heard = [];
        TouchSound elephant = SceneObject.FindAll<TouchSound>().First(static thing => thing.Name == "elephant");

        elephant.OnColliderPress();
        float once = Loudest(0.5f);
        Assert.InRange(once, 0.1f, 0.6f);
        // Together with the half second measured this makes one second, longer than the 0.6 a
        // voice may last, so the next press starts in silence.
        Run(0.5f);

        // The presses come 0.07 seconds apart, well within one voice. Copies laid over each other
        // would add up to far more than 1.3 times the single one.
        for (int i = 0; i < 6; i++)
        {
            elephant.OnColliderPress();
            Assert.InRange(Loudest(0.07f), 0, once * 1.3f);
        }
        EngineObject.Destroy(elephant.SceneObject);
        Assert.InRange(Loudest(0.3f), 0.1f, once * 1.3f);

        game.MuteSound(true);
        // The elephant has been destroyed, so another thing is pressed.
        SceneObject.FindAll<TouchSound>()[0].OnColliderPress();
        Step();
        Assert.Equal(0, Loudest(0.5f));

        // Forgets earlier samples, runs the game and gives the greatest distance from zero. It
        // throws if no sample came, so the time must be long enough to yield some.
        float Loudest(float seconds)
        {
            heard.Clear();
            Run(seconds);
            return heard.Max(MathF.Abs);
        }
    }
}
