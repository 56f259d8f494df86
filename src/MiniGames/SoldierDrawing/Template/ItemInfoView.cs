/*
 * Shows one shop item's description and progress on a panel and lets the player unlock it there.
 * The constructor finds the controls under the given object, hooks up the buttons and hides the
 * object; OpenInfo then fills and shows it. Closing hides it, as does an unlock that succeeds.
 */
namespace TraxenEnter;

/// <summary>Tells what an item of the shop needs, on a panel of the game's own.</summary>
public class ItemInfoView
{
    readonly SceneObject go;
    ShopItemInfo? itemInfo;
    readonly Text? txtDesc, txtProgress;
    readonly Button? btnClose, btnUnLock;

    public ItemInfoView(SceneObject _go)
    {
        go = _go;
        txtDesc = Util.GetChildControl<Text>(go, "Message/info");
        txtProgress = Util.GetChildControl<Text>(go, "Message/process");
        btnClose = Util.GetChildControl<Button>(go, "Button/btnOK");
        btnUnLock = Util.GetChildControl<Button>(go, "Button/btnUnlock");
        if (btnClose) btnClose.OnClick.Add(OnCloseClick);
        if (btnUnLock) btnUnLock.OnClick.Add(OnUnLockClick);
        go.Active = false;
    }

    public void OpenInfo(ShopItemInfo _itemInfo)
    {
        itemInfo = _itemInfo;
        go.Active = true;
        if (txtDesc) txtDesc.text = itemInfo.GetDesc();
        if (txtProgress) txtProgress.text = itemInfo.GetProgress();
        // Only a locked item gets the unlock button; for one that can be used or is in use it is
        // hidden.
        if (btnUnLock) btnUnLock.SceneObject.Active = itemInfo.itemState == ShopItemState.Lock;
    }

    void OnUnLockClick()
    {
        // A null item, Fail or Unlocked isn't Success, so the panel then stays open.
        if (itemInfo?.TryUnLockItem() == UnLockItemResult.Success) go.Active = false;
    }

    void OnCloseClick() => go.Active = false;
}
