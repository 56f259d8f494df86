namespace ryxTessolin.Scripts.Common;

/// <summary>Whoever starts the root's update from a script sees nothing of it: the host brings this game's content.</summary>
partial class GameMgr : IDownloadListener
{
    public int GetLoadCount() => 0;

    public bool DoLoad(int index)
    {
        if (index == 1) ADCenter.Instance.PreloadRewardAD(ADNameConst.RewardAd);
        if (index == 2) ADCenter.Instance.PreloadInterstitialAD(ADNameConst.InterstitialAd);
        return true;
    }

    public void OnLoadDone() { }
    public void ShowUpdateView() { }
    public void UpdateProgress(int nVal, string des) { }
    public void ShowTipView(string tipStr, string btnStr, string? errorStr, Action sureCall) { }
    public void ShowConfirmView(string noticeStr, Action sureCall) { }
}
