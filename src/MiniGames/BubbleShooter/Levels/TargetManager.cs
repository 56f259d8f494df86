namespace BrylloEnter;

/// <summary>The goal of the level that is played. Only levels with cubs have one; the others can't be won.</summary>
public sealed class TargetManager
{
    readonly TargetType mode;
    readonly Target? target;

    public TargetManager(int mode)
    {
        this.mode = (TargetType)mode;
        if (this.mode == TargetType.RescuePets) target = new CubTarget();
        else Log.Warning("Please add some cubs to the level!");
    }

    public TargetType GetTarget() => mode;
    public void AddTargetCount(int count) => target?.AddTargetCount(count);
    public void SetTotalTargetCount(int count)
    {
        if (target is not null) target.total_target_count = count;
    }

    public int GetTargetCount() => target?.target_count ?? 0;
    public int GetTotalTargetCount() => target?.total_target_count ?? 0;
    public bool CheckTargetComplete() => target?.CheckTargetComplete() ?? false;
}
