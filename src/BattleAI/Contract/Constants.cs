namespace BattleCommon;

public static class DGlobalGame
{
    /// <summary>Marks that no skill has been used yet.</summary>
    public static int invalid_int_value = int.MaxValue;
    /// <summary>The sid that stands for no entity.</summary>
    public static uint invalid_uid = 0;
    public static uint effect_param_max = 8;
    public static uint invalid_level = int.MaxValue;
    public static int invalid_agentid = -1;
    public static int invalid_obstacleid = -1;

    public static int INVALID_INT_VALUE => invalid_int_value;
    public static uint INVALID_UID => invalid_uid;
}

/// <summary>How a buff to remove is matched: by its id, or by id and level.</summary>
public enum EnBuffParamFlag { BuffID = 1, BuffIDAndLv = 2 }

/// <summary>Is told when the AI's steps begin and end. It does nothing itself: a script that measures replaces its methods.</summary>
public class Profiler
{
    public static Profiler Instance = new();

    public void Start(string strKey, int index, int battleid) { }
    public void End(string strKey, int index, int battleid) { }
}
