/*
 * Declares the game types that other code refers to, with little behaviour: the methods here have
 * empty bodies, and the events carry no data. OlmethyEnter.Instance exists from the start, while
 * MachineCtrl.instance and GameManager.Instance are null until somebody sets them.
 */
namespace Olmeth;

// What the services below need of the game itself. The game's own classes take the place of this file.

public class OlmethyEnter
{
    public static OlmethyEnter Instance { get; } = new();
    /// <summary>
    /// Null until assigned; its callback has to cope with a null object.
    /// </summary>
    public Action<string, Action<EngineObject?>>? resourceLoader;
    public void Success() { }
    public void Fail() { }
    public void Close() { }
}

public class SummaryLevelConfig { public static void LoadSummaryConfig() { } }
public class OreConfig { public static void LoadOreConfig() { } }
public class MachineCtrl : Component { public static MachineCtrl? instance;
 public SceneObject? guideLine; public void SetState(Type t) { } }
public class MachineState_Extend;
public class LevelGManager { public int TargetMoney; }
/// <summary>
/// A new manager brings its own level manager, so levelManager needs no separate setup.
/// </summary>
public class GameManager { public static GameManager? Instance; public LevelGManager levelManager = new(); }
public static class PrefabConfig { public static string RewardPanel_path = "rewardpanel"; }


public static class EventConfig
{
    public class RefreshHookCountEvent : BaseEvent;
    public class RefreshMoneyEvent : BaseEvent;
    public class RefreshPropEvent : BaseEvent;
}
