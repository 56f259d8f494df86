/*
 * Fetches from a local server through the different HTTP clients and checks what their callbacks
 * hear, along with the task executor and the ping figures. A test fills server.Files or replaces
 * server.Answer, starts a request and calls Until, which steps the world until a condition holds.
 * Fetch does this for one request through CHttp and returns its record and outcome. The list
 * server.Requests tells how often and with what the server was asked, and some tests also use it
 * to wait for a request to arrive.
 */
using System.Collections;
using Engine;
using Ostra.Base;
using Ostra.Script;
using static Ostra.Base.EMHTTP_METHOD;

namespace Framework.Tests;

public sealed class HttpTests : IDisposable
{
    readonly World world = new(followRealTime: true);
    readonly LocalServer server = new();

    public void Dispose()
    {
        server.Dispose();
        world.Dispose();
    }

    // What the server does, and the start of the error that each way of fetching reports, or nothing for a success.
    [Theory]
    [InlineData("answers", "", "", "", "")]
    [InlineData("sends nothing", "", "", "", "")]
    [InlineData("misses it", "6|404 Not Found", "0|NotFound:", "404|30:404:", "404|CEngineWebRequest request error:5000:404:")]
    [InlineData("cuts it short", "6|", "0|ReceivedData EndRead fail:", "200|30:200:", "200|CEngineWebRequest request error:5000:200:")]
    [InlineData("tells no length", "", "", "", "")]
    [InlineData("tells no length of nothing", "", "", "", "")]
    [InlineData("announces two gigabytes", "6|2147483647 bytes are more", "0|2147483647 bytes are more", "200|30:200:2147483647 bytes are",
        "200|CEngineWebRequest request error:5000:200:2147483647 bytes are")]
    [InlineData("is gone", "6|", "0|", "0|30:0:", "0|CEngineWebRequest request error:5000:0:")]
    public void Every_way_of_fetching_tells_its_caller_once_how_it_went(string what, params string[] errors)
    {
        // "answers" sends é as the single byte E9 of the charset that its header names, "tells no
        // length" sends it in UTF-8, and both must read "éte". Without a length, the end of the
        // connection is the end of the body. The last branch announces 9 bytes and sends 4.
        server.Answer = (_, to) => what switch
        {
            "answers" => LocalServer.Send(to, 200, [0xE9, (byte)'t', (byte)'e'], "Content-Type: text/plain; charset=\"ISO-8859-1\"; x=1"),
            "sends nothing" => LocalServer.Send(to, 200, []),
            "tells no length" => to.WriteAsync("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\néte"u8.ToArray()).AsTask(),
            "tells no length of nothing" => to.WriteAsync("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n"u8.ToArray()).AsTask(),
            "announces two gigabytes" => to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 2147483647\r\n\r\nhalf"u8.ToArray()).AsTask(),
            "misses it" => LocalServer.Send(to, 404, "no"u8.ToArray()),
            _ => to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"u8.ToArray()).AsTask(),
        };
        // The server is disposed again after the test, so it has to bear that twice, and Url must
        // still work in between.
        if (what == "is gone") server.Dispose();

        for (EMHTTP_METHOD way = EMHTTP_METHOD_WWW; way < EMHTTP_MAX; way++)
        {
            (CCallbackResponse response, bool success) = Fetch(way, server.Url("file"));
            // The way serves as index into errors, so the columns of the data must stand in the
            // order of the enum. An empty column means that success is expected.
            Assert.Equal((way, errors[(int)way] == ""), (way, success));
            Assert.StartsWith(errors[(int)way], response.error ?? "");
            if (success) Assert.Equal(what is "answers" or "tells no length" ? "éte" : "", response.text);
        }
    }

    [Fact]
    public void A_request_that_cannot_start_fails()
    {
        Assert.False(Fetch(EMHTTP_METHOD_HTTPWEB, "ftp://nowhere/").Success);
        // A way outside the enum or an empty address makes Request itself return false; the last
        // call doesn't even need a record. The ftp address above fails through the callback
        // instead, for which Fetch waits.
        Assert.False(CHttp.Instance.Request((EMHTTP_METHOD)(-1), "http://x/", new CCallbackResponse(), -1));
        Assert.False(CHttp.Instance.Request(EMHTTP_MAX, "http://x/", new CCallbackResponse(), -1));
        Assert.False(CHttp.Instance.Request(EMHTTP_METHOD_WWW, "", null, -1));
    }

    [Fact]
    public void Large_bodies_arrive_whole()
    {
        byte[] body = new byte[3_000_000];
        // The fixed seed gives the same bytes on each run, and random content shows a chunk that
        // landed in the wrong place, which zeros would hide.
        new Random(1).NextBytes(body);
        server.Files["big"] = body;
        for (EMHTTP_METHOD way = EMHTTP_METHOD_WWW; way < EMHTTP_MAX; way++)
            Assert.Equal(body, Fetch(way, server.Url("big")).Response.data);
    }

    [Fact]
    public void A_silent_server_is_given_up_after_the_time_that_the_way_allows()
    {
        // The header and 4 of 9 bytes arrive, then nothing more: the client knows status 200 but
        // can't finish, so only a time limit ends the request.
        server.Answer = async (_, to) =>
        {
            await to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"u8.ToArray());
            await System.Threading.Tasks.Task.Delay(Timeout.Infinite);
        };
        Assert.False(Fetch(EHHTTP_METHOD_ENGINEWEB, server.Url(""), timeout: 1).Success); // by the first of its two limits
        // The error carries the limit in milliseconds, 1000 for the one second given, and the
        // status that had already come.
        Assert.StartsWith("6|CEngineWebRequestReadTimout:1000:200:",
            Fetch(EHHTTP_METHOD_ENGINEWEB_TIMEOUT, server.Url(""), timeout: 1).Response.error);

        // The watchdog of the HTTP client ticks once a second: here it ticks by hand.
        CCallbackResponse response = new() { callback = (_, _) => { } };
        CHTTPWebRequest request = new();
        Assert.True(request.Request(EMHTTP_METHOD_HTTPWEB, server.Url(""), response, -1));
        // Two fetches came before, so the third request is this one; ticking starts only once it
        // has reached the server.
        Until(() => server.Requests.Count == 3);
        // At one second a tick, 31 ticks go past the 30,000 ms that hold when the timeout is given
        // as -1.
        for (int i = 0; i < 31; i++) request.Watch();
        Assert.Equal("6|RequestTimeout:30000", response.error);
    }

    [Fact]
    public void The_executor_goes_on_behind_the_last_task_stepped()
    {
        List<string> steps = [];
        RunableTaskExecutor executor = RunableTaskExecutor.instance;
        Assert.Same(executor, CHttp.Instance.m_pTaskPoolExcutor);
        Assert.Equal(99, executor.mConcurrentCount);
        executor.SetMaxConcurrent(2);
        executor.AddTask(new Steps("a", steps, 9));
        executor.AddTask(new Steps("bad", steps, 0));
        executor.AddTask(new Steps("b", steps, 1));
        executor.AddTask(new Steps("c", steps, 9));

        // Select runs its body as ToArray draws from it, so each of the four turns clears the
        // list, steps one frame and keeps the names that this frame stepped.
        string[] frames = Enumerable.Range(0, 4).Select(_ =>
        {
            steps.Clear();
            world.Step(0.01);
            return string.Join(' ', steps);
        }).ToArray();

        // With two tasks a frame: a and bad run, and bad ends; b and c follow; then it is the turn
        // of a again and of b, which ends with its second step; c and a remain. Starting from the
        // front in each frame would leave c to starve.
        Assert.Equal(["a bad", "b c", "a b", "c a"], frames);
        Assert.Equal(Clock.Frame, StringEx.frameCount);
    }

    [Fact]
    public void A_download_object_reads_as_nothing_before_its_end_and_as_the_answer_after_it()
    {
        // Holds the answers back until the unfinished object has been looked at; otherwise a fast
        // server could win the race.
        TaskCompletionSource looked = new();
        server.Answer = async (request, to) =>
        {
            await looked.Task;
            // The path is the status to answer with, so one handler serves the three downloads.
            await LocalServer.Send(to, int.Parse(request.Path), "body"u8.ToArray(), "X-A: 1");
        };
        using WWW found = new(server.Url("200"), WWW.TIME_OUT);
        using WWW missing = new(server.Url("417"), WWW.TIME_OUT);
        using WWW odd = new(server.Url("418"), WWW.TIME_OUT);
        Assert.Equal(("", 0, 0f), (found.text, found.responseHeaders.Count, found.progress));

        looked.SetResult();
        Until(() => !found.keepWaiting && missing.isDone && odd.isDone);

        Assert.Equal((null, "body", "HTTP/1.1 200 OK", "1"),
            (found.error, found.text, found.responseHeaders["STATUS"], found.responseHeaders["X-A"]));
        // For 418 no phrase follows the number, so the error ends in a blank. The body can be read
        // despite the error.
        Assert.Equal(("417 Expectation Failed", "418 ", "body"), (missing.error, odd.error, odd.text));
    }

    [Fact]
    public void Header_lines_are_read_by_name_and_joined()
    {
        // The first line goes under STATUS. Names are put in capitals, so the two spellings of the
        // cookie header meet and their values are joined with a comma. The line "nothing:here",
        // with no blank behind its colon, yields no entry.
        Dictionary<string, string> headers =
            WWW.ParseHTTPHeaderString("HTTP/1.1 200 OK\nSet-Cookie: a=1\r\nset-cookie: b=2\nnothing:here\n");
        Assert.Equal(["STATUS", "HTTP/1.1 200 OK", "SET-COOKIE", "a=1,b=2"], WWW.FlattenedHeadersFrom(headers)!);
    }

    [Fact]
    public void A_mirror_fetch_asks_all_addresses_and_goes_on_until_its_caller_is_content()
    {
        server.Files["list"] = "old"u8.ToArray();
        server.Files["other"] = "else"u8.ToArray();
        List<string> seen = [];
        MirrorHttp fetch = new() { timeout = 20 };
        // Drives the rounds: on "old" it clears finish, which asks for another round; on "bad" it
        // throws, which counts as no answer, so the fetch goes on; on "new" it returns and leaves
        // finish alone, which ends the fetch. Each time it first changes the file for the next
        // round.
        fetch.callback = _ =>
        {
            seen.Add(fetch.Cache["list"]!.text);
            if (seen[^1] == "new") return;
            server.Files["list"] = seen[^1] == "old" ? "bad"u8.ToArray() : "new"u8.ToArray();
            if (seen[^1] == "bad") throw new FormatException("what can't be taken is no answer");
            fetch.finish = false;
        };
        // One of the two addresses has nothing to give, and the other is enough for the key.
        fetch.SetUrls("list", [server.Url("missing"), server.Url("list")]);
        fetch.SetUrls("other", [server.Url("other")]);
        fetch.Start();

        Until(() => fetch.finish);

        Assert.Equal(("old", "new", "else"), (seen[0], seen[^1], fetch.Cache["other"]!.text));
        Assert.Null(fetch.callback);
        // Three addresses are asked in a round and more than one round is needed, so at least six
        // requests must have come.
        Assert.Equal(6, server.Requests.Take(6).Count(request => request.Path is "missing" or "list" or "other"));
    }

    [Fact]
    public void Eleven_requests_leave_in_two_batches()
    {
        MirrorHttp fetch = new();
        fetch.SetUrls("key", [.. Enumerable.Range(0, 6).Select(i => server.Url($"{i}"))]);
        // No request is ever answered, so nothing but the fetch's own pacing decides when more of
        // them leave.
        server.Answer = (_, _) => System.Threading.Tasks.Task.Delay(Timeout.Infinite);
        fetch.Start();
        // The count must be seen at exactly 8, which works because the next batch waits at least
        // half a second. With six addresses, 8 and later 12 requests mean that some are asked
        // again.
        Until(() => server.Requests.Count == 8);
        float first = Clock.RealTime;
        Until(() => server.Requests.Count == 12);
        Assert.InRange(Clock.RealTime - first, 0.5, 5);
        // Without an answer the fetch would not end by itself.
        fetch.finish = true;
    }

    [Fact]
    public void Scripts_get_the_answer_or_the_error()
    {
        HTTPReq asker = new SceneObject("asker").Add<HTTPReq>();
        server.Files["record"] = "记录"u8.ToArray();
        List<object?> heard = [];
        asker.RequestRecord(server.Url("record"), heard.Add);
        // Each answer is awaited before the next request starts, which fixes the order in heard.
        Until(() => heard.Count == 1);
        asker.RequestRecord_Raw(server.Url("missing"), (bytes, failed) => heard.Add((bytes.Length, failed)));
        Until(() => heard.Count == 2);
        HttpUtils.Instance!.Get(server.Url("missing"), 5, (_, network, http, _, code, text) => heard.Add((network, http, code, text)));
        Until(() => heard.Count == 3);
        HttpUtils.Instance.ReqPostBytes(server.Url("bytes"), [1, 2], sent => heard.Add(sent));
        Until(() => server.Requests.Count == 4);

        // The raw request gets the body of the 404 too, the 12 bytes of "nothing here", together
        // with the word that it failed. Get tells the two kinds of failure apart: the network was
        // fine, the status was not.
        Assert.Equal(["记录", (12, true), (false, true, 404, "nothing here"), true], heard);
        Assert.Equal([1, 2], server.Requests.Last().Body);
        // Announces 100,000,000 bytes and sends none of them, so the refusal must come from the
        // header alone. It counts as a network error, with an empty text.
        server.Answer = static async (_, to) => await to.WriteAsync("HTTP/1.1 200 Test\r\nContent-Length: 100000000\r\n\r\n"u8.ToArray());
        HttpUtils.Instance.Get(server.Url("endless"), 5, (_, network, _, error, _, text) => heard.Add((network, error, text)));
        Until(() => heard.Count == 5);
        Assert.Equal((true, $"100000000 bytes are more than the {Engine.WebRequest.MostInMemory} that may come", ""), heard[4]);
        // Names and values alternate. With three strings the last name has no value, and the call
        // is accepted; with four the name a stands twice, and Post throws at once instead of
        // calling back.
        HttpUtils.Instance.Post(server.Url(""), 5, ["a", "1", "a"], (_, _, _, _, _, _) => heard.Clear());
        Assert.Throws<ArgumentException>(() => HttpUtils.Instance.Post(server.Url(""), 5, ["a", "1", "a", "2"], null));
    }

    [Fact]
    public void A_picture_is_fetched_once()
    {
        HTTPReq asker = new SceneObject("asker").Add<HTTPReq>();
        server.Files["picture"] = new Texture(8, 4).ToPng();
        List<Sprite> sprites = [];
        asker.DownLoadImage(server.Url("picture"), sprites.Add);
        asker.DownLoadImage(server.Url("missing"), sprites.Add);
        // Two requests but one sprite: a picture that can't be had brings no callback.
        Until(() => sprites.Count == 1 && server.Requests.Count == 2);
        asker.DownLoadImage(server.Url("picture"), sprites.Add);

        // No frame was stepped since the last call, so the kept sprite must have been handed over
        // within it, and the server still counts two requests.
        Assert.Same(sprites[0], sprites[1]);
        Assert.Equal(new(8, 4), sprites[0].Size);
        Assert.Equal(2, server.Requests.Count);
    }

    [Fact]
    public void Ping_figures_count_every_second()
    {
        PingCheck check = new SceneObject("ping").Add<PingCheck>();
        check.Active("no host at all");
        // Activating counts as the first measurement even though the host can't be reached, with 0
        // as its time.
        Assert.Equal(new pingData("no host at all", 0, 0, 0, 1), check.GetPingData());

        void Second(float time)
        {
            (check.ping, check.delayTime) = (null, time); // as if an echo had come back after that time
            // Eleven steps of 0.1 make 1.1 seconds, safely past the one-second mark even with
            // rounding.
            for (int i = 0; i < 11; i++) world.Step(0.1);
        }
        Second(40);
        // The 20 is (0 + 40) / 2, since the first measurement weighs in with 0.
        Assert.Equal(new pingData("no host at all", 40, 40, 20, 2), check.GetPingData());
        Second(-1);
        // A negative time is no measurement and leaves the count at 2.
        Assert.Equal(2, check.countNum);
        check.Dispose();
        Second(40);
        Assert.Equal(default, check.GetPingData());
    }

    (CCallbackResponse Response, bool Success) Fetch(EMHTTP_METHOD way, string url, int timeout = -1)
    {
        List<bool> calls = [];
        CCallbackResponse response = new() { cMethod = way, url = url };
        response.callback = (record, success) =>
        {
            Assert.Same(response, record);
            calls.Add(success);
        };
        // The returned value is ignored, because the callback has to tell of failures too; a way
        // that stays silent runs into the limit of Until.
        CHttp.Instance.Request(way, url, response, timeout);
        Until(() => calls.Count > 0);
        // Three further frames give a second callback the chance to come, which Assert.Single
        // would then catch.
        for (int i = 0; i < 3; i++) world.Step(0.01);
        return (response, Assert.Single(calls));
    }

    /// <summary>
    /// Looks before it steps, so a condition that already holds costs no frame. The limit is taken
    /// from the wall clock, whatever the time in the world.
    /// </summary>
    void Until(Func<bool> condition)
    {
        for (DateTime end = DateTime.UtcNow.AddSeconds(20); !condition(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < end, "nothing happened for 20 seconds");
            world.Step(0.01);
        }
    }

    /// <summary>
    /// Adds its name once per step, count + 1 times in all: with a count of 1 it yields once and
    /// ends at the second step. A count of 9 outlasts the four frames that are looked at.
    /// </summary>
    sealed class Steps(string name, List<string> done, int count) : IRunnableTask
    {
        public IEnumerator OnExcute()
        {
            for (int i = 0; ; i++)
            {
                done.Add(name);
                if (i == count) yield break;
                if (name == "bad") throw new InvalidOperationException(name);
                yield return null;
            }
        }
    }
}
