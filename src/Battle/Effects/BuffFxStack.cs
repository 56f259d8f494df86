namespace Ostra.Battle;

/// <summary>A level of a buff that a hero has, perhaps several times.</summary>
public class BuffFxData
{
    public int buffId, buffLevel, count, priority;
    public SceneObject? template;
}

/// <summary>The levels of one buff that a hero has.</summary>
public class BuffFxStack
{
    public int buffId;
    /// <summary>By level, from 1 on; empty where he lacks it.</summary>
    public List<BuffFxData?> dataList = [];

    public void AddBuff(int level, SceneObject template)
    {
        if (level is < 1 or > Places.Most) return;
        while (dataList.Count < level) dataList.Add(null);
        if (dataList[level - 1] is { } present)
        {
            present.count++;
            return;
        }
        ParticleBuff? buff = template.Get<ParticleBuff>();
        if (buff == null) buff = template.Add<ParticleBuff>(); // so every copy has one
        dataList[level - 1] = new() { buffId = buffId, buffLevel = level, count = 1, template = template, priority = buff.priority };
    }

    public void RemoveBuff(int level)
    {
        if (level >= 1 && level <= dataList.Count && dataList[level - 1] is { } present && --present.count == 0) dataList[level - 1] = null;
    }

    public BuffFxData? GetHighestLevelData() => dataList.FindLast(static data => data is not null);
}
