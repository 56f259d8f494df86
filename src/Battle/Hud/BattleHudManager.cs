namespace Ostra.Battle;

/// <summary>All health bars of a field.</summary>
public class BattleHudManager : BattleComponent
{
    public BattleHudStyle? style;
    [Runtime] public List<BattleHud> huds = [];
    [Runtime] public Dictionary<uint, Transform>? buffListDict;
    public float alpha;

    public void RegisterHud(BattleHud hud) => huds.Add(hud);
    /// <summary>Fits the bars to the screen; gives how far it moved them apart.</summary>
    public float MatchingScreen() => throw new NotImplementedException();
}
