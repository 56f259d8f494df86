using System.Numerics;
using Vector2 = System.Numerics.Vector2;

namespace Armies;

/// <summary>
/// Runs a battle and shows it. The battle's frames have a time of their own: it takes the same course at any speed and however often the
/// screen is drawn. A point of the map lies at the same place below this object, from its lower left corner.
/// </summary>
public class ArmyStage : Component
{
    const float Hand = 48; // how high shots fly
    const float Rest = 0.07f; // seconds between two sounds of a kind
    const int SpeakTime = 1500, BeginTime = 400; // milliseconds

    public Rules rules = null!;
    public SpriteAtlas pictures = null!;
    public Camera camera = null!;
    public SceneObject unit = null!, shot = null!;
    public SoundSource sound = null!;
    public List<SoundClip> blows = [], falls = [];
    public SoundClip? shoot, spell, crash;

    /// <summary>How many times as fast as normal; 0 halts the battle.</summary>
    [Runtime] public float speed = 1;
    /// <summary>The unit that has a ring around its feet, so that it is seen who is meant.</summary>
    [Runtime] public Unit? marked;
    /// <summary>The text of what units say, by its number.</summary>
    [Runtime] public Func<int, string>? say;

    readonly Dictionary<uint, UnitView> views = [];
    readonly List<UnitView> gone = [];
    readonly List<SpriteRenderer> shots = [];
    double owed; // milliseconds of the battle that are less than a frame
    float quietBlows, quietFalls, quietShots;

    /// <summary>None before the first battle.</summary>
    public Field? Field { get; private set; }

    /// <summary>One at a time: the others' words would hide the fight.</summary>
    internal Unit? Speaker { get; private set; }

    /// <summary>Begins a new battle in place of the one before.</summary>
    public void Begin(uint seed)
    {
        Clear();
        Field = new(rules, seed);
        Refresh();
    }

    void Clear()
    {
        Field?.Close();
        (Field, Speaker) = (null, null);
        owed = 0;
        for (int i = Transform.ChildCount - 1; i >= 0; i--) Destroy(Transform.Child(i).SceneObject);
        views.Clear();
        shots.Clear();
    }

    protected override void OnUpdate()
    {
        if (Field is null) return;
        owed += Clock.Delta * 1000.0 * speed;
        for (; owed >= Field.FrameTime; owed -= Field.FrameTime)
        {
            Field.Step();
            Sound();
        }
        Refresh();
    }

    protected override void OnDestroyed() => Field?.Close();

    // ---- pictures ----

    void Refresh()
    {
        float part = (float)(owed / Field.FrameTime);
        double now = Field!.Time + owed - Field.FrameTime; // units are on their way from where they were to where they are
        foreach (Unit each in Field.Units)
        {
            if (views.ContainsKey(each.Sid)) continue;
            UnitView view = Copy(unit, Transform).Get<UnitView>()!;
            views[each.Sid] = view;
            view.Show(each, pictures);
        }
        Listen(now);
        foreach (UnitView view in views.Values)
            if (view.Unit.Dead) gone.Add(view);
            else view.Refresh(part, now, this);
        foreach (UnitView view in gone)
        {
            views.Remove(view.Unit.Sid);
            view.Fall();
            if (view.Unit.IsBuilding()) sound.PlayOnce(crash);
            else Play(falls, ref quietFalls);
        }
        gone.Clear();
        ShowShots(now);
    }

    /// <summary>Whoever begins while nobody speaks is heard to his end.</summary>
    void Listen(double now)
    {
        if (Speaker is { Dead: false } && Speaker.Since(Speaker.SpokeAt, now) < SpeakTime) return;
        Speaker = null;
        foreach (Unit each in Field!.Units)
            if (Speaker is null && !each.Dead && each.Since(each.SpokeAt, now) < BeginTime) Speaker = each;
    }

    void ShowShots(double now)
    {
        int count = 0;
        foreach (Cast cast in Field!.Casts)
        {
            if (cast.Skill.flight == 0 || now < cast.Start || cast.Target.Dead) continue;
            if (count == shots.Count) shots.Add(Copy(shot, Transform).Get<SpriteRenderer>()!);
            SpriteRenderer picture = shots[count++];
            float way = (float)Math.Min(1, (now - cast.Start) / Math.Max(1, cast.End - cast.Start));
            Vector2 from = new(cast.From.x, cast.From.y + Hand), to = new(cast.Target.Position.x, cast.Target.Position.y + Hand * 0.8f);
            float arc = Vector2.Distance(from, to) * 0.14f;
            Vector2 direction = to - from + new Vector2(0, arc * MathF.PI * MathF.Cos(way * MathF.PI));
            picture.Transform.LocalPosition = new(Vector2.Lerp(from, to, way) + new Vector2(0, arc * MathF.Sin(way * MathF.PI)), 0);
            picture.Transform.LocalAngles = new(0, 0, MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI);
            picture.Sprite = pictures.GetSprite(cast.Skill.shot);
            picture.Color = cast.Skill.shot == "spark" ? cast.Caster.Camp == 1 ? new(0.5f, 0.92f, 1) : new(0.75f, 1, 0.4f) : Color.White;
            picture.SceneObject.Active = true;
        }
        for (; count < shots.Count; count++) shots[count].SceneObject.Active = false;
    }

    // ---- sounds ----

    void Sound()
    {
        foreach (Unit each in Field!.Units)
        {
            if (each.HurtAt == Field.Frame) Play(blows, ref quietBlows);
            if (each.CastAt != Field.Frame || Clock.Now < quietShots || each.Row.look is not ("bow" or "staff" or "tower")) continue;
            quietShots = Clock.Now + Rest;
            sound.PlayOnce(each.Row.look == "staff" ? spell : shoot);
        }
    }

    void Play(List<SoundClip> clips, ref float quiet)
    {
        if (Clock.Now < quiet || clips.Count == 0) return;
        quiet = Clock.Now + Rest;
        sound.PlayOnce(clips[RandomSource.Shared.Range(0, clips.Count)]);
    }

    // ---- the pointer ----

    Vector2 OnMap(Vector2 screen)
    {
        Vector3 place = Transform.InverseTransformPoint(camera.ScreenToWorld(new(screen, 0)));
        return new(place.X, place.Y);
    }

    /// <summary>The unit whose picture is there, or none.</summary>
    public Unit? UnitAt(Vector2 screen)
    {
        Vector2 point = OnMap(screen);
        Unit? best = null;
        float nearest = float.MaxValue;
        foreach (UnitView view in views.Values)
        {
            Vector2 way = point - new Vector2(view.Unit.Position.x, view.Unit.Position.y + view.Height / 2);
            if (MathF.Abs(way.X) > view.Unit.Row.radius + 12 || MathF.Abs(way.Y) > view.Height / 2 + 10) continue;
            if (way.Length() < nearest) (best, nearest) = (view.Unit, way.Length());
        }
        return best;
    }

    /// <summary>
    /// Brings somebody into the battle, for the camp whose half of the map that is. False outside of the map, or after the end.
    /// </summary>
    public bool Add(int monster, Vector2 screen)
    {
        Vector2 place = OnMap(screen);
        if (Field is not { Winner: 0 } || place.X < 0 || place.X > rules.width || place.Y < 0 || place.Y > rules.height) return false;
        return Field.Add(monster, place.X < rules.width / 2f ? 1u : 2, (int)place.X, (int)place.Y) is not null;
    }
}
