/*
 * Pairs a skin's row with its unlocked flag, which is read from LocalSave once and written back at
 * each set.
 */
namespace VelkorEnter;

/// <summary>A skin, and whether the player has it.</summary>
public class SkinInfo
{
    public const string UNLOCK_KEY = "_SkinUnlock";

    public readonly GameType gameType;
    public readonly RefSkin refSkin;
    bool m_unlock;

    public SkinInfo(GameType gameType, RefSkin refSkin)
    {
        (this.gameType, this.refSkin) = (gameType, refSkin);
        // The key holds only the skin's id, as in 3003_SkinUnlock, so ids must differ between
        // games.
        m_unlock = LocalSave.GetBool(refSkin.SkinId + UNLOCK_KEY);
    }

    public bool IsUnlock
    {
        get => m_unlock;
        set
        {
            m_unlock = value;
            LocalSave.SetBool(refSkin.SkinId + UNLOCK_KEY, value);
        }
    }

    public void Unlock() => IsUnlock = true;
}
