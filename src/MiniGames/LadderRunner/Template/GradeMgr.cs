/*
 * Holds one level for each GameType but None, made in Init and dropped in Clear. A new entry reads
 * the host's levelID just once, so Init must come after the host has set it.
 */
namespace VelkorEnter;

/// <summary>The level of one kind of game. It begins with what the host asks for.</summary>
public class GameTypeLevel(GameType type)
{
    public const string LEVEL_KEY = "_Level";

    public readonly GameType gameType = type;
    int m_level = VelkorEnter.Instance.levelID;

    public int Level
    {
        get => m_level;
        set
        {
            m_level = value;
            LocalSave.SetInt((int)gameType + LEVEL_KEY, value);
        }
    }

    /// <summary>
    /// Goes through the property, so the new level is saved as well.
    /// </summary>
    public void AddLv(int n) => Level = m_level + n;
}

public class GradeMgr : Singleton<GradeMgr>
{
    readonly Dictionary<GameType, GameTypeLevel> lvDic = [];

    public void Init()
    {
        foreach (GameType type in Enum.GetValues<GameType>())
            if (type != GameType.None) lvDic[type] = new(type);
    }

    public void Clear() => lvDic.Clear();

    public void AddLv(GameType type, int n) => lvDic.GetValueOrDefault(type)?.AddLv(n);
    /// <summary>
    /// Answers 1 for a type with no entry.
    /// </summary>
    public int GetLv(GameType type) => lvDic.TryGetValue(type, out GameTypeLevel? level) ? level.Level : 1;
}
