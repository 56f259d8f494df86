/*
 * Exercises the log writer that caches messages and lets a background thread append them to files,
 * from attaching to the engine up to rolling over, clean-up, reading back and compression. A fresh
 * LogDebug in its own temporary folder serves each test. Messages enter through the engine's Log
 * or directly through HandleLog, PushLog and WriteFile, and the tests then look at the files.
 * Since writing happens on another thread, they either poll with a time limit or call Destroy,
 * which writes out what is still cached.
 */
using System.IO.Compression;
using System.Text;
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public class LogDebugTests : IDisposable
{
    readonly TempFolder folder = new();
    readonly LogDebug log;

    /// <summary>
    /// The short interval lets the writer come round quickly, so that tests need not wait long for
    /// a file.
    /// </summary>
    public LogDebugTests() => log = new LogDebug(folder.Path + "/Log/") { EnableLogFile = true, CHECK_LOG_INTERVAL_TIME = 5 };

    public void Dispose()
    {
        // The writer has to end before its folder is deleted. MAX_SIZE is static, so the small
        // values some tests set must be undone here.
        log.Destroy();
        LogDebug.MAX_SIZE = 5 * 1024 * 1024;
        folder.Dispose();
    }

    /// <summary>
    /// The folder does not exist before the first write, and GetFiles would throw then. Names come
    /// from the time, so sorting by name puts the oldest file first.
    /// </summary>
    string[] Files() => Directory.Exists(log.GetLogFileRootPath()) ? [.. Directory.GetFiles(log.GetLogFileRootPath()).Order()] : [];

    [Fact]
    public void Every_message_of_the_process_reaches_the_file_in_the_order_of_its_thread()
    {
        log.AttachToEngine();
        // Attaching twice must not double the lines; the exact comparisons below would show it.
        log.AttachToEngine();
        Log.Warning("first");
        Log.Exception(new InvalidOperationException("second"));
        Parallel.For(0, 4, thread =>
        {
            for (int i = 0; i < 500; i++) Log.Info($"{thread}-{i}");
        });
        // Destroy writes out the cached lines and detaches from the engine, so the message after
        // it must not reach the file.
        log.Destroy();
        Log.Info("too late");

        byte[] bytes = File.ReadAllBytes(Assert.Single(Files()));
        // The file starts with the UTF-8 byte order mark, which is skipped before decoding.
        Assert.Equal([0xEF, 0xBB, 0xBF], bytes[..3]);
        string[] lines = Encoding.UTF8.GetString(bytes[3..]).Split('\n');
        // A message takes two lines: the level joined directly to the text, then the stack trace,
        // which is empty here. Level Info is written as "Log".
        Assert.Equal(["Warningfirst", "", "ExceptionInvalidOperationException: second", ""], lines[..4]);
        // Lines of different threads may mix in the file, so the order is checked for one thread
        // at a time.
        for (int thread = 0; thread < 4; thread++)
        {
            string start = $"Log{thread}-";
            Assert.Equal(Enumerable.Range(0, 500).Select(i => start + i), lines.Where(line => line.StartsWith(start)));
        }
        Assert.DoesNotContain("Logtoo late", lines);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-5)]
    public void A_senseless_interval_is_the_shortest(int interval)
    {
        log.CHECK_LOG_INTERVAL_TIME = interval;
        log.PushLog("one", "", LogLevel.Info);
        Assert.True(SpinWait.SpinUntil(() => Files().Length == 1, 5000));

        // Others of the process work now and then; a writer without a rest would keep a core busy all the time.
        Assert.Contains(Enumerable.Range(0, 30), _ =>
        {
            // Measures the processor time of the whole process over 100 ms. A writer that spins
            // would use about 100 ms in each sample, so one sample below 50 among the 30 proves
            // that it rests.
            TimeSpan before = Environment.CpuUsage.TotalTime;
            Thread.Sleep(100);
            return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds < 50;
        });
    }

    [Fact]
    public void A_file_beyond_its_size_is_followed_by_a_new_one()
    {
        LogDebug.MAX_SIZE = 100;
        LogDebug.LogInfo Line(int length) => new() { logString = new string('x', length), stackTrace = "", type = LogLevel.Info };
        // 92 characters, plus 3 for the mark, 3 for "Log" and 2 line ends, make 100 bytes.
        log.WriteFile([Line(100 - 3 - 3 - 2)]); // exactly full, with mark, level and line ends
        string? first = log.GetCurrentLogFilePath();
        // A file of exactly 100 bytes is not yet beyond the limit, so these 3 + 1 + 2 = 6 bytes
        // still go into it and make it 106.
        log.WriteFile([Line(1)]);
        Assert.Equal(first, log.GetCurrentLogFilePath());
        Thread.Sleep(20); // files are named by hundredths of a second
        // The size is now over the limit before writing, so a new file begins: 3 bytes of mark and
        // 6 of line give the 9 below.
        log.WriteFile([Line(1)]);
        Assert.NotEqual(first, log.GetCurrentLogFilePath());
        Assert.Equal([106, 9], Files().Select(file => new FileInfo(file).Length));
    }

    [Fact]
    public void However_long_the_game_logs_old_files_make_room()
    {
        // The mark alone is longer than one byte, so each write finds the last file full and opens
        // another.
        LogDebug.MAX_SIZE = 1;
        for (int i = 0; i < LogDebug.MAX_FILE_COUNT + 5; i++)
        {
            log.WriteFile([new() { logString = "line", stackTrace = "", type = LogLevel.Info }]);
            Thread.Sleep(11); // files are named by hundredths of a second
        }
        // Old files may still be on their way out when WriteFile returns, hence the polling.
        Assert.True(SpinWait.SpinUntil(() => Files().Length < LogDebug.MAX_FILE_COUNT, 30_000));
    }

    [Fact]
    public void Lines_beyond_the_cache_are_dropped_while_the_disk_stalls()
    {
        log.MAX_CACHED_COUNT = 0;
        // The limit can be changed on a live log; the 10 set last is the one that holds below.
        log.MAX_CACHED_COUNT = 10;
        // With a rest this long the writer will not come round by itself during the test, so the
        // cache stays as the test fills it.
        log.CHECK_LOG_INTERVAL_TIME = 60_000;
        log.HandleLog("wakes the writer", "", LogLevel.Info);
        // The first line must be on disk before the counting starts, or it would take one of the
        // ten places.
        Assert.True(SpinWait.SpinUntil(() => Files().Length == 1 && new FileInfo(Files()[0]).Length > 0, 5000));

        lock (log.FileLock)
        {
            for (int i = 0; i < 15; i++) log.HandleLog("line " + i, "", LogLevel.Info);
        }
        log.Destroy();
        Assert.Equal(10, File.ReadAllLines(Files()[0]).Count(line => line.StartsWith("Logline")));
    }

    [Fact]
    public void A_folder_that_cannot_be_written_is_reported_once_and_logging_goes_on()
    {
        // A file with the folder's name makes creating the folder fail.
        File.WriteAllText(folder["Log"], "a file in the folder's place");
        using LogCapture lines = new();
        log.AttachToEngine();
        // The pauses are longer than the interval of 5, so the writer fails several times and not
        // just once. The report is itself a message of the attached log, so one report per failure
        // would call forth the next.
        for (int i = 0; i < 3; i++)
        {
            Log.Info("lost " + i);
            Thread.Sleep(50);
        }
        Assert.Single(lines.Lines, line => line.Text.StartsWith("Log lines were lost"));

        // With the obstacle gone, the next message must create folder and file without a restart.
        File.Delete(folder["Log"]);
        Log.Info("kept");
        log.Destroy();
        Assert.Contains("Logkept", File.ReadAllText(Assert.Single(Files())));
    }

    /// <summary>
    /// Clean-up starts at 50 files and goes down to 30, so 49 stay untouched.
    /// </summary>
    [Theory]
    [InlineData(49, 49)]
    [InlineData(50, 30)]
    [InlineData(60, 30)]
    public void Clean_up_keeps_the_files_that_were_read_last(int before, int after)
    {
        for (int i = 0; i < before; i++)
        {
            // Odd numbers go into a subfolder, because files there count as well.
            string path = folder.Write($"Log/{(i % 2 == 0 ? "" : "sub/")}{i:00}", "");
            // File i was last read (before - i) hours ago, so higher numbers are more recent. Of
            // 60 files, 30 to 59 must remain.
            File.SetLastAccessTimeUtc(path, DateTime.UtcNow.AddHours(i - before));
        }
        log.DeleteOldFiles();
        IEnumerable<int> left = Directory.GetFiles(folder["Log"], "*", SearchOption.AllDirectories)
            .Select(file => int.Parse(Path.GetFileName(file)));
        Assert.Equal(Enumerable.Range(before - after, after), left.Order());
    }

    [Fact]
    public void Files_are_read_beside_the_game_and_delivered_on_the_main_thread()
    {
        using World world = new();
        string text = string.Concat(Enumerable.Repeat("line\n", 1000));
        string path = folder.Write("Log/a.log", text);
        List<LogDebug.FileInfo> answers = [];
        Action<LogDebug.FileInfo> callback = answers.Add;
        // The last argument asks for gzipped content; false delivers the plain bytes.
        log.ReadFile(path, callback, true);
        log.ReadFile(path, file => answers.Add(file), false);
        log.ReadFile(folder["Log/sub/none.log"], callback, true);
        // Answers are collected while the world is stepped, since they are to arrive on its thread
        // and not on the reader's.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            world.Step(0.01);
            return answers.Count == 3;
        }, 5000));

        Assert.Equal(text, new StreamReader(new GZipStream(new MemoryStream(answers[0].content), CompressionMode.Decompress)).ReadToEnd());
        // The buffer may be longer than the file; size tells how many of its bytes count.
        Assert.Equal(text, Encoding.UTF8.GetString(answers[1].content, 0, answers[1].size));
        // A missing file is answered through the same callback, with an error code and the path
        // relative to the log folder.
        Assert.Equal((1901, 0, "can not find file:sub/none.log"), (answers[2].errCode, answers[2].size, answers[2].errorDes));
    }

    [ToolFact("gzip")]
    public void Whole_files_are_gzipped_and_back()
    {
        string source = folder.Write("a.txt", "content");
        Assert.True(LogDebug.CompressFile(source, folder["a.gz"]));
        // Reading the result with the gzip program proves the format itself, which a round trip
        // through LogDebug alone would not.
        Assert.Equal("content"u8, Tool.Run("gzip", [], "-dc", folder["a.gz"]));
        LogDebug.DecompressFile(folder["a.gz"], folder["b.txt"]);
        Assert.Equal("content", File.ReadAllText(folder["b.txt"]));
        // A missing source gives false, or null for the bytes, instead of an exception.
        Assert.False(LogDebug.CompressFile(folder["none"], folder["c.gz"]));
        Assert.Null(LogDebug.GetBinaryBytes(folder["none"], FileAccess.Read, FileShare.Read));
    }

    [Fact]
    public void Tagged_lines_and_stopwatches()
    {
        using LogCapture lines = new();
        LogDebug.LogError("lost", "Net Debug");
        // Without a tag the line gets "LogDebug" in its place.
        LogDebug.LogWarning("odd", null);
        // False stops a watch and true starts one. Stopping before the start logs the error
        // expected below, and starting logs nothing, so five calls leave four lines.
        LogDebug.StopwatchTime("loading", false);
        LogDebug.StopwatchTime("loading", true);
        LogDebug.StopwatchTime("loading", false);
        Assert.Collection(lines.Own,
            line => Assert.Matches(@"^Net Debug \d{4}-\d\d-\d\d\.\d\d-\d\d-\d\d-\d\d :lost$", line.Text),
            line => Assert.Matches(@"^LogDebug [\d.-]+ :odd$", line.Text),
            line => Assert.Equal((LogLevel.Error, "No key exists; key: loading"), line),
            line => Assert.Matches(@"^loading: \d+$", line.Text));
    }
}
