namespace Olmeth;

/// <summary>
/// The prize wheel. A prize has a class, a kind and an amount. The sectors lie clockwise from the pointer at the top, so that the wheel
/// brings the one that was drawn there by turning so far the other way.
/// </summary>
public class LucklySpinPanel : UIPanelBehaviour
{
    const float SectorAngle = 45, Seconds = 3;

    /// <summary>The wheels are its children.</summary>
    public Transform? turnTable;
    public Button? closeBtn, spin1, spin2;
    /// <summary>Where prizes are shown.</summary>
    public Transform? rewardRoot;
    /// <summary>What every spin turns beyond the way to its sector.</summary>
    public Vector3 defaultRotateAngle = new(0, 0, 1800);

    Transform[] trans = [];
    Transform? curTurntable;
    int[][] curLucklyItems = [];
    int[] curBranchWeight = [];
    int curPropIndex;
    Tween? rotateTween;
    bool isRotating, closed;
    SoundClip? tick;
    int passed; // the sector that was at the pointer last

    public override void Init(object? param)
    {
        base.Init(param);
        if (closeBtn != null) closeBtn.OnClick.Add(Close);
        Click();
        if (spin1 != null) spin1.OnClick.Add(StartRotate);
        if (spin2 != null) spin2.OnClick.Add(StartRotate);
        trans = turnTable != null ? turnTable.Children.ToArray() : [];
        for (int i = 0; i < trans.Length; i++) trans[i].SceneObject.Active = i == 0;
        curTurntable = trans.FirstOrDefault();
        (curLucklyItems, curBranchWeight) = (InitItem(1)!, GI.Data.branch1);
        HostAssets.Load(AudioConfig.AudioRootFolder + "tick.mp3", asset => tick = asset as SoundClip);
    }

    /// <summary>The prizes of a wheel, 1 or 2.</summary>
    public static int[][]? InitItem(int wheel) => wheel switch
    {
        1 => [[1, 1, 100], [1, 2, 200], [2, 3, 2], [2, 4, 2], [2, 1, 2], [2, 2, 2], [1, 3, 500], [1, 3, 1000]],
        2 => [[3, 1, 1], [3, 2, 1], [2, 1, 2], [2, 3, 2], [3, 1, 1], [3, 2, 1], [1, 3, 500], [1, 4, 1000]],
        _ => null,
    };

    static void Click() => GI.AudioMgr?.PlayEffect(AudioConfig.Button);

    public void StartRotate()
    {
        Click();
        if (isRotating) return;
        isRotating = true;
        curPropIndex = Utils.RandomIndex(curBranchWeight);
        int[] prize = curLucklyItems[curPropIndex];
        Log.Warning($"大分类：{prize[0]}，小分类：{prize[1]}，数量：{prize[2]}");
        RotateTween(0, 0, curPropIndex * SectorAngle);
    }

    /// <summary>Turns on to these angles, by way of several whole turns.</summary>
    public void RotateTween(float x, float y, float z)
    {
        rotateTween?.Kill();
        if (curTurntable == null) return;
        Vector3 now = curTurntable.LocalAngles;
        Vector3 target = new Vector3(x + now.X, y + now.Y, 360 + z) + defaultRotateAngle;
        rotateTween = Tween.Spin(curTurntable, target, Seconds).Eased(Ease.OutCubic).OnStep(Tick).OnDone(EndAnimCallback);
    }

    void Tick()
    {
        int sector = (int)MathF.Round(curTurntable!.LocalAngles.Z / SectorAngle);
        if (sector == passed) return;
        passed = sector;
        if (tick != null) GI.AudioMgr?.PlayEffect(tick);
    }

    public void EndAnimCallback()
    {
        isRotating = false;
        EndAnimHandle(curLucklyItems[curPropIndex]);
    }

    public void EndAnimHandle(int[] prize)
    {
        if (prize[0] is 1 or 2) Case1Handler(prize);
        else if (prize[0] == 3) Case3Handler(prize);
    }

    public void Case1Handler(int[] prize) =>
        GI.UIMgr.Create(PrefabConfig.RewardPanel_path, prize, PanelMaskMode.None, GI.UIMgr.MainCanvas, null, _ =>
        {
            if (closed || rewardRoot == null || GI.UIMgr.GetPanel() is not Component { Alive: true, Layout: { Alive: true } place }) return;
            place.SetParent(rewardRoot, keepWorldPlacement: false);
            place.AnchoredPosition = default;
        });

    /// <summary>Such a sector gives nothing.</summary>
    public void Case3Handler(int[] prize) { }

    /// <summary>What is drawn already is the player's, though he doesn't wait for it.</summary>
    public override void Close()
    {
        base.Close();
        closed = true;
        Click();
        Tween.KillAll(curTurntable);
        if (isRotating) EndAnimCallback();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (isRotating) RewardPanel.Give(curLucklyItems[curPropIndex]); // the whole game is being closed
    }
}
