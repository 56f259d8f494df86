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
