namespace Ostra.Battle;

/// <summary>The dark plane that comes between the field and those who are lit.</summary>
public class DimPlaneRenderer : Component
{
    public void SetBattlePlayer(BattlePlayer player) => throw new NotImplementedException();
    public void Clear() => throw new NotImplementedException();
}
