/*
 * Drives a WebView on a simulated 1080 by 1920 page against a local HTTP server. Create must come
 * before Load, which otherwise throws; after that the panel appears under "Page/panel" and Panel,
 * Part and Shown look into it. Loading runs alongside the frames, so Until keeps stepping the page
 * until a condition holds. The tests cover margins and completion, following a layout element,
 * closing by click, and a response that never ends.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.Script;

namespace Framework.Tests;

public sealed class WebViewTests : IDisposable
{
    readonly LocalServer server = new();
    readonly Page page = new();
    readonly WebView view;

    public WebViewTests()
    {
        page.World.Drawing.ScreenSize = new(1080, 1920);
        view = new SceneObject("Web").Add<WebView>();
    }

    public void Dispose()
    {
        page.Dispose();
        server.Dispose();
    }

    PagePanel Panel => view.webViewGo!.Get<PagePanel>()!;

    SceneObject Part(string path) => view.webViewGo!.Transform.Find("Page/panel" + path)!.SceneObject;
    string Shown() => string.Join("|", Part("/window/rows").GetAllInChildren<Text>(true).Select(text => text.text));

    /// <summary>
    /// Steps frames until the condition holds, with a short sleep so that the server's threads get
    /// time; the assertion ends the wait after ten seconds instead of letting a test hang.
    /// </summary>
    void Until(Func<bool> condition)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.InRange(watch.Elapsed.TotalSeconds, 0, 10);
            page.Frames();
            Thread.Sleep(1);
        }
    }

    [Fact]
    public void A_page_is_shown_in_its_frame_and_told_once()
    {
        server.Files["news"] = "<p>Hello<p>you"u8.ToArray();
        int told = 0;
        Assert.Throws<InvalidOperationException>(() => view.Load(server.Url("news"), true));
        view.Create("page");
        view.SetMargin(50, 50, 150, 50);
        // The margins come off the screen: 1080 - 50 - 50 = 980 wide and 1920 - 50 - 150 = 1720
        // high. After the turn below, the same margins give 1820 by 880.
        Assert.Equal(new Rect(50, 50, 980, 1720), Panel.Frame);
        view.SetLoadCompleteHandler(() => told++);
        view.Load(server.Url("news"), true);
        Assert.True(Panel.Visible);
        Until(() => told > 0);
        page.Frames();
        Assert.Equal("Hello|you", Shown());

        view.Load(server.Url("missing"), false);
        Until(() => Shown() != "Hello|you" && !Shown().StartsWith("Loading"));
        // The failed load changed what is shown but didn't call the handler, so the count stays at
        // one.
        Assert.Equal(1, told);

        page.World.Drawing.ScreenSize = new(1920, 1080);
        page.Frames();
        Assert.Equal(new Rect(50, 50, 1820, 880), Panel.Frame);
        view.Destroy();
        page.Frames();
        view.Destroy();
        Assert.Null(view.webViewGo);
    }

    [Fact]
    public void It_follows_an_element_and_closes_when_it_may()
    {
        Image place = page.Put<Image>("place", new(100, 200, 600, 800));
        view.Create("page");
        view.SetPanelform(place.Layout!);
        view.ShowView();
        place.Layout!.AnchoredPosition += new Vector2(40, 0);
        page.Frames();
        Span<Vector3> corners = stackalloc Vector3[4];
        Part("").Layout!.GetWorldCorners(corners);
        // The moved element begins at 100 + 40 = 140, and its size of 600 by 800 puts the opposite
        // corner at 740, 1000.
        Assert.Equal([new(140, 200, 0), new(740, 1000, 0)], [corners[0], corners[2]]);

        view.SetShouldClose(false);
        page.Click(730, 250);
        Assert.True(Panel.Visible);
        view.SetShouldClose(true);
        page.Click(700, 250);
        Assert.False(Panel.Visible);
    }

    [Fact]
    public void A_page_without_end_is_shown_as_far_as_it_makes_sense()
    {
        server.Answer = async (_, to) =>
        {
            await to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\n\r\n"u8.ToArray());
            byte[] more = [.. Enumerable.Repeat("<p>more"u8.ToArray(), 1000).SelectMany(one => one)];
            while (true) await to.WriteAsync(more);
        };
        bool told = false;
        view.Create("page");
        view.SetLoadCompleteHandler(() => told = true);
        view.Load(server.Url("endless"), true);
        // The server never finishes its answer, so the handler can only run if the view stops
        // reading by itself.
        Until(() => told);
        Assert.StartsWith("more|more", Shown());
    }
}
