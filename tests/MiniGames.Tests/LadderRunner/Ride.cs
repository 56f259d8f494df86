using VelkorEnter;

namespace MiniGames.Tests.LadderRunner;

/// <summary>The ladder runner with the content that the program comes with, steered by a finger.</summary>
sealed class Ride : IDisposable
{
    /// <summary>Something on the road: how far along it lies, and which part of the road it covers on each side.</summary>
    readonly record struct Thing(float Distance, float From, float To, string Tag);

    readonly string resources = Resources.Folder;
    readonly Dictionary<string, EngineObject?> loaded = [];
    readonly List<Thing> things = [];
    readonly Vector2 size;
    readonly double frame;
    float finger;

    public Host Host { get; }
    public VelkorEnter.VelkorEnter Game { get; } = VelkorEnter.VelkorEnter.Instance;

    /// <param name="size">Of the window, in pixels.</param>
    /// <param name="rate">Pictures a second.</param>
    public Ride((int X, int Y)? size = null, double rate = 50)
    {
        frame = 1 / rate;
        (int width, int height) = size ?? (1080, 1920);
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        Host = new();
        Host.World.Drawing.ScreenSize = this.size = new(width, height);
        foreach (string shared in (string[])["casualgame/velkor/shared", "casualgame/ulvane/shared", "resources"])
            Bundle.Open(Host.Bundles + shared);
    }

    public void Dispose()
    {
        Game.Close();
        Host.Dispose();
        Resources.Folder = resources;
    }

    EngineObject? Asset(string path)
    {
        if (!loaded.TryGetValue(path, out EngineObject? asset))
            loaded[path] = asset = File.Exists(Host.Bundles + path) ? Bundle.Open(Host.Bundles + path)!.LoadAll()[0] : null;
        return asset;
    }

    public static QuenlarPlayer Player => (QuenlarPlayer)PlayerCtrl.Instance.playerDic[GameType.Quenlar];
    public static QuenlarRoad Road => (QuenlarRoad)RoadCtrl.Instance.GetRoad(GameType.Quenlar)!;

    /// <summary>Opens a level and waits until its rider stands ready.</summary>
    /// <param name="keys">Who has some stands before chests first; none are those that he won.</param>
    public void Open(int level, int? keys = 0)
    {
        if (keys is { } given) LevelRewardMgr.Instance.KeyCount = given;
        Host.Messages.Clear();
        Game.Open(level, (path, done) => done(Asset(path)), Host.Hear);
        for (int i = 0; i < 20; i++) Host.World.Step(frame);
        Look();
    }

    public void Wait(double seconds)
    {
        for (double time = 0; time < seconds; time += frame) Host.World.Step(frame);
    }

    /// <summary>Clicks where a part of a window is seen, whatever lies before it.</summary>
    public void Click(Component? part, Vector3 beside = default)
    {
        LayoutRect area = part!.Layout!;
        Camera camera = UIRootTwoD.Instance!.GetInChildren<Camera>()!;
        Vector3 at = camera.WorldToScreen(area.TransformPoint(new(area.LocalRect.Center, 0)) + beside);
        Input.Post(InputEvent.Move(new(at.X, at.Y)));
        Input.Post(InputEvent.Press(new(at.X, at.Y)));
        Host.World.Step(frame);
        Input.Post(InputEvent.Release(new(at.X, at.Y)));
        Host.World.Step(frame);
    }

    /// <summary>Rides until the game tells how it ended.</summary>
    /// <param name="steer">Tells where the wheels should be, in units beside the middle; none leaves them.</param>
    public string Play(Func<float?> steer, double seconds = 90)
    {
        Vector2 at = size / 2;
        finger = at.X;
        Input.Post(InputEvent.Move(at));
        Input.Post(InputEvent.Press(at));
        for (double time = 0; time < seconds && !Host.Messages.Exists(m => m.StartsWith("Finish", StringComparison.Ordinal)); time += frame)
        {
            Host.World.Step(frame);
            if (steer() is not { } wheels || Player.rollerStickProxy is not { Alive: true, totalLength: > 0 } stick) continue;
            float spread = 2 * MathF.Asin(Math.Clamp((wheels - 0.6f) / stick.totalLength, 0, 1)) * Angles.ToDegrees;
            finger += (spread - stick.targetRot) / (stick.maxRot / stick.baseMaxRot * 360) * size.X;
            Input.Post(InputEvent.Move(at with { X = finger }));
        }
        Input.Post(InputEvent.Release(at with { X = finger }));
        Host.World.Step(frame);
        return Host.Messages is [string first, ..] ? first : "no end";
    }

    /// <summary>Notes what lies on the road.</summary>
    void Look()
    {
        things.Clear();
        foreach (ItemProxy item in Road.itemList)
            for (int i = 0; i < item.childList.Count; i++)
            {
                SceneObject child = item.childList[i].SceneObject;
                if (child.Get<BoxCollider3D>() is not { Alive: true } box) continue;
                Vector3 at = item.defaultPointList[i].pos;
                float aside = MathF.Abs(at.X), half = box.Size.X / 2 + 0.2f;
                things.Add(new(item.startProgress * item.totalLength + at.Z, aside - half, aside + half, child.Tag));
            }
        float end = 0;
        foreach (Spline piece in Road.roadList)
        {
            if (piece.Get<SplineProxy>() is { Alive: true })
                for (float z = 0; z < piece.Length; z++) things.Add(new(end + z, 1.5f, 2.1f, "Rail"));
            end += piece.Length;
        }
    }

    /// <summary>As a good player does: past what cuts, onto the rails, and over what lengthens the legs.</summary>
    public float? Best()
    {
        float now = Player.curTotalDis + Player.curDis, best = float.NegativeInfinity, place = 0.6f;
        float widest = MathF.Min(Player.rollerStickProxy!.totalLength * 0.707f, 2.5f) + 0.6f;
        for (float wheels = 0.6f; wheels <= widest + 0.01f; wheels += 0.1f)
        {
            float worth = 0;
            foreach (Thing thing in things)
            {
                float ahead = thing.Distance - now;
                if (ahead is < -1.2f or > 9) continue;
                bool over = wheels > thing.From && wheels < thing.To, well = wheels > thing.From + 0.35f && wheels < thing.To - 0.35f;
                worth += thing.Tag switch
                {
                    "Rail" => over ? 0 : -500,
                    "Saw" => over ? -1000 : 0,
                    "Obstacle2" => over ? -50 : 0,
                    "Obstacle" => over ? -5 : 0,
                    "Add" => well && ahead < 5 ? 4 : 0,
                    "Coin" => well && ahead < 5 ? 1 : 0,
                    _ => 0,
                };
            }
            if (worth <= best) continue;
            (best, place) = (worth, wheels);
        }
        return place;
    }
}
