/*
 * Passes the player's pointer on the control area to the fighters as CtrlDown, CtrlDrag and CtrlUp
 * messages, and shows the level and the win effect. InitCtrl looks up the controls, and one that
 * isn't found is skipped where it would be used. InitMsg and ClearMsg are a pair: what one
 * subscribes, the other must take back. OnPreOpen readies the window before it is seen, and
 * leaving by the back button counts as a failed battle.
 */
using ryx.MiniGameBase;

namespace DovrikEnter;

/// <summary>During a battle: what the player draws on it goes to the fighters.</summary>
public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    PointerEvents? imgCtrl;
    Text? txtLevel; // missing where the host tells the level
    SceneObject? EffetWin;
    Button? btnBack;

    public override void InitCtrl()
    {
        btnBack = Util.GetChildControl<Button>(SceneObject, "Root/btnBack");
        txtLevel = Util.GetChildControl<Text>(SceneObject, "Root/txtLevel");
        imgCtrl = Util.GetChildControl<PointerEvents>(SceneObject, "Root/imgCtrl");
        EffetWin = Transform.Find("Root/Effect_Win") is { Alive: true } effect ? effect.SceneObject : null;
    }

    public override void OnPreOpen()
    {
        // A win leaves the effect on, so it has to be switched off before the window opens again.
        if (EffetWin) EffetWin.Active = false;
        int level = LevelMgr.Instance.LogLevel;
        if (txtLevel) txtLevel.SceneObject.GetOrAdd<Spoken>().Say($"Level {level}", $"第{level}关");
    }

    public override void InitMsg()
    {
        if (btnBack) btnBack.OnClick.Add(OnBtnBackClick);
        if (imgCtrl is { Alive: true } area)
        {
            Util.AddListener(area, PointerKind.PrepareDrag, OnPrepareDrag);
            Util.AddListener(area, PointerKind.Drag, OnDrag);
            Util.AddListener(area, PointerKind.Up, OnPointUp);
            Util.AddListener(area, PointerKind.Down, OnPointDown);
        }
        Send.RegisterMsg(SendType.GameWin, OnGameWin);
    }

    public override void ClearMsg()
    {
        // A handler left here would run twice per click after the next InitMsg.
        if (btnBack) btnBack.OnClick.Remove(OnBtnBackClick);
        if (imgCtrl is { Alive: true } area)
        {
            Util.RemoveListener(area, PointerKind.PrepareDrag, OnPrepareDrag);
            Util.RemoveListener(area, PointerKind.Drag, OnDrag);
            Util.RemoveListener(area, PointerKind.Up, OnPointUp);
            Util.RemoveListener(area, PointerKind.Down, OnPointDown);
        }
        Send.UnregisterMsg(SendType.GameWin, OnGameWin);
    }

    static void OnPrepareDrag(PointerEvent e) => e.UseThreshold = false; // it would be a longer way in a small window
    void OnPointDown(PointerEvent e) => Send.SendMsg(SendType.CtrlDown, e);
    void OnPointUp(PointerEvent e) => Send.SendMsg(SendType.CtrlUp, e);
    void OnDrag(PointerEvent e) => Send.SendMsg(SendType.CtrlDrag, e);

    void OnGameWin(object[] _objs)
    {
        if (EffetWin) EffetWin.Active = true;
    }

    void OnBtnBackClick()
    {
        WindowMgr.Instance.CloseWindow<BattleWindow>();
        DovrikEnter.Instance.Fail();
    }

    public override void OnClose()
    {
        // Closing may come in the middle of a drag, so a line still being drawn is told to go.
        Send.SendMsg(SendType.HideLine);
        base.OnClose();
    }
}
