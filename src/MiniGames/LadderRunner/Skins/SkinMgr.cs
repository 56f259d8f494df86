namespace VelkorEnter;

/// <summary>What the rider and his stick look like.</summary>
public class SkinMgr : Singleton<SkinMgr>
{
    public void Init() { }
    public void Clear() { }

    /// <summary>The skin in use: 3001 and up for sticks, 3101 and up for riders.</summary>
    public int GetCurUseSkin(GameType gameType, SkinType skinType) =>
        gameType == GameType.None ? 0 : skinType == SkinType.Item ? 3001 : 3101;
}
