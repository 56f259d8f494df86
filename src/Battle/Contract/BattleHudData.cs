namespace Ostra.Battle;

/// <summary>What a hero's bars begin with.</summary>
public class BattleHudData
{
    public uint id;
    public double hp, hp_max;
    public float mp, mp_max;
    public float sp, sp_max;
    /// <summary>Layers of a boss's bar.</summary>
    public int layerCount;
    public int level;
    public string? faction;
    /// <summary>The report counts health in thousandths.</summary>
    public bool isLargeHp;
    public BattleHudBossHpData bossHpData = new();

    (double Hp, double Max)? atFirst; // once the report has set others

    /// <summary>Health is about to be set in the midst of a battle.</summary>
    internal void Note() => atFirst ??= (hp, hp_max);

    /// <summary>Each showing begins with the same health.</summary>
    internal void Restore()
    {
        if (atFirst is { } first) (hp, hp_max) = first;
        Keep();
    }

    /// <summary>From now on it begins with what is there.</summary>
    internal void Keep() => atFirst = null;
}

public class BattleHudBossHpData
{
    public bool isBoss;
    public List<BossHpData> data = [];

    public void AddData(BossHpData stage) => data.Add(stage);
    public bool IsBoss() => isBoss && data.Count > 0;
}

/// <summary>A stage of a boss whose bar counts the damage that it took.</summary>
public class BossHpData(double hpStart, double hpEnd)
{
    public double hpStart = hpStart, hpEnd = hpEnd;
}
