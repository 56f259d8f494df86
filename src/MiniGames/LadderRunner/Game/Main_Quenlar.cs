namespace VelkorEnter;

public class Main_Quenlar : MainPanel
{
    public override void InitMsg()
    {
        base.InitMsg();
        Send.RegisterMsg(SendType.QuenlarUpgradeMsg, QuenlarUpgradeMsg);
        Send.RegisterMsg(SendType.GoldChange, GoldChange);
    }

    public override void ClearMsg()
    {
        base.ClearMsg();
        Send.UnregisterMsg(SendType.QuenlarUpgradeMsg, QuenlarUpgradeMsg);
        Send.UnregisterMsg(SendType.GoldChange, GoldChange);
    }

    void QuenlarUpgradeMsg(object[] _objs) { }
    void GoldChange(object[] _objs) { }
}
