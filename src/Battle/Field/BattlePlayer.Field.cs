namespace Ostra.Battle;

// What the field and all that happens on it know of the player.
public partial class BattlePlayer
{
    [Runtime] public Dictionary<uint, Role> roles = [];
    /// <summary>The field that the battle stands on, while there is one.</summary>
    [Runtime] public BattleComponentHub? hub;
    [Runtime] public BattleRandom? random;
    /// <summary>Of the bubbles that introduce a hero.</summary>
    [Runtime] public int fontSize = 26;
    /// <summary>Roles that stay lit while the field is dimmed.</summary>
    [Runtime] public HashSet<uint> lightTargetsSet = [];

    public bool EnableInterruptSkillBySelf { get; set; }

    public void RoleLoaded(Role role) => BattleEvent.Tell(BattleEvent.OnBattleRoleLoaded, tell => tell(role));
}
