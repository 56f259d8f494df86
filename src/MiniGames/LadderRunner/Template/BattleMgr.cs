/*
 * Saves the current sky before showing the game's own, and Clear puts the saved one back. The
 * replaced flag keeps a saved null apart from nothing saved, so a Clear without Init, or a second
 * one, leaves the sky alone.
 */
namespace VelkorEnter;

/// <summary>Puts the game's sky in place of the host's while the game runs.</summary>
public class BattleMgr : Singleton<BattleMgr>
{
    public BattleState state;
    public Material? defauktMat;
    bool replaced;

    public void Init()
    {
        (defauktMat, replaced) = (World.Current.Drawing.Sky, true);
        World.Current.Drawing.Sky = LocalAssetMgr.Instance.Load_Material("skyBox");
    }

    public void Clear()
    {
        if (replaced) World.Current.Drawing.Sky = defauktMat;
        (defauktMat, replaced) = (null, false);
    }

    public void StartBattle()
    {
        PlayerMgr.Instance.StartBattle();
        state = BattleState.Game;
    }
}

public class PlayerMgr : Singleton<PlayerMgr>
{
    public void Init() { }
    public void Clear() { }
    public void StartBattle() { }
}
