namespace Ostra.Battle;

public class BattleFxManager : BattleComponent;
