namespace VelkorEnter;

public enum QuenlarUpgrade { Stick, Offline }

/// <summary>What the player has made better for good.</summary>
public class QuenlarMgr : Singleton<QuenlarMgr>
{
    public void Init() { }
    public void Clear() { }

    /// <summary>A run begins with one cube more than the level of the stick.</summary>
    public int GetLv(QuenlarUpgrade kind) => 1;
}
