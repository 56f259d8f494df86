/*
 * Shows one bonus in a slot and moves it between three states: None is on offer, Use is taken,
 * NotUse is passed over. A click takes it and sends BeforeBattleBonus; MainWindow answers by
 * calling HideChoose on its views. SetData puts the slot back on offer.
 */
namespace DovrikEnter;

/// <summary>A slot with a bonus that the player may take.</summary>
public class BonusItemView
{
    readonly Button? btnAD;
    readonly SceneObject? activeGO, adGO;
    readonly Image? imgBG;

    public SceneObject ItemGO { get; }
    public Transform Trans => ItemGO.Transform;
    public BonusType CurBonusType { get; }
    public BonusState State { get; private set; }

    public BonusItemView(SceneObject _itemGO, BonusType _bonusType)
    {
        (ItemGO, CurBonusType) = (_itemGO, _bonusType);
        btnAD = Util.GetChildControl<Button>(ItemGO, "btn");
        imgBG = Util.GetChildControl<Image>(ItemGO, "btn");
        activeGO = Child("iconActive");
        adGO = Child("txt");
        // Added once for the life of the view; SetData can run again without adding it twice.
        if (btnAD) btnAD.OnClick.Add(OnBtnADClick);
    }

    SceneObject? Child(string name) => Trans.Find(name) is { Alive: true } child ? child.SceneObject : null;

    void Show(BonusState state, bool offered, bool chosen)
    {
        State = state;
        if (adGO) adGO.Active = offered;
        if (activeGO) activeGO.Active = chosen;
        if (btnAD) btnAD.Interactable = offered;
    }

    public void SetData()
    {
        Show(BonusState.None, true, false);
        ItemGO.Active = true;
        ToolMgr.Instance.SetSprite(imgBG, "bgUnChoose", "UI");
    }

    void OnBtnADClick()
    {
        // The state must change before the message goes out, or HideChoose would take this slot
        // for one passed over.
        Show(BonusState.Use, false, true);
        ToolMgr.Instance.SetSprite(imgBG, "bgChoose", "UI");
        Send.SendMsg(SendType.BeforeBattleBonus, CurBonusType);
    }

    /// <summary>Another one was taken.</summary>
    public void HideChoose()
    {
        if (State == BonusState.None) Show(BonusState.NotUse, false, false);
    }

    public void ClearData() => ItemGO.Active = false;
}
