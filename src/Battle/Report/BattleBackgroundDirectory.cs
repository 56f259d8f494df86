namespace Ostra.Battle;

public class BattleBackgroundDirectory : DataAsset;
