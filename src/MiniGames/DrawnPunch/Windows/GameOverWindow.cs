/*
 * Holds the texts and face for a won or lost battle: SetData fills them in, and the button sends
 * RestartGame in both cases, whether it reads Next or Restart. InitMsg and ClearMsg add and remove
 * its click as a pair.
 */
namespace DovrikEnter;

/// <summary>Tells how a battle ended. The game fills it, but shows none: the host tells the player.</summary>
public class GameOverWindow : BaseWindowWrapper<GameOverWindow>
{
    Button? btnNext;
    Text? txtDes, txtNextDes;
    Image? imgFace;

    public override void InitCtrl()
    {
        txtDes = Util.GetChildControl<Text>(SceneObject, "Root/title/txtDes");
        txtNextDes = Util.GetChildControl<Text>(SceneObject, "Root/btnNext/txtNext");
        btnNext = Util.GetChildControl<Button>(SceneObject, "Root/btnNext");
        imgFace = Util.GetChildControl<Image>(SceneObject, "Root/imgFace");
    }

    public override void InitMsg()
    {
        if (btnNext) btnNext.OnClick.Add(OnBtnReStartClick);
    }

    public override void ClearMsg()
    {
        if (btnNext) btnNext.OnClick.Remove(OnBtnReStartClick);
    }

    public void SetData(bool isSuccess)
    {
        if (txtDes) txtDes.text = isSuccess ? "YOU WIN!" : "YOU FAILED!";
        if (txtNextDes) txtNextDes.text = isSuccess ? "Next" : "Restart";
        ToolMgr.Instance.SetSprite(imgFace, isSuccess ? "Success" : "Lose", "UI");
    }

    /// <summary>
    /// BulletMgr listens to this and puts the shots in flight to rest.
    /// </summary>
    void OnBtnReStartClick() => Send.SendMsg(SendType.RestartGame);
}
