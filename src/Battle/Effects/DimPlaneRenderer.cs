namespace Ostra.Battle;

/// <summary>The dark plane that comes between the field and those who are lit.</summary>
public class DimPlaneRenderer : Component
{
    [Runtime] public BattlePlayer? player;

    public void SetBattlePlayer(BattlePlayer player) => this.player = player;
    public void Clear() => player = null;
}
