/*
 * Sends script commands as single strings: Init fetches the receiving function, the L overloads
 * hand their texts to Pass, and LReset ends a round by letting the current behaviour task succeed.
 * Init has to follow LuaManager.RunScripts, which sets the environment it reads.
 */
using Ostra.Base;
using Scripting;

namespace Ostra.Script;

/// <summary>Passes text commands, joined with "#", to the script function "__LuaCall".</summary>
public class LuaMgr : Component
{
    static Lua? luaEnv;
    /// <summary>
    /// Fetched per component, though luaEnv is shared, so each LuaMgr needs its own Init.
    /// </summary>
    Action<string>? LuaCall;
    int tree_ind = -1; // calls since the last reset, less one

    public void Init()
    {
        luaEnv = LuaManager.Instance != null ? LuaManager.Instance.luaEnv : null;
        LuaCall = luaEnv?.Get<Action<string>>("__LuaCall");
        ObjEx.Print(null, "LuaCallis", LuaCall);
    }

    public bool L(string m) => Pass(m);
    public bool L(string m, string a1) => Pass(m, a1);
    public bool L(string m, string a1, string a2) => Pass(m, a1, a2);
    public bool L(string m, string a1, string a2, string a3) => Pass(m, a1, a2, a3);
    public bool L(string m, string a1, string a2, string a3, string a4) => Pass(m, a1, a2, a3, a4);
    public bool L(string m, string a1, string a2, string a3, string a4, string a5) => Pass(m, a1, a2, a3, a4, a5);

    /// <summary>
    /// L("a", "b") sends "a#b". The result is false whether or not the command went out, so callers
    /// can't detect delivery by it.
    /// </summary>
    bool Pass(params string[] texts)
    {
        if (LuaCall is null)
        {
            Log.Info("LuaCall = null");
            return false;
        }
        // Counted before the call, so a command whose script throws still counts; one dropped
        // above doesn't.
        tree_ind++;
        LuaCall(string.Join("#", texts));
        return false;
    }

    public bool LReset()
    {
        tree_ind = -1;
        BehaviourTask.Current.Succeed();
        return true;
    }
}

/// <summary>A record for scripts.</summary>
public class LuaValueInfo
{
    public string? name;
    public string? valueType;
    public string? valueStr;
    public bool isValue;
}
