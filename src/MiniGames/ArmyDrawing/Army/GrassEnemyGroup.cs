namespace Kestrin;

/// <summary>Enemies that begin to fight together, when the first soldier enters the group's area.</summary>
public class GrassEnemyGroup : Component, ITriggerBegin
{
    /// <summary>Soldiers make for its enemies even before these fight.</summary>
    public bool EnemyGroupMain;

    [Runtime] public GrassGameController? Controller;
    readonly List<GrassEnemy> _controlEnemys = [];

    protected override void OnCreated()
    {
        SceneObject.GetAllInChildren(_controlEnemys);
        foreach (GrassEnemy enemy in _controlEnemys) enemy.BelongGroup = this;
    }

    public void OnTriggerBegin(Collider other)
    {
        if (other.BodyObject.Get<GrassSodier>() == null) return;
        StartFight();
        Get<Collider2D>()!.Enabled = false;
    }

    public void StartFight()
    {
        foreach (GrassEnemy enemy in _controlEnemys) enemy.Fight();
    }

    public void OnEnemyDie(GrassEnemy enemy)
    {
        _controlEnemys.Remove(enemy);
        Controller!.RecreaceEnemy(enemy);
    }
}
