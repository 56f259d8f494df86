using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Others' code that runs inside of others' code: a hook that makes what has the next hook, a button whose click clicks it. Without an end
/// that takes all of the stack, and the process with it. So the call that finds no room is refused, and with it all that the outer ones
/// would still do: each of them might begin anew.
/// </summary>
static class Nesting
{
    static int depth;
    static bool full;

    /// <summary>Whether the call may be made; then <see cref="Leave"/> follows it.</summary>
    public static bool Enter(EngineObject? owner)
    {
        if (full) return false;
        if (depth > 0 && !RuntimeHelpers.TryEnsureSufficientExecutionStack())
        {
            full = true;
            Log.Exception(new InsufficientExecutionStackException($"{depth} calls lie in one another: this one is refused"), owner);
            return false;
        }
        depth++;
        return true;
    }

    public static void Leave()
    {
        if (--depth == 0) full = false;
    }
}
