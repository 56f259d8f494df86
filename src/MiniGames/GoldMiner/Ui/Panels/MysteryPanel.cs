/*
 * Keeps the kind of reward it was opened with, which must be a boxed int, and spins the rays until
 * Close, which finds their tween by its target because Init doesn't keep it.
 */
namespace Olmeth;

/// <summary>Shows something that was found.</summary>
public class MysteryPanel : UIPanelBehaviour
{
    public Button? continueBtn;
    public Transform? lightImg;
    public Image? rewardIcon;
    [Runtime] public int rewardType;

    /// <param name="param">The kind of reward.</param>
    public override void Init(object? param)
    {
        base.Init(param);
        rewardType = (int)param!;
        if (continueBtn != null) continueBtn.OnClick.Add(Close);
        TurningLight.Turn(lightImg);
    }

    public override void Close()
    {
        Tween.KillAll(lightImg);
        base.Close();
    }
}
