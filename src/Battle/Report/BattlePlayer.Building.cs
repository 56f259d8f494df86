namespace Ostra.Battle;

public partial class BattlePlayer
{
    public Role? GetRole(uint id, bool warn) => throw new NotImplementedException();
    public Role? GetWeapon(uint id, bool warn) => throw new NotImplementedException();
    public void SetCurrentAction(EpisodeAction action) => currentAction = action;
}
