/*
 * Keeps a number per caller that rises in AddCallMonster and falls in OnExecute when a monster's
 * death is reported. The death names just the monster, so a second dictionary leads from it back
 * to its caller.
 */
using BattleInterface;

namespace AIService;

/// <summary>Knows how many of the monsters that somebody called are alive.</summary>
public class CCallMonsterLimit(IBattleField oBattleField) : IEventExecuteSink
{
    readonly Dictionary<uint, uint> m_dictCallOwner = []; // by the monster
    readonly Dictionary<uint, int> m_dictCallNum = [];    // by the caller
    readonly IBattleField m_oBattleField = oBattleField;

    public void AddCallMonster(uint uiCallOwnerSid, uint uiMonsterSid, int nNum)
    {
        // A monster that is already recorded is neither counted nor subscribed again.
        if (!m_dictCallOwner.TryAdd(uiMonsterSid, uiCallOwnerSid)) return;
        __SubscribeEvent((int)BattleEventType.EntityDie, EnEventSourceType.ENTITY, uiMonsterSid, true);
        m_dictCallNum[uiCallOwnerSid] = GetCallMonsterNum(uiCallOwnerSid) + nNum;
    }

    public int GetCallMonsterNum(uint uiCallOwnerSid) => m_dictCallNum.GetValueOrDefault(uiCallOwnerSid);

    public virtual void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, EventContext? oEventContext)
    {
        if (enSrcType != EnEventSourceType.ENTITY) return;
        __SubscribeEvent((int)BattleEventType.EntityDie, enSrcType, uiSrcSid, false);
        if (!m_dictCallOwner.Remove(uiSrcSid, out uint caller) || !m_dictCallNum.TryGetValue(caller, out int living)) return;
        // With 21 and 22 called by 7, each with nNum 1, the number is 2; the death of 21 leaves 1,
        // that of 22 removes the entry, and GetCallMonsterNum gives 0 again.
        if (living > 1) m_dictCallNum[caller] = living - 1;
        else m_dictCallNum.Remove(caller);
    }

    void __SubscribeEvent(int nEventType, EnEventSourceType enSourceType, uint uiSid, bool bSubscribeFlag)
    {
        if (m_oBattleField?.GetEventDispatcher() is not { } events) return;
        if (bSubscribeFlag) events.Subscribe(this, nEventType, enSourceType, uiSid);
        else events.UnSubscribe(this, nEventType, enSourceType, uiSid);
    }
}
