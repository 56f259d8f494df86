namespace Kestrin;

/// <summary>
/// A hand that shows what to do: the way of a first level until the player digs, and later, whenever nobody gets on any more, a way from
/// the army to an enemy.
/// </summary>
public class WembricGuide : Component
{
    const float Glide = 1.8f, Fade = 0.25f, Pause = 0.8f; // seconds
    const float Deeper = 20; // units; to run to and fro gets nobody anywhere

    public SceneObject? hand;
    /// <summary>Points of the level, from the army on; none: it waits until the player seems to need it.</summary>
    public List<Vector2> way = [];
    /// <summary>Seconds in which nothing happens before it helps.</summary>
    public float patience = 5;

    GrassGameController game = null!;
    float depth;
    int alive;
    float quiet, time;
    bool showing;

    protected override void OnStart() => game = Get<GrassGameController>()!;

    protected override void OnUpdate()
    {
        if (game.IsGameOver || SomethingHappens()) (quiet, showing) = (way.Count > 0 && !game.fristSlide ? patience - 1 : 0, false);
        else quiet += Clock.Delta;
        if (!showing && quiet >= patience) Begin();
        hand!.Active = showing;
        if (showing) Move();
    }

    /// <summary>The player digs, somebody joins or dies, or the army gets further down.</summary>
    bool SomethingHappens()
    {
        float here = game.FristSodier is { Alive: true } first ? first.Transform.Position.Y : depth;
        int now = game.GetAllSodier().Count + game.EnemyCount;
        if (!Input.ButtonHeld(0) && now == alive && here <= depth + Deeper) return false;
        (depth, alive) = (here, now);
        return true;
    }

    void Begin()
    {
        if (game.fristSlide || way.Count == 0)
        {
            if (game.FristSodier is not { Alive: true } army) return;
            Vector3 from = army.Transform.Position;
            if (Reachable(from) is not { Alive: true } enemy) return;
            way = [from.AsVector2(), enemy.Transform.Position.AsVector2()];
        }
        (showing, time) = (true, 0);
    }

    /// <summary>The nearest enemy before whom no rock lies; if there is none, the nearest.</summary>
    GrassEnemy? Reachable(Vector3 from)
    {
        for (int i = 0; i < game.EnemyCount; i++)
            if (game.EnemyNear(from, i) is { Alive: true } enemy && GrassCharacter.IsClear(from, enemy.Transform.Position)) return enemy;
        return game.EnemyNear(from, 0);
    }

    void Move()
    {
        time += Clock.Delta;
        if (time > Glide + Pause)
        {
            Begin(); // the army may stand elsewhere by now
            return;
        }
        float along = Math.Clamp(time / Glide, 0, 1);
        along = along * along * (3 - 2 * along) * (way.Count - 1);
        int part = Math.Min((int)along, way.Count - 2);
        hand!.Transform.Position = new(Vector2.Lerp(way[part], way[part + 1], along - part), 0);
        float seen = Math.Clamp(MathF.Min(time, Glide + Pause / 2 - time) / Fade, 0, 1);
        foreach (SpriteRenderer picture in hand.GetAllInChildren<SpriteRenderer>()) picture.Color = picture.Color.WithAlpha(seen);
    }
}
