using System.Collections.Immutable;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Scripting.Functions;
using Scripting.Native;
using Scripting.Replacement;
using Scripting.Types;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// A source of modules for <c>require</c>: the bytes of the named module, or null. It may put a file name in place of the
/// module's, for messages.
/// </summary>
public delegate byte[]? ModuleSearcher(ref string name);

/// <summary>
/// One Lua environment: the door to everything else here. Scripts find the types given to <see cref="Types"/> under the
/// global <c>native</c>, by namespace. One re-entrant lock is held by every entry into Lua, so that replaced methods may
/// be called from any thread; who has to wait inside lets go of it meanwhile. Scripts themselves belong to the main thread, which calls
/// <see cref="Tick"/> every frame.
/// </summary>
public sealed unsafe class Lua : IDisposable
{
    readonly GCHandle<Lua> self;
    readonly EnvironmentLock gate;
    readonly Modules modules;
    readonly Replacements replacements;
    readonly int number = Interlocked.Increment(ref made);
    bool isClosing;

    static ImmutableArray<Lua> open = []; // from the oldest on
    static int made;

    /// <summary>Runs for every new environment, before its first script.</summary>
    public static event Action<Lua>? Opened;

    public Lua()
    {
        if (SynchronizationContext.Current is null) SynchronizationContext.SetSynchronizationContext(PoliteWaits.Instance);
        self = new(this);
        State = Api.luaL_newstate();
        *Api.ExtraSpace(State) = GCHandle<Lua>.ToIntPtr(self);
        gate = new(this);
        References = new(this);
        Api.luaL_openlibs(State);
        Helpers = Helpers.Load(State);
        Objects = new(this);
        Types = new();
        TypeTables = new(this);
        using (Enter(out nint L))
        {
            Api.lua_rawgeti(L, Api.Registry, Api.GlobalsKey);
            Globals = new(References.At(L, -1));
        }
        modules = new(this);
        GlobalFunctions.Add(this);
        replacements = Replacements.Add(this);
        ImmutableInterlocked.Update(ref open, static (all, lua) => all.Add(lua).Sort(static (a, b) => a.number - b.number), this);
        Opened?.Invoke(this);
    }

    /// <summary>What scripts may see of managed code.</summary>
    public ScriptTypes Types { get; }

    public LuaTable Globals { get; }

    /// <summary>Tells which objects count as gone: scripts get nil in their place.</summary>
    public Func<object, bool>? IsDestroyed { get; set; }

    /// <summary>
    /// Gives what stands for a destroyed object from then on where scripts still hold it, so that <see cref="Tick"/> can let the object go.
    /// </summary>
    public Func<object, object>? Remains { get; set; }

    internal Thunks Thunks { get; } = new();
    internal References References { get; }
    internal Objects Objects { get; }
    internal TypeTables TypeTables { get; }
    internal Helpers Helpers { get; }

    /// <summary>The coroutine that runs now: managed code must use this state and no other.</summary>
    internal nint State;

    /// <summary>The last error that managed code handed to Lua, to be recognised if it comes out at the other end.</summary>
    internal (object? Value, Exception? Exception) LastRaised;

    /// <summary>Lua's stack at the last error, until the exception for it is made.</summary>
    internal string LastStack = "";

    internal static Lua Of(nint L) => GCHandle<Lua>.FromIntPtr(*Api.ExtraSpace(L)).Target;

    /// <summary>Runs a chunk and gives all its results. The name stands in error messages and stack traces.</summary>
    public object?[] Run(string code, string name, LuaTable? environment = null) => Run(Encoding.UTF8.GetBytes(code), name, environment);

    public object?[] Run(ReadOnlySpan<byte> code, string name, LuaTable? environment = null)
    {
        using Scope _ = Enter(out nint L);
        Callbacks.PushTracer(L);
        PushChunk(L, code, name, environment);
        return CallForAll(L, 0);
    }

    /// <summary>Compiles a chunk into a function without running it.</summary>
    public LuaFunction Load(string code, string name, LuaTable? environment = null)
    {
        using Scope _ = Enter(out nint L);
        PushChunk(L, Encoding.UTF8.GetBytes(code), name, environment);
        return new(References.At(L, -1));
    }

    /// <summary>A global by its dotted name ("Game.Ui.Open"); the default when it is missing.</summary>
    public T? Get<T>(string path) => Globals.GetPath<T>(path);

    public void Set<T>(string path, T value) => Globals.SetPath(path, value);

    /// <summary>Makes a global function that works on the caller's stack itself and returns how many results it pushed.</summary>
    public void SetFunction(string path, Func<LuaStack, int> function)
    {
        using LuaFunction made = NewFunction(state => LuaStack.Call(state, function));
        Set(path, made);
    }

    internal LuaFunction NewFunction(Thunk thunk)
    {
        using Scope _ = Enter(out nint L);
        Callbacks.PushFunction(L, thunk);
        return new(References.At(L, -1));
    }

    public LuaTable NewTable()
    {
        using Scope _ = Enter(out nint L);
        Api.lua_createtable(L, 0, 0);
        return new(References.At(L, -1));
    }

    /// <summary>Adds a source that <c>require</c> asks after those added before.</summary>
    public void AddSearcher(ModuleSearcher searcher) => modules.Searchers.Add(searcher);

    /// <summary>Frees what managed code has dropped since the last frame, and objects that were destroyed.</summary>
    public void Tick()
    {
        using Scope _ = Enter(out nint L);
        References.FreeDropped();
        Objects.LetGoOfDestroyed();
    }

    /// <summary>Runs Lua's garbage collector to the end.</summary>
    public void CollectGarbage()
    {
        using Scope _ = Enter(out nint L);
        PushHelper(L, Helpers.CollectGarbage);
        Call(L, 0, 0);
    }

    /// <summary>
    /// Gives back all methods and takes no new calls. Those that go on, be it the caller's own, come to their end first: then the
    /// environment closes on whatever thread.
    /// </summary>
    public void Dispose()
    {
        if (State == 0) return;
        gate.Enter();
        try
        {
            if (State == 0) return; // another thread was faster
            isClosing = true;
            using (gate.StayAlone()) replacements.GiveBack(this);
            if (Depth > 1) Task.Run(Dispose); // comes in when the caller has left
            if (gate.InUse) return;
            References.Clear();
            Api.lua_close(State); // finalizers are the last scripts: should they wait, others may come, but learn that it closes
            State = 0;
        }
        finally { gate.Exit(); }
        gate.EndFrame(); // those who wait for its end learn that the environment is closed
        ImmutableInterlocked.Update(ref open, static (all, lua) => all.Remove(lua), this);
        self.Dispose();
    }

    /// <summary>
    /// Lets scripts of other threads run while the calling one waits. Most waits in a script's call do so by themselves, as soon as they
    /// take long; this is for those that the runtime doesn't tell of: <see cref="Thread.Sleep(int)"/>, sockets, other programs.
    /// </summary>
    public static void Wait(Action wait) => Wait(open, wait);

    /// <summary>Like <see cref="Wait(Action)"/>, but the calling thread keeps the environments that are younger than this one.</summary>
    internal void WaitWithoutOlder(Action wait) => Wait(open.RemoveAll(other => other.number >= number), wait);

    static void Wait(ImmutableArray<Lua> without, Action wait)
    {
        foreach (Lua lua in without)
        {
            if (!lua.gate.CanStepOut) continue;
            lua.gate.StepOut(() => Wait(without, wait)); // for the next one; they are taken back from the youngest to the oldest
            return;
        }
        wait();
    }

    public static T Wait<T>(Func<T> wait)
    {
        T? result = default;
        Wait(() => { result = wait(); });
        return result!;
    }

    /// <summary>All environments there are.</summary>
    internal static ImmutableArray<Lua> Open => open;

    internal EnvironmentLock Gate => gate;

    /// <summary>Keeps other threads out of the environment until the result is disposed.</summary>
    public Scope Lock() => Enter(out _);

    /// <summary>An entry into Lua. Its end restores the stack and lets other threads in.</summary>
    public readonly ref struct Scope
    {
        readonly Lua lua;
        readonly nint state;
        readonly int top;

        internal Scope(Lua lua, nint state)
        {
            this.lua = lua;
            this.state = state;
            top = Api.lua_gettop(state);
        }

        public void Dispose()
        {
            if (lua.State != 0) lua.Leave(state, top);
            else lua.Leave();
        }
    }

    internal Scope Enter(out nint L) => new(this, L = EnterState());

    /// <summary>Like <see cref="Enter"/> for callers that put the stack right themselves and then <see cref="Leave()"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal nint EnterState()
    {
        gate.Enter();
        if (IsClosed) CheckClosed();
        return State;
    }

    /// <summary>How many entries into Lua lie in one another; the caller holds the lock.</summary>
    internal int Depth => gate.Depth;

    /// <summary>Whether only the calls that go on may still use the environment, if any do.</summary>
    internal bool IsClosed => State == 0 || isClosing;

    internal void Leave() => gate.Exit();

    internal void Leave(nint L, int top)
    {
        Api.lua_settop(L, top);
        gate.Exit();
    }

    void CheckClosed()
    {
        if (State != 0 && Depth > 1) return;
        gate.Exit();
        throw new ObjectDisposedException(nameof(Lua), "this Lua environment has been closed");
    }

    internal LuaFunction Helper(int helper)
    {
        using Scope _ = Enter(out nint L);
        Api.lua_rawgeti(L, Api.Registry, helper);
        return new(References.At(L, -1));
    }

    internal void PushHelper(nint L, int helper)
    {
        Callbacks.PushTracer(L);
        Api.lua_rawgeti(L, Api.Registry, helper);
    }

    /// <summary>Calls the function below the arguments, which has the message handler below it. Throws what the script raises.</summary>
    internal void Call(nint L, int arguments, int results)
    {
        CallDepth.Check();
        int status = Api.lua_pcallk(L, arguments, results, -arguments - 2, 0, 0);
        if (status != 0) throw Errors.Take(L);
    }

    internal object?[] CallForAll(nint L, int arguments)
    {
        int handler = Api.lua_gettop(L) - arguments - 1;
        Call(L, arguments, Api.MultipleResults);
        object?[] results = new object?[Api.lua_gettop(L) - handler];
        for (int i = 0; i < results.Length; i++) results[i] = AnyCodec.At(L, handler + 1 + i);
        return results;
    }

    /// <summary>Compiles text; byte code could break out of the environment and is refused.</summary>
    internal void PushChunk(nint L, ReadOnlySpan<byte> code, string name, LuaTable? environment)
    {
        if (code.StartsWith(Encoding.UTF8.Preamble)) code = code[Encoding.UTF8.Preamble.Length..]; // some editors write it
        int status;
        fixed (byte* p = code, chunk = Encoding.UTF8.GetBytes($"@{name}\0"), mode = "t\0"u8)
            status = Api.luaL_loadbufferx(L, p, (nuint)code.Length, chunk, mode);
        if (status != 0)
        {
            LastRaised = default;
            throw Errors.Take(L);
        }
        if (environment is null) return;
        environment.Reference.Push(L);
        Api.lua_setupvalue(L, -2, 1);
    }
}
