namespace Engine.Tests;

static class Garbage
{
    /// <summary>
    /// How many bytes a step allocates on this thread, every time. A collection in the midst of it disturbs the count, so the least of some
    /// tries counts.
    /// </summary>
    public static long Of(Action step)
    {
        long least = long.MaxValue;
        for (int i = 0; i < 5 && least > 0; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            step();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
