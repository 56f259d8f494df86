namespace Olmeth;

/// <summary>What the game tells those who show something of it.</summary>
public static class EventConfig
{
    /// <summary>Another level, or more money in it.</summary>
    public class RefreshLevelEvent : BaseEvent;
    public class RefreshHookCountEvent : BaseEvent;
    /// <summary>What the player owns, or the level's number.</summary>
    public class RefreshMoneyEvent : BaseEvent;
    public class RefreshPropEvent : BaseEvent;
    public class RefreshLucklySpinCountEvent : BaseEvent;
    public class GameWinEvent : BaseEvent;

    public class DieEvent(object? content) : BaseEvent
    {
        public object? content = content;
    }
}
