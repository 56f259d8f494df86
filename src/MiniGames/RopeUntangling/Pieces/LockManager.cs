/*
 * Shows the level's lock and paints it and the key in the colour of the rope that shares its
 * number. InstantiateNewLocker replaces the old lock and needs the ropes to exist already, since
 * it asks RopeManager for the key's renderer and colour. When that key is used up, Rope.UnLock
 * calls DestroyLockObject, which removes the lock and starts the particles.
 */
namespace SnarvelMiniGame;

/// <summary>A level has one lock at most.</summary>
public sealed class LockManager : PembleSingleton<LockManager>
{
    [Runtime] public Lock? _curLocker;
    public Lock? locker;
    public Particles? lockerParticle;
    MeshRenderer? keyRenderer;

    public void Init() => DestroyLocker();
    public void RemoveAll() => DestroyLocker();

    public void DestroyLocker()
    {
        if (_curLocker != null) Remove(_curLocker);
        _curLocker = null;
    }

    /// <summary>Its key was used.</summary>
    public void DestroyLockObject()
    {
        DestroyLocker();
        if (lockerParticle != null) Copy(lockerParticle, Transform.Position, Quaternion.Identity, Transform).SceneObject.Active = true;
    }

    /// <param name="pos">At the very origin: the level has none.</param>
    public void InstantiateNewLocker(int ID, Vector3 pos)
    {
        DestroyLocker();
        if (pos == default || locker == null) return;
        Log.Info("InstantiateNewLock");
        _curLocker = Copy(locker, pos, locker.Transform.Rotation);
        _curLocker.SceneObject.Active = true;
        _curLocker.Init(ID, pos);
        _curLocker.Transform.SetParent(Transform);
        // Without a rope of this number the lock still appears, but is not painted.
        if (RopeManager.instance is not { Alive: true } ropes || !ropes.ropes.ContainsKey(ID)) return;
        keyRenderer = ropes.GetRope(ID).KeyRenderer;
        UpdateMaterialColor(ropes.GetRopeColorID(ID));
    }

    public void UpdateMaterialColor(int colorID)
    {
        PropertyBlock paint = new();
        paint.SetColor("_Color", RopeManager.ColorOf(colorID));
        if (keyRenderer != null) keyRenderer.SetProperties(paint);
        // With no lock out, the key alone is painted, if one is known.
        if (_curLocker == null) return;
        foreach (MeshRenderer? r in _curLocker.lockRenderers)
            if (r != null) r.SetProperties(paint);
    }
}
