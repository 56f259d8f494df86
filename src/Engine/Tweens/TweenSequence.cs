using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Tweens one after another, some side by side:
/// <code>Tween.Sequence().Then(Tween.Scale(star, 1.5f, 0.2f)).With(Tween.Fade(star, 0, 0.2f)).Wait(1).Call(Finish);</code>
/// It ends without a word when the targets of all its tweens are gone; one that is gone takes only its own step with it.
/// </summary>
public sealed class TweenSequence : Tween
{
    readonly record struct Part(double Start, Tween? Tween, Action? Call);

    readonly List<Part> parts = [];
    double lastStart, at = -1, furthest = -1; // in this run; before the beginning, where the first calls are

    internal TweenSequence() : base(null, 0) => Eased(Ease.Linear);

    /// <summary>After all that was added before.</summary>
    public TweenSequence Then(Tween tween) => Add(tween, Seconds);

    /// <summary>Beginning together with the last one.</summary>
    public TweenSequence With(Tween tween) => Add(tween, lastStart);

    public TweenSequence Wait(float seconds)
    {
        Seconds += seconds;
        return this;
    }

    /// <summary>Once all before it is over.</summary>
    public TweenSequence Call(Action call)
    {
        parts.Add(new(Seconds, null, call));
        return this;
    }

    TweenSequence Add(Tween tween, double start)
    {
        if (double.IsInfinity(tween.Total))
            throw new ArgumentException("a tween that repeats for ever can't be part of a sequence: repeat the sequence", nameof(tween));
        tween.Nested = true;
        parts.Add(new(lastStart = start, tween, null));
        Seconds = Math.Max(Seconds, start + tween.Total);
        return this;
    }

    private protected override void Show(float share)
    {
        Go(share * Seconds);
        bool any = false;
        foreach (Part p in parts)
        {
            if (p.Tween is null) continue;
            if (!p.Tween.Lost) return;
            any = true;
        }
        if (any) Kill();
    }

    private protected override void NextRun()
    {
        Go(Returning ? 0 : Seconds); // what the last frame left of this run
        if (Returning || !BackAndForth) furthest = -1;
        if (BackAndForth) return;
        foreach (Part p in parts) p.Tween?.Revive();
        at = -1;
    }

    void Go(double to)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack(); // a script may have put it into itself
        double from = at, called = furthest; // an easing may swing back: what was called isn't called again
        at = to;
        furthest = Math.Max(furthest, to);
        if (to >= from)
            for (int i = 0; i < parts.Count; i++)
            {
                Part p = parts[i];
                if (p.Start > to + Clock.Slack) continue;
                if (p.Call is not null && p.Start > called + Clock.Slack) p.Call();
                if (p.Tween is { Alive: true }) p.Tween.Seek(to - p.Start);
            }
        else
            for (int i = parts.Count - 1; i >= 0; i--)
                if (parts[i] is { Tween: { } tween, Start: var start } && from > start && to < start + tween.Total)
                {
                    tween.Revive();
                    tween.Seek(Math.Max(to - start, 0));
                }
    }

    internal override void KillFor(EngineObject owner)
    {
        base.KillFor(owner);
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (Part p in parts) p.Tween?.KillFor(owner);
    }
}
