namespace Olmeth;

// What the services below need of the game itself. The game's own classes take the place of this file.

public class OlmethyEnter
{
    public static OlmethyEnter Instance { get; } = new();
    public Action<string, Action<EngineObject?>>? resourceLoader;
}

public class SummaryLevelConfig;
public class OreConfig;

public static class EventConfig
{
    public class RefreshHookCountEvent : BaseEvent;
    public class RefreshMoneyEvent : BaseEvent;
    public class RefreshPropEvent : BaseEvent;
}
