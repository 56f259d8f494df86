using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Others' code that runs inside of others' code: a hook that makes what has the next hook, a button whose click clicks it. Without an end
/// that takes all of the stack, and the process with it. So the call that finds no room is refused, and with it all that the outer ones
/// would still do: each of them might begin anew.
/// </summary>
[System.ComponentModel.Browsable(false)]
public static class Nesting
{
    const int Deep = 16; // up to here who finds no room has called himself without end, and the others needn't suffer from it

    [ThreadStatic] static int depth;
    [ThreadStatic] static bool full;

    /// <summary>Runs others' code; its error is logged with the owner's path and stops nobody else.</summary>
    public static void Guard<T>(EngineObject? owner, T argument, Action<T> call)
    {
        if (full) return;
        if (depth > 0 && !RuntimeHelpers.TryEnsureSufficientExecutionStack())
        {
            full = true;
            Log.Exception(new InsufficientExecutionStackException($"{depth} calls lie in one another: this one is refused"), owner);
            return;
        }
        depth++;
        try { call(argument); }
        catch (Exception e)
        {
            full |= depth > Deep && e.GetBaseException() is InsufficientExecutionStackException; // scripts have less room
            Log.Exception(e, owner);
        }
        finally
        {
            if (--depth == 0) full = false;
        }
    }
}
