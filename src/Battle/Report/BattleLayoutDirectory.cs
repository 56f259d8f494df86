namespace Ostra.Battle;

public class BattleLayoutDirectory : DataAsset;
