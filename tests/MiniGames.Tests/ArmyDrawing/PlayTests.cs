using System.Globalization;
using Kestrin;

namespace MiniGames.Tests.ArmyDrawing;

/// <summary>Plays the levels that the program comes with, by digging.</summary>
public sealed class PlayTests : IDisposable
{
    const float Pace = 1200; // units that the pointer moves in a second

    readonly string resources = Resources.Folder;
    readonly Host host;
    Bundle? shared;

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
    [InlineData(3, "stuck", "2: 0 -200, 0 430")]
    [InlineData(4, "won", "2: 0 -200, 330 -20, 480 50, 620 130, 700 260, 700 430")]
    [InlineData(4, "lost", "2: 0 -200, 0 430")]
    [InlineData(5, "won", "2: 0 -250, -210 -150, -230 330, -230 500", "5: -230 640, -230 980", "7: -230 950, -230 1300",
        "9: -230 1300, -230 1480")]
    [InlineData(5, "lost", "2: 0 -200, 0 430")]
    [InlineData(6, "won", "2: 0 -200, 0 60", "8: 600 160, 600 440", "10: -600 160, -600 440")]
    [InlineData(6, "stuck", "2: 0 -200, 0 430")] // they run to and fro above the enemies who are left
    public void A_level_ends_or_shows_how_to_go_on(int level, string end, params string[] ways) => Play(level, end, ways);

    [Theory]
    [InlineData(480, 270, 60)]
    [InlineData(960, 540, 30)]
    [InlineData(1920, 1080, 20)]
    [InlineData(2560, 1080, 60)]
    public void The_same_way_leads_to_the_same_end_in_every_window_and_at_every_pace(int width, int height, int frames)
    {
        Play(6, "won", ["2: 0 -200, 0 60", "8: 600 160, 600 440", "10: -600 160, -600 440"], width, height, frames);
        KestrinEnter.Instance.Close();
        host.Messages.Clear();
        Play(4, "won", ["2: 0 -200, 330 -20, 480 50, 620 130, 700 260, 700 430"], width, height, frames);
    }

    void Play(int level, string end, string[] ways, int width = 1920, int height = 1080, int frames = 60)
    {
        host.World.Drawing.ScreenSize = new(width, height);
        shared ??= Bundle.Open(Host.Bundles + "casualgame/kestrin/shared");
        host.Open(KestrinEnter.Instance, level);
        (string path, Action<EngineObject?> answer) = host.Requests[^1];
        answer(Bundle.Open(Host.Bundles + path)!.LoadAll<SceneObject>()[0]);
        SceneObject root = KestrinEnter.Instance.gameObj!;
        Camera camera = root.GetInChildren<Camera>()!;
        WembricGuide guide = root.Get<WembricGuide>()!;
        SceneObject hand = guide.hand!;

        double now = 0;
        void Step()
        {
            host.World.Step(1.0 / frames);
            now += 1.0 / frames;
        }
        Vector2 OnScreen(Vector2 place) => camera.WorldToScreen(new(place, 0)).AsVector2();
        Vector2 Pointer(Vector2 place)
        {
            for (int i = 0; i < 2 * frames && OnScreen(place).Y < 0; i++) Step(); // the camera gets there
            Vector2 pointer = OnScreen(place);
            return pointer with { Y = Math.Max(pointer.Y, 0) }; // nobody digs beyond the edge
        }

        void Dig(params ReadOnlySpan<Vector2> points)
        {
            Input.Post(InputEvent.Press(Pointer(points[0])));
            for (int i = 1; i < points.Length; i++)
            {
                int steps = (int)(Vector2.Distance(points[i - 1], points[i]) * frames / Pace);
                for (int k = 1; k <= steps; k++)
                {
                    Step();
                    Input.Post(InputEvent.Move(Pointer(Vector2.Lerp(points[i - 1], points[i], (float)k / steps))));
                }
            }
            Step();
            Input.Post(InputEvent.Release(Pointer(points[^1])));
        }
        void WaitForEnd()
        {
            double limit = now + 20;
            Step();
            while (now < limit && host.Messages.Count == 0 && !hand.Active) Step();
        }

        foreach (string way in ways)
        {
            string[] parts = way.Split(':');
            while (now < double.Parse(parts[0], CultureInfo.InvariantCulture)) Step();
            Dig([.. parts[1].Split(',', StringSplitOptions.TrimEntries).Select(Point)]);
        }
        WaitForEnd();
        for (int i = 0; i < 4 && end == "won" && hand.Active; i++) // a few are left: it shows the way to them
        {
            Dig([.. guide.way]);
            WaitForEnd();
        }
        Assert.Equal(end, host.Messages switch
        {
            ["Finish True True 0"] => "won",
            ["Finish False False 0"] => "lost",
            [] when hand.Active => "stuck",
            _ => $"nothing after {now:F0} s {string.Join("; ", host.Messages)}",
        });
        if (end != "won") return;
        for (int i = 0; i < 3 * frames; i++) Step(); // some still fall through a gate, and become more
        Assert.All(root.Get<GrassGameController>()!.GetAllSodier(), s => Assert.True(s.animator!.GetBool("IsCheer")));
    }

    static Vector2 Point(string text)
    {
        string[] numbers = text.Split(' ');
        return new(float.Parse(numbers[0], CultureInfo.InvariantCulture), float.Parse(numbers[1], CultureInfo.InvariantCulture));
    }
}
