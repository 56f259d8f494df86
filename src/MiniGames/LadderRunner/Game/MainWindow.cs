namespace VelkorEnter;

/// <summary>Before a run: the first press anywhere begins it.</summary>
public class MainWindow : BaseWindowWrapper<MainWindow>
{
    PointerEvents? etCtrl;

    public override void InitCtrl() => etCtrl = Util.GetChildControl<PointerEvents>(SceneObject, "etCtrl");

    public override void InitMsg()
    {
        if (etCtrl is { Alive: true } area) Util.AddListener(area, PointerKind.Down, PointerDown);
    }

    public override void ClearMsg()
    {
        if (etCtrl is { Alive: true } area) Util.RemoveListener(area, PointerKind.Down, PointerDown);
    }

    void PointerDown(PointerEvent e)
    {
        GameStateMgr.Instance.SwitchState(GameState.Battle);
        Send.SendMsg(SendType.CtrlDown, e.Position);
    }
}
