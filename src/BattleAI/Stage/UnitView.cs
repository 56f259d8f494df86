/*
 * Draws one battle unit from an atlas of pictures, with a shadow, ring, health bar and speech
 * bubble around its body. Show has to come first: it stores the unit, loads its rows of pictures
 * and sets the sizes that the rest relies on. Refresh then reads the unit's state on each call and
 * derives place, picture, colours and speech from it. Fall ends the view with tweens and destroys
 * the object; a Refresh after it could switch ring and bubble on again.
 */
using System.Numerics;
using BattleInterface;
using Vector2 = System.Numerics.Vector2;

namespace Armies;

/// <summary>Shows one unit of a battle: what it does, how it fares, what it says, and its end.</summary>
public class UnitView : Component
{
    const float Size = 96;            // of a picture's hundred pixels
    const int StepTime = 50, StrikeTime = 75, WaitTime = 180;

    public SpriteRenderer body = null!, shadow = null!, ring = null!, bar = null!, health = null!, bubble = null!;
    public TextMesh words = null!;
    public Particles hit = null!, puff = null!;

    static readonly Color blue = new(0.18f, 0.49f, 0.94f), red = new(0.88f, 0.24f, 0.23f), hurt = new(1, 0.55f, 0.5f),
        courage = new(1, 0.78f, 0.29f);

    Sprite[] idle = [], run = [], strike = [], cheer = [];
    float width;                      // of the bar
    /// <summary>
    /// Starts at 0, so a HurtAt of 0 sets off no particles.
    /// </summary>
    uint noticed;                     // the frame of the last blow that was shown

    public Unit Unit { get; private set; } = null!;
    /// <summary>From its feet to its head.</summary>
    public float Height { get; private set; }

    internal void Show(Unit unit, SpriteAtlas pictures)
    {
        Unit = unit;
        string look = $"{(unit.Camp == 1 ? "blue" : "red")}-{unit.Row.look}";
        idle = Steps(pictures, look + "-idle");
        run = Steps(pictures, look + "-run");
        strike = Steps(pictures, look + "-strike");
        cheer = Steps(pictures, look + "-cheer");
        // Without numbered idle pictures the plain look serves. The row must not stay empty, since
        // Refresh falls back on it and Step divides by its length.
        if (idle.Length == 0) idle = Steps(pictures, look);
        if (idle.Length == 0) throw new InvalidDataException($"There is no picture {look}.png or {look}-idle0.png for {unit.Row.name}.");

        // A picture 200 pixels high stands 192 high; a building of radius 100 sinks by 35, which
        // makes its Height 192 * 0.9 - 35 = 137.8.
        float high = idle[0].Size.Y / 100 * Size, sink = unit.IsBuilding() ? unit.Row.radius * 0.35f : 0;
        Height = high * 0.9f - sink;
        body.Sprite = idle[0];
        body.Transform.LocalPosition = new(0, high * 0.44f - sink, 0);
        // Multiplies the scale that is there, so a second Show would scale again. A radius of 30
        // changes nothing.
        shadow.Transform.LocalScale *= unit.Row.radius / 30f;
        ring.Transform.LocalScale *= unit.Row.radius / 30f;
        width = unit.IsBuilding() ? 130 : 54;
        foreach (SpriteRenderer part in (ReadOnlySpan<SpriteRenderer>)[bar, health])
            part.Transform.LocalPosition = new(-width / 2, Height + 8, 0);
        bar.Transform.LocalScale = new(width + 4, 11, 1);
        bar.Transform.LocalPosition -= new Vector3(2, 0, 0);
        health.Color = unit.Camp == 1 ? blue : red;
        bubble.Transform.LocalPosition = new(0, Height + 52, 0);
        if (unit.GetPropValue((int)ENTITYPROP.prop_callsid) != 0) puff.Play(true);
    }

    /// <summary>Pictures whose names end in 0, 1 and so on; or one without a number.</summary>
    static Sprite[] Steps(SpriteAtlas pictures, string name)
    {
        List<Sprite> steps = [];
        // The count is also the next number, so the row ends at the first gap: with 0, 1 and 3
        // present, two pictures are taken.
        while (Add(name + steps.Count)) { }
        if (steps.Count == 0) Add(name);
        return [.. steps];

        bool Add(string picture)
        {
            Sprite? step = pictures.GetSprite(picture);
            if (step != null) steps.Add(step!);
            return step != null;
        }
    }

    /// <param name="part">Of a frame that has passed since the last one.</param>
    /// <param name="now">The battle's time in milliseconds.</param>
    internal void Refresh(float part, double now, ArmyStage stage)
    {
        Vector2 from = new(Unit.Before.x, Unit.Before.y), to = new(Unit.Position.x, Unit.Position.y), place = Vector2.Lerp(from, to, part);
        // A negative time since the cast would give a negative index into strike, so it is held at
        // 0. That also keeps an empty strike row from being chosen.
        double sinceBlow = Unit.Since(Unit.HurtAt, now), sinceCast = Math.Max(0, Unit.Since(Unit.CastAt, now));
        if (Unit.IsBuilding() && sinceBlow < 150) place.X += MathF.Sin((float)sinceBlow * 0.09f) * 2.5f;
        Transform.LocalPosition = new(place, 0);
        // What stands lower on the field gets the higher order and covers what is behind it.
        int order = -(int)place.Y;
        body.SortingOrder = order;
        body.FlipX = Unit.LooksLeft && !Unit.IsBuilding();
        body.Color = sinceBlow < 120 ? hurt : Color.White;
        // The first case that fits wins: cheer, strike, run, idle. Four strike pictures last 300
        // ms, and 160 ms after the cast the third one shows.
        body.Sprite = stage.Field!.Winner == Unit.Camp && cheer.Length > 0 ? Step(cheer, now, 90)
            : sinceCast < StrikeTime * strike.Length ? strike[(int)(sinceCast / StrikeTime)]
            : run.Length > 0 && Vector2.DistanceSquared(from, to) > 2 ? Step(run, now, StepTime)
            : Step(idle, now, WaitTime);

        ring.SceneObject.Active = Unit.HasBuff || stage.marked == Unit;
        ring.Color = stage.marked == Unit ? Color.White : courage;
        health.Transform.LocalScale = new(width * Math.Clamp((float)Unit.Health / Unit.MostHealth, 0, 1), 7, 1);
        if (Unit.HurtAt != noticed)
        {
            noticed = Unit.HurtAt;
            hit.SortingOrder = order + 1;
            hit.Play(true);
        }
        Speak(stage.Speaker == Unit ? stage.say?.Invoke((int)Unit.Said) : null);
    }

    /// <summary>
    /// The cast to int comes before the remainder: at 1000 ms with 50 a step, Sid 2 and 8 pictures,
    /// 26 % 8 gives picture 2. Sid shifts the phase, so that units needn't step together.
    /// </summary>
    Sprite Step(Sprite[] steps, double now, int time) => steps[(int)(now / time + Unit.Sid * 3) % steps.Length];

    void Speak(string? text)
    {
        bubble.SceneObject.Active = text is not null;
        if (text is null || words.Text == text) return;
        words.Text = text;
        bubble.Size = new((words.LocalBounds.Size.X + 36) / 100, 0.54f);
    }

    /// <summary>Falls over, or in, and is gone.</summary>
    internal void Fall()
    {
        foreach (SpriteRenderer part in (ReadOnlySpan<SpriteRenderer>)[ring, bar, health, bubble]) part.SceneObject.Active = false;
        puff.Play(true);
        body.Color = Color.White;
        if (Unit.IsBuilding())
        {
            Vector3 place = body.Transform.LocalPosition;
            Tween.Scale(body, new Vector3(Size * 1.08f, Size * 0.2f, 1), 1.1f).Eased(Ease.InQuad);
            Tween.MoveLocal(body, place with { Y = place.Y * 0.15f }, 1.1f).Eased(Ease.InQuad);
        }
        else
        {
            Tween.TurnLocal(body, new(0, 0, Unit.LooksLeft ? -88 : 88), 0.35f);
            Tween.MoveLocal(body, new(0, 18, 0), 0.35f).Eased(Ease.InQuad);
        }
        // A building collapses until 1.1 and fades from 1.6 to 2.1, another unit fades from 0.7 to
        // 1.2; both are done before the object goes at 2.4.
        Tween.Fade(body, 0, 0.5f).Delay(Unit.IsBuilding() ? 1.6f : 0.7f);
        Tween.Fade(shadow, 0, 0.5f).Delay(0.7f);
        Tween.After(2.4f, () => Destroy(SceneObject)).For(this);
    }
}
