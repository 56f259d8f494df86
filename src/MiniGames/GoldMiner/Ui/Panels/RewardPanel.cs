/*
 * Pays out a prize given as class, kind and amount, and shows its picture and number. Init does
 * both at once, so the prize belongs to the player as soon as the panel opens, and closing only
 * ends the display. Give is static because the prize wheel also calls it without a panel, when it
 * is destroyed in the middle of a spin.
 */
namespace Olmeth;

/// <summary>Gives the player a prize, and shows it.</summary>
public class RewardPanel : UIPanelBehaviour
{
    public Image? icon;
    public Text? numText;
    public Button? continueBtn;
    public Transform? lightImg;
    int[] data = [];

    /// <param name="param">The prize: its class, kind and amount.</param>
    public override void Init(object? param)
    {
        base.Init(param);
        data = (int[])param!;
        InitShow();
        GI.AudioMgr?.PlayEffect(AudioConfig.GetPPAM);
        if (continueBtn != null) continueBtn.OnClick.Add(Close);
    }

    public void InitShow()
    {
        TurningLight.Turn(lightImg);
        // The prize [2, 3, 2] shows "luck3" and x2, while [1, 3, 500] shows "luck7" and x500.
        // Other shapes leave the picture and number as they were.
        if (data is [2, >= 1 and <= 4, int props]) Show("luck" + data[1], props);
        else if (data is [1, >= 1 and <= 4, int money]) Show(data[1] <= 2 ? "luck6" : "luck7", money);
        if (icon != null) icon.SetNativeSize();
        Give(data);
    }

    internal static void Give(int[] prize)
    {
        // Must accept the same shapes as InitShow, or the player would see one thing and get
        // another. A prize that matches neither changes nothing, but the save still runs.
        if (prize is [2, >= 1 and <= 4, int props]) GI.Data.AddProp(prize[1], props);
        else if (prize is [1, >= 1 and <= 4, int money]) GI.Data.Money += money;
        ArchiveLocalRWTool.AsyncSaveArchive(); // what was won is kept, whatever happens next
    }

    void Show(string sprite, int amount)
    {
        if (icon != null)
        {
            // The atlas is asked for before the sprite that is looked up by name.
            GI.SpriteMgr.LoadAtlas(ABConfig.Atlas, "Common");
            icon.Sprite = GI.SpriteMgr.GetSprite(sprite);
        }
        if (numText != null) numText.text = $"x{amount}";
    }

    public override void Close()
    {
        base.Close();
        Tween.KillAll(lightImg);
    }
}
