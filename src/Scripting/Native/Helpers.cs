/*
 * Runs the embedded Prelude.lua and stores its ten results in the Lua registry, where managed code
 * fetches them by integer key, as Errors does with Raiser.
 */
namespace Scripting.Native;

/// <summary>Registry keys of the values that Prelude.lua returns, in its order.</summary>
readonly record struct Helpers(int Raiser, int Get, int Set, int Length, int Entries, int CollectGarbage, int WeakTable, int TextOf,
    int GetInfo, int Loader)
{
    /// <summary>
    /// Must match the record's parameters and the script's results: lua_pcallk fills missing ones
    /// with nil and drops extras without an error.
    /// </summary>
    const int Count = 10;

    public static unsafe Helpers Load(nint L)
    {
        using Stream stream = typeof(Helpers).Assembly.GetManifestResourceStream("Prelude.lua")!;
        byte[] code = new byte[stream.Length];
        stream.ReadExactly(code);
        int status;
        // Lua shows this chunk name as "bridge:" in tracebacks, and Errors.Trace looks for that
        // text to recognize managed failures.
        fixed (byte* p = code, name = "=bridge\0"u8, mode = "t\0"u8) status = Api.luaL_loadbufferx(L, p, (nuint)code.Length, name, mode);
        if (status == 0) status = Api.lua_pcallk(L, 0, Count, 0, 0, 0);
        if (status != 0) throw new InvalidOperationException(Text.Describe(L, -1));
        Span<int> keys = stackalloc int[Count];
        // luaL_ref pops the top value, which is the last result, so the keys fill from 9 down to
        // 0.
        for (int i = keys.Length - 1; i >= 0; i--) keys[i] = Api.luaL_ref(L, Api.Registry);
        return new(keys[0], keys[1], keys[2], keys[3], keys[4], keys[5], keys[6], keys[7], keys[8], keys[9]);
    }
}
