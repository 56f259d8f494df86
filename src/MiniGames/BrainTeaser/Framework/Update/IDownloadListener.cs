namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>The screen on which an update is seen, and what begins behind it.</summary>
public interface IDownloadListener
{
    /// <summary>In how many steps the game gets ready after the update.</summary>
    int GetLoadCount();
    /// <summary>Steps count from 1. One that isn't finished comes again in the next frame.</summary>
    bool DoLoad(int step);
    void OnLoadDone();

    void ShowUpdateView();
    /// <param name="percent">0 to 100.</param>
    /// <param name="text">Empty leaves the bar alone.</param>
    void UpdateProgress(int percent, string text);
    /// <summary>Something to know, with one button.</summary>
    void ShowTipView(string tip, string buttonText, string? errorText, Action onButton);
    /// <summary>A question before something begins.</summary>
    void ShowConfirmView(string notice, Action onConfirm);
}
