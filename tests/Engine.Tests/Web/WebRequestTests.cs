/*
 * Sends requests to a LocalServer, or to files, and checks what the server saw and what the
 * request reports. A test sets Files or Answer first, then sends, and waits by Finish, which runs
 * the posted work of the Dispatcher on the test's own thread, or by Block. Receiver stands at the
 * other end of streamed downloads and is filled during Finish, so the tests decide when data is
 * taken.
 */
using System.IO.Compression;
using System.Diagnostics;
using System.Text;
using Engine;
using WebRequest = Engine.WebRequest;

public sealed class WebRequestTests : IDisposable
{
    readonly LocalServer server = new();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Each row holds the method, the maker of the request, and the body and content type that the
    /// server must see. In the form a space becomes "+", "&amp;" becomes %26 so that it does not
    /// end the field, and 名 becomes its three UTF-8 bytes.
    /// </summary>
    public static TheoryData<string, Func<string, WebRequest>, string, string?> Uploads => new()
    {
        { "GET", WebRequest.Get, "", null },
        { "POST", url => WebRequest.Post(url, "{}"u8.ToArray(), "application/json;charset=utf-8"), "{}", "application/json;charset=utf-8" },
        { "PUT", url => WebRequest.Put(url, "abc"u8.ToArray(), "text/plain"), "abc", "text/plain" },
        {
            "POST", url => WebRequest.Post(url, new WebForm().Add("name", "a b&c").Add("名", "1")),
            "name=a+b%26c&%E5%90%8D=1", "application/x-www-form-urlencoded"
        },
    };

    [Theory, MemberData(nameof(Uploads))]
    public void Sends_what_it_was_given(string method, Func<string, WebRequest> make, string body, string? contentType)
    {
        server.Answer = (_, to) => LocalServer.Send(to, 200, "好"u8.ToArray(), "X-Answer: yes");
        WebRequest request = make(server.Url("path?q=1"));
        request.SetHeader("X-Own", "7");

        Finish(request.Send());

        // The server queues a request before it answers, so one that has got its answer is sure to
        // be here.
        Assert.True(server.Requests.TryDequeue(out LocalRequest? seen));
        Assert.Equal((method, "path?q=1", body, contentType, "7"),
            (seen.Method, seen.Path, Encoding.UTF8.GetString(seen.Body), seen.Header("Content-Type"), seen.Header("X-Own")));
        Assert.Equal((200, "好", "yes", null, 1f),
            (request.StatusCode, request.Text, request.ResponseHeader("x-answer"), request.Error, request.Progress));
    }

    [Fact]
    public void A_form_with_a_file_goes_in_parts()
    {
        server.Answer = (_, to) => LocalServer.Send(to, 200, []);
        Finish(WebRequest.Post(server.Url(""), new WebForm().Add("id", "5").AddFile("file", [1, 2, 3], "log.txt")).Send());

        Assert.True(server.Requests.TryDequeue(out LocalRequest? seen));
        // Latin-1 turns each byte into the character of the same number, so the file's bytes 1, 2,
        // 3 can be matched as text. In the pattern, (?s) lets the dot cross line ends.
        string body = Encoding.Latin1.GetString(seen.Body);
        Assert.StartsWith("multipart/form-data; boundary=", seen.Header("Content-Type"));
        Assert.Matches("(?s)name=\"?id\"?\r\n\r\n5\r\n.*name=\"?file\"?; filename=\"?log.txt\"?.*\r\n\r\n\u0001\u0002\u0003\r\n", body);
    }

    [Fact]
    public void Tells_an_error_of_the_server_from_one_of_the_network()
    {
        server.Files["half"] = new byte[1000];
        // The head promises 1000 bytes and 500 come, which counts as an error of the network, and
        // the half is not handed out. The 404 goes through Send, which does not cut.
        server.CutAfter = 500;
        WebRequest missing = Finish(WebRequest.Get(server.Url("missing")).Send());
        Assert.Equal((true, false, 404, "nothing here"), (missing.HttpError, missing.NetworkError, missing.StatusCode, missing.Text));

        WebRequest cut = Finish(WebRequest.Get(server.Url("half")).Send());
        Assert.Equal((false, true, 0), (cut.HttpError, cut.NetworkError, cut.Data.Length));

        // Port is kept after the server has stopped, so Url still gives an address, at which
        // nobody listens now.
        server.Dispose();
        WebRequest refused = Finish(WebRequest.Get(server.Url("")).Send());
        Assert.Equal((false, true, 0), (refused.HttpError, refused.NetworkError, refused.StatusCode));
        Assert.NotNull(refused.Error);
    }

    [Theory]
    [InlineData("packed", null)]
    [InlineData("round and round", "from one address to the next")]
    [InlineData("long", "more than the 1000")]
    [InlineData("bomb", "more than 1000")]
    public void Unpacks_what_came_packed_and_refuses_what_never_ends(string path, string? error)
    {
        static byte[] Pack(int length)
        {
            MemoryStream packed = new();
            // The packer writes its last block and checksum when it is disposed, so that must
            // happen before ToArray, which still works on the closed stream.
            using (GZipStream gzip = new(packed, CompressionMode.Compress)) gzip.Write(Enumerable.Repeat((byte)'a', length).ToArray());
            return packed.ToArray();
        }
        // The choice goes by the path of the test, not by the one requested, so /round gets the
        // same redirect again, without end.
        server.Answer = (_, to) => path switch
        {
            "packed" => LocalServer.Send(to, 200, Pack(1000), "Content-Encoding: gzip"),
            "bomb" => LocalServer.Send(to, 200, Pack(100_000), "Content-Encoding: gzip"),
            "long" => LocalServer.Send(to, 200, new byte[1001]),
            _ => LocalServer.Send(to, 302, [], "Location: /round"),
        };
        using WebRequest request = WebRequest.Get(server.Url(path.Replace(' ', '-')));
        // Exactly 1000 bytes are still allowed, as "packed" shows. The bomb is far smaller than
        // that on its way, so the limit has to hold for the unpacked bytes.
        request.MostBytes = 1000;
        request.Send().Block();
        if (error == null) Assert.Equal((null, new string('a', 1000)), (request.Error, request.Text));
        else Assert.Contains(error, request.Error);
    }

    [Fact]
    public void Ends_by_its_time_out_or_by_an_abort_while_the_server_is_silent()
    {
        server.Answer = (_, _) => Task.Delay(Timeout.Infinite);
        WebRequest slow = WebRequest.Get(server.Url(""));
        slow.Timeout = 1;
        WebRequest aborted = WebRequest.Get(server.Url("")).Send();
        slow.Send();

        // An abort counts at once, before any posted work has run, and leaves the other request
        // alone.
        aborted.Abort();
        Assert.True(aborted.Done && aborted.NetworkError);
        Assert.False(slow.Done);
        Assert.Contains("1 seconds", Finish(slow).Error);
    }

    [Fact]
    public void Reads_files_by_address_or_path()
    {
        string path = Path.Combine(Path.GetTempPath(), $"web {Guid.NewGuid():N}%20#.txt");
        File.WriteAllText(path, "内容");
        foreach (string address in new[] { path, "file://" + path, "FILE://" + Uri.EscapeDataString(path).Replace("%2F", "/") })
        {
            WebRequest file = WebRequest.Get(address).Send();
            file.Block();
            Assert.Equal((null, 200, "内容"), (file.Error, file.StatusCode, file.Text));
        }
        File.Delete(path);
        Assert.Contains(path, Finish(WebRequest.Get("file://" + path).Send()).Error);
    }

    /// <summary>
    /// A lone E9 is é in ISO-8859-1 but broken UTF-8, which gives U+FFFD when the charset is
    /// missing or unknown. C3 A9 would be é in UTF-8, so 茅 proves that gb2312 was used.
    /// </summary>
    [Theory]
    [InlineData("text/plain; charset=\"ISO-8859-1\"; x=1", "é")]
    [InlineData("text/plain;charset=gb2312", "茅")]
    [InlineData("text/plain;charset=no-such", "\uFFFD")]
    [InlineData(null, "\uFFFD")]
    public void Decodes_by_the_charset_of_the_content_type(string? contentType, string expected) =>
        Assert.StartsWith(expected, WebText.Decode(contentType?.Contains("gb") == true ? [0xC3, 0xA9] : [0xE9], contentType));

    [Fact]
    public void A_certificate_that_nobody_vouches_for_ends_the_request()
    {
        using LocalServer secure = new(secure: true);
        WebRequest request = Finish(WebRequest.Get(secure.Url("")).Send());

        Assert.True(request.NetworkError);
        Assert.Contains("certificate", request.Error);
        // The server reads a request only after the TLS handshake, so an empty queue means that
        // nothing was sent to a stranger.
        Assert.Empty(secure.Requests);
    }

    [Fact]
    public void Streams_to_a_receiver_no_faster_than_it_takes()
    {
        byte[] body = new byte[30_000_000];
        new Random(1).NextBytes(body);
        server.Files["big"] = body;
        Receiver receiver = new();
        WebRequest request = WebRequest.Get(server.Url("big"));
        request.Receiver = receiver;
        request.Send();

        // Pieces reach the receiver only through the posted work, which does not run during this
        // sleep. The download must have begun, yet stop far below 30,000,000 bytes instead of
        // piling them up.
        Thread.Sleep(300); // nobody takes anything yet
        Assert.InRange(request.DownloadedBytes, 1, 2_000_000);
        Assert.Equal(0, receiver.Body.Length);

        Finish(request);
        Assert.Equal((body.Length, true), (receiver.Announced, receiver.Completed));
        Assert.True(receiver.Body.ToArray().AsSpan().SequenceEqual(body));
    }

    [Fact]
    public void A_receiver_can_end_the_download()
    {
        server.Files["big"] = new byte[30_000_000];
        Receiver receiver = new() { Limit = 100_000 };
        WebRequest request = WebRequest.Get(server.Url("big"));
        request.Receiver = receiver;

        Assert.True(Finish(request.Send()).NetworkError);
        Assert.False(receiver.Completed);
        // Receive writes a piece before it compares with Limit, so the last one may lead past
        // 100,000, but by no more than its own 16384 bytes.
        Assert.InRange(receiver.Body.Length, 100_000, 100_000 + 16384);
    }

    /// <summary>
    /// Waits at most 20 s. Without RunPosted a request with a receiver would not get on, as its
    /// pieces are handed over there.
    /// </summary>
    static WebRequest Finish(WebRequest request)
    {
        for (Stopwatch watch = Stopwatch.StartNew(); !request.Done; Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed.TotalSeconds < 20, "the request does not end");
            Dispatcher.RunPosted();
        }
        return request;
    }

    sealed class Receiver() : WebReceiver(16384)
    {
        public readonly MemoryStream Body = new();
        public long Announced, Limit = long.MaxValue;
        public bool Completed;

        public override void ReceiveLength(long length) => Announced = length;
        public override void Complete() => Completed = true;

        public override bool Receive(byte[] data, int length)
        {
            Body.Write(data, 0, length);
            return Body.Length < Limit;
        }
    }
}
