using System.Collections;

namespace SnarvelMiniGame;

/// <summary>Plays sounds as loud as the player wants them.</summary>
public abstract class AudioSubscriber : Component
{
    /// <summary>Off: it begins nothing new.</summary>
    public bool audioOn = true;

    SoundSource? source;

    protected SoundSource Source
    {
        get
        {
            if (source != null) return source;
            source = Get<SoundSource>();
            return source != null ? source : source = SceneObject.Add<SoundSource>();
        }
    }

    public virtual void Init(Transform parent)
    {
        SceneObject.Name = GetType().FullName!;
        Transform.SetParent(parent);
        Transform.LocalPosition = default;
    }

    public abstract void UpdateVolumn();
}
