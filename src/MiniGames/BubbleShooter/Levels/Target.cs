namespace BrylloEnter;

public enum TargetType { Top, Round, RescuePets }

public interface ITargetCheck
{
    bool CheckTargetComplete();
}

/// <summary>What a level asks for, as a number to reach.</summary>
public class Target : ITargetCheck
{
    public int target_count, total_target_count;

    public void AddTargetCount(int count) => target_count += count;
    public virtual bool CheckTargetComplete() => target_count >= total_target_count;
}

/// <summary>Cubs that are free.</summary>
public sealed class CubTarget : Target;
