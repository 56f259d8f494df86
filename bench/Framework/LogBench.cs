/*
 * Logs 100 bursts of 1,000 equal lines, timing only the calls, and prints the best burst per call.
 * Afterwards it counts the lines in the log files and throws if the number differs, since a figure
 * with lost lines would mean nothing.
 */
using Engine;
using Ostra.Base;

namespace Framework.Bench;

/// <summary>What a log call costs the thread that makes it, with the log file on.</summary>
static class LogBench
{
    public static void Run()
    {
        const int runs = 100;
        const int lines = 1000; // fits the cache, so that every line is kept
        string folder = Directory.CreateTempSubdirectory("log-bench-").FullName;
        ContentFolders.Current = ContentFolders.Below(folder);
        LogDebug log = LogDebug.Instance;
        log.EnableLogFile = true;
        log.CHECK_LOG_INTERVAL_TIME = 1;
        log.AttachToEngine();

        double best = double.MaxValue;
        long heap = 0;
        for (int run = 0; run < runs; run++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            best = Math.Min(best, Measure.Best(1, () =>
            {
                for (int i = 0; i < lines; i++) Log.Info("a constant text");
            }));
            // Overwritten in each run, so the last one is reported, when one-time allocations of
            // the first calls are past.
            heap = GC.GetAllocatedBytesForCurrentThread() - before;
            // Gives the log time to empty its cache before the next burst, outside the measured
            // stretch.
            Thread.Sleep(10);
        }
        Measure.Print("log call", $"{best / lines * 1e6:F3} µs", "at most 2 µs");
        Measure.Print("  on the heap, per call", $"{heap / lines} bytes", "none");
        // Comes before the count below, which needs the files complete.
        log.Destroy();

        int written = Directory.GetFiles(log.GetLogFileRootPath())
            .Sum(file => File.ReadLines(file).Count(line => line.EndsWith("a constant text")));
        if (written != runs * lines)
            throw new InvalidOperationException($"{written} of {runs * lines} lines were written: dropped ones cost less");
        Directory.Delete(folder, true);
    }
}
