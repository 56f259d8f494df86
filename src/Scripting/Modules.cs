using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// Where <c>require</c> finds modules. The first lines of one may wait for something, which lets other threads in: whoever of them wants
/// the same module gets what the first makes of it, or the same error.
/// </summary>
sealed class Modules
{
    const int Patience = 10; // seconds. What the first waits for may be in the hands of the second

    /// <summary>Its result is the error, if there is one.</summary>
    sealed class Load : TaskCompletionSource<object?>
    {
        public readonly Thread By = Thread.CurrentThread;
    }

    readonly Lua lua;
    readonly LuaFunction nothing; // to be run for a module that is there already
    readonly Dictionary<string, Load> loads = []; // those that go on

    public Modules(Lua lua)
    {
        this.lua = lua;
        nothing = lua.NewFunction(static _ => 0);
        using LuaTable searchers = lua.Get<LuaTable>("package.searchers")!;
        searchers.Set(2, lua.NewFunction(Search));
    }

    public List<ModuleSearcher> Searchers { get; } = [];

    /// <summary>The last of the functions that <c>require</c> asks: gives it what loads the module, and the name of its file.</summary>
    int Search(nint L)
    {
        string module = Text.At(L, 1);
        if (loads.TryGetValue(module, out Load? first) && first.By != Thread.CurrentThread)
        {
            if (!Lua.Wait(() => first.Task.Wait(TimeSpan.FromSeconds(Patience))))
                throw new MisuseException($"another thread has been loading the module '{module}' for more than {Patience} s");
            if (first.Task.Result is { } error) throw new LuaException($"another thread could not load '{module}'", error, "", null);
            nothing.Reference.Push(L);
            return 1;
        }

        Load load = new();
        loads.TryAdd(module, load); // unless the module requires itself
        try
        {
            if (Find(L, module, load)) return 2;
        }
        catch (Exception e)
        {
            End(module, load, e is LuaException { Value: { } value } ? value : e.Message);
            throw;
        }
        string reason = $"no searcher has a module '{module}'";
        End(module, load, reason);
        Text.Push(L, reason);
        return 1;
    }

    bool Find(nint L, string module, Load load)
    {
        foreach (ModuleSearcher searcher in Searchers)
        {
            string file = module;
            if (searcher(ref file) is not { } code) continue;
            lua.PushHelper(L, lua.Helpers.Loader);
            lua.PushChunk(L, code, file, null);
            Callbacks.PushFunction(L, state =>
            {
                End(module, load, AnyCodec.At(state, 2));
                return 0;
            });
            lua.Call(L, 2, 1);
            Text.Push(L, file);
            return true;
        }
        return false;
    }

    void End(string module, Load load, object? error)
    {
        if (loads.GetValueOrDefault(module) == load) loads.Remove(module);
        load.TrySetResult(error); // a script can run a loader again
    }
}
