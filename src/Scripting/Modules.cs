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
    readonly Dictionary<Thread, Load> waits = []; // for whom each thread waits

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
        if (loads.TryGetValue(module, out Load? first) && !NeedsUs(first))
        {
            WaitFor(first, module);
            nothing.Reference.Push(L);
            return 1;
        }

        Load load = new();
        bool isFirst = loads.TryAdd(module, load); // else the module requires itself
        try
        {
            if (Find(L, module, load)) return 2;
            string reason = $"no searcher has a module '{module}'";
            load.SetResult(reason);
            Text.Push(L, reason);
            return 1;
        }
        catch (Exception e)
        {
            load.SetResult(e is LuaException { Value: { } value } ? value : e.Message);
            throw;
        }
        finally
        {
            if (isFirst) loads.Remove(module); // until it is run, which a script may leave out
        }
    }

    bool Find(nint L, string module, Load load)
    {
        foreach (ModuleSearcher searcher in Searchers.ToArray()) // one may wait, and let others in who add more
        {
            string file = module;
            if (searcher(ref file) is not { } code) continue;
            lua.PushHelper(L, lua.Helpers.Loader);
            lua.PushChunk(L, code, file, null);
            Callbacks.PushFunction(L, state => Note(state, module, load));
            lua.Call(L, 2, 1);
            Text.Push(L, file);
            return true;
        }
        return false;
    }

    /// <summary>Called without arguments when the module begins; with two, of which the second is the error, when it has ended.</summary>
    int Note(nint L, string module, Load load)
    {
        if (Api.lua_gettop(L) == 0) loads.TryAdd(module, load);
        else
        {
            if (loads.GetValueOrDefault(module) == load) loads.Remove(module);
            load.TrySetResult(AnyCodec.At(L, 2)); // a script can run a loader again
        }
        return 0;
    }

    /// <summary>
    /// Whether the module can't come first, since it requires, by whatever way, what the calling thread is loading. Whoever waits for
    /// something that has just come is about to go on.
    /// </summary>
    bool NeedsUs(Load load)
    {
        for (Load? each = load; each is not null; each = waits.GetValueOrDefault(each.By) is { Task.IsCompleted: false } next ? next : null)
            if (each.By == Thread.CurrentThread) return true;
        return false;
    }

    void WaitFor(Load load, string module)
    {
        waits[Thread.CurrentThread] = load;
        try
        {
            if (!Lua.Wait(() => load.Task.Wait(TimeSpan.FromSeconds(Patience))))
                throw new MisuseException($"another thread has been loading the module '{module}' for more than {Patience} s");
        }
        finally { waits.Remove(Thread.CurrentThread); }
        if (load.Task.Result is { } error) throw new LuaException($"another thread could not load '{module}'", error, "", null);
    }
}
