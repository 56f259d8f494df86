/*
 * Steps a simulated world by hand and checks three behaviours: movement along a path, trembling,
 * and a picture chosen by language. For the first two, Place builds the object, the behaviour is
 * added to it, and positions are collected frame by frame before they are judged. xUnit makes a
 * new instance of the class for each case, so every case has its own world, which Dispose ends.
 * The language test also changes the static CurLang and has to put it back.
 */
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.RovoveRidor02.Scripts.Components;
using ryxTessolin.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>What small behaviours do to their object.</summary>
public sealed class ComponentTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    ComponentMgr Place(Vector3 place, float speed)
    {
        ComponentMgr behaviours = new SceneObject("item") { Transform = { Position = place } }.Add<ComponentMgr>();
        behaviours.AddData(new MoveableData(1) { Speed = speed });
        return behaviours;
    }

    /// <summary>Level, rising, with a corner, upright, and with a start a little above the path.</summary>
    [Theory]
    [InlineData(0f, -2f, 0f, 2f, 0f)]
    [InlineData(0f, -2f, -1f, 2f, 1f)]
    [InlineData(0f, -2f, 0f, 0f, 0f, 2f, 2f)]
    [InlineData(0f, 0f, 2f, 0f, -2f)]
    [InlineData(0.0000001f, -2f, 0f, 2f, 0f)]
    public void What_moves_on_a_path_goes_to_its_ends_and_back_for_ever(float above, params float[] way)
    {
        List<Vector3> path = [.. way.Chunk(2).Select(static p => new Vector3(p[0], p[1], 0))];
        // The start is the middle of the first stretch, so the mover begins between two points and
        // not on one; above lifts it off the line by less than the 0.001 allowed below.
        Vector3 start = (path[0] + path[1]) / 2 + new Vector3(0, above, 0);
        ComponentMgr free = Place(start, 4), solid = Place(start, 4);
        Body2D body = solid.SceneObject.Add<Body2D>();
        // Gravity would pull the body off its path between steps.
        body.GravityScale = 0;
        free.AddComponent(new MoveOnPathComp(free) { Path = path });
        solid.AddComponent(new MoveOnPanthPhyComp(solid, body) { Path = path });
        foreach (ComponentMgr mover in new[] { free, solid })
        {
            List<Vector3> places = [];
            for (int i = 0; i < 1200; i++)
            {
                world.Step(1 / 60.0);
                places.Add(mover.Transform.Position);
            }
            foreach (Vector3 end in new[] { path[0], path[^1] })
            {
                // Counts arrivals, not frames: frame i is near the end while i - 1 was not. At
                // speed 4 a step is 4 / 60 = 0.067 units, so a mover can't leap over the 0.1 zone
                // unseen.
                int[] visits = [.. Enumerable.Range(1, 1198).Where(i => Near(i) && !Near(i - 1))];
                Assert.InRange(visits.Length, 7, 12); // in 20 s, over 4 to 4.9 units each way
                bool Near(int i) => Vector3.Distance(places[i], end) < 0.1f;
            }
            Assert.All(places, place => Assert.InRange(Distance(place, path), 0, 0.001f));
        }
    }

    /// <summary>
    /// Projects the place onto each stretch, clamps the share to the stretch and takes the smallest
    /// distance. For (3, 0) and a stretch from (-2, 0) to (2, 0) the share is 20 / 16, clamped to
    /// 1, and the distance 1. Two equal points in a row would divide by zero.
    /// </summary>
    static float Distance(Vector3 place, List<Vector3> path) => Enumerable.Range(1, path.Count - 1).Min(i =>
    {
        Vector3 way = path[i] - path[i - 1];
        float share = Math.Clamp(Vector3.Dot(place - path[i - 1], way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(place, path[i - 1] + way * share);
    });

    [Fact]
    public void What_trembles_rests_first_and_comes_back_to_its_place()
    {
        ComponentMgr owner = Place(new(1, 2, 0), 1);
        ShakedComp tremble = new(owner, isLocal: false) { delayTime = 0.1f, ShakedTime = 0.1f, strength = 1 };
        owner.AddComponent(tremble);
        world.Step(1);
        tremble.Shaked();
        List<Vector3> places = [];
        for (int i = 0; i < 200; i++)
        {
            world.Step(0.01);
            places.Add(owner.Transform.Position);
        }
        Assert.All(places[..10], static place => Assert.Equal(new Vector3(1, 2, 0), place));
        // One tremble of 0.1 s fills about 10 frames of 0.01 s, so at least 50 displaced frames
        // out of 190 mean that rest and trembling alternate.
        Assert.InRange(places[10..].Count(static place => place != new Vector3(1, 2, 0)), 50, 150);
        Assert.All(places, static place => Assert.True(place is { X: >= 1 and <= 2, Y: >= 2 and <= 3 }));
    }

    [Theory]
    [InlineData(LanguageType.zh_cn, "zh")]
    [InlineData(LanguageType.en_us, "en")]
    [InlineData(LanguageType.es_es, "zh")] // isn't there: as the first one
    [InlineData(LanguageType.pt_pt, "before")] // neither this edition nor all of them
    public void A_picture_follows_the_language(LanguageType language, string expected)
    {
        Dictionary<Sprite, string> names = [];
        // The picture stays inactive until its list and the language are set, so that the switch
        // first wakes with both in place.
        SceneObject picture = new("picture") { Active = false };
        Image image = picture.Add<Image>();
        image.Sprite = Named("before");
        picture.Add<I18nImgSwitch>().languageList =
        [
            new() { languageType = LanguageType.ja_jp, gamekeyList = [] },
            new() { languageType = LanguageType.zh_cn, gamekeyList = [Of("all", "zh"), Of("all", "later")] },
            new() { languageType = LanguageType.en_us, gamekeyList = [Of("all", "en")] },
            new() { languageType = LanguageType.pt_pt, gamekeyList = [Of("another edition", "pt")] },
        ];
        LanguageType before = ResourceLoad.CurLang;
        ResourceLoad.CurLang = language;
        picture.Active = true;
        world.Step(0.02);
        // Put back before the assertion, so that a failing case doesn't leave its language to
        // other tests.
        ResourceLoad.CurLang = before;
        Assert.Equal(expected, names[image.Sprite!]);

        I18nImgSwitch.GamekeyImgItem Of(string edition, string name) => new() { gamekey = edition, sprite = Named(name) };

        Sprite Named(string name)
        {
            Sprite made = new(new Texture(2, 2));
            names[made] = name;
            return made;
        }
    }
}
