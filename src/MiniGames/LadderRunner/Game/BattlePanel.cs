/*
 * Turns touches into the messages CtrlDown, CtrlDrag and CtrlUp in each update, and passes the
 * panel's opening and message steps on to the progress bar. InitCtrl has to come first, since it
 * finds the bar those steps use. The pointer handlers send the same three messages.
 */
namespace VelkorEnter;

/// <summary>Turns the pointer into steering during a run, and shows how far the rider has come.</summary>
public class BattlePanel : SingletonComponent<BattlePanel>, IGamePanel
{
    [Runtime] public PointerEvents? etCtrl;
    [Runtime] public LevelSliderProxy? levelSliderProxy;

    public virtual void InitCtrl()
    {
        etCtrl = Util.GetChildControl<PointerEvents>(SceneObject, "etCtrl");
        // Without a bar the field stays unset, and the later steps pass over it.
        if (Transform.Find("Root/levelSliderBg") is not { Alive: true } bar) return;
        levelSliderProxy = bar.SceneObject.GetOrAdd<LevelSliderProxy>();
        levelSliderProxy.InitCtrl();
    }

    public virtual void OnPreOpen()
    {
        if (levelSliderProxy is { Alive: true } bar) bar.OnPreOpen();
    }

    public virtual void OnOpen()
    {
        if (levelSliderProxy is { Alive: true } bar) bar.OnOpen();
    }

    public virtual void InitMsg()
    {
        if (levelSliderProxy is { Alive: true } bar) bar.InitMsg();
    }

    public virtual void ClearMsg()
    {
        if (levelSliderProxy is { Alive: true } bar) bar.ClearMsg();
    }

    protected override void OnUpdate()
    {
        foreach (Touch touch in Input.Touches) // not the mouse's state: the first and the last piece of the way count, too
        {
            // The first finger alone steers; further ones are ignored.
            if (touch.Id != 0) continue;
            if (touch.Phase == TouchPhase.Began) Tell(SendType.CtrlDown, touch.Position);
            // Sent in any phase: a beginning touch gives down and drag at the same place, and an
            // ending one drags to its last position before letting go.
            Tell(SendType.CtrlDrag, touch.Position);
            if (touch.Phase == TouchPhase.Ended) Tell(SendType.CtrlUp, touch.Position);
        }
    }

    public void PointerDown(PointerEvent e) => Tell(SendType.CtrlDown, e.Position);
    public void Drag(PointerEvent e) => Tell(SendType.CtrlDrag, e.Position);
    public void PointerUp(PointerEvent e) => Tell(SendType.CtrlUp, e.Position);

    static void Tell(SendType what, Vector2 position) => Send.SendMsg(what, position);
}

/// <summary>
/// Adds nothing to its base; its name begins as the prefix in BattleWindow does.
/// </summary>
public class Battle_Quenlar : BattlePanel;
