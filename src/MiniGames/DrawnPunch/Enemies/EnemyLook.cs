namespace DovrikEnter;

/// <summary>Whoever fights with another weapon is another man.</summary>
public class EnemyLook : Component
{
    public SkinnedMeshRenderer skin = null!;
    /// <summary>By the number of the weapon; where there is none, he stays as he is.</summary>
    public List<Mesh?> looks = [];

    public void Show(EnemyWeaponType weapon)
    {
        if ((int)weapon < looks.Count && looks[(int)weapon] is { Alive: true } look) skin.SharedMesh = look;
    }
}
