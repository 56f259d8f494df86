namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

public static class MemoryUtil
{
    /// <summary>Lets go of what nobody uses.</summary>
    public static void ClearMemory()
    {
        GC.Collect();
        Resources.ReleaseUnused();
        LuaManager.Instance.LuaGC();
    }
}
