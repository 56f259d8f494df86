namespace Kestrin;

/// <summary>
/// A hand that shows how to dig when nobody gets on any more: from the army on, as much as is in view of a way that wins. It only shows
/// what the army can win by; where the player has dug so that there is no such way, there is no hand.
/// </summary>
public class WembricGuide : Component
{
    const float Speed = 450, Least = 1.2f; // units a second, and the seconds that the shortest way takes
    const float Fade = 0.25f, Pause = 0.8f; // seconds
    const float Deeper = 20; // units; to run to and fro gets nobody anywhere
    const float Edge = 60; // of the view, where the hand turns back

    public SceneObject? hand;
    /// <summary>Points of the level, from where the army stands at first to the last enemies.</summary>
    public List<Vector2> way = [];
    /// <summary>Seconds in which nothing happens before it helps.</summary>
    public float patience = 5;
    /// <summary>It is how the game is explained: who hasn't dug yet sees it after a second.</summary>
    public bool teaches;

    readonly List<Vector2> shown = [];
    readonly List<float> lengths = []; // of the shown way, up to each of its points
    GrassGameController game = null!;
    WembricWays ways = null!;
    IEnumerator<List<Vector2>?>? search;
    float depth;
    int alive;
    float quiet, time;
    bool showing;

    protected override void OnStart()
    {
        game = Get<GrassGameController>()!;
        ways = new(game, way);
    }

    protected override void OnUpdate()
    {
        if (game.IsGameOver || SomethingHappens()) (quiet, showing, search) = (teaches && !game.fristSlide ? patience - 1 : 0, false, null);
        else quiet += Clock.Delta;
        if (!showing && quiet >= patience) Look();
        hand!.Active = showing;
        if (showing) Move();
    }

    /// <summary>The player digs, somebody joins or dies, or the army gets further down.</summary>
    bool SomethingHappens()
    {
        float here = game.GetFirstSodier() is { Alive: true } first ? first.Transform.Position.Y : depth;
        int now = game.GetAllSodier().Count + game.EnemyCount;
        if (!Input.ButtonHeld(0) && now == alive && here <= depth + Deeper) return false;
        (depth, alive) = (here, now);
        return true;
    }

    /// <summary>Judges one stroke in each frame, until one wins.</summary>
    void Look()
    {
        float middle = game.MainCamera!.Transform.Position.Y, reach = game.MainCamera.OrthographicSize - Edge;
        if (!game.fristSlide && way.Count > 0) Begin(way, middle + reach);
        else
        {
            search ??= ways.Find(middle - reach, middle + reach).GetEnumerator();
            if (search.MoveNext())
            {
                if (search.Current is not { } found) return;
                Begin(found, middle + reach);
            }
        }
        search = null;
        if (!showing) quiet = patience - Pause; // then it looks again
    }

    /// <summary>Shows a way as far as it is in view.</summary>
    void Begin(List<Vector2> points, float bottom)
    {
        shown.Clear();
        lengths.Clear();
        foreach (Vector2 next in points)
        {
            if (shown.Count > 0 && shown[^1].Y >= bottom) break;
            bool seen = next.Y <= bottom || shown.Count == 0;
            Vector2 place = seen ? next : Vector2.Lerp(shown[^1], next, (bottom - shown[^1].Y) / (next.Y - shown[^1].Y));
            lengths.Add(shown.Count == 0 ? 0 : lengths[^1] + Vector2.Distance(shown[^1], place));
            shown.Add(place);
        }
        (showing, time) = (shown.Count > 1, 0);
    }

    // ---- how it is shown ----

    void Move()
    {
        time += Clock.Delta;
        float glide = MathF.Max(lengths[^1] / Speed, Least);
        if (time > glide + Pause)
        {
            showing = false; // the army may stand elsewhere by now
            return;
        }
        float along = Math.Clamp(time / glide, 0, 1);
        hand!.Transform.Position = new(PlaceAt(along * along * (3 - 2 * along) * lengths[^1]), 0);
        float seen = Math.Clamp(MathF.Min(time, glide + Pause / 2 - time) / Fade, 0, 1);
        foreach (SpriteRenderer picture in hand.GetAllInChildren<SpriteRenderer>()) picture.Color = picture.Color.WithAlpha(seen);
    }

    Vector2 PlaceAt(float length)
    {
        int part = 1;
        while (part < shown.Count - 1 && lengths[part] < length) part++;
        float whole = lengths[part] - lengths[part - 1];
        return whole <= 0 ? shown[part] : Vector2.Lerp(shown[part - 1], shown[part], (length - lengths[part - 1]) / whole);
    }
}
