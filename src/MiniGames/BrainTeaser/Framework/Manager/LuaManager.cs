namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>The place of scripts of the framework's own. It has none: the host runs them.</summary>
public class LuaManager : BaseManager<LuaManager>
{
    public static bool isDebugLua;

    public void InitStart() { }
    public void StartLooper() { }
    public void OpenCJson() { }
    public void OpenLuaSocket() { }
    public void StartMain() { }
    public void OpenLibs() { }
    public void InitLuaPath() { }
    public void InitLuaBundle() { }
    public void DoFile() { }
    public void CallFunction() { }
    public void LuaGC() { }
    public void Close() { }
}
