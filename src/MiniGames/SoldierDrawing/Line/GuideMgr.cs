namespace TraxenEnter;

/// <summary>Lets a hand show the first two strokes, again and again, until the player touches the screen.</summary>
public class GuideMgr : Singleton<GuideMgr>
{
    public bool isInGuide;
    public int GuideIndex;

    public void Init()
    {
        GuideIndex = 1;
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.GuideOver, OnGuideOver), (SendType.FirstGuide, OnFirstGuide), (SendType.SecondGuide, OnSecondGuide),
        (SendType.GuideReplay, OnGuideReplay),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    public void m_Update()
    {
        if (isInGuide && Input.ButtonPressed(0)) GuideOver();
    }

    public void FirstGuide() => Send.SendMsg(SendType.HandMove, 1);
    public void SecondGuide() => Send.SendMsg(SendType.HandMove, 2);
    public void GuideOver() => Send.SendMsg(SendType.ClearHand);

    public void OnFirstGuide(object[] _objs)
    {
        isInGuide = true;
        FirstGuide();
    }

    public void OnSecondGuide(object[] _objs)
    {
        isInGuide = true;
        SecondGuide();
    }

    public void OnGuideReplay(object[] _objs)
    {
        if (_objs[0] is 1) FirstGuide();
        else if (_objs[0] is 2) SecondGuide();
    }

    public void OnGuideOver(object[] _objs)
    {
        if (isInGuide) GuideOver();
    }
}
