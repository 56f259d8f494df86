namespace Ostra.Battle;

/// <summary>
/// The root of a battle's field: its camera, its managers, and the way by which the player reaches all of them. Each room adds the
/// manager that it has.
/// </summary>
public partial class BattleComponentHub : Component
{
    [Runtime] public List<BattleComponent> components = [];
    [Runtime] public List<CanvasScaler> scalers = [];
}
