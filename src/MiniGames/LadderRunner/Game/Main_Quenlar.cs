/*
 * Adds two subscriptions to those of the main panel, taking and dropping both from one list so
 * that the two sides stay matched.
 */
namespace VelkorEnter;

public class Main_Quenlar : MainPanel
{
    (SendType, BroadcastCallBack)[] Heard => [(SendType.QuenlarUpgradeMsg, QuenlarUpgradeMsg), (SendType.GoldChange, GoldChange)];

    public override void InitMsg()
    {
        base.InitMsg();
        Send.RegisterMsg(Heard);
    }

    public override void ClearMsg()
    {
        base.ClearMsg();
        Send.UnregisterMsg(Heard);
    }

    void QuenlarUpgradeMsg(object[] _objs) { }
    void GoldChange(object[] _objs) { }
}
