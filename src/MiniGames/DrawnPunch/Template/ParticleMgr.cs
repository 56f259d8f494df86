/*
 * Takes effects from the object pool by the name of their enum value, places them and plays them.
 * The three CreateParticle overloads differ only in parent and in how the place is set, which they
 * pass to Make as an action. RecycleParticle then returns the object to the pool, so callers
 * needn't do it.
 */
namespace DovrikEnter;

/// <summary>The effects, called like their templates.</summary>
public enum ParticleType { None, Fx_hit, Fx_skill_1, Fx_skill_2, Fx_skill_3, Effect_Win, Smoke, Fx_cannon }

/// <summary>Shows effects that go back to the pool when they are over.</summary>
public class ParticleMgr : Singleton<ParticleMgr>
{
    public void Init() { }
    public void PreLoadPrefab() { }

    public SceneObject? CreateParticle(ParticleType type, Transform parent, Vector3 localPosition) =>
        Make(type, parent, at => at.LocalPosition = localPosition);

    public SceneObject? CreateParticle(ParticleType type, Vector3 position) =>
        Make(type, ObjectPool.Instance.PoolTrans, at => at.Position = position);

    public SceneObject? CreateParticle(ParticleType type, Vector2 anchoredPosition, LayoutRect parent) =>
        Make(type, parent, at =>
        {
            if (at is LayoutRect rect) rect.AnchoredPosition = anchoredPosition;
            else at.LocalPosition = new(anchoredPosition, 0); // most effects have no rectangle
        });

    static SceneObject? Make(ParticleType type, Transform? parent, Action<Transform> place)
    {
        // None has no template, and a missing one also gives null, so callers must check the
        // result.
        if (type == ParticleType.None) return null;
        if (ObjectPool.Instance.GetObj("Particles", type.ToString(), parent, false) is not { Alive: true } made) return null;
        place(made.Transform);
        // Played only once it is in place. A pooled object still has the component from its first
        // use.
        made.GetOrAdd<RecycleParticle>().Play();
        return made;
    }
}
