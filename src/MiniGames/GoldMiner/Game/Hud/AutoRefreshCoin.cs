/*
 * Writes the player's money into a text when created and whenever RefreshMoneyEvent comes; the
 * amount is read from GI.Data, not from the event.
 */
namespace Olmeth;

/// <summary>Shows what the player owns.</summary>
public class AutoRefreshCoin : BaseBehaviour
{
    public Text moneyText = null!;

    protected override void OnCreated()
    {
        AddEvent(typeof(EventConfig.RefreshMoneyEvent), RefreshMoneyEventHandler);
        RefreshMoneyEventHandler(null);
    }

    public void RefreshMoneyEventHandler(BaseEvent? evt) => moneyText.text = $"{GI.Data.Money}";
}
