/*
 * Hunts for wrong hook orders by letting components change the scene at random, also from within
 * their own hooks. Survivor counts its hooks and keeps the first violation in Wrong; after each
 * count it calls During, through which the test acts again while the engine is still in the middle
 * of something. The test alternates frames with changes from outside and looks at Wrong and at
 * each survivor's state after every step.
 */
namespace Engine.Tests;

/// <summary>Lives through anything, and notices when its hooks come out of order.</summary>
public sealed class Survivor : Component
{
    [Runtime] public static Action<Survivor> During = _ => { };
    [Runtime] public static string? Wrong;
    /// <summary>
    /// In a proper life enabled equals disabled or is one ahead, and the latter means that it is
    /// on.
    /// </summary>
    int created, enabled, disabled, started, destroyed;

    /// <summary>Whether it was told what is the case.</summary>
    public bool KnowsItsState => (enabled > disabled) == ActiveAndEnabled;

    /// <summary>
    /// The counters have already moved when this runs, so hooks nested in During see the new state.
    /// Only the first violation is kept, as later ones may merely follow from it.
    /// </summary>
    void Check(bool inOrder)
    {
        if (!inOrder || destroyed > 0 && created == 0)
            Wrong ??= $"{SceneObject.Path}: created {created}, enabled {enabled}, disabled {disabled}, started {started}, destroyed {destroyed}";
        During(this);
    }

    protected internal override void OnCreated() => Check(created++ == 0 && enabled + destroyed == 0);
    protected internal override void OnEnabled() => Check(created == 1 && enabled++ == disabled && destroyed == 0);
    protected internal override void OnStart() => Check(started++ == 0 && enabled > disabled);
    protected internal override void OnUpdate() => Check(started == 1 && enabled > disabled && destroyed == 0);
    protected internal override void OnDisabled() => Check(++disabled == enabled && destroyed == 0);
    protected internal override void OnDestroyed() => Check(destroyed++ == 0 && enabled == disabled);
}

public sealed class AnyLifeTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_hooks_do_every_component_is_told_in_order(uint seed)
    {
        using World world = new();
        RandomSource random = new(seed);
        int depth = 0;
        Survivor.Wrong = null;
        Survivor.During = s =>
        {
            // Acts in one of six hooks and at most three levels deep, else hooks that cause hooks
            // might never end.
            if (depth > 2 || random.Range(0, 6) > 0) return;
            depth++;
            Act(s);
            depth--;
        };

        // Makes a new one when none is left, so the run cannot die out.
        Survivor Any() => SceneObject.FindAll<Survivor>(includeInactive: true) is { Length: > 0 } all
            ? all[random.Range(0, all.Length)] : new SceneObject("another").Add<Survivor>();

        void Act(Survivor s)
        {
            SceneObject o = s.SceneObject, other = Any().SceneObject;
            // Asked only now, because Any may create a survivor whose hooks destroy this very
            // object.
            if (!o.Alive) return;
            switch (random.Range(0, 9))
            {
                case 0 or 1: o.Active = !o.Active; break;
                case 2: s.Enabled = !s.Enabled; break;
                // An object must not come to hang below itself.
                case 3: if (other.Alive && !other.Transform.IsChildOf(o.Transform)) o.Transform.SetParent(other.Transform); break;
                case 4: o.Transform.SetParent(null); break;
                case 5: new SceneObject("new", o.Transform).Add<Survivor>(); break;
                case 6: EngineObject.DestroyNow(o); break;
                case 7: EngineObject.Destroy(o); break;
                case 8: if (SceneObject.FindAll<Survivor>(true).Length < 30) EngineObject.Copy(o, other.Alive ? other.Transform : null);
                    break;
            }
        }

        for (int step = 0; step < 3000; step++)
        {
            if (step % 4 == 0) world.Step(0.02);
            else Act(Any());
            Assert.Null(Survivor.Wrong);
            Assert.All(SceneObject.FindAll<Survivor>(includeInactive: true), static s => Assert.True(s.KnowsItsState, s.SceneObject.Path));
        }
        // The delegate is static and would otherwise still act while the world is being disposed.
        Survivor.During = _ => { };
    }
}
