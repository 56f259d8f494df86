/*
 * Registers for loading progress and unregisters again; the handler leaves the window as it is.
 */
namespace TraxenEnter;

public class LoadingWindow : BaseWindowWrapper<LoadingWindow>
{
    public override void InitMsg() => Send.RegisterMsg(SendType.LoadingProgress, OnLoadingProgress);
    public override void ClearMsg() => Send.UnregisterMsg(SendType.LoadingProgress, OnLoadingProgress);
    void OnLoadingProgress(object[] _objs) { }
}
