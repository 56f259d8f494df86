/*
 * Shows one skin in a cell: its lock text, its frame and its models. SkinPanel calls SetData at
 * each refresh and Select while the light runs. A click goes to SkinMgr, whose change message
 * makes the window refresh the cells, so OnClick itself changes nothing on screen.
 */
namespace VelkorEnter;

/// <summary>A skin on its shelf.</summary>
public class SkinView
{
    public readonly SceneObject go;
    public readonly Button? btnClick;
    public SkinInfo? info;
    public int skinID;
    public SkinType skinType;
    public readonly Text? txtLock;
    public readonly Image? imgSelect, imgIcon;
    public readonly Transform? skinPoint_wheel, skinPoint_char;
    public Transform? model, playerModel;

    public SkinView(SceneObject go)
    {
        this.go = go;
        btnClick = go.Get<Button>();
        txtLock = Util.GetChildControl<Text>(go, "Text");
        imgSelect = Util.GetChildControl<Image>(go, "outline");
        imgIcon = Util.GetChildControl<Image>(go, "icon");
        (skinPoint_wheel, skinPoint_char) = (go.Transform.Find("skinPoint_wheel"), go.Transform.Find("skinPoint_char"));
        if (btnClick is { Alive: true } button) button.OnClick.Add(OnClick);
    }

    public void SetData(SkinInfo skin)
    {
        RefSkin row = skin.refSkin;
        (info, skinID, skinType) = (skin, row.SkinId, row.SkinType);
        // The text shows only while the skin is locked, and the frame only if this skin is the one
        // in use.
        Show(txtLock, !skin.IsUnlock);
        Show(imgSelect, SkinMgr.Instance.GetCurUseSkin(skin.gameType, skinType) == skinID);
        Show(imgIcon, false);
        Util.SetScale(go.Transform, 1);
        // The models are fetched when the cell has none; while model lives, later calls only
        // switch them on or off.
        if (model is not { Alive: true })
        {
            model = Model(skinID, skinType == SkinType.Item ? skinPoint_wheel : skinPoint_char);
            // An OtherID of 0 means that no second skin belongs to this one. Otherwise that skin's
            // model is set at the character's place.
            if (row.OtherID != 0) playerModel = Model(row.OtherID, skinPoint_char);
        }
        Show(model, skin.IsUnlock);
        Show(playerModel, skin.IsUnlock && skinID != SkinMgr.HidesRider);

        Transform? Model(int id, Transform? place)
        {
            if (ObjectPool.Instance.GetObj($"{skin.gameType}/SkinModel/{id}") is not { Alive: true } made) return null;
            made.Transform.SetParent(place, false);
            (made.Transform.LocalPosition, made.Transform.LocalRotation) = (default, Quaternion.Identity);
            made.Transform.LocalScale = Vector3.One;
            return made.Transform;
        }
    }

    static void Show(Component? part, bool shown)
    {
        // Parts that the cell lacks are passed over, so a layout may leave some of them out.
        if (part is { Alive: true }) part.SceneObject.Active = shown;
    }

    public void Select(bool on)
    {
        Show(imgSelect, on);
        // The lit cell grows to 1.2 and the others go back to 1; SetData also sets 1, which ends
        // the effect after the run.
        Util.SetScale(go.Transform, on ? 1.2f : 1);
    }

    public void OnClick()
    {
        // A cell that is locked or not yet filled ignores the click.
        if (info is { IsUnlock: true }) SkinMgr.Instance.UseSkin(BattleCtrl.Instance.curGameType, skinType, skinID);
    }
}
