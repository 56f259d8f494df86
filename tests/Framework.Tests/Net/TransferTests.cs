/*
 * Drives the download queue against a local HTTP server and checks which bytes, codes and states
 * its handlers receive. Most tests run twice, with synchronous and with asynchronous workers, and
 * expect the same from both. Run is the usual path: it makes a queue, creates a task with a Seen
 * handler, requests it and waits until Seen has ended. Seen is called on worker threads and
 * collects the body, the code and the text that the test thread then reads. Queue notes every
 * instance it makes, so that Dispose can stop them all before the server goes.
 */
using System.Text;
using Ostra.Base;
using DownloadTask = Ostra.Base.Task;
using Task = System.Threading.Tasks.Task;

namespace Framework.Tests;

/// <summary>The queue, its workers and the socket client, in both modes, against a real server.</summary>
public sealed class TransferTests : IDisposable
{
    readonly LocalServer server = new();
    readonly List<HttpDownload> queues = [];

    public void Dispose()
    {
        queues.ForEach(queue => queue.Dispose());
        server.Dispose();
    }

    [Fact]
    public void The_request_is_exactly_what_the_servers_know()
    {
        Uri uri = new("http://host:8080/a b/文?q=1");
        // The handler may be null here because the task is just turned into text and not run.
        string Request(long start, long end) =>
            Encoding.UTF8.GetString(HttpUtil.BuildHeaders(uri, new(uri.ToString(), "", null!, 1, start, end), null));

        // An end of -1 leaves the range open, as in "bytes=0-". The raw string takes its line
        // breaks from the source file, so they are turned into the CRLF that HTTP wants.
        Assert.Equal("""
            GET /a%20b/%E6%96%87?q=1 HTTP/1.1
            Accept: text/html, application/xhtml+xml, */*
            Referer: http://host:8080/a%20b/%E6%96%87?q=1
            Accept-Language: zh-CN
            User-Agent: Mozilla/5.0 (compatible; MSIE 9.0; Windows NT 6.1; WOW64; Trident/5.0)
            Accept-Encoding: gzip, deflate
            Host: host
            Connection: Keep-Alive
            Cache-Control: no-cache
            Range:bytes=0-


            """.ReplaceLineEndings("\r\n"), Request(0, -1));
        Assert.EndsWith("\r\nRange:bytes=100-199\r\n\r\n", Request(100, 199));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Fetches_a_file_from_the_middle_to_the_end(bool async)
    {
        byte[] file = new byte[3_000_000];
        // The fixed seed gives the same file in each run, and random content would show pieces
        // that are lost, doubled or swapped.
        new Random(1).NextBytes(file);
        server.Files["file"] = file;

        Seen seen = Run(async, "file", start: 1000);

        Assert.True(seen.Finished);
        Assert.True(seen.Body.ToArray().AsSpan().SequenceEqual(file.AsSpan(1000)));
    }

    // Status line and headers, body, what the handler hears at the end: code and text, or nothing after a success.
    public static TheoryData<string, string, int?, string> Responses => new()
    {
        { "HTTP/1.1 200 OK\r\ncontent-length: 5\r\nContent-Type: text/plain; charset=utf-8", "hello", null, "" },
        { "HTTP/1.1 206 Partial\nContent-Length: 5", "hello and more than announced", null, "" },
        { "HTTP/1.1 200 OK", "", null, "" },
        { "HTTP/1.1 416 No\r\nContent-Length: 0", "", -7, "HTTP返回了错误状态码{0}416" },
        { "HTTP/1.1 302 Found\r\nLocation: http://other/", "", -7, "HTTP返回了错误状态码{0}302" },
        { "HTTP/1.1 200 OK\r\nLocation: http://other/\r\nContent-Length: 5", "hello", -10, "不支持跳转" },
        { "HTTP/1.1 200 OK\r\nContent-Encoding: x-gzip\r\nContent-Length: 5", "hello", -2, "不支持GZip模式" },
        { "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked", "5\r\nhello\r\n0\r\n\r\n", -1, "不支持分块模式" },
        { "HTTP/1.1 200 OK\r\nContent-Length: many", "hello", -9, "" },
        { "HTTP/1.1 200 OK\r\nContent-Length: 9", "hello", -5, "" },
    };

    [Theory, MemberData(nameof(Responses))]
    public void Ends_with_the_code_that_the_response_deserves(string head, string body, int? code, string text)
    {
        foreach (bool async in new[] { false, true })
        {
            // In two halves, the first cut inside the header's end.
            string ends = head.Contains('\r') || !head.Contains('\n') ? "\r\n\r\n" : "\n\n";
            byte[] response = Encoding.UTF8.GetBytes(head + ends + body);
            // The heads are plain ASCII, so characters count as bytes. "HTTP/1.1 200 OK" has 15,
            // and the cut at 16 leaves the first \r in one half and \n\r\n with the body in the
            // other. The parser has to recognise the end of the header across two reads.
            int cut = head.Length + 1;
            server.Answer = async (_, to) =>
            {
                await to.WriteAsync(response.AsMemory(0, cut));
                await Task.Delay(20);
                await to.WriteAsync(response.AsMemory(cut));
            };

            Seen seen = Run(async, "");

            Assert.Equal((code is null, code), (seen.Finished, seen.Code));
            // The asynchronous mode puts "@" where the synchronous one puts ":", so the 416 row
            // expects "...@416" or "...:416". Rows with an empty text accept any wording.
            Assert.StartsWith(string.Format(text, async ? "@" : ":"), seen.Text);
            // What arrived has to be the beginning of the body, not all of it: with a
            // Content-Length of 5, "hello and more than announced" ends after "hello".
            if (code is null) Assert.StartsWith(Encoding.UTF8.GetString(seen.Body.ToArray()), body);
            if (code is null && !async) Assert.Equal(seen.Task.Size, seen.Body.Length);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_server_that_is_gone_is_an_error(bool async)
    {
        // Dispose of the test class closes the server a second time, so LocalServer has to bear
        // that.
        server.Dispose();
        Seen seen = Run(async, "file");
        Assert.False(seen.Finished);
        Assert.Equal(TASK_STATE.Error, seen.Task.State);
        Assert.NotNull(seen.Code);
    }

    sealed class Faulty : DownloadHandler
    {
        public int Told;

        public void OnDataStream(DownloadTask task, byte[] data, int length) { }
        public void OnFinished(DownloadTask task) { }

        public void OnError(DownloadTask task, int errorcode, string errordesc)
        {
            // Several workers can report at the same moment, and a plain increment could lose a
            // count.
            Interlocked.Increment(ref Told);
            throw new InvalidOperationException("a script's mistake");
        }
    }

    /// <summary>On threads that nobody else guards; and each has to be there for the next task.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_handler_that_fails_ends_neither_the_program_nor_the_queue(bool async)
    {
        Faulty faulty = new();
        HttpDownload queue = Queue(async);
        // Twelve tasks are more than the five that run at once. If each exception cost a worker,
        // the later tasks would find none and Told would stop short of 12.
        for (int i = 0; i < 12; i++) queue.Request(server.Url("none"), "", faulty, 0, -1);
        Until(() => faulty.Told == 12);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_server_whose_certificate_nobody_vouches_for_hears_no_request(bool async)
    {
        using LocalServer secure = new(secure: true);
        secure.Files["file"] = [1];
        Seen seen = new();
        Queue(async).Request(secure.Url("file"), "", seen, 0, -1);
        Until(() => seen.Ended);
        Assert.Contains("certificate", seen.Text);
        // The handshake comes before the request, so a client that rejects the certificate has not
        // yet revealed the path it wanted.
        Assert.Empty(secure.Requests);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Runs_five_at_once_in_order_and_skips_what_was_removed(bool async)
    {
        using SemaphoreSlim answers = new(0);
        server.Answer = async (_, to) =>
        {
            // The semaphore starts at zero, so every request hangs here until the test releases
            // it, and the running tasks stay countable.
            await answers.WaitAsync();
            await LocalServer.Send(to, 200, "x"u8.ToArray());
        };
        HttpDownload queue = Queue(async);
        List<Seen> seen = [];
        for (int i = 0; i < 8; i++)
        {
            Seen one = new();
            one.Task = queue.ReqTask(server.Url($"{i}"), "", one, 0, -1);
            Assert.Equal((uint)i + 1, queue.Request(one.Task));
            seen.Add(one);
        }
        Until(() => server.Requests.Count == 5);
        // IDs start at 1 while paths start at 0, so task 7 is path "6" and seen[6]. It is still
        // waiting behind the first five when it is removed.
        queue.RemoveTask(7);
        // Gives a sixth request time to show up if the limit did not hold. The paths are then
        // sorted, since five workers may reach the server in any order.
        Thread.Sleep(50);
        Assert.Equal(["0", "1", "2", "3", "4"], server.Requests.Select(request => request.Path).Order());

        answers.Release(8);
        Until(() => seen.Where(one => one.Task.ID != 7).All(one => one.Finished));
        // A removed task hears nothing at all, neither a finish nor an error.
        Assert.False(seen[6].Ended);
        Assert.DoesNotContain(server.Requests, request => request.Path == "6");
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Stopping_ends_a_running_transfer_and_a_later_request_works_again(bool async)
    {
        server.Answer = async (_, to) =>
        {
            await to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 1000000\r\n\r\n"u8.ToArray());
            // A million bytes in pieces of 1000 with pauses of 5 ms take at least five seconds, so
            // the stop falls in the middle of the transfer.
            for (int i = 0; i < 1000; i++)
            {
                await to.WriteAsync(new byte[1000]);
                await Task.Delay(5);
            }
        };
        HttpDownload queue = Queue(async);
        Seen seen = new();
        seen.Task = queue.ReqTask(server.Url(""), "", seen, 0, -1);
        queue.Request(seen.Task);
        Until(() => seen.Task.Length > 0);
        // Taken before Dispose, so that the wait below watches the workers that were running then,
        // whatever the queue holds later.
        IHttpThread workers = queue.m_ThreadMgr;
        queue.Dispose();
        Until(() => seen.Ended && !workers.IsRunning());
        Assert.Equal(-8, seen.Code);

        server.Answer = null;
        server.Files["file"] = [1];
        Seen next = new();
        queue.Request(server.Url("file"), "", next, 0, -1);
        Until(() => next.Finished);
    }

    HttpDownload Queue(bool async)
    {
        HttpDownload queue = new(async);
        queues.Add(queue);
        return queue;
    }

    Seen Run(bool async, string path, long start = 0)
    {
        HttpDownload queue = Queue(async);
        Seen seen = new();
        seen.Task = queue.ReqTask(server.Url(path), "", seen, start, -1);
        queue.Request(seen.Task);
        Until(() => seen.Ended);
        return seen;
    }

    /// <summary>
    /// Polls until the condition holds and fails the test after 20 seconds, so a lost callback
    /// doesn't hang the run.
    /// </summary>
    static void Until(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, 20_000), "nothing happened for 20 seconds");

    sealed class Seen : DownloadHandler
    {
        public DownloadTask Task = null!;
        public readonly MemoryStream Body = new();
        public int? Code;
        public string Text = "";
        /// <summary>
        /// Ended is written last and is volatile, so a test that sees it true also sees the code,
        /// text and body written before it.
        /// </summary>
        public volatile bool Finished, Ended;

        public void OnDataStream(DownloadTask task, byte[] data, int length) => Body.Write(data, 0, length);
        public void OnFinished(DownloadTask task) => End(true);

        public void OnError(DownloadTask task, int errorcode, string errordesc)
        {
            (Code, Text) = (errorcode, errordesc);
            End(false);
        }

        void End(bool finished)
        {
            Assert.False(Ended);
            Finished = finished;
            Ended = true;
        }
    }
}
