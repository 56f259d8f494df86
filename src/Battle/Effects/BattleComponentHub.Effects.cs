/*
 * Gives the hub its reference to the buff effect manager.
 */
namespace Ostra.Battle;

public partial class BattleComponentHub
{
    public BattleFxManager? fxManager;
}
