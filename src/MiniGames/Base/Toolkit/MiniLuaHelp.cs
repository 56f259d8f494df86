using Scripting;

namespace ryx.MiniGameBase;

public static class MiniLuaHelp
{
    /// <summary>Calls a global Lua function by its path ("Game.Over") and gives its results.</summary>
    public static object?[]? Call(string funcName, object?[]? data = null)
    {
        if (MiniLuaManager.Instance is not { Alive: true } manager || manager.GetLuaEnv() is not { } lua)
        {
            Log.Error("GetFunction failed.. MiniLuaManager.Instance is null.");
            return null;
        }
        using LuaFunction function = lua.Get<LuaFunction>(funcName)
            ?? throw new MissingMethodException($"MiniLuaHelp GetFunction error= '{funcName}'");
        return function.Call(data ?? []);
    }
}
