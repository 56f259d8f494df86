/*
 * Plays named effects on pooled copies of templates. FindPrefab loads a template on first use and
 * parks it under an inactive holder; PlayFx takes a copy, places, turns and scales it, and starts
 * the coroutine that hides it. Init makes the holder, and Clear forgets it and the templates.
 */
namespace TraxenEnter;

/// <summary>Plays the game's effects by name; each goes back to the pool after its time.</summary>
public class PlayFxProxy : Singleton<PlayFxProxy>
{
    readonly List<SceneObject> fxPrefabList = [];
    public Transform? PlayFxProxyTR;

    public void Init()
    {
        SceneObject holder = new("PlayFxProxyTR");
        holder.Active = false; // what lies there waits
        PlayFxProxyTR = holder.Transform;
    }

    public SceneObject? FindPrefab(string name)
    {
        // A template destroyed meanwhile doesn't count as known and is loaded again.
        if (fxPrefabList.Find(each => each.Name == name) is { Alive: true } known) return known;
        if (LocalAssetMgr.Instance.Load_Prefab(name) is not { Alive: true } template) return null;
        fxPrefabList.Add(template);
        template.Transform.SetParent(PlayFxProxyTR, false);
        return template;
    }

    public SceneObject? PlayFx(string name, Vector3 position, float durTime) => PlayFx(name, position, durTime, 1);

    /// <param name="size">Of the template's, whatever the effect was last.</param>
    public SceneObject? PlayFx(string name, Vector3 position, float durTime, float size, Vector3 looksAlong = default)
    {
        if (FindPrefab(name) is not { Alive: true } template) return null;
        // The zero vector has no direction, so it stands for an unturned effect.
        Quaternion turn = looksAlong == default ? Quaternion.Identity : Angles.Looking(looksAlong, Vector3.UnitY);
        SceneObject fx = GameObjectPool.Instance.CreateObject(name, template, position, turn);
        // A size other than 1 is set on all three axes: 0.5 gives (0.5, 0.5, 0.5).
        fx.Transform.LocalScale = size == 1 ? template.Transform.LocalScale : new(size);
        CoDelegator.Coroutine(DelayProxy.Instance.DelayHide(fx, durTime));
        return fx;
    }

    public void Clear()
    {
        fxPrefabList.Clear();
        if (PlayFxProxyTR is { Alive: true } holder) EngineObject.DestroyNow(holder.SceneObject);
        PlayFxProxyTR = null;
    }
}
