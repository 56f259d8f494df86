namespace Olmeth;

public enum CurState { Play, End }

/// <summary>What the player has, and where he is. It outlives each play; changes are told by events.</summary>
public class DataManager
{
    public static DataManager Instance { get; } = new();

    public string Version = "1.0.0";
    /// <summary>How likely each sector of the prize wheel is.</summary>
    public int[] branch1 = [100, 100, 100, 100, 100, 100, 100, 100];
    public CurState CurState;
    /// <summary>Of the line that comes in, in hundreds of units a second.</summary>
    public float defaultSpeed = 10;
    public int ExchangeCount;
    public bool FreeGiftA = true, FreeGiftB = true;
    public int LevelMoney, TargetMoney;
    /// <summary>Of an ore's value where its money is shown.</summary>
    public int Multiple = 1;
    public SummaryLevelConfig? SummaryLevelConfig;
    public OreConfig? OreConfig;

    int level = 1, money, prop1 = 1, prop2 = 1, prop3 = 1, prop4 = 1, hookCount = 1;

    public int Level { get => level; set => Change<EventConfig.RefreshMoneyEvent>(ref level, value, 1); }
    public int Money { get => money; set => Change<EventConfig.RefreshMoneyEvent>(ref money, value); }
    public int Prop1 { get => prop1; set => Change<EventConfig.RefreshPropEvent>(ref prop1, value); }
    public int Prop2 { get => prop2; set => Change<EventConfig.RefreshPropEvent>(ref prop2, value); }
    public int Prop3 { get => prop3; set => Change<EventConfig.RefreshPropEvent>(ref prop3, value); }
    public int Prop4 { get => prop4; set => Change<EventConfig.RefreshPropEvent>(ref prop4, value); }
    public int HookCount { get => hookCount; set => Change<EventConfig.RefreshHookCountEvent>(ref hookCount, value); }

    static void Change<T>(ref int field, int value, int least = 0) where T : BaseEvent, new()
    {
        if (value < least || value == field) return;
        field = value;
        GI.EventCtrl?.SendEvent(new T());
    }

    /// <summary>The count of a prop by its number, 1 to 4.</summary>
    internal void AddProp(int number, int amount)
    {
        switch (number)
        {
            case 1: Prop1 += amount; break;
            case 2: Prop2 += amount; break;
            case 3: Prop3 += amount; break;
            case 4: Prop4 += amount; break;
            default: throw new ArgumentOutOfRangeException(nameof(number), number, "there are props 1 to 4");
        }
    }
}
