namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Nothing in the picture helps: whoever asks for a hint has solved it, and pays no bulb.</summary>
public class IdeaLevelBehavior : ClickLevelBehavior0
{
    protected override void OnStart()
    {
        base.OnStart();
        EventManager.Instance.AddListener(EventDefine.SHOW_HINT, OnHint);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener(EventDefine.SHOW_HINT, OnHint);
        base.OnDestroyed();
    }

    void OnHint()
    {
        isStopped = true;
        ShowDone(SceneObject);
        Win();
    }
}
