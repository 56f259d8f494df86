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
    const float Beside = 120; // units that the army may stand beside the way and still be on it
    const float Surplus = 1.3f; // for those who stay behind, or go through no gate
    const float Astray = 110; // units beside the way; who digs there digs another one
    const float SawReach = GrassGloabelSetting.DIG_RADIUS + 65; // from the middle of a saw to that of a channel
    const float Channel = 2 * GrassGloabelSetting.DIG_RADIUS; // its width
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
    readonly List<Hit2D> met = [];
    readonly List<Collider2D> touched = [];
    GrassGameController game = null!;
    ZelmGear[] saws = [];
    float depth;
    int alive;
    float quiet, time;
    bool showing;

    protected override void OnStart()
    {
        game = Get<GrassGameController>()!;
        saws = GetAllInChildren<ZelmGear>();
    }

    protected override void OnUpdate()
    {
        if (game.IsGameOver || SomethingHappens()) (quiet, showing) = (teaches && !game.fristSlide ? patience - 1 : 0, false);
        else quiet += Clock.Delta;
        if (!showing && quiet >= patience) Begin();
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

    void Begin()
    {
        shown.Clear();
        if (game.GetFirstSodier() is { Alive: true } army) Find(army.Transform.Position.AsVector2());
        (showing, time) = (shown.Count > 1, 0);
        if (!showing) quiet = patience - Pause; // then it looks again
    }

    // ---- which way ----

    /// <summary>What is left of the way if the army followed it, else straight to an enemy.</summary>
    void Find(Vector2 army)
    {
        if (!game.fristSlide && way.Count > 0)
        {
            Take(way);
            return;
        }
        if (Followed() is { Count: > 1 } rest && TryShow(rest, gates: true)) return;
        if (game.FristEnemy is { Alive: true } leader && leader.Transform.Position.Y < army.Y)
        {
            TryShow([army, leader.Transform.Position.AsVector2()], gates: false); // they want to run there, and nowhere else
            return;
        }
        for (int i = 0; i < game.EnemyCount; i++)
            if (game.EnemyNear(new(army, 0), i) is { Alive: true } enemy
                && TryShow([army, enemy.Transform.Position.AsVector2()], gates: false)) return;
    }

    /// <summary>The way from where the first of those are who took it.</summary>
    List<Vector2> Followed()
    {
        List<Vector2> rest = [];
        foreach (GrassSodier soldier in game.GetAllSodier())
        {
            Vector2 place = soldier.Transform.Position.AsVector2(), here = Nearest(place, way, out int next);
            if (Vector2.Distance(place, here) < Beside && (rest.Count == 0 || here.Y > rest[0].Y)) rest = [here, .. way.Skip(next)];
        }
        return rest;
    }

    /// <param name="next">The number of the point that comes after it.</param>
    static Vector2 Nearest(Vector2 to, List<Vector2> way, out int next)
    {
        Vector2 nearest = new(float.PositiveInfinity);
        next = 0;
        for (int i = 1; i < way.Count; i++)
        {
            Vector2 part = way[i] - way[i - 1];
            float along = Math.Clamp(Vector2.Dot(to - way[i - 1], part) / part.LengthSquared(), 0, 1);
            Vector2 place = way[i - 1] + part * along;
            if (Vector2.Distance(to, place) < Vector2.Distance(to, nearest)) (nearest, next) = (place, i);
        }
        return nearest;
    }

    /// <param name="gates">Whether the way leads the army through gates; otherwise some may touch them by chance.</param>
    bool TryShow(List<Vector2> points, bool gates)
    {
        if (gates && LeadsAstray(points) || !Wins(points, gates)) return false;
        Take(points);
        if (!IsDug(shown)) return true;
        shown.Clear();
        return false;
    }

    /// <summary>Shows a way as far as it is in view.</summary>
    void Take(List<Vector2> points)
    {
        float bottom = game.MainCamera!.Transform.Position.Y + game.MainCamera.OrthographicSize - Edge;
        lengths.Clear();
        foreach (Vector2 next in points)
        {
            if (shown.Count > 0 && shown[^1].Y >= bottom) break;
            bool seen = next.Y <= bottom || shown.Count == 0;
            Vector2 place = seen ? next : Vector2.Lerp(shown[^1], next, (bottom - shown[^1].Y) / (next.Y - shown[^1].Y));
            lengths.Add(shown.Count == 0 ? 0 : lengths[^1] + Vector2.Distance(shown[^1], place));
            shown.Add(place);
        }
    }

    /// <summary>Whether a channel of the player's leads away from a way.</summary>
    bool LeadsAstray(List<Vector2> points)
    {
        foreach (Vector2 dug in game.Dug)
            if (dug.Y > points[0].Y && Vector2.Distance(dug, Nearest(dug, points, out _)) is > Astray and < Channel) return true;
        return false;
    }

    bool IsDug(List<Vector2> points)
    {
        for (int i = 1; i < points.Count; i++)
            for (float part = 0; part <= 1; part += 0.1f)
                if (game.IsInGround(new(Vector2.Lerp(points[i - 1], points[i], part), 0))) return false;
        return true;
    }

    /// <summary>Whether nothing on a way kills, and the army is large enough for all enemies.</summary>
    bool Wins(List<Vector2> points, bool gates)
    {
        int soldiers = game.GetAllSodier().Count;
        HashSet<SceneObject> passed = [];
        Physics2D physics = World.Current.Physics2D;
        for (int i = 1; i < points.Count; i++)
        {
            (Vector2 from, Vector2 to) = (points[i - 1], points[i]);
            if (!GrassCharacter.IsClear(new(from, 0), new(to, 0))) return false;
            if (Array.Exists(saws, saw => saw.ComesNear(from, to, SawReach))) return false;
            Vector2 part = to - from;
            physics.OverlapBoxAll((from + to) / 2, new(part.Length(), Channel), touched, MathF.Atan2(part.Y, part.X) / Angles.ToRadians);
            if (touched.Exists(static c => WembricHelp.GetZelmEntityType(c.SceneObject) is ZelmEntityType.ChangeNumSUB)) return false;
            if (!gates) continue;
            physics.LineCastAll(from, to, met);
            foreach (Hit2D hit in met)
                if (passed.Add(hit.Collider.SceneObject)) soldiers = Past(hit.Collider.SceneObject, soldiers);
        }
        return soldiers >= game.EnemyCount * (gates ? 1 : Surplus);
    }

    static int Past(SceneObject thing, int soldiers) => WembricHelp.GetZelmEntityType(thing) switch
    {
        ZelmEntityType.ChangeNumMUL => soldiers * thing.Get<WembricChangeNum>()!.num,
        ZelmEntityType.NeutralSodier => soldiers + 1,
        _ => soldiers,
    };

    // ---- how it is shown ----

    void Move()
    {
        time += Clock.Delta;
        float glide = MathF.Max(lengths[^1] / Speed, Least);
        if (time > glide + Pause)
        {
            Begin(); // the army may stand elsewhere by now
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
