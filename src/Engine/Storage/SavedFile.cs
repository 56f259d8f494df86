using System.ComponentModel;
using System.Runtime.ExceptionServices;
using System.Text;

namespace Engine;

/// <summary>
/// Files that outlive the program, written beside the frames: however slow the disk is, only the program's end waits for it.
/// <para>Several programs may save the same file, each its own changes over what it finds there. What is new is written beside the old
/// content, which a slow disk takes seconds for, and then takes its place if that is still the same. If another program was faster, it is
/// made anew.</para>
/// </summary>
[Browsable(false)]
public static class SavedFile
{
    /// <summary>Of the program's end, with a disk that doesn't answer.</summary>
    public static readonly TimeSpan LastPatience = TimeSpan.FromSeconds(30);

    /// <summary>With another program's turn, which takes some milliseconds unless that program hangs.</summary>
    internal static TimeSpan Patience = TimeSpan.FromSeconds(10);

    static readonly Lock gate = new();
    static readonly Dictionary<string, Writer> writers = []; // of the files that are being saved
    static readonly HashSet<string> failing = []; // files whose last save did
    static Task<Exception?> lastInOrder = Task.FromResult<Exception?>(null);
    static bool givenUp; // a disk that doesn't answer is waited for once
    static int awaited; // how many wait in Write
    [ThreadStatic] static bool inOrder; // this thread saves one of them

    static SavedFile() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Finish();

    /// <summary>
    /// Begins at once, and returns. Where an earlier call for the same file still waits, this one takes its place. The log tells what
    /// fails.
    /// </summary>
    /// <param name="merge">
    /// Makes the new content from the present one; none stands for no file. If another program is faster, it is asked again.
    /// </param>
    /// <param name="ended">Hears what went wrong, if anything did, before the next save of this file begins.</param>
    /// <returns>The same, to wait for.</returns>
    public static Task<Exception?> Save(string path, Func<byte[]?, byte[]?> merge, Action<Exception?>? ended = null) =>
        Begin(path, new(merge, ended, Shared: true));

    /// <summary>The same, in place of whatever is there; none deletes the file.</summary>
    public static Task<Exception?> Save(string path, byte[]? content) => Begin(path, new(_ => content, null, Shared: false));

    /// <summary>
    /// For who needs the file: it is there when this returns. What was begun earlier comes first. The caller hears what fails, not the log.
    /// </summary>
    public static void Write(string path, string text)
    {
        byte[] content = Encoding.UTF8.GetBytes(text);
        Task<Exception?> saving = Begin(path, new(_ => content, null, Shared: false, Awaited: true));
        saving.Wait(TimeSpan.FromSeconds(0.1)); // no wait worth the name: who saves without an end hangs
        Interlocked.Increment(ref awaited);
        try { if (saving.GetAwaiter().GetResult() is { } error) ExceptionDispatchInfo.Throw(error); }
        finally { Interlocked.Decrement(ref awaited); }
    }

    /// <summary>Somebody waits for the disk just now, and doesn't hang.</summary>
    public static bool IsAwaited => awaited > 0;

    /// <summary>
    /// For files that name each other, saved by methods that end when the disk has them: each begins when the one before it has ended.
    /// What such a method, which may be a script's, saves in order itself is a part of it, and saved at once.
    /// </summary>
    /// <returns>What went wrong, if anything did.</returns>
    public static Task<Exception?> InOrder(Action save)
    {
        if (inOrder) return Task.FromResult(Try(save));
        lock (gate)
            return lastInOrder = lastInOrder.ContinueWith(_ => Take(save), CancellationToken.None, TaskContinuationOptions.LongRunning,
                TaskScheduler.Default);
    }

    static Exception? Take(Action save)
    {
        inOrder = true;
        Exception? error = Try(save);
        inOrder = false;
        return error;
    }

    static Exception? Try(Action save)
    {
        try { save(); }
        catch (Exception e) { return e; }
        return null;
    }

    static Task<Exception?> Begin(string path, Order order)
    {
        path = GameFiles.ToWrite(path);
        lock (gate)
        {
            bool idle = !writers.TryGetValue(path, out Writer? writer);
            if (idle) writers[path] = writer = new(path);
            if (writer!.Next is null) writer.Last = new(TaskCreationOptions.RunContinuationsAsynchronously);
            writer.Next = writer.Newest = order;
            if (idle) Background.Start("Saving", writer.Work);
            return writer.Last.Task;
        }
    }

    /// <summary>What is there, with what this program is saving; none if there is no such file.</summary>
    public static byte[]? Read(string path)
    {
        path = GameFiles.ToRead(path);
        Writer? writer;
        lock (gate) writers.TryGetValue(path, out writer);
        byte[]? there = ReadThere(path);
        return writer is null ? there : writer.Newest.Merge(there);
    }

    /// <summary>Waits until all is saved, the preferences included. For the program's end: it doesn't wait for ever.</summary>
    /// <returns>Whether it is.</returns>
    public static bool Finish()
    {
        if (givenUp) return false;
        Preferences.Save();
        Task<Exception?>[] all;
        lock (gate) all = [.. writers.Values.Select(static writer => writer.Last.Task), lastInOrder];
        givenUp = !Task.WaitAll(all, LastPatience);
        return !givenUp && Array.TrueForAll(all, static saving => saving.Result is null);
    }

    internal static byte[]? ReadThere(string path)
    {
        if (!File.Exists(path)) return null;
        try { return File.ReadAllBytes(path); }
        catch (FileNotFoundException) { return null; } // deleted just now
    }

    internal static bool Same(byte[]? a, byte[]? b) => a is null ? b is null : b is not null && a.AsSpan().SequenceEqual(b);

    static void Replace(string path, Order order)
    {
        byte[]? there;
        using (Turn()) there = ReadThere(path);
        for (bool overtaken = false;; overtaken = true)
        {
            // Somebody who saves all the time could overtake this program for ever: once is enough.
            using FileStream? longTurn = overtaken ? Turn() : null;
            if (overtaken) there = ReadThere(path);
            byte[]? merged = order.Merge(there);
            if (Same(merged, there)) return;
            using WholeFile? file = merged is null ? null : new(path);
            file?.Write(merged);
            file?.Settle();
            using FileStream? turn = overtaken ? null : Turn();
            if (order.Shared && !Same(ReadThere(path), there)) continue;
            if (file is null) GameFiles.Delete(path);
            else file.Keep();
            return;
        }

        FileStream? Turn() => order.Shared ? GameFiles.TryTurn(path, Patience) : null;
    }

    sealed record Order(Func<byte[]?, byte[]?> Merge, Action<Exception?>? Ended, bool Shared, bool Awaited = false);

    sealed class Writer(string path)
    {
        public Order? Next; // that waits
        public volatile Order Newest = null!;
        public TaskCompletionSource<Exception?> Last = null!;

        public void Work()
        {
            while (true)
            {
                Order order;
                TaskCompletionSource<Exception?> done;
                lock (gate)
                {
                    if (Next is null)
                    {
                        writers.Remove(path);
                        return;
                    }
                    (order, Next, done) = (Next, null, Last);
                }
                Exception? error = Try(() => Replace(path, order));
                order.Ended?.Invoke(error);
                done.SetResult(error);
                bool news;
                lock (gate) news = error is null ? failing.Remove(path) : !order.Awaited && failing.Add(path);
                if (error is not null && news) Log.Error($"{path} can't be saved: {error.Message}"); // nobody waits for who hears it
            }
        }
    }
}
