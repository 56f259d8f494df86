namespace BrylloEnter;

/// <summary>A cub that has got out of its bubble: it jumps to the others, sits down beside them, and is glad.</summary>
public sealed class FreeCub : Component
{
    const float Jump = 0.9f; // seconds
    const int Row = 5; // cubs side by side
    static readonly Vector3 first = new(-0.8f, 0.42f, 0), next = new(0.4f, 0, 0), behind = new(0.2f, 0.35f, 0);

    /// <param name="number">How many are there already.</param>
    public IEnumerator FlyTo(SceneObject home, int number)
    {
        SoundBase.Play(s => SoundBase.Any(s.baby));
        Vector3 from = Transform.Position, to = home.Transform.Position + first + next * (number % Row) + behind * (number / Row);
        Tween.Scale(SceneObject, Transform.LocalScale.X * 1.5f, 0.2f);
        yield return Wait.Seconds(0.2f);
        if (!Alive || !home) yield break;
        Vector3 high = new((from.X + to.X) / 2, MathF.Max(from.Y, to.Y) + 1.2f, 0);
        Tween.MoveAlong(SceneObject, [high, to], Jump).Eased(Ease.InQuad);
        Tween.Spin(SceneObject, new(0, 0, from.X > to.X ? 360 : -360), Jump).Eased(Ease.Linear);
        Tween.Scale(SceneObject, 1.1f, Jump);
        yield return Wait.Seconds(Jump);
        if (!Alive || !home) yield break;
        SoundBase.Play(s => s.coins);
        if (SceneObject.FindFirst<MotherBear>() is { Alive: true } mother) mother.Jump(1);
        Tween.KillAll(home);
        home.Transform.LocalScale = new(1.25f, 0.75f, 1);
        Tween.Scale(home, 1, 0.5f).Eased(Ease.OutElastic);
        Get<SpriteRenderer>()!.SortingOrder = 20 - number / Row; // before those behind
        while (Alive)
        {
            yield return Wait.Seconds(RandomSource.Shared.Range(0.8f, 3f));
            if (!Alive) yield break;
            Tween.MoveLocal(SceneObject, Transform.LocalPosition + new Vector3(0, 0.16f, 0), 0.12f).Repeat(2, backAndForth: true);
        }
    }
}
