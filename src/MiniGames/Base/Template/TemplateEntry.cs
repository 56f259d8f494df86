using ryx;

namespace Ulvane;

/// <summary>The entry of a game that is made from the template, whose assets lie under one object.</summary>
public abstract class TemplateEntry : GameEntry
{
    /// <summary>Where the copy's LocalAssetMgr finds things by name: the root's inactive child "Pool".</summary>
    public SceneObject? poolGO;

    protected override void OnRoot(SceneObject root)
    {
        if (root.Transform.Find("Pool") is { Alive: true } pool) poolGO = pool.SceneObject;
        else Log.Error($"{root.Path} has no child 'Pool' with the game's assets");
    }
}
