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
        switch (data)
        {
            case [2, >= 1 and <= 4, int amount]:
                Show("luck" + data[1], amount);
                GI.Data.AddProp(data[1], amount);
                break;
            case [1, >= 1 and <= 4, int amount]:
                Show(data[1] <= 2 ? "luck6" : "luck7", amount);
                GI.Data.Money += amount;
                break;
        }
        if (icon != null) icon.SetNativeSize();
        ArchiveLocalRWTool.AsyncSaveArchive(); // what was won is kept, whatever happens next
    }

    void Show(string sprite, int amount)
    {
        if (icon != null) icon.Sprite = GI.SpriteMgr.GetSprite(sprite);
        if (numText != null) numText.text = $"x{amount}";
    }

    public override void Close()
    {
        base.Close();
        Tween.KillAll(lightImg);
    }
}
