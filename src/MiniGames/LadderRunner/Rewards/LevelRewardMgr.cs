namespace VelkorEnter;

/// <summary>Keys for chests, after every fifth level.</summary>
public class LevelRewardMgr : Singleton<LevelRewardMgr>
{
    public void Init() { }
    public void ClearMsg() { }
}
