using System.Runtime.CompilerServices;

namespace Scripting.Native;

/// <summary>
/// Scripts and managed code may call each other without end. Each entry into Lua asks whether the thread's stack has room left, which costs
/// something only where no call has been so deep before.
/// </summary>
static unsafe class CallDepth
{
    [ThreadStatic] static nuint checkedTo; // the complement of an address: stacks grow downwards

    /// <summary>Throws before the stack ends.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Check()
    {
        byte here;
        if (~(nuint)(&here) > checkedTo) CheckHere();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void CheckHere()
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        byte here;
        checkedTo = ~(nuint)(&here);
    }
}
