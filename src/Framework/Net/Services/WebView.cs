/*
 * Places a page panel on a scene object of its own and passes its events on to scripts. Create
 * makes the panel and hooks up the handlers; placing and loading throw until that is done, while
 * showing and destroying without a panel do no harm. The panel's frame comes either from the
 * stored margins or from a layout rectangle that it follows, and is set again when the orientation
 * changes.
 */
namespace Ostra.Script;

/// <summary>
/// Shows a web page over the game, for scripts: <c>Create</c>, <c>SetMargin</c> or <c>SetPanelform</c>, <c>SetLoadCompleteHandler</c>,
/// <c>Load</c>, and at the end <c>Destroy</c>.
/// </summary>
public class WebView : Component
{
    [Runtime] public SceneObject? webViewGo;
    [Runtime] public int m_aTop = 50, m_aLeft = 50, m_aBottom = 150, m_aRight = 50; // pixels
    [Runtime] public bool shouldClose = true;
    [Runtime] public Action? loadComCB;
    [Runtime] public LayoutRect? referencePanelform;

    /// <summary>
    /// Looked up at each use and null without an object; callers also test Alive before they use
    /// the panel.
    /// </summary>
    PagePanel? Panel => webViewGo ? webViewGo!.Get<PagePanel>() : null;

    /// <summary>The component that <see cref="Create"/> made; other operations need it.</summary>
    PagePanel Created =>
        Panel is { Alive: true } panel ? panel : throw new InvalidOperationException("there is no web view: call Create first");

    public void Create(string name)
    {
        // An object that is still there is used again, and the name then has no effect.
        if (!webViewGo) webViewGo = new(name);
        PagePanel panel = webViewGo!.Add<PagePanel>();
        panel.ShouldClose = OnWebViewShouldClose;
        panel.Finished = OnPageFinished;
        panel.Failed = OnPageErrorReceived;
        panel.OrientationChanged = OnOrientationChanged;
    }

    public void SetMargin(int aTop, int aLeft, int aBottom, int aRight)
    {
        (m_aTop, m_aLeft, m_aBottom, m_aRight) = (aTop, aLeft, aBottom, aRight);
        SetFrame(Created, Screen.Orientation);
    }

    public void SetPanelform(LayoutRect rectTransform)
    {
        // Remembered so that a change of orientation applies this rectangle instead of the
        // margins.
        referencePanelform = rectTransform;
        SetFrame(Created, Screen.Orientation, rectTransform);
    }

    /// <summary>
    /// Turns margins into left, top, width and height. With the default margins a screen of 1000 by
    /// 2000 gives 50, 50, 900 and 1800. The screen's size is read at the call, so it has to run
    /// again when that changes.
    /// </summary>
    public void SetFrame(PagePanel webView, ScreenOrientation orientation) =>
        webView.Frame = new(m_aLeft, m_aTop, Screen.Width - m_aLeft - m_aRight, Screen.Height - m_aTop - m_aBottom);

    public void SetFrame(PagePanel webView, ScreenOrientation orientation, LayoutRect rectTransform) => webView.Followed = rectTransform;

    public void SetShouldClose(bool b) => shouldClose = b;
    public void SetLoadCompleteHandler(Action? callback) => loadComCB = callback;

    public void ShowView()
    {
        if (Panel is { Alive: true } panel) panel.Show();
    }

    /// <summary>Shows the view at once if wanted, not only when the page is there.</summary>
    public void Load(string url, bool showOnload)
    {
        Created.Load(url);
        if (showOnload) ShowView();
    }

    public void Destroy()
    {
        // Dropped first, even when there is no object, so that a page finishing late calls
        // nothing.
        loadComCB = null;
        if (!webViewGo) return;
        try
        {
            if (Panel is { Alive: true } panel)
            {
                panel.Hide();
                Log.Warning("WebView Destroy: the view is hidden");
            }
            else Log.Warning("WebView Destroy: there is no view");
            Destroy(webViewGo);
            // Reached only if nothing before it threw; otherwise the reference stays and a further
            // call tries again.
            webViewGo = null;
            Log.Warning("WebView Destroy: the view is gone");
        }
        catch (Exception e)
        {
            Log.Warning("WebView Destroy: " + e.Message);
        }
    }

    // ---- what the view tells ----

    public bool OnWebViewShouldClose(PagePanel webView) => shouldClose;

    /// <summary>The function of the scripts hears of one page.</summary>
    public void OnPageFinished(PagePanel webView, int statusCode, string url)
    {
        Action? callback = loadComCB;
        // Cleared before the call, so that the callback can register another one for the next page
        // without losing it here.
        loadComCB = null;
        callback?.Invoke();
    }

    /// <summary>
    /// Only logs: the load callback stays registered and runs when a page next finishes.
    /// </summary>
    public void OnPageErrorReceived(PagePanel webView, int errorCode, string errorMessage) =>
        Log.Info($"WebView Something wrong in webview loading: {errorMessage},errorCode:{errorCode}");

    public void OnOrientationChanged(PagePanel webView, ScreenOrientation orientation)
    {
        if (referencePanelform) SetFrame(webView, orientation, referencePanelform!);
        else SetFrame(webView, orientation);
    }
}
