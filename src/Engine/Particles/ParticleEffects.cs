namespace Engine;

/// <summary>All effects that are shown, and what moves them on in every frame.</summary>
public sealed class ParticleEffects
{
    readonly List<Particles> all = [], ended = [];
    int pass;
    uint seeds;

    /// <summary>Longer frames are divided into steps of at most that many seconds.</summary>
    public float LongestStep { get; set; } = 0.03f;

    internal void Add(Particles p) => all.Add(p);
    internal void Remove(Particles p) => all.Remove(p);

    /// <summary>Every start looks different, and the same on every run of the program.</summary>
    internal uint NextSeed() => ++seeds;

    internal void Step()
    {
        if (Clock.Delta <= 0 || all.Count == 0) return;
        foreach (Particles p in all)
            if (p.Playing) ended.Add(p);
        World.Current.Motions.Show(); // they come from where their objects are seen
        try { Advance(all, Clock.Delta, LongestStep); }
        finally { World.Current.Motions.Hide(); }
        ended.RemoveAll(static p => p.Playing);
        for (int i = 0; i < ended.Count; i++) TellEnd(ended[i]); // who is told may change anything
        ended.Clear();
    }

    /// <summary>Moves effects on by some time, in steps of at most a given length.</summary>
    internal void Advance(IReadOnlyList<Particles> effects, float seconds, float longestStep)
    {
        int steps = seconds <= 0 ? 0 : (int)MathF.Ceiling(seconds / MathF.Max(longestStep, 0.001f) - 0.001f);
        for (; steps > 0; steps--)
        {
            float step = seconds / steps;
            seconds -= step;
            pass++;
            for (int i = 0; i < effects.Count; i++)
            {
                foreach (Particles fed in effects[i].AlongWay) Mark(fed, effects[i].Playing);
                foreach (Particles fed in effects[i].AtDeath) Mark(fed, effects[i].Playing);
            }
            for (int i = 0; i < effects.Count; i++) effects[i].Step(step, pass);
        }

        void Mark(Particles? fed, bool playing)
        {
            if (fed == null) return;
            fed.feederPlays = playing || fed.fedIn == pass && fed.feederPlays;
            fed.fedIn = pass;
        }
    }

    static void TellEnd(Particles p)
    {
        if (!p.ActiveAndEnabled || p.Playing) return; // started again by another that was told
        foreach (Component c in p.SceneObject.Components.ToArray())
            if (c is IParticlesEnd listener && !c.dead && c.SceneObject.activeInHierarchy)
                Nesting.Guard(c, (listener, p), static a => a.listener.OnParticlesEnd(a.p));
        if (p.DestroyAtEnd && !p.Playing) EngineObject.Destroy(p.SceneObject);
    }
}
