namespace Olmeth;

public interface IEffectMannager
{
    void Remove(string name);
    SceneObject? Create(string name, Vector3 position, Transform? parent);
    SceneObject? Create(SceneObject? template, Vector3 position, Transform? parent);
    /// <summary>Calls when the effect's particles have ended.</summary>
    void SetEndCallBack(SceneObject effect, Action<object?>? callback, object? param);
    void ClearEffects();
}

/// <summary>Copies effects to where they are wanted.</summary>
public class EffectManager : IEffectMannager
{
    public static EffectManager Instance { get; } = new();

    readonly Dictionary<string, SceneObject> m_effectDic = [];
    readonly List<SceneObject> m_effects = [];

    public void Init() { }

    public void Remove(string name)
    {
        if (!m_effectDic.Remove(name)) Log.Warning("Not exist this effect : " + name);
    }

    public SceneObject? Create(string name, Vector3 position, Transform? parent)
    {
        if (m_effectDic.TryGetValue(name, out SceneObject? template)) return Create(template, position, parent);
        Log.Error("不存在该特效");
        return null;
    }

    public SceneObject? Create(SceneObject? template, Vector3 position, Transform? parent)
    {
        if (template == null)
        {
            Log.Info("gameobject is null:");
            return null;
        }
        SceneObject effect = EngineObject.Copy(template, position, Quaternion.Identity, parent);
        m_effects.RemoveAll(static e => !e.Alive);
        m_effects.Add(effect);
        return effect;
    }

    public void ClearEffects()
    {
        foreach (SceneObject effect in m_effects) EngineObject.Destroy(effect);
        m_effects.Clear();
    }

    public void SetEndCallBack(SceneObject effect, Action<object?>? callback, object? param)
    {
        if (callback is null || effect.Get<Particles>() == null) return;
        ParticleCtrl ctrl = effect.GetOrAdd<ParticleCtrl>();
        ctrl.stopCallBack += callback;
        ctrl.param = param;
    }
}
