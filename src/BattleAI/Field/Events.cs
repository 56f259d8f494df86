using BattleInterface;

namespace Armies;

/// <summary>Who wants to know what happens to whom. Listeners may come and go while they are called.</summary>
sealed class Events : IEventDispatcher
{
    readonly Dictionary<(int, EnEventSourceType, uint), List<IEventExecuteSink?>> sinks = [];
    int depth; // calls under way: lists keep their order and length until they are over

    public void Subscribe(IEventExecuteSink oSink, int nEventID, EnEventSourceType enSrcType, uint uiSrcSid)
    {
        if (!sinks.TryGetValue((nEventID, enSrcType, uiSrcSid), out List<IEventExecuteSink?>? list))
            sinks[(nEventID, enSrcType, uiSrcSid)] = list = [];
        if (!list.Contains(oSink)) list.Add(oSink);
    }

    public void UnSubscribe(IEventExecuteSink oSink, int nEventID, EnEventSourceType enSrcType, uint uiSrcSid)
    {
        if (!sinks.TryGetValue((nEventID, enSrcType, uiSrcSid), out List<IEventExecuteSink?>? list)) return;
        int i = list.IndexOf(oSink);
        if (i < 0) return;
        if (depth > 0) list[i] = null;
        else list.RemoveAt(i);
    }

    public void Fire(Field field, uint sid, EventContext context)
    {
        if (!sinks.TryGetValue(((int)context.EventType, EnEventSourceType.ENTITY, sid), out List<IEventExecuteSink?>? list)) return;
        depth++;
        for (int i = 0, count = list.Count; i < count; i++) list[i]?.OnExecute(EnEventSourceType.ENTITY, sid, field, context);
        if (--depth == 0) list.RemoveAll(static sink => sink is null);
    }

    /// <summary>Nothing happens to the entity any more.</summary>
    public void Forget(uint sid)
    {
        foreach (BattleEventType type in (ReadOnlySpan<BattleEventType>)[BattleEventType.EntityDie, BattleEventType.Damage])
            sinks.Remove(((int)type, EnEventSourceType.ENTITY, sid));
    }
}
