/*
 * Shows the level number, and the progress of the run as a filled bar with a point on it. InitCtrl
 * measures the bar, OnPreOpen writes the level, and between InitMsg and ClearMsg each
 * LevelProgress message moves both bar and point.
 */
namespace VelkorEnter;

/// <summary>How far the rider has come.</summary>
public class LevelSliderProxy : Component
{
    [Runtime] public Image? imgSlider, imgPoint;
    [Runtime] public Text? txtLv;
    [Runtime] public float maxPosX;

    public void InitCtrl()
    {
        imgSlider = Util.GetChildControl<Image>(SceneObject, "levelSlider");
        imgPoint = Util.GetChildControl<Image>(SceneObject, "levelSliderPoint");
        txtLv = Util.GetChildControl<Text>(SceneObject, "levelIcon/Text");
        if (imgSlider is { Alive: true, Layout: { Alive: true } area }) maxPosX = area.Size.X;
    }

    public void OnPreOpen()
    {
        if (txtLv is { Alive: true } text) text.text = GradeMgr.Instance.GetLv(BattleCtrl.Instance.curGameType).ToString();
    }

    public void OnOpen() { }
    public void InitMsg() => Send.RegisterMsg(SendType.LevelProgress, LevelProgress);
    public void ClearMsg() => Send.UnregisterMsg(SendType.LevelProgress, LevelProgress);

    void LevelProgress(object[] _objs)
    {
        // The first argument must be a boxed float; values outside 0 to 1 are cut to the nearer
        // end.
        float fraction = Math.Clamp((float)_objs[0], 0, 1);
        if (imgSlider is { Alive: true } bar) bar.FillAmount = fraction;
        // Half way along a bar 400 wide, the point stands at x 200; its height stays.
        if (imgPoint is { Alive: true, Layout: { Alive: true } place })
            place.AnchoredPosition = new(fraction * maxPosX, place.LocalPosition.Y);
    }
}
