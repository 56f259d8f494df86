namespace Ostra.Battle;

public class BattleFloatTextManager : BattleComponent;
