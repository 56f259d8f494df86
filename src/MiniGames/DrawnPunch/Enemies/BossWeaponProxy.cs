/*
 * Merges the playerEnter events of the listed weapons into one, so a listener subscribes once;
 * weapons without a live BossCollider are skipped.
 */
namespace DovrikEnter;

/// <summary>Tells what the boss's weapons hit.</summary>
public class BossWeaponProxy : Component
{
    public List<Transform> weaponList = [];

    public event Action<SceneObject>? playerEnter;

    protected override void OnCreated()
    {
        foreach (Transform weapon in weaponList)
            if (weapon.Get<BossCollider>() is { Alive: true } blade) blade.playerEnter += OnPlayerEnter;
    }

    void OnPlayerEnter(SceneObject struck) => playerEnter?.Invoke(struck);
}
