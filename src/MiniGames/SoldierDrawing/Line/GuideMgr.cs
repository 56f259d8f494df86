namespace TraxenEnter;

/// <summary>
/// Lets a hand show how to draw, again and again, until the player does: the first two lines, and a long one before each boss, unless the
/// last one has fallen.
/// </summary>
public class GuideMgr : Singleton<GuideMgr>
{
    /// <summary>The hand is seen.</summary>
    public bool isInGuide;
    public int GuideIndex;
    int step; // the hand for the points that lie there; 0: they need none
    bool bossFell; // the last one

    public void Init()
    {
        GuideIndex = 1;
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.GuideOver, OnGuideOver), (SendType.FirstGuide, OnFirstGuide), (SendType.SecondGuide, OnSecondGuide),
        (SendType.GuideReplay, OnGuideReplay), (SendType.CreatePoint, OnCreatePoint), (SendType.RefreshPoint, OnRefreshPoint),
        (SendType.ClearPoint, OnClearPoint), (SendType.BossDown, OnBossDown),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        (step, isInGuide) = (0, false);
        ClearMsg();
    }

    public void m_Update()
    {
        if (isInGuide && StrokePaint.Instance.isPressed) GuideOver();
    }

    public void FirstGuide() => Send.SendMsg(SendType.HandMove, 1);
    public void SecondGuide() => Send.SendMsg(SendType.HandMove, 2);

    public void GuideOver()
    {
        isInGuide = false;
        Send.SendMsg(SendType.ClearHand);
    }

    void Begin(int which)
    {
        (step, isInGuide) = (which, true);
        Send.SendMsg(SendType.GuideReplay, which);
    }

    public void OnFirstGuide(object[] _objs) => Begin(1);
    public void OnSecondGuide(object[] _objs) => Begin(2);

    public void OnGuideReplay(object[] _objs)
    {
        if (_objs[0] is 1) FirstGuide();
        else if (_objs[0] is 2) SecondGuide();
    }

    public void OnGuideOver(object[] _objs)
    {
        if (isInGuide) GuideOver();
    }

    void OnCreatePoint(object[] _objs)
    {
        if (!DrawRangeContrl.Instance.IsFinal) return;
        if (!bossFell) LevelTime.After(PointMgr.GUIDE_DELAY, static () => Send.SendMsg(SendType.SecondGuide));
        bossFell = false;
    }

    /// <summary>The stroke came to nothing.</summary>
    void OnRefreshPoint(object[] _objs)
    {
        if (step > 0) Begin(step);
    }

    void OnClearPoint(object[] _objs)
    {
        step = 0;
        OnGuideOver(_objs);
    }

    void OnBossDown(object[] _objs) => bossFell = true;
}
