using System.Globalization;
using Kestrin;

namespace MiniGames.Tests.ArmyDrawing;

/// <summary>Plays the levels that the program comes with, by digging.</summary>
public sealed class PlayTests : IDisposable
{
    readonly string resources = Resources.Folder;
    readonly Host host;
    Bundle? shared;

    // the level that is played
    double now;
    int frames; // in a second
    Camera camera = null!;
    GrassGameController game = null!;
    SceneObject hand = null!;

    public PlayTests()
    {
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        host = new();
    }

    public void Dispose()
    {
        KestrinEnter.Instance.Close();
        host.Dispose();
        Resources.Folder = resources;
    }

    /// <param name="ways">What is dug: the second in which it begins, then points of the level. y runs down, x to the left.</param>
    [Theory]
    [InlineData(1, "won", "2: 0 -200, 0 430")]
    [InlineData(2, "won", "2: 0 -200, 300 -100, 620 -20, 620 430")]
    [InlineData(2, "lost", "2: 0 -200, 0 430")]
    [InlineData(3, "won", "2: 0 -200, -240 -120, -330 60", "8: -400 240, -300 400, -100 450, 300 440")]
    [InlineData(4, "won", "2: 0 -200, 330 -20, 480 50, 620 130, 700 260, 700 430")]
    [InlineData(4, "lost", "2: 0 -200, 0 430")]
    [InlineData(5, "won", "2: 0 -250, -210 -150, -230 330, -230 500", "5: -230 640, -230 980", "7: -230 950, -230 1300",
        "9: -230 1300, -230 1480")]
    [InlineData(5, "lost", "2: 0 -200, 0 430")]
    [InlineData(6, "won", "2: 0 -200, 0 60", "8: 600 160, 600 440", "10: -600 160, -600 440")]
    // Begun and left: the hand shows the rest.
    [InlineData(2, "won", "2: 0 -200, 300 -100, 380 -80")]
    [InlineData(4, "won", "2: 0 -200, 330 -20, 620 130")]
    [InlineData(5, "won", "2: 0 -220, -210 -140, -230 200")]
    // Begun too low: a rim is left under the soldiers.
    [InlineData(1, "won", "2: 0 -30, 0 430")]
    [InlineData(4, "won", "2: 160 -113, 330 -20, 620 130, 700 260, 700 430")]
    // Scratched beside the way, or gone elsewhere.
    [InlineData(1, "won", "2: 150 150, 130 330", "3: -140 -40, -150 60")]
    [InlineData(2, "won", "2: -39 -156, -117 -243")]
    [InlineData(3, "won", "2: -193 36, -114 83")]
    [InlineData(4, "won", "2: 0 -200, -330 -20, -330 20")]
    [InlineData(5, "won", "2: -416 402, -376 399")]
    [InlineData(6, "won", "2: 463 48, 618 -44")]
    // Nothing that could be shown would win.
    [InlineData(2, "stuck", "2: 0 -200, 0 -90")]
    [InlineData(4, "stuck", "2: -28 -241, 139 -146, -41 -18, -145 107")]
    public void A_level_ends_as_it_was_dug_and_the_hand_helps_where_it_can(int level, string end, params string[] ways) =>
        Play(level, end, ways);

    [Theory]
    [InlineData(480, 270, 60)]
    [InlineData(960, 540, 30)]
    [InlineData(1920, 1080, 20)]
    [InlineData(2560, 1080, 60)]
    public void The_same_way_leads_to_the_same_end_in_every_window_and_at_every_pace(int width, int height, int frames)
    {
        Play(6, "won", ["2: 0 -200, 0 60", "8: 600 160, 600 440", "10: -600 160, -600 440"], width, height, frames);
        Play(4, "won", ["2: 0 -200, 330 -20, 480 50, 620 130, 700 260, 700 430"], width, height, frames);
    }

    /// <summary>The hand is all that the player knows: what it draws on the screen, they draw after it.</summary>
    [Theory]
    [InlineData(1920, 1080, 60, 1200, 0)]
    [InlineData(480, 270, 20, 500, 1.4)]
    [InlineData(2560, 1080, 33, 350, 0.7)]
    [InlineData(1280, 1024, 60, 3000, 2.8)]
    public void Who_follows_the_hand_wins_every_level(int width, int height, int frames, float pace, float pause)
    {
        for (int level = 1; level <= 6; level++)
        {
            Open(level, width, height, frames);
            Follow(pace, pause);
            Assert.Equal((level, "won"), (level, Ended));
        }
    }

    void Play(int level, string end, string[] ways, int width = 1920, int height = 1080, int frames = 60)
    {
        Open(level, width, height, frames);
        foreach (string way in ways)
        {
            string[] parts = way.Split(':');
            while (now < double.Parse(parts[0], CultureInfo.InvariantCulture)) Step();
            Vector2[] points = [.. parts[1].Split(',', StringSplitOptions.TrimEntries).Select(Point)];
            for (int i = 0; i < 2 * frames && OnScreen(points[0]).Y < 0; i++) Step(); // the camera gets there
            Draw(points, 1200);
        }
        Follow(1200, 0);
        Assert.Equal(end, Ended);
        if (end != "won") return;
        for (int i = 0; i < 3 * frames; i++) Step(); // some still fall through a gate, and become more
        Assert.All(game.GetAllSodier(), static s => Assert.True(s.animator!.GetBool("IsCheer")));
    }

    void Open(int level, int width, int height, int frames)
    {
        KestrinEnter.Instance.Close();
        host.Messages.Clear();
        host.World.Drawing.ScreenSize = new(width, height);
        shared ??= Bundle.Open(Host.Bundles + "casualgame/kestrin/shared");
        host.Open(KestrinEnter.Instance, level);
        (string path, Action<EngineObject?> answer) = host.Requests[^1];
        answer(Bundle.Open(Host.Bundles + path)!.LoadAll<SceneObject>()[0]);
        SceneObject root = KestrinEnter.Instance.gameObj!;
        (now, this.frames) = (0, frames);
        (camera, game, hand) = (root.GetInChildren<Camera>()!, root.Get<GrassGameController>()!, root.Get<WembricGuide>()!.hand!);
    }

    void Step()
    {
        host.World.Step(1.0 / frames);
        now += 1.0 / frames;
    }

    string Ended => host.Messages switch
    {
        ["Finish True True 0"] => "won",
        ["Finish False False 0"] => "lost",
        [] => "stuck",
        _ => string.Join("; ", host.Messages),
    };

    Vector2 OnScreen(Vector2 place) => camera.WorldToScreen(new(place, 0)).AsVector2();

    /// <param name="pace">Units of the level that the pointer moves in a second.</param>
    /// <param name="seen">Whether they are points of the screen; otherwise they are the level's.</param>
    void Draw(IReadOnlyList<Vector2> points, float pace, bool seen = false)
    {
        Vector2 Pointer(Vector2 place) => seen ? place : Vector2.Max(OnScreen(place), default); // nobody digs beyond the edge
        float step = pace / frames * (seen ? Vector2.Distance(OnScreen(default), OnScreen(Vector2.UnitX)) : 1), left = step;
        Input.Post(InputEvent.Press(Pointer(points[0])));
        Vector2 at = points[0];
        foreach (Vector2 next in points)
        {
            while (Vector2.Distance(at, next) is var far && far >= left)
            {
                (at, left) = (Vector2.Lerp(at, next, left / far), step);
                Step();
                Input.Post(InputEvent.Move(Pointer(at)));
            }
            left -= Vector2.Distance(at, next);
            at = next;
        }
        Step();
        Input.Post(InputEvent.Release(Pointer(points[^1])));
    }

    /// <summary>Draws what the hand has shown, until the level ends or it shows nothing more.</summary>
    void Follow(float pace, float pause)
    {
        SpriteRenderer picture = hand.GetInChildren<SpriteRenderer>(true)!;
        List<Vector2> seen = [];
        for (double since = now; host.Messages.Count == 0 && now < since + 25;)
        {
            Step();
            if (hand.Active && picture.Color.A > 0.3f)
            {
                seen.Add(OnScreen(hand.Transform.Position.AsVector2()));
                continue;
            }
            if (seen.Count == 0) continue;
            for (double until = now + pause; now < until;) Step();
            Draw(seen, pace, seen: true);
            seen.Clear();
            since = now;
        }
    }

    static Vector2 Point(string text)
    {
        string[] numbers = text.Split(' ');
        return new(float.Parse(numbers[0], CultureInfo.InvariantCulture), float.Parse(numbers[1], CultureInfo.InvariantCulture));
    }
}
