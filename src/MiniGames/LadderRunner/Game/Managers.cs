namespace VelkorEnter;

// What the launcher starts and clears beside the run itself. The road, its player and their rewards come with the game.

public class RoadCtrl : Singleton<RoadCtrl>
{
    public void Init() { }
    public void Clear() { }
}

public class PlayerCtrl : Singleton<PlayerCtrl>
{
    public void Init() { }
    public void Clear() { }
}

public class GainCoinCtrl : Singleton<GainCoinCtrl>
{
    public void Init() { }
    public void Clear() { }
}

public class SkinMgr : Singleton<SkinMgr>
{
    public void Init() { }
    public void Clear() { }
}

public class LevelRewardMgr : Singleton<LevelRewardMgr>
{
    public void Init() { }
    public void ClearMsg() { }
}

public class QuenlarMgr : Singleton<QuenlarMgr>
{
    public void Init() { }
    public void Clear() { }
}
