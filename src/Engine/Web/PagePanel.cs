/*
 * Fetches a page, turns it into paragraphs on a worker thread and lays them out as labels in a
 * scrolling panel. Load starts the request and OnLateUpdate polls it: once it is done, Take starts
 * the reading task, and once that is over, the private Show writes the text and calls Finished.
 * The fields request and reading hold the state: the first alone means fetching, both mean
 * reading, neither means idle. The task gets only a copy of the bytes and the type; scene objects
 * are changed outside it.
 */
using System.Text;

namespace Engine;

/// <summary>
/// A web page above the game, as the text that it holds; the system's browser shows the rest at a click. It lies in a frame on the
/// screen, or over an element that it follows.
/// </summary>
public sealed class PagePanel : Component
{
    const int MostBytes = 2 << 20;
    const float Bar = 110;
    static readonly Color paper = new(0.98f, 0.97f, 0.95f), ink = new(0.13f, 0.14f, 0.18f), quiet = new(0.87f, 0.87f, 0.88f);

    SceneObject? screen;
    LayoutRect panel = null!, window = null!, rows = null!, bar = null!;
    ScrollArea scroll = null!;
    Text title = null!;
    WebRequest? request;
    Task<PageText>? reading;
    Body body = new();
    Vector2 screenSize;
    string address = "";

    /// <summary>Asked when the player wants to close the panel; without it he may.</summary>
    [Runtime] public Func<PagePanel, bool>? ShouldClose;
    /// <summary>The page is there: with the server's answer code and the address.</summary>
    [Runtime] public Action<PagePanel, int, string>? Finished;
    /// <summary>There is no page: with the answer code, 0 if nobody answered, and the reason.</summary>
    [Runtime] public Action<PagePanel, int, string>? Failed;
    /// <summary>The screen has another size, and perhaps another shape.</summary>
    [Runtime] public Action<PagePanel, ScreenOrientation>? OrientationChanged;

    /// <summary>In pixels of the screen, from its upper left corner. One without a size is the whole screen.</summary>
    public Rect Frame { get; set; }
    /// <summary>An element that it covers, in place of the frame.</summary>
    public LayoutRect? Followed { get; set; }

    /// <summary>The row with the title and the buttons.</summary>
    public bool ShowsBar { get; set; } = true;
    public bool Visible => screen is { Alive: true, Active: true };

    public void Show()
    {
        // The panel is built at its first use, by this or by Load, whichever comes first.
        if (!screen) Build();
        screen!.Active = true;
        Place();
    }

    public void Hide()
    {
        if (screen) screen!.Active = false;
    }

    /// <summary>Fetches a page, in place of the last one. It doesn't show the panel.</summary>
    public void Load(string url)
    {
        // Write needs the title and the rows, so they are built even for a hidden panel. Build
        // leaves the screen active, hence it is switched off here; a panel that exists already
        // stays as it is, shown or hidden.
        if (!screen)
        {
            Build();
            screen!.Active = false;
        }
        // The old page is dropped at both stages: its request is aborted, and a reading task that
        // still runs loses its only reference, so its result is never shown.
        request?.Abort();
        reading = null;
        address = url;
        Write(url, [Chinese ? "正在打开……" : "Loading …"]);
        // Each request has a Body of its own, so late bytes of an aborted one can't mix with the
        // new page.
        request = new WebRequest(url) { Timeout = 30, Receiver = body = new() }.Send();
    }

    /// <summary>As the player's click does.</summary>
    public void Close()
    {
        if (ShouldClose is null || ShouldClose(this)) Hide();
    }

    protected internal override void OnCreated() => screenSize = Screen.Size;

    protected internal override void OnLateUpdate()
    {
        // The request stays set while its text is read, so the test of reading keeps Take from
        // running again each frame.
        if (request is { Done: true } && reading is null) Take(request);
        if (reading is { IsCompleted: true }) Show(request!, reading.Result);
        if (Screen.Size != screenSize)
        {
            screenSize = Screen.Size;
            OrientationChanged?.Invoke(this, Screen.Orientation);
        }
        if (Visible) Place();
    }

    protected internal override void OnDestroyed()
    {
        request?.Abort();
        Destroy(screen);
    }

    // ---- the page ----

    /// <summary>The beginning of an answer: no page is worth all of a phone's memory.</summary>
    sealed class Body() : WebReceiver(65536)
    {
        public readonly MemoryStream Data = new();
        public bool Full => Data.Length >= MostBytes;

        /// <summary>
        /// The piece that reaches the limit is still kept whole, so Data may be longer than
        /// MostBytes by less than one piece. Take lets a network error pass if the body is full,
        /// and shows the beginning of the page.
        /// </summary>
        public override bool Receive(byte[] data, int length)
        {
            Data.Write(data, 0, length);
            return !Full;
        }
    }

    void Take(WebRequest done)
    {
        string type = done.ResponseHeader("Content-Type") ?? "text/html";
        bool readable = type.StartsWith("text/") || type.Contains("html") || type.Contains("xml") || type.Contains("json");
        // The answer code isn't looked at: a readable error page is shown like any other, and
        // Finished tells its code. If the type can't be read, that type, such as image/png, is
        // given as the reason.
        if (done.NetworkError && !body.Full || !readable)
        {
            string reason = readable ? done.Error! : type;
            // Cleared before Failed is called, as a handler may Load another page at once and its
            // request must stay.
            request = null;
            Write(address, [Chinese ? "打不开这个网页。" : "This page can't be shown here.", reason]);
            Failed?.Invoke(this, done.StatusCode, reason);
            return;
        }
        byte[] data = body.Data.ToArray();
        reading = Task.Run(() =>
        {
            string text = Decode(data, type);
            // Plain text goes through the same reader: the pre tag keeps its line breaks, and
            // escaped brackets aren't taken for tags. PageText needs no closing tag.
            return new PageText(type.StartsWith("text/plain") ? $"<pre>{text.Replace("<", "&lt;")}" : text);
        });
    }

    /// <summary>
    /// Both fields are cleared first, so that the page is shown once and a handler of Finished may
    /// call Load.
    /// </summary>
    void Show(WebRequest done, PageText page)
    {
        (request, reading) = (null, null);
        Write(page.Title == "" ? address : page.Title, page.Paragraphs);
        Finished?.Invoke(this, done.StatusCode, address);
    }

    /// <summary>The encoding stands in the answer's head, or else in the page's.</summary>
    static string Decode(byte[] data, string type)
    {
        if (!type.Contains("charset", StringComparison.OrdinalIgnoreCase))
        {
            // Latin-1 has a character for every byte, so the head can be searched before its
            // encoding is known. A meta tag with charset="utf-8" adds ;charset="utf-8" to the
            // type, cut at the bracket that follows.
            string head = Encoding.Latin1.GetString(data, 0, Math.Min(data.Length, 1024));
            int named = head.IndexOf("charset=", StringComparison.OrdinalIgnoreCase);
            if (named >= 0) type += ";" + head[named..].Split('>', '/', ' ')[0];
        }
        return WebText.Decode(data, type);
    }

    void Write(string head, IEnumerable<string> paragraphs)
    {
        title.text = head;
        // The children are copied to an array, as destroying them may change the list that is
        // walked.
        foreach (Transform row in rows.Children.ToArray()) Destroy(row.SceneObject);
        foreach (string paragraph in paragraphs) Label(new SceneObject("paragraph", rows), paragraph, 34, TextAlignment.UpperLeft);
        // A scroll that is still gliding would carry the new page away from its beginning.
        scroll.StopMovement();
        rows.AnchoredPosition = default;
    }

    // ---- the panel ----

    static bool Chinese => Device.PlayersLanguage.IsChinese();

    void Build()
    {
        screen = new SceneObject("Page", Transform);
        screen.Add<Canvas>().SortingOrder = short.MaxValue - 1;
        screen.Add<CanvasScaler>();
        screen.Add<CanvasRayCaster>();
        // Pivot and anchors lie in the upper left corner, so that Place can use the frame's corner
        // as the position.
        panel = Box("panel", (LayoutRect)screen.Transform, default, default, default, default);
        panel.Pivot = new(0, 1);
        (panel.AnchorMin, panel.AnchorMax) = (new(0, 1), new(0, 1));
        panel.SceneObject.Add<Image>().Color = paper;

        // Leaves 40 free at both sides, 20 above and the height of the bar below; Place changes
        // the lower margin when the bar is hidden.
        window = Box("window", panel, default, Vector2.One, new(40, Bar), new(-40, -20));
        window.SceneObject.Add<ClipArea>();
        rows = Box("rows", window, new(0, 1), Vector2.One, default, default);
        // Hung up by its upper edge, the column grows downwards with its text, and position zero
        // is the beginning of the page.
        rows.Pivot = new(0.5f, 1);
        VerticalGroup column = rows.SceneObject.Add<VerticalGroup>();
        column.ControlWidth = column.ControlHeight = column.ExpandWidth = true;
        column.Spacing = 24;
        column.Padding = new(0, 20, 0, 20);
        rows.SceneObject.Add<FitToContent>().Height = true;
        scroll = panel.SceneObject.Add<ScrollArea>();
        (scroll.Viewport, scroll.Content, scroll.Horizontal) = (window, rows, false);

        bar = Box("bar", panel, default, new(1, 0), default, new(0, Bar));
        bar.SceneObject.Add<Image>().Color = quiet;
        // Ends 540 before the right edge, where the buttons begin: one from 520 to 140, the other
        // from 120 to 20.
        title = Label(Box("title", bar, default, Vector2.One, new(40, 0), new(-540, 0)).SceneObject, "", 30, TextAlignment.MiddleLeft);
        // Titles come from pages and addresses, so brackets in them are shown and not read as
        // markup.
        title.RichText = title.Wrap = false;
        title.SceneObject.Add<ClipArea>();
        // The address is read at the click, so the button opens the page that was loaded last.
        Press("browser", Chinese ? "在浏览器中打开" : "Open in the browser", -520, -140, () => Device.OpenPage(address));
        Press("close", "×", -120, -20, Close);
    }

    static LayoutRect Box(string name, LayoutRect parent, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        LayoutRect box = (LayoutRect)new SceneObject(name, parent, layout: true).Transform;
        (box.AnchorMin, box.AnchorMax) = (anchorMin, anchorMax);
        (box.OffsetMin, box.OffsetMax) = (offsetMin, offsetMax);
        return box;
    }

    static Text Label(SceneObject place, string text, float size, TextAlignment alignment)
    {
        Text label = place.Add<Text>();
        (label.text, label.FontSize, label.Alignment, label.Color, label.PointerTarget) = (text, size, alignment, ink, false);
        return label;
    }

    /// <summary>
    /// Both distances are measured from the bar's right edge, so they are negative, and left is the
    /// smaller one.
    /// </summary>
    void Press(string name, string text, float left, float right, Action action)
    {
        LayoutRect place = Box(name, bar, new(1, 0), Vector2.One, new(left, 15), new(right, -15));
        place.SceneObject.Add<Image>().Color = paper;
        place.SceneObject.Add<Button>().OnClick.Add(action);
        Label(Box("label", place, default, Vector2.One, default, default).SceneObject, text, 30, TextAlignment.MiddleCenter);
    }

    /// <summary>
    /// Runs each frame while the panel is visible, so that it keeps up with a moving element, a new
    /// Frame or another screen size. Followed goes before Frame, and a Frame without a positive
    /// width and height means the whole screen.
    /// </summary>
    void Place()
    {
        Rect frame = Followed ? OnScreen(Followed!) : Frame is { Width: > 0, Height: > 0 } ? Frame : new(0, 0, Screen.Width, Screen.Height);
        float scale = screen!.Get<Canvas>()!.ScaleFactor;
        // From pixels to canvas units; y is negated because it runs upwards here but downwards in
        // Frame. With a scale of 2, a frame at (100, 50) of size 600 by 400 gives the position
        // (50, -25) and the size 300 by 200.
        panel.AnchoredPosition = new Vector2(frame.MinX, -frame.MinY) / scale;
        panel.SizeDelta = frame.Size / scale;
        bar.SceneObject.Active = ShowsBar;
        window.OffsetMin = new(40, ShowsBar ? Bar : 20);
    }

    /// <summary>
    /// Takes the smallest upright rectangle around the four corners, so a turned element is covered
    /// whole. Without an event camera the corners count as screen pixels already.
    /// </summary>
    static Rect OnScreen(LayoutRect element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        Canvas? canvas = Canvas.Around(element);
        Camera? camera = canvas ? canvas!.EventCamera : null;
        (Vector2 low, Vector2 high) = (new(float.MaxValue), new(float.MinValue));
        foreach (Vector3 corner in corners)
        {
            Vector3 point = camera ? camera!.WorldToScreen(corner) : corner;
            low = Vector2.Min(low, new(point.X, point.Y));
            high = Vector2.Max(high, new(point.X, point.Y));
        }
        // Turns y around: on a screen 1080 high, an element from 300 to 500 above the lower edge
        // begins 580 below the upper one.
        return new(low.X, Screen.Height - high.Y, high.X - low.X, high.Y - low.Y);
    }
}
